/*
 * Takes a played game to its world map and checks what the chart draws, what a tap there finds and
 * how ships, fog and themes change over time. Chart enters the map before each of its tests, while
 * the last test uses PlayedMap directly, because it has to spoil a data file before the map is
 * entered. Much is proved by pictures: pixelsChangedBy draws a frame, lets something change, draws
 * another and counts the pixels that differ near one point.
 */
#include <regex>
#include <set>

#include "client/command/fleet/SendShipCommands.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/map/FogView.h"
#include "client/render/map/MapFogLayerRenderer.h"
#include "client/render/map/MapLocationLayerRenderer.h"
#include "client/render/map/MapScreen.h"
#include "client/render/map/MapShipsLayerRenderer.h"
#include "client/render/map/ShipMapView.h"
#include "client/ui/UIService.h"
#include "client/ui/control/BaseScreenControl.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "game/render/PlayedCity.h"
#include "game/start/Census.h"

namespace brinvale::map_test {

class PlayedMap : public PlayedCity {
public:
    /// The map alone: no snow falls over it and no window covers it.
    void enterMap() {
        // Each call enters the city anew and goes on to the map from there, so a test can call it
        // again to play a new login.
        enterCity();
        context().sharedDispatcher().goToMap.dispatch(nullptr);
        context().gameSettings().setSnow(false);
        context().control().stop();
        for (const auto& open : context().ui().shownViews()) open.view->root()->setVisible(false);
        advance(200);
    }

    static MapScreen& map() { return context().mapScreen(); }
    static VesselsModel& fleet() { return context().vesselsModel(); }
    static OutpostsModel& outposts() { return context().outpostsModel(); }
    static MapLocationModel& place(ObjectType type, const char* id) {
        return *context().mapModel().getLocation(id, type);
    }
    static MapLocationModel& hometown() { return *context().mapModel().getLocations(ObjectType::HOMETOWN).at(0); }
    static Point middleOf(const auto& thing) { return {thing.isoX(), thing.isoY()}; }

    static IInteractable* tappedAt(const Point& iso) {
        const Point pixel = map().getStagePosition(iso);
        return map().getInteractable(pixel.x, pixel.y);
    }

    /// How many pixels near a point of the world a change makes different.
    static int pixelsChangedBy(const Point& iso, const std::function<void()>& change) {
        // The camera is placed before the first picture is taken, and the square is about 80 by
        // 80, so a result can't be much above 6400. Whatever else moves there meanwhile is counted
        // too. The middle is worked out after the change, so a change that moves the camera would
        // compare different parts of the world.
        look(iso, 1);
        const Ref<Bitmap> before = Engine::instance().capture();
        change();
        const Ref<Bitmap> after = Engine::instance().capture();
        const Point middle = map().getStagePosition(iso);
        int changed = 0;
        for (int y = int(middle.y) - 40; y < middle.y + 40; ++y)
            for (int x = int(middle.x) - 40; x < middle.x + 40; ++x)
                changed += before->pixel(x, y) != after->pixel(x, y);
        return changed;
    }
};

class Chart : public testing::Test, public PlayedMap {
protected:
    Chart() { enterMap(); }

    // Null while the ship isn't on the chart, as before it sails and after it has come home.
    static ShipMapView* viewOf(const char* shipId) { return map().shipLayer()->viewOf(shipId); }
    static MapLocationView* viewOf(const MapLocationModel& place) {
        return map().locationLayer()->views().viewOf(place);
    }

