/*
 * Plays the fleet bar from a saved start: the fixture enters the game, goes to the map and opens
 * the bar, and the tests then press buttons on the ships' cards and read the result from the
 * models or from the cards' states. Time passes only through advance(), in milliseconds, so a trip
 * or a slide is over only after it has been advanced past. A start has to be edited before open(),
 * because entering the game reads it. The last two tests play their own game and look at the
 * sorting of ships and at the two fleet views in the city.
 */
#include <fmt/format.h>

#include "client/command/fleet/FleetCommands.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/map/MapModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/ui/control/fleet/FleetOrder.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/pieces/Amounts.h"
#include "game/PlayedGame.h"
#include "ui/lists/ListControl.h"

namespace brinvale::fleet_windows_test {

// The start that the constructor names as "skipper"; tests that need another level or more ships
// edit this text before open().
constexpr const char* START = "harbour/starts/skipper.xml";

// The framework builds a new fixture for each test, so ships sent or gems spent in one test don't
// reach the next.
struct FleetBar : testing::Test, PlayedGame {
    FleetBar() : PlayedGame("skipper") {}
    void TearDown() override {
        advance(6000);  // the server has its say
        EXPECT_EQ(takeComplaints(), "");
    }

    // Goes to the map with no ship chosen, then opens the bar and gives it 400 ms. A failed ASSERT
    // here ends only open(), and the test that called it runs on.
    void open() {
        ASSERT_TRUE(enter());
        context().sharedDispatcher().goToMap.dispatch(nullptr);
        tap("btnFleet");
        advance(400);
    }

