/*
 * Plays a running city and checks what its vessel and building layers draw, how they answer taps
 * and which particles they leave behind. The fixture enters the city before the body of each of
 * its tests; a test then changes the models, moves the clock on with advance or until, and reads
 * back views, emitters or pixels. Times are milliseconds, and many checks sit just before or just
 * after the end of a fade, a sinking or a splash, so lengthening one advance shifts the checks
 * that follow it.
 */
#include <numbers>

#include "client/command/fleet/SendShipCommands.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/Space.h"
#include "client/render/actor/BuildingConstructionView.h"
#include "client/render/actor/BuildingView.h"
#include "client/render/actor/ShipView.h"
#include "client/render/city/BuildingLayerRenderer.h"
#include "client/render/city/VesselLayerRenderer.h"
#include "client/render/snowflake/SnowflakeScreen.h"
#include "client/service/screens/IHud.h"
#include "client/ui/UIService.h"
#include "client/ui/control/BaseScreenControl.h"
#include "engine/scene3d/Scene3D.h"
#include "game/render/PlayedCity.h"
#include "game/start/Census.h"

namespace brinvale::city_test {

using Effect = ParticleDefinition;

// GoogleTest builds a new fixture object for every test, so entering in the constructor gives each
// one a newly entered city. The helpers ask the context at every call and keep no pointer.
class City : public testing::Test, public PlayedCity {
protected:
    City() { enterCity(); }

    static VesselLayerRenderer& vessels() { return *city().vesselsLayer(); }
    static BuildingLayerRenderer& buildings() { return *city().buildingsLayer(); }
    static BuildablesModel& town() { return context().buildablesModel(); }
    static VesselsModel& fleet() { return context().vesselsModel(); }

    // The place of a building in the list of views, where a later view covers an earlier one. The
    // projection returns the base pointer, so both sides are compared as IInteractable. A building
    // without a view gives the length of the list, which is no index that viewOf could use.
    static std::size_t depthOf(const IInteractable* building) {
        const auto& views = buildings().buildingViews();
        return std::size_t(
            std::ranges::find(views, building, [](const auto& v) -> IInteractable* { return &v->model(); }) -
            views.begin());
    }
    static BuildingView& viewOf(const BuildingModel& building) {
        return *buildings().buildingViews().at(depthOf(&building));
    }

    // Turns the point of the world into a pixel with the camera as it is now, so look comes first
    // where zoom or place matter. The answer is null where nothing is hit.
    static IInteractable* tappedAt(const Point& iso) {
        const Point pixel = city().getStagePosition(iso);
        return city().getInteractable(pixel.x, pixel.y);
    }