    /// The schooner, which lies at its berth.
    static ShipModel& sendShip() {
        ShipModel& ship = *fleet().getShip("1");
        UpgradeableSendShipCommand(ship, static_cast<UpgradeableModel&>(place(ObjectType::UPGRADEABLE, "4")), 10, 2);
        return ship;
    }
};

TEST_F(Chart, ATapOnTheMiddleOfAnyPlaceNamesItAtEveryZoom) {
    MapLocations places = context().mapModel().getLocations();
    const auto add = [&](const auto& more) { places.insert(places.end(), more.begin(), more.end()); };
    add(context().contractorsModel().getContractors());
    add(context().globalContractorsModel().getContractors());
    add(context().socialContracts().getContractors());
    add(outposts().getOutposts());
    add(outposts().getShiptreasures());
    // Hidden places are left out, and so are those that are done, but one that is done and
    // refreshing stays in the list.
    std::erase_if(places,
                  [](const auto& place) { return place->isHidden() || (place->done() && !place->isRefreshing()); });
    std::set<std::string_view> kinds;

    for (const double zoom : {map().minScale(), map().maxScale()})
        for (const auto& place : places) {
            look(middleOf(*place), zoom);
            EXPECT_EQ(tappedAt(middleOf(*place)), place.get()) << place->toString() << " at " << zoom;
            kinds.insert(place->objectType().toString());
        }
    // Without this the filter above could empty the list, and the loops would pass with nothing
    // tapped.
    EXPECT_GE(kinds.size(), 10u) << testing::PrintToString(kinds);

    const MapLocationModel& home = hometown();
    const MapLocationLayerRenderer& layer = *map().locationLayer();
    // The right and bottom edges still belong to a place; half a unit further to the right does
    // not.
    EXPECT_EQ(layer.mapLocationAtIsoPos({double(home.right()), double(home.bottom())}), &home);
    EXPECT_NE(layer.mapLocationAtIsoPos({home.right() + 0.5, home.isoY()}), &home);
}

TEST_F(Chart, APlaceIsDrawnOnceAndOnlyWhileThereIsSomethingToDoThere) {
    // Compared after each hiding and showing, so a place that came back twice would be noticed
    // even if it looked the same.
    const auto count = [] { return std::ranges::distance(map().locationLayer()->views()); };
    const auto before = count();
    const struct {
        ObjectType type;
        bool leaves;
    } cases[] = {{ObjectType::DEALER, true}, {ObjectType::UPGRADEABLE, true}, {ObjectType::MARKETPLACE, false}};
    // hideLocations must leave the marketplace as it is: its picture changes by 500 pixels at most
    // and the tap still finds it, so leaves is false.
    for (const auto& c : cases) {
        MapLocationModel& it = place(c.type, "1");
        const int changed = pixelsChangedBy(middleOf(it), [&] { context().mapModel().hideLocations({"1"}, c.type); });
        EXPECT_EQ(changed > 500, c.leaves) << it.toString();
        EXPECT_EQ(tappedAt(middleOf(it)) != &it, c.leaves) << it.toString();
        context().mapModel().unhideLocations({"1"}, c.type);
        EXPECT_EQ(tappedAt(middleOf(it)), &it);
        EXPECT_EQ(count(), before) << it.toString();
    }

    MapLocationModel& site = place(ObjectType::UPGRADEABLE, "4");
    EXPECT_GT(pixelsChangedBy(middleOf(site), [&] { site.setLocked(true); }), 500) << "the padlock";
    const Vector2D dot = site.points()[site.points().size() - 2];
    EXPECT_GT(pixelsChangedBy({dot.x, dot.y}, [&] { site.setDrawPath(false); }), 30) << "the route";
}

TEST_F(Chart, AHighlightedPlaceSpringsUpAndComesToRest) {
    MapLocationModel& site = place(ObjectType::UPGRADEABLE, "1");
    // Steps by single milliseconds and notes the size only when it differs from the last one
    // noted, so 18 entries are the first size and 17 changes.
    const auto sizesAfter = [&](void (MapLocationModel::*change)()) {
        (site.*change)();
        std::vector<double> sizes{viewOf(site)->scale()};
        for (int ms = 0; ms < 1000; ++ms)
            if (advance(1), viewOf(site)->scale() != sizes.back()) sizes.push_back(viewOf(site)->scale());
        return sizes;
    };
    // The order counts: out starts from the size at which over came to rest.
    const auto growing = sizesAfter(&MapLocationModel::over), shrinking = sizesAfter(&MapLocationModel::out);
    ASSERT_EQ(growing.size(), 18u);
    ASSERT_EQ(shrinking.size(), 18u);
    // Entry 6 lies beyond the goal in both directions, 1.160 against 1.1 and 0.840 against 0.9;
    // from there the size swings back to rest.
    EXPECT_NEAR(growing[6], 1.160, 0.001);
    EXPECT_NEAR(shrinking[6], 0.840, 0.001);
    EXPECT_EQ(growing.back(), 1.1);
    EXPECT_EQ(shrinking.back(), 0.9);
}

TEST_F(Chart, AShipSailsItsRouteOutAndHomeAlsoAcrossANewLogin) {
    EXPECT_FALSE(viewOf("1"));
    const ShipModel& ship = sendShip();
    const std::vector<Vector2D> route = ship.getPath()->points();
    // A quarter of the whole voyage, out and home, in milliseconds: a travelTime of 60 seconds
    // gives 15000. The ship is midway out after one quarter, at its goal after two and midway home
    // after three.
    const int quarter = ship.travelTime() * 250;
    const auto distanceTo = [&](std::size_t point) {
        return std::hypot(viewOf("1")->isoX() - route.at(point).x, viewOf("1")->isoY() - route.at(point).y);
    };
    ASSERT_TRUE(viewOf("1"));
    EXPECT_EQ(distanceTo(0), 0);

    Engine::instance().setPainting(false);
    advance(quarter);
    EXPECT_LT(distanceTo(route.size() / 2), 25);
    EXPECT_EQ(tappedAt(middleOf(*viewOf("1"))), viewOf("1"));
    const double outward = viewOf("1")->rotationZ();
    advance(quarter);
    EXPECT_LT(distanceTo(route.size() - 1), 1);

    advance(quarter);
    const Point before = middleOf(*viewOf("1"));
    EXPECT_NEAR(std::abs(viewOf("1")->rotationZ() - outward), 180, 1);
    // The new login has to find the ship as far along as the voyage has got, already heading home;
    // 20 units allow for the way it sails meanwhile.
    enterMap();
    ASSERT_TRUE(viewOf("1"));
    EXPECT_EQ(viewOf("1")->state(), ShipMapView::TO_CITY);
    EXPECT_LT(std::hypot(viewOf("1")->isoX() - before.x, viewOf("1")->isoY() - before.y), 20);
    EXPECT_GT(pixelsChangedBy(middleOf(*viewOf("1")), [&] { advance(quarter + 1000); }), 500);
    EXPECT_FALSE(viewOf("1"));
}

TEST_F(Chart, AShipThatIsCalledBackLeavesTheChart) {
    sendShip();
    advance(12'000);
    fleet().cancelShip("1");
    EXPECT_FALSE(viewOf("1"));
}

TEST_F(Chart, WhileTheFleetBarIsOpenOnlyTheFocusedShipIsDrawn) {
    sendShip();
    advance(12'000);
    const Point ship = middleOf(*viewOf("1"));
    const auto isSeenToChange = [&](const std::function<void()>& change) {
        return pixelsChangedBy(ship, change) > 300;
    };
    // Each of the four steps has to switch the ship's picture: gone with the open bar, back with
    // the focus, gone without it and back when the bar closes. While it isn't drawn it can still
    // be tapped.
    EXPECT_TRUE(isSeenToChange([] { MapScreenUIControl::current()->showFleetOverview(); }));
    EXPECT_EQ(tappedAt(ship), viewOf("1"));
    EXPECT_TRUE(isSeenToChange([] { fleet().setFocusOnShip("1"); }));
    EXPECT_TRUE(isSeenToChange([] { fleet().setFocusOnShip(); }));
    EXPECT_TRUE(isSeenToChange([] { context().ui().hideAll(UIView::FLEET_OVERVIEW2); }));
}

TEST_F(Chart, TheCameraFindsTheFocusedShipWhichGrowsAndAloneKeepsItsRoute) {
    const MapLocationModel &goal = *sendShip().mapLocation(), &other = place(ObjectType::UPGRADEABLE, "1");
    advance(15'000);
    const Point ship = middleOf(*viewOf("1"));
    // Puts the ship out of sight, 1000 to the side where half the window is 683 wide, so the
    // camera has to travel before the ship grows.
    look({ship.x + 1000, ship.y}, 1);
    fleet().setFocusOnShip("1");
    EXPECT_TRUE(goal.drawPath());
    EXPECT_FALSE(other.drawPath());
    advance(140);
    EXPECT_EQ(viewOf("1")->scale(), 1.5) << "until the camera is nearly there";
    advance(80);
    EXPECT_NEAR(map().cameraX(), ship.x, 1e-6);
    advance(1000);
    EXPECT_EQ(viewOf("1")->scale(), 3);

    // One that is in sight needs no camera; one that loses the focus while it grows is small at once, and stays so.
    fleet().setFocusOnShip(), look({ship.x + 300, ship.y}, 1), fleet().setFocusOnShip("1"), advance(100);
    EXPECT_GT(viewOf("1")->scale(), 1.5);
    fleet().setFocusOnShip(), advance(1000);
    EXPECT_EQ(viewOf("1")->scale(), 1.5);
    EXPECT_TRUE(other.drawPath());

    ASSERT_FALSE(viewOf("2")) << "it has come home";
    // A ship without a view gives the camera nowhere to go, so it stays where the earlier look put
    // it.
    fleet().setFocusOnShip("2"), advance(1000);
    EXPECT_NEAR(map().cameraX(), ship.x + 300, 1e-6);
}

TEST_F(Chart, FogDimsUnderThePointerAndLiftsForGood) {
    const OutpostModel& watch = *outposts().getOutpost("4");
    // Looked up at each call, since the cloud is taken away and comes back during the test.
    const auto cloud = [&] { return map().fogLayer()->fogViewOf(watch.unlockedFogKeys().back()); };
    ASSERT_TRUE(cloud());
    const Point cell = middleOf(cloud()->model());
    EXPECT_EQ(tappedAt(cell)->objectType(), ObjectType::FOG);

    map().tweenFogAlpha(watch, 0.8, 0.3, 0.3), advance(150);
    // After 150 of 300 ms the cloud is near 0.55. Turning back has to go on from there; a start at
    // the given 0.3 would show about 0.33 after 20 ms.
    map().tweenFogAlpha(watch, 0.3, 0.8, 0.3), advance(20);
    EXPECT_NEAR(cloud()->alpha(), 0.56, 0.04) << "it turns round where it is";

    // An event that ends twice covers nothing twice.
    for (int i = 0; i < 2; ++i) outposts().hideOutposts({"4"}), outposts().unhideOutposts({"4"});
    EXPECT_EQ(cloud()->alpha(), 0.8);

    const int changed = pixelsChangedBy(cell, [&] {
        outposts().confirmOutpost("4");
        EXPECT_NE(tappedAt(middleOf(watch)), &watch);
        advance(500);
        // The pointer's tween must not stop the lifting. That takes a second from 0.8, so at 900
        // ms a tenth is left, 0.08, and at 1020 the cloud is gone.
        map().tweenFogAlpha(watch, 0.3, 0.8, 0.3);
        advance(400);
        EXPECT_NEAR(cloud()->alpha(), 0.08, 0.02);
        advance(120);
    });
    EXPECT_GT(changed, 3000) << "half of that last cloud lies beyond the map";
    for (const std::string& key : watch.unlockedFogKeys()) EXPECT_FALSE(map().fogLayer()->fogViewOf(key)) << key;

    outposts().hideOutposts({"4"});
    ASSERT_TRUE(cloud());
    EXPECT_GT(pixelsChangedBy(cell, [] { outposts().setFogVisibility(false); }), 0);
    EXPECT_EQ(tappedAt(cell)->objectType(), ObjectType::FOG) << "the editor switches it on again";
}

TEST_F(Chart, TheEventsThemeGoesAndComesBack) {
    const auto setEvent = [&](bool isActive) {
        context().eventsModel().getEvent("34")->setActive(isActive);
        city().updateThemes();
        advance(500);
    };
    for (const auto& ship : fleet().getShips()) fleet().cancelShip(ship->objectId());  // none shall pass meanwhile
    for (const Point& iso : {middleOf(hometown()), middleOf(*outposts().getOutpost("3"))}) {
        EXPECT_GT(pixelsChangedBy(iso, [&] { setEvent(false); }), 1000);
        // Exactly 0, because the theme goes on and off again between the two pictures and may
        // leave no trace. Switching it on afterwards restores the state that the next place starts
        // from.
        EXPECT_EQ(pixelsChangedBy(iso, [&] { setEvent(true), setEvent(false); }), 0);
        setEvent(true);
    }
}

TEST_F(Chart, TheEditorsPlaceFollowsThePointerUntilItIsDropped) {
    map().startLocationPlacement();
    window->move(300, 200), advance(40);
    tap(Point{300, 200});
    window->move(900, 600), advance(40);
    const MapLocationModel& placed = *context().mapModel().getLocations(ObjectType::MAP_EDITOR_LOCATION).at(0);
    EXPECT_NEAR(map().getStagePosition(middleOf(placed)).x, 300, 1);
    EXPECT_NEAR(map().getStagePosition(middleOf(placed)).y, 200, 1);
    const auto remove = [&] { context().mapModel().removeLocation(placed.uniqueId(), placed.objectType()); };
    EXPECT_GT(pixelsChangedBy(middleOf(placed), remove), 500);
}

TEST_F(Chart, AFrameIsAFewDrawCallsAndTakesNoMemory) {
    sendShip();
    look({1125, 1275}, map().minScale());
    advance(12'000);
    Engine::instance().capture();
    EXPECT_LE(Engine::instance().batcher().drawCalls(), 40);

    advance(3000);
    // From here the frames are stepped and not painted, so the count is that of the game's own
    // work.
    Engine::instance().setPainting(false);
    int quietFrames = 0;
    for (int frame = 0; frame < 60; ++frame) {
        const Census census;
        advance(17);
        quietFrames += census.taken() == 0;
    }
    EXPECT_GE(quietFrames, 50) << "in the others the clock ticks, and countdowns get their new texts";
}

TEST(BrokenCharts, WhatIsMissingIsToldAndTheRestCanBeSeenAndMoved) {
    // Each case replaces a pattern in one file and names the warning to expect. "layer>" matches
    // opening and closing tags alike, so the XML stays well formed; "$&s" puts an s behind
    // whatever matched, so path_dot becomes path_dots and the old name is missing. hasPlaces is
    // false where no layer is left that could hold a place.
    const struct {
        const char *file, *pattern, *instead, *warning;
        bool hasPlaces = true;
    } cases[] = {
        {"xml/mapRenderLantern.xml", "<type>mapFog", "<type>mist", "no layer of the type mapFog"},
        {"xml/mapRenderLantern.xml", "layer>", "sheet>", "renderData have no layer child", false},
        {"xml/mapRenderLantern.xml", "<width>3200", "<width>0", "renderData contains malformed metrics"},
        {"xml/mapRenderLantern.xml", "atlas>map", "atlas>no", "Missing texture willow_bay from atlas noGround1Lantern"},
        {"atlas/mapGround1Lantern.xml", "path_dot|locked|water_quad", "$&s", "mapGround1Lantern_path_dot is missing"},
        {"model/mapShip/STEAMER_MINI.g3d", "^glTF", "oops", "STEAMER_MINI"},
    };
    for (const auto& c : cases) {
        PlayedMap played;
        played.edit(c.file,
                    [&](std::string text) { return std::regex_replace(text, std::regex(c.pattern), c.instead); });
        played.enterMap();
        // The complaints are taken in portions, so they are gathered until the warning is among
        // them.
        std::string complaints;
        EXPECT_TRUE(played.until([&] {
            return (complaints += played.takeComplaints()).find(c.warning) != complaints.npos;
        })) << c.warning
            << " in " << complaints;

        MapScreen& map = played.map();
        const MapLocationModel& home = played.hometown();
        played.look(played.middleOf(home), 1);
        EXPECT_EQ(map.getInteractable(683, 384), c.hasPlaces ? &home : nullptr) << c.warning;
        const double x = map.cameraX();
        map.drag(30, 0);
        EXPECT_EQ(map.cameraX(), x + 30) << c.warning;
        // No expectation follows: the focus, the fog and a last frame only have to get through
        // without a crash, whatever is missing.
        played.fleet().setFocusOnShip("4");
        map.tweenFogAlpha(*played.outposts().getOutpost("4"), 0.8, 0.3, 0.3);
        Engine::instance().capture();
    }
}

}  // namespace brinvale::map_test