    // Dereferences what the model returns, so the id must belong to a ship that exists.
    static ShipModel& ship(const char* id) { return *context().vesselsModel().getShip(id); }
    /// Scrolls to it first.
    Ref<IView> card(const char* shipId) {
        // The renderers come from a pool, so the row is found by its index after scrolling. The
        // view returned may show another ship once the list changes; ask again rather than keep
        // it.
        const auto list = control<ListControl>("lstShips");
        const int index = list->dataProvider()->getItemIndex(refOf(&ship(shipId)));
        list->scrollToItem(index);
        advance(40);
        for (const auto& row : list->rendererPool())
            if (row->index() == index) return row->view();
        throw Error("The ship has no card");
    }
    // Dispatches the trigger on the component itself, with no pointer involved. A button that the
    // card shows as switched off is triggered all the same, so the code behind it has to refuse.
    static void press(const Ref<IView>& card, const char* button) {
        card->componentsMap()->itemFor<IHaveInteraction>(button)->onTriggered().dispatch();
    }
    // The card's button picks the ship, the click on the map picks the site and btnSend confirms.
    // The last tap brings the bar back, so that card() can be used again at once.
    void send(const char* shipId, const char* siteId) {
        press(card(shipId), "btnSail");
        MapScreenUIControl::current()->handleClick(
            context().mapModel().getLocation(siteId, ObjectType::UPGRADEABLE).get());
        tap("btnSend");
        tap("btnFleet");
    }
};

TEST_F(FleetBar, AShipThatHasLoadedIsNotCalledBackHoweverShortItsTrip) {
    open();
    send("2", "1");
    // Half of such a trip is shorter than TIME_TO_CANCEL, which makes it the short trip that this
    // test needs.
    ASSERT_LT(ship("2").travelTime(), 2 * ShipModel::TIME_TO_CANCEL);
    EXPECT_TRUE(card("2")->isCurrentState("CANCEL_ON"));
    advance(17'000);
    const auto view = card("2");
    EXPECT_TRUE(view->isCurrentState("FROM_DEST"));
    EXPECT_TRUE(view->isCurrentState("CANCEL_OFF"));
    // The card is in CANCEL_OFF, but press() triggers the button anyway; the ship must sail on.
    press(view, "btnCancel");
    EXPECT_TRUE(isUnderWay(ship("2")));
}

TEST_F(FleetBar, AHurryIsPaidOnlyWithGemsThatAreThereAndForAShipStillAway) {
    open();
    send("2", "4");
    press(card("2"), "btnSpeedUp");
    // The start holds 635 gems, so none are left. They go while the question is already open,
    // which means that btnOk has to look at the stock again.
    context().materialModel().substractGems(635);
    tap("btnOk");
    EXPECT_TRUE(context().ui().isAnyShown(UIView::OUT_OF_GEMS));
    EXPECT_TRUE(isUnderWay(ship("2")));
    tap("btnClose");

    context().materialModel().addMaterialPlayer("2", 635);
    press(card("2"), "btnSpeedUp");
    // travelTime() is in seconds and advance() takes milliseconds. The extra second brings the
    // ship home while the question is still open, and the answer must then cost nothing.
    advance(1000 * (ship("2").travelTime() + 1));
    tap("btnOk");
    EXPECT_EQ(stockOf("2"), 635);
}

TEST_F(FleetBar, BeginnersHurryWithoutAQuestionOrAPrice) {
    // The nine characters of the last "<level>20" are replaced and the closing tag stays, so the
    // player starts at level 5.
    edit(START, [](std::string start) { return start.replace(start.rfind("<level>20"), 9, "<level>5"); });
    open();
    send("2", "1");
    EXPECT_EQ(card("2")->componentsMap()->itemFor<IHaveText>("lblSpeedUp")->text(), "FREE");
    press(card("2"), "btnSpeedUp");
    // Neither btnOk nor any time lies between the press and this check: the hurry has to take
    // effect at once.
    EXPECT_FALSE(isUnderWay(ship("2")));
    EXPECT_EQ(stockOf("2"), 635);
}

TEST_F(FleetBar, TheShipWhoseCardSlidGoesToTheDepotThoughTheCardHasAnotherByThen) {
    open();
    // The view is kept on purpose. While it slides away for ship 3, ship 1 leaves the list too, so
    // by the end of the slide the view may stand for another ship; the depot must still get ship
    // 3.
    const auto view = card("3");
    press(view, "btnDepot");
    advance(100);
    SendShipToDepotCommand(ship("1"), true);
    advance(500);
    EXPECT_FALSE(ship("3").isActive());
    EXPECT_EQ(context().vesselsModel().getShips(true).size(), 4u);
    // The view is used again for another ship, so the slide has to put its group back to 0.
    EXPECT_EQ(view->componentsMap()->itemFor<IBaseControl>("grpCard")->y(), 0);

    press(card("2"), "btnSail");
    SendShipToDepotCommand(ship("2"), true);
    // btnSail had made ship 2 the one to be sent; a ship that goes to the depot must not stay
    // chosen.
    EXPECT_FALSE(context().vesselsModel().getSendShipData());
}

TEST_F(FleetBar, AShipWithoutABerthIsUnloadedSentAndFoundAmongTheCards) {
    std::string more;
    for (int id = 7; id <= 14; ++id)
        more += fmt::format(
            "<item><def_id>3</def_id><inst_id>{}</inst_id><source_type>shop</source_type><activated>now-900</activated>"
            "<captain_id>0</captain_id></item>",
            id);
    edit(START, [&](std::string start) {
        // Each position is searched just before its own insertion, so the first insertion can't
        // spoil the second. The "0" goes behind the last digit of the limit: 6 would become 60.
        start.insert(start.find("</ship>"), more);
        return start.insert(start.find("</ship_slot_max>"), "0");
    });
    open();
    ASSERT_EQ(ship("14").state(), ShipModel::PENDING);
    send("14", "1");
    // Back to the start of the list, so that the position checked below is the work of
    // setFocusOnShip() alone.
    control<ListControl>("lstShips")->setScrollPosition(0);
    context().vesselsModel().setFocusOnShip("14");
    advance(400);
    // Cards are 460 wide, so the fourteenth begins at 13 * 460 = 5980 and enters a view 1920 wide
    // only beyond 4060. This has to be checked before card() is called, which scrolls by itself.
    EXPECT_GT(control<ListControl>("lstShips")->scrollPosition(), 13 * 460 - 1920);
    EXPECT_TRUE(card("14")->isCurrentState("SELECTED"));

    advance(31'000);
    ASSERT_EQ(ship("14").state(), ShipModel::PENDING);
    press(card("14"), "btnCollect");
    EXPECT_EQ(stockOf("4"), 965);
    advance(1000);  // sooner, it would be the second press of a hasty hand
    send("14", "2");
    EXPECT_EQ(ship("14").state(), ShipModel::AT_SEA);
}

// Ship 5 leads the LIST order up to 30 seconds after it left and drops back at 31. Ship 4 still
// leads at 31 but not at 33, so with the same limit it left one or two seconds later. The BAR
// order ignores departures even after 5 seconds.
TEST(FleetViews, TheListAlonePutsShipsThatHaveJustLeftOnTop) {
    PlayedGame played("oldhand");
    ASSERT_TRUE(played.enter());
    const std::int64_t left = context().vesselsModel().getShip("5")->sentTimestamp();
    const struct {
        FleetOrder order;
        int seconds;
        const char* ships;
    } cases[] = {{FleetOrder::BAR, 5, "12543"},
                 {FleetOrder::LIST, 30, "54123"},
                 {FleetOrder::LIST, 31, "41253"},
                 {FleetOrder::LIST, 33, "12543"}};
    for (const auto& c : cases) {
        auto ships = context().vesselsModel().getShips(true);
        sortShips(ships, c.order, left + c.seconds);
        std::string ids;
        for (const auto& ship : ships) ids += ship->objectId();
        EXPECT_EQ(ids, c.ships) << c.seconds;
    }
}

TEST(FleetViews, NeitherStaysOpenInTheCity) {
    PlayedGame played("oldhand");
    ASSERT_TRUE(played.enter());
    for (const UIView* id : {&UIView::FLEET_OVERVIEW, &UIView::FLEET_OVERVIEW2}) {
        context().ui().show(*id, WindowLayer::LAST_WORLD_LAYER);
        // Without this check the one after the frame would also pass for a view that had never
        // opened.
        ASSERT_TRUE(context().ui().isAnyShown(*id));
        played.advance(40);
        EXPECT_FALSE(context().ui().isAnyShown(*id));
    }
    EXPECT_EQ(played.takeComplaints(), "");
}

}  // namespace brinvale::fleet_windows_test