    static void send(ShipModel& ship) {
        UpgradeableSendShipCommand(ship,
                                   *context().mapModel().getLocation<UpgradeableModel>("1", ObjectType::UPGRADEABLE),
                                   ship.capacity(), 2);
    }
};

TEST_F(City, ATapOnTheMiddleOfAnythingNamesItAtEveryZoom) {
    // Whoever is under way may pass behind a barrel, and a crate comes up through the picture of its ship.
    const auto isCalm = [] {
        return !context().barrels().getBarrels().empty() &&
               std::ranges::none_of(fleet().getShips(true), &ShipModel::isMoving) &&
               std::ranges::none_of(fleet().getBoats(), &BoatModel::isMoving);
    };
    // One restless step sets the count back to 0, so the wait ends at the 41st calm step in a row,
    // not at the 41st in all.
    int calmSteps = 0;
    ASSERT_TRUE(until([&] {
        calmSteps = isCalm() ? calmSteps + 1 : 0;
        return calmSteps > 40;
    }));
    std::vector<std::pair<std::string, const IInteractable*>> things;
    // Models that are null or have no drawn centre are left out, and the number in a name counts
    // those taken: if the first of three ships isn't drawn, the others are "ship 0" and "ship 1".
    // The check on the size keeps a kind with nothing on the screen from passing untested.
    const auto add = [&](const std::string& kind, const auto& models) {
        const std::size_t before = things.size();
        for (const auto& model : models)
            if (model && city().drawnCenter(*model))
                things.emplace_back(kind + toText(int(things.size() - before)), model.get());
        EXPECT_GT(things.size(), before) << kind;
    };
    add("building ", town().getBuildings());
    add("ship ", fleet().getShips());
    add("crate ", fleet().getShipCargo());
    add("boat ", fleet().getBoats());
    add("catch ", fleet().getBoatCargo());
    add("barrel ", context().barrels().getBarrels());
    add("offer ", context().offersModel().getShips());
    std::vector<Ref<CargoModel>> chests;
    for (const auto& ship : context().offersModel().getShips())
        chests.push_back(context().offersModel().getCargoByObjectId(ship->objectId()));
    add("chest ", chests);

    for (const double zoom : {city().minScale(), city().maxScale()})
        for (const auto& [name, thing] : things) {
            const Point center = *city().drawnCenter(*thing);
            look(center, zoom);
            const IInteractable* tapped = tappedAt(center);
            // The middle of a building may be covered by a neighbour that is drawn later. With the
            // wanted one at 3, a hit on the building at 7 is accepted, while one at 2, a ship or
            // nothing at all fails.
            const bool isBehindAnother = thing->objectType() == ObjectType::BUILDING && tapped &&
                                         tapped->objectType() == ObjectType::BUILDING &&
                                         depthOf(tapped) > depthOf(thing);
            EXPECT_TRUE(tapped == thing || isBehindAnother) << name << " at zoom " << zoom;
        }

    // What has never been drawn has no place yet: the treasure, and the ship that brings the chest.
    ASSERT_TRUE(context().lostTreasures().getTreasure());
    EXPECT_EQ(vessels().interactableAtIsoPos({0, 0}), nullptr);
}

TEST_F(City, AShipBacksOutSetsItsSailsAndMoorsAgainWithItsCrate) {
    ShipModel& ship = *fleet().getShip("1");
    const auto& view = dynamic_cast<const ShipView&>(*vessels().viewOf(ship));
    // The camera goes to the ship and a frame is drawn before the nodes are read. Exactly one set
    // of sails may be visible: NE fails when both are and when neither is.
    const auto isUnderSail = [&] {
        look({ship.isoX(), ship.isoY()}, 1);
        Engine::instance().capture();
        EXPECT_NE(view.scene3d()->find("Model::unfolded")->isVisible(),
                  view.scene3d()->find("Model::folded")->isVisible());
        return view.scene3d()->find("Model::unfolded")->isVisible();
    };
    const auto wake = [&] { return effectsOf(vessels().particles(), Effect::WIND_SHIP_TRAIL, &view); };
    EXPECT_FALSE(isUnderSail());
    EXPECT_EQ(wake().running, 0);

    // The bow is at the model's -y.
    const auto angleFromBowToWay = [&] {
        // The fourth component 0 makes the bow a direction, which the matrix turns but doesn't
        // shift.
        const glm::vec4 bow = view.sceneMatrix() * glm::vec4(0, -1, 0, 0);
        const double turn = std::atan2(ship.distanceY(), ship.distanceX()) - std::atan2(-bow.y / 2, bow.x);
        // remainder brings the difference into the range from -pi to pi, so 350 degrees count as
        // 10. The result is 0 for a ship that sails bow first and pi for one that goes astern.
        return std::abs(std::remainder(turn, 2 * std::numbers::pi));
    };
    send(ship);
    // After 2.5 seconds the ship is still backing out, with folded sails and its way opposite to
    // the bow. At 7.5 seconds it has turned and the two directions agree.
    advance(2500);
    EXPECT_FALSE(isUnderSail());
    EXPECT_NEAR(angleFromBowToWay(), std::numbers::pi, 0.02);
    EXPECT_GT(wake().particles, 2);
    advance(5000);
    EXPECT_TRUE(isUnderSail());
    EXPECT_NEAR(angleFromBowToWay(), 0, 1e-4);
    picture("leaving");

    const Point lastSeen = *city().drawnCenter(ship);
    ASSERT_TRUE(until([&] { return ship.state() == ShipModel::AT_SEA; }));
    EXPECT_FALSE(view.scene3d());
    EXPECT_EQ(wake().running, 0);
    EXPECT_NE(tappedAt(lastSeen), &ship);

    ASSERT_TRUE(until([&] { return ship.state() == ShipModel::AT_DOCKS; }));
    advance(3000);
    EXPECT_FALSE(isUnderSail());
    EXPECT_EQ(view.rotationZ(), ship.dockingRotation());

    // The crate can't be taken twice, and is gone after its second of sinking, also behind the map.
    const Ref<CargoModel> crate = fleet().getShipCargoByObjectId("1");
    const Point cratePlace = *city().drawnCenter(*crate);
    EXPECT_EQ(tappedAt(cratePlace), crate.get());
    crate->claim(false);
    EXPECT_NE(tappedAt(cratePlace), crate.get());
    // Stopping the city clears the trail, yet the sinking goes on: 900 ms after the claim the
    // crate is still there, after 1100 it isn't.
    city().stop();
    EXPECT_EQ(effectsOf(vessels().particles(), Effect::WIND_SHIP_TRAIL).particles, 0);
    advance(900);
    EXPECT_TRUE(vessels().viewOf(*crate));
    advance(200);
    EXPECT_FALSE(vessels().viewOf(*crate));
}

TEST_F(City, TheWakeOfAShipThatIsRemovedUnderWayFadesAndEnds) {
    const Ref<ShipModel> ship = fleet().getShip("4");
    ASSERT_EQ(ship->state(), ShipModel::FROM_DOCKS);
    advance(2000);
    // Found through its owner while the ship still has a view, because later the ship can't lead
    // to it any more. The bare pointer is read again at the end, so the manager has to hold the
    // emitter until then, even when it is over.
    const ParticleEmitter* wake = nullptr;
    for (const auto& emitter : vessels().particles().emitters())
        if (emitter->owner() == vessels().viewOf(*ship)) wake = emitter.get();
    ASSERT_TRUE(wake);

    fleet().removeShip("4");
    EXPECT_FALSE(vessels().viewOf(*ship));
    EXPECT_FALSE(wake->particles().empty());
    advance(2100);
    EXPECT_TRUE(wake->isOver());
}

TEST_F(City, AnUpgradeFadesToTheSiteAndBackAndSmokeGoesWithTheWork) {
    BuildingModel& mill = *town().getBuilding("16");
    const BuildingView& view = viewOf(mill);
    const auto running = [&](std::string_view type) { return effectsOf(buildings().particles(), type, &mill).running; };
    look({mill.isoX(), mill.isoY()}, 1);
    advance(3000);
    EXPECT_NEAR(effectsOf(buildings().particles(), Effect::BUILDING_SMOKE, &mill).particles, 30, 1);
    EXPECT_EQ(running(Effect::BUILDING_IDLE), 1);

    // The time is far longer than the test plays, so the upgrade doesn't end by itself. About half
    // of the one-second fade is over after 520 ms, which puts alpha near 0.5; after 1120 ms the
    // building's own texture is no longer drawn.
    town().startBuildingUpgrade("16", 2e9, false);
    advance(520);
    EXPECT_NEAR(view.alpha(), 0.5, 0.05);
    EXPECT_EQ(running(Effect::BUILDING_SMOKE) + running(Effect::BUILDING_IDLE), 0);
    advance(600);
    EXPECT_FALSE(view.construction().renderBuildingTexture());

    // It is put to work before the picture of its next level has come.
    town().speedupBuildingUpgrade("16");
    town().upgradeBuilding("16");
    town().startBuildingProduction("16", 2e9, 1);
    advance(1100);
    EXPECT_EQ(view.construction().state(), BuildingConstructionView::NORMAL);
    EXPECT_EQ(view.alpha(), 1);
    EXPECT_EQ(view.texture()->id(), mill.look().texture + "_main");
    EXPECT_EQ(running(Effect::BUILDING_SMOKE), 1);
    EXPECT_EQ(running(Effect::BUILDING_IDLE), 0);

    // One that was under way at the login has no fade to begin with.
    const BuildingView& site = viewOf(*town().getBuilding("14"));
    EXPECT_EQ(site.construction().state(), BuildingConstructionView::CONSTRUCTION);
    town().speedupBuildingUpgrade("14");
    town().upgradeBuilding("14");
    advance(500);
    EXPECT_EQ(site.construction().state(), BuildingConstructionView::FADE_TO_NORMAL);
    advance(600);
    EXPECT_EQ(site.construction().state(), BuildingConstructionView::NORMAL);
}

TEST_F(City, ABuildingInTheWayIsRedAndCoversAllOthers) {
    BuildingModel& house = *town().getBuilding("18");
    const BuildingModel &hall = *town().getBuilding("1"), &lighthouse = *town().getBuilding("22");
    EXPECT_LT(depthOf(&house), depthOf(&hall));
    EXPECT_LT(depthOf(&hall), depthOf(&lighthouse));
    // look brings the middle of the house to the middle of the 1366 by 768 window, which is pixel
    // 683, 384. The mask drops the byte above the three colour bytes.
    const auto colourOfHouse = [&](const std::string& name) {
        look(*city().drawnCenter(house), 1);
        return Tint::of(int(picture(name)->pixel(683, 384) & 0xFFFFFF));
    };

    town().showUnlockedBuildareaGrid(true);
    const int homeX = house.tileX(), homeY = house.tileY();
    town().setPosition("18", hall.tileX(), hall.tileY() - 1, true);
    EXPECT_EQ(depthOf(&house), buildings().buildingViews().size() - 1);
    const Tint blocked = colourOfHouse("blocked");
    town().setPosition("18", homeX, homeY, true);
    const Tint free = colourOfHouse("free");
    // Both pictures show the same house, so subtracting leaves the difference of the two tints.
    // 510 is twice 255: red has to differ by (255 - 18) / 510, about 0.46, and green by 148 / 510,
    // about 0.29.
    EXPECT_NEAR(blocked.red - free.red, (0xFF - 0x12) / 510.0, 0.1);
    EXPECT_NEAR(free.green - blocked.green, 0x94 / 510.0, 0.1);

    // Without this reference the model could die with its removal, and house is still used in the
    // checks below.
    const Ref<BuildingModel> held = refOf(&house);
    town().removeBuilding("18");
    EXPECT_NE(tappedAt(*city().drawnCenter(house)), &house);
    EXPECT_EQ(effectsOf(buildings().particles(), Effect::BUILDING_SMOKE, &house).running, 0);
}

TEST_F(City, OnlyOpenWaterSplashesAndEachSplashEnds) {
    const auto splashesAt = [&](const Point& iso) {
        look(iso, 1);
        const Point pixel = city().getStagePosition(iso);
        window->move(pixel.x, pixel.y), advance(20);
        city().tryWaterClick();
        advance(200);
        const int particles = effectsOf(vessels().particles(), Effect::WATER_CLICK).particles;
        advance(500);
        EXPECT_EQ(effectsOf(vessels().particles(), Effect::WATER_CLICK).running, 0);
        return particles;
    };
    EXPECT_EQ(splashesAt({1900, 300}), 0);
    EXPECT_EQ(splashesAt({1500, 1900}), 3);
    // An equal number after the second splash means that emitters don't pile up with every click
    // on the water.
    const std::size_t emitters = vessels().particles().emitters().size();
    EXPECT_EQ(splashesAt({1600, 1900}), 3);
    EXPECT_EQ(vessels().particles().emitters().size(), emitters);
}

TEST_F(City, ATappedBarrelNodsAndSinksAndItsRingsOutliveIt) {
    ASSERT_TRUE(until([] { return !context().barrels().getBarrels().empty(); }));
    const Ref<BarrelModel> barrel = context().barrels().getBarrels().front();
    const Ref<const ActorView> view = refOf(vessels().viewOf(*barrel));
    look({barrel->pos().x, barrel->pos().y}, 1);
    advance(4000);
    EXPECT_NEAR(view->isoZ(), 27.5, 0.5);
    city().showWaterSplash(toInt32(barrel->pos().x + 120), toInt32(barrel->pos().y));
    advance(200);
    picture("barrel");

    // Counted from the tap, the barrel leans by about 20 degrees at 205 ms, is invisible at 1325
    // and has left the layer at 2125, when its waves still run; at 5125 they are gone too. Taps
    // miss it from the first moment.
    barrel->setClicked();
    EXPECT_NE(tappedAt(*city().drawnCenter(*barrel)), barrel.get());
    advance(205);
    EXPECT_NEAR(view->rotationX(), -20, 3);
    advance(1120);
    EXPECT_EQ(view->alpha(), 0);
    advance(800);
    EXPECT_FALSE(vessels().viewOf(*barrel));
    EXPECT_GT(effectsOf(vessels().particles(), Effect::BARREL_WAVE).particles, 0);
    advance(3000);
    EXPECT_EQ(effectsOf(vessels().particles(), Effect::BARREL_WAVE).particles, 0);
}

TEST_F(City, SmokeRisesWhereItsDataSaysAndSomewhereSensibleWithout) {
    advance(1500);
    BuildingModel& hall = *town().getBuilding("1");
    const auto steamer = std::const_pointer_cast<ActorView>(refOf(vessels().viewOf(*fleet().getShip("4"))));
    const glm::mat4 camera = space::cameraMatrix();
    const auto onDeck = [&](glm::vec3 point) { return worldPoint(point, steamer->sceneMatrix(), camera); };
    const Point corner{double(hall.left()), double(hall.top())}, ridge{hall.horizontalCenter(), corner.y};
    // Two numbers place smoke on a building, counted from the corner of its picture, and three
    // place it in the model of a ship. With too few numbers it falls back to the ridge, or to a
    // fixed point of the ship's model, and a ship's smoke with no data at all is red as well.
    const struct {
        Object* owner;
        const char *defId, *data;
        Point place;
        bool isRed = false;
    } cases[] = {
        {&hall, "8", "12.9,-40.2", {corner.x + 12, corner.y - 40}},
        {&hall, "8", nullptr, ridge},
        {&hall, "8", "12", ridge},
        {steamer.get(), "3", "0,40,160", onDeck({0, 40, 160})},
        {steamer.get(), "3", "0,40", onDeck({0, 29, 52})},
        {steamer.get(), "3", nullptr, onDeck({0, 29, 52}), true},
    };
    for (const auto& c : cases) {
        ParticleData entry(c.defId);
        if (c.data) entry.data = c.data;
        const auto manager = make<ParticleSystemsManager>(camera);
        manager->addParticles({&entry, 1}, *c.owner);
        ParticleEmitter& smoke = *manager->emitters().at(0);
        smoke.update(150);
        ASSERT_FALSE(smoke.particles().empty());
        const Particle& puff = *smoke.particles().front();
        // The particles of an emitter in the world have absolute places; those of the others are
        // relative to the emitter, whose position is added.
        const Point from = smoke.isInWorld() ? Point() : smoke.position();
        // c refers into the array, so this difference is the number of the case; with a copy it
        // would mean nothing.
        EXPECT_NEAR(from.x + puff.x, c.place.x, 5) << &c - cases;
        EXPECT_NEAR(from.y + puff.y, c.place.y, 5) << &c - cases;
        EXPECT_EQ(puff.tint.green < 0.1, c.isRed) << &c - cases;
    }

    // An effect that doesn't fit is refused with a complaint, not an exception. The whole text is
    // compared, so any other complaint still waiting would fail here too.
    const ParticleData wake("1");
    make<ParticleSystemsManager>()->addParticles({&wake, 1}, hall);
    EXPECT_EQ(takeComplaints(), "The effect ws_trail doesn't fit its owner and is left out\n");
}

// A HUD that writes one letter for each call, so that told gives both the calls and their order.
struct SpecialBox : Object, IHud {
    void goToCity() override {}
    void goToMap() override {}
    void showSpecialBox() override { told += 's'; }
    void openSpecialBoxOnce() override { told += 'o'; }
    void markSpecialBox(std::string_view state) override { mark = state; }
    void hideSpecialBox() override { told += 'h'; }

