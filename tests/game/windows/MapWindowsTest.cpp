/*
 * Checks the overlays and windows that belong to places on the map. The fixture enters a saved
 * game and goes to the map; tests then choose a ship, click a place through the map's control or
 * change the models, and look at what the views make of it. Much of this is about endings: a
 * window, a highlight or a lifted fog must go when its place, its overlay or the map itself goes.
 * The last test needs no game and checks only how two portraits are laid out.
 */
#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/map/FogView.h"
#include "client/render/map/MapFogLayerRenderer.h"
#include "client/render/map/MapScreen.h"
#include "client/ui/control/map/Crossroad.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "game/PlayedGame.h"

namespace brinvale::map_windows_test {

struct MapWindows : testing::Test, PlayedGame {
    MapWindows() : PlayedGame("veteran") {}
    // If the game can't be entered, this fatal failure keeps the test body from running, so tests
    // may rely on the map being there.
    void SetUp() override {
        ASSERT_TRUE(enter());
        context().sharedDispatcher().goToMap.dispatch(nullptr);
        advance(100);
    }
    void TearDown() override {
        advance(40);  // pictures may still be on their way
        EXPECT_EQ(takeComplaints(), "");
    }

    static Ref<MapLocationModel> site(const char* id) {
        return context().mapModel().getLocation(id, ObjectType::UPGRADEABLE);
    }
    // Gives null when the place has no overlay of this kind; the table below reads that as "none".
    static Ref<IView> overlay(const UIView& kind, const Ref<MapLocationModel>& place) {
        const auto controller = context().ui().getControllerForTarget(kind, place.get());
        return controller ? controller->view() : nullptr;
    }
    static std::string textOf(const Ref<IView>& view, const char* id) {
        return view->componentsMap()->itemFor<IHaveText>(id)->text();
    }
    // An id that no ship has, such as "none", clears the choice.
    static void choose(const char* shipId) {
        context().vesselsModel().setSendShipData(context().vesselsModel().getShip(shipId).get());
    }
};

TEST_F(MapWindows, EveryOverlayTellsHowItsPlaceStands) {
    const GameContext& run = context();
    const struct {
        const UIView& kind;
        Ref<MapLocationModel> place;
        const char* state;
    } cases[] = {
        {UIView::UPGRADEABLE_MAP_INFO, site("4"), "default"},
        {UIView::UPGRADEABLE_MAP_INFO, site("3"), "PROGRESS_ON_THE_WAY"},
        {UIView::UPGRADEABLE_MAP_INFO, site("5"), "REFRESHING"},
        {UIView::UPGRADEABLE_MAP_INFO, site("7"), "FINISHED"},
        {UIView::CONTRACTOR_MAP_INFO, run.contractorsModel().getContractor("5"), "FINISHED"},
        {UIView::CONTRACTOR_MAP_INFO, run.contractorsModel().getContractor("1"), "none"},
        {UIView::OUTPOST_MAP_INFO, run.outpostsModel().getOutpost("1"), "none"},
        {UIView::SOCIAL_CONTRACTOR_MAP_INFO, run.socialContracts().getContractor("3"), "COUNTDOWN"},
    };
    // The views are asked for one by one, after the whole table is built, and a missing one is
    // compared as "none".
    for (const auto& c : cases) {
        const auto view = overlay(c.kind, c.place);
        EXPECT_EQ(view ? view->currentState() : "none", c.state) << c.place->name();
    }

    MapLocationModel& target = *run.vesselsModel().getShip("4")->mapLocation();
    // Adding its own negative brings the counter to zero before the ship is cancelled. The place
    // is taken from the ship beforehand, while the ship is still bound for it.
    target.addProgressOnTheWay(-target.progressOnTheWay());
    run.vesselsModel().cancelShip("4");
    EXPECT_EQ(overlay(UIView::UPGRADEABLE_MAP_INFO, site("3"))->currentState(), "default");
    EXPECT_EQ(textOf(overlay(UIView::CONTRACTOR_MAP_INFO, run.contractorsModel().getContractor("2")), "lblProgress"),
              "3/5");
}

TEST_F(MapWindows, PlacesThatTheChosenShipCannotReachLoseTheirOverlayUnlessTheyHaveNews) {
    const auto asks = context().socialContracts().getContractor("2"),
               waits = context().socialContracts().getContractor("3");
    const auto isSeen = [](const auto& place) {
        return overlay(UIView::SOCIAL_CONTRACTOR_MAP_INFO, place)->root()->visible();
    };
    // Ship 2 can't reach the first contractor, who stays visible only through a notification. Once
    // that is removed the overlay goes, while the other contractor keeps his. Ship 1 can reach the
    // first one, so choosing it brings the overlay back without any news.
    choose("2");
    EXPECT_TRUE(isSeen(asks));
    context().notificationModel().removeNotification(*asks);
    EXPECT_FALSE(isSeen(asks));
    EXPECT_TRUE(isSeen(waits));
    choose("1");
    EXPECT_TRUE(isSeen(asks));
}

TEST_F(MapWindows, ASitesYieldIsThatOfTheShipChosenNow) {
    // The view is fetched once and kept, so the text has to change in the existing overlay
    // whenever another ship is chosen, or none.
    const auto view = overlay(UIView::UPGRADEABLE_MAP_INFO, site("4"));
    for (const auto& [ship, yield] : {std::pair{"2", "+144"}, {"1", "+190"}, {"none", "x2"}}) {
        choose(ship);
        EXPECT_EQ(textOf(view, "lblProgress"), yield);
    }
}

TEST_F(MapWindows, NothingOfTheMapStaysWhenItIsLeft) {
    // Goes up when the site is highlighted and down when that ends. It must be back at exactly 0
    // after the map is left: 1 would be a highlight that stayed, -1 one that was taken away twice.
    int highlights = 0;
    site("4")->addEventListener(MapLocationModelEvent::MOUSE_OVER, unowned([&](const Event&) { ++highlights; }));
    site("4")->addEventListener(MapLocationModelEvent::MOUSE_OUT, unowned([&](const Event&) { --highlights; }));
    choose("1");
    MapScreenUIControl::current()->handleClick(site("4").get());
    ASSERT_EQ(highlights, 1);
    context().sharedDispatcher().goToCity.dispatch();
    EXPECT_EQ(highlights, 0);
    for (const UIView* id : {&UIView::UPGRADEABLE_SEND_SHIP, &UIView::SEND_SHIP_INFO, &UIView::UPGRADEABLE_MAP_INFO})
        EXPECT_FALSE(context().ui().isAnyShown(*id)) << id->modelName();
}

TEST_F(MapWindows, AWindowGoesWithItsPlaceAndNoShipBringsItBack) {
    MapScreenUIControl& map = *MapScreenUIControl::current();
    const auto hide = [](const char* id) { context().mapModel().hideLocations({id}, ObjectType::UPGRADEABLE); };
    for (const auto& [id, window] :
         {std::pair{"20", &UIView::UPGRADEABLE_SEND_SHIP}, {"5", &UIView::DESTINATION_REFRESHING}}) {
        map.handleClick(site(id).get());
        // Hiding another place comes first, to show that the window depends on its own place and
        // not on just any change of the map.
        hide("4");
        ASSERT_TRUE(context().ui().isAnyShown(*window)) << id;
        hide(id);
        EXPECT_FALSE(context().ui().isAnyShown(*window)) << id;
        // The control could still remember the place that was clicked last; it must not open a
        // window for one that is hidden.
        map.openFastLocationModel();
        EXPECT_FALSE(context().ui().isAnyShown(*window)) << id;
    }
}

TEST_F(MapWindows, ACrossroadThatGoesTakesItsQuestionAlong) {
    MapScreenUIControl::current()->handleClick(context().mapModel().getLocation("1", ObjectType::CROSSROAD).get());
    advance(500);
    tap("btnFirst");
    ASSERT_TRUE(isOpen(UIView::CROSSROAD_CONFIRMATION));
    // The question was opened from the crossroad's window, so both have to close when the place is
    // hidden.
    context().mapModel().hideLocations({"1"}, ObjectType::CROSSROAD);
    EXPECT_FALSE(isOpen(UIView::CROSSROAD) || isOpen(UIView::CROSSROAD_CONFIRMATION)) << shown();
}

TEST_F(MapWindows, FogClosesAgainWhenItsOverlayIsMadeAnewUnderThePointer) {
    OutpostsModel& outposts = context().outpostsModel();
    const auto watch = outposts.getOutpost("4");
    const FogView& cloud = *context().mapScreen().fogLayer()->fogViewOf(watch->unlockedFogKeys().back());
    const auto components = overlay(UIView::OUTPOST_MAP_INFO, watch)->componentsMap();
    components->itemFor<IHaveInteraction>("btnInteraction")->onMouseOver().dispatch();
    advance(400);
    ASSERT_LT(cloud.alpha(), 0.5);
    // An empty list of outposts is enough to have the overlays made anew. The old button goes
    // without a mouse-out, so the fog would stay open if only that event closed it.
    outposts.dispatchEvent(OutpostsModelEvent(OutpostsModelEvent::ADDED_OUTPOSTS, std::vector<Ref<OutpostModel>>()));
    advance(400);
    EXPECT_EQ(cloud.alpha(), FogView::COVERED_ALPHA);
}

TEST_F(MapWindows, AWindowBesideAPlaceStaysOnTheScreenWhereverThatIs) {
    for (const auto& place : context().mapModel().getLocations(ObjectType::UPGRADEABLE)) {
        MapScreenUIControl::current()->handleClick(place.get());
        const auto window = context().ui().controllerFor(UIView::UPGRADEABLE_SEND_SHIP);
        // Not every place offers to send a ship; those without this window are passed over.
        if (!window) continue;
        // The bounds are in units of the interface, whose screen here is 1920 by 1080, and an edge
        // may touch the border.
        const UIRectangle box = *window->viewBounds();
        EXPECT_TRUE(box.x >= 0 && box.y >= 0 && box.x + box.width <= 1920 && box.y + box.height <= 1080)
            << place->name();
    }
}

TEST(Crossroads, PortraitsShareOneScaleAndTheirMiddle) {
    // Both portraits are enlarged by 1.9: 200 by 400 becomes 380 by 760, and 200 by 300 becomes
    // 380 by 570. Their middles share the height 140 + 380 = 235 + 285 = 520 and lie at 120 and
    // 1240, equally far from the middle of the width of 1360.
    const auto places = Crossroad::placePortraits({200, 400}, {200, 300}, 1360);
    ASSERT_TRUE(places);
    EXPECT_EQ((*places)[0], (Rect{-70, 140, 380, 760}));
    EXPECT_EQ((*places)[1], (Rect{1050, 235, 380, 570}));
    // Portraits without height allow no scale, so the result is empty and must be tested before it
    // is used.
    EXPECT_FALSE(Crossroad::placePortraits({200, 0}, {200, 0}, 1360));
}

}  // namespace brinvale::map_windows_test