    std::string told;
    // Views the caller's text and doesn't copy it, so it can be read just as long as that text
    // exists.
    std::string_view mark;
};

TEST_F(City, TheHudShowsItsSpecialBoxWhileThereIsATreasure) {
    const auto box = make<SpecialBox>();
    GameContext::setValue(box);
    Engine::instance().capture();
    EXPECT_EQ(box->told, "s") << "no window opens while the city is drawn";
    advance(17);
    EXPECT_EQ(box->told, "sos");

    LostTreasureModel& treasure = *context().lostTreasures().getTreasure();
    treasure.setState(LostTreasureModel::COLLECTABLE);
    EXPECT_EQ(box->mark, LostTreasureModel::COLLECTABLE);
    const Scene3D& chest = *vessels().viewOf(treasure)->scene3d();
    EXPECT_TRUE(chest.find("Model::OPEN")->isVisible());
    EXPECT_FALSE(chest.find("Model::CLOSED")->isVisible());

    treasure.sink();
    advance(1200);
    EXPECT_TRUE(box->told.ends_with("sh")) << box->told;
}

TEST_F(City, SnowFallsWhileThePlayerWantsItAndFollowsTheCamera) {
    const auto& flakes = context().snowflakeScreen()->flakes();
    ASSERT_EQ(flakes.size(), 47u);
    const SnowflakeData before = *std::ranges::min_element(flakes, {}, [](auto& f) { return std::abs(f.y - 400); });
    const SnowflakeData& flake = *std::ranges::find(flakes, before.y, &SnowflakeData::y);
    context().gameSettings().setSnow(false);
    city().drag(0, 100 * city().cameraZoom());
    advance(100);
    EXPECT_EQ(flake.y, before.y);

    context().gameSettings().setSnow(true);
    advance(17);
    // The camera's move from the time without snow is caught up in the first step: a flake with
    // speedY 3 and scale 1 falls by 17 and is lifted by 50, so it ends 33 higher.
    EXPECT_NEAR(flake.y, before.y + flake.speedY * 17 / 3 - 50 * flake.scale, 0.2);
    // The number of flakes shrinks with the window: 47 * 1024 / 1366 is about 35.2. flake isn't
    // read after this, as the list it refers into has changed.
    window->resize(1024, 768), advance(20);
    EXPECT_EQ(flakes.size(), 35u);
}

TEST_F(City, AFrameTakesFewDrawCallsAndAQuietOneNoMemory) {
    advance(15'000);  // the ships have moored or left, and the smoke has grown
    for (const double zoom : {city().minScale() + 0.03, 0.78}) {
        look({1900, 1200}, zoom);
        picture("zoom-" + toText(toInt32(zoom * 100)));
        EXPECT_LE(Engine::instance().batcher().drawCalls(), 40);
    }

    // Now and then a crate begins to rock the other way, or the clock looks at the buildings.
    advance(10'000);
    int quiet = 0;
    for (int frame = 0; frame < 120; ++frame) {
        // Made anew for each frame, so taken speaks of this one step. The comparison adds 1 for a
        // frame that took nothing, and up to 29 of the 120 may take something.
        const Census census;
        advance(17);
        quiet += census.taken() == 0;
    }
    EXPECT_GT(quiet, 90);
}

TEST(NewCity, GreetsThePlayerWithAZoomThatATapCutsShortAndTheMapEndsSilently) {
    PlayedCity played("unguided");
    enum Interruption { NONE, TAP, MAP };
    for (const Interruption interruption : {NONE, TAP, MAP}) {
        CityScreen& city = played.enterCity();
        int finished = 0;
        context().sharedDispatcher().startZoomFinished.add(unowned([&] { ++finished; }));
        EXPECT_EQ(city.chosenZoom(), 0.6);
        played.advance(2000);
        const double midway = city.chosenZoom();
        EXPECT_GT(midway, 0.65);

        const auto tap = [] {
            context().sharedDispatcher().interactableClicked.dispatch(
                *context().buildablesModel().getBuildings().front());
        };
        if (interruption == TAP) tap();
        if (interruption == MAP) city.stop();
        played.advance(3000);
        // A tap after the end must change nothing. Undisturbed, the zoom reaches 0.78 and tells
        // its end once; a tap halfway freezes it at midway and counts as the end; leaving for the
        // map freezes it too but tells nobody, not even after this tap.
        tap();
        EXPECT_EQ(city.chosenZoom(), interruption == NONE ? 0.78 : midway);
        EXPECT_EQ(finished, interruption == MAP ? 0 : 1);
    }
}

}  // namespace brinvale::city_test
