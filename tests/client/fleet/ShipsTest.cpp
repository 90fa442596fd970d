#include "FleetRun.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/fleet/VoyageCommands.h"
#include "client/game/definition/fleet/PathDefinitions.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipDock.h"

namespace brinvale::ships_test {

class Ships : public FleetRun {
protected:
    static std::string moored(const std::string& id) { return "<item def_id='1' inst_id='" + id + "' activated='1'/>"; }
    static std::string underWay(const std::string& id, int seconds, const std::string& more = "") {
        return "<item def_id='1' inst_id='" + id + "' activated='1' sent='" + ago(seconds) + "' " + more +
               " type='upgradeable' target_id='1' target_level='1' cargo='30' crew='2'/>";
    }
    void enterWith(const std::string& ships) { enter("<ship>" + ships + "</ship>"); }

    static UpgradeableModel& site(std::string_view id = "1") {
        return *context().mapModel().getLocation<UpgradeableModel>(id, ObjectType::UPGRADEABLE);
    }
    static void send(std::string_view id, std::string_view siteId = "1") {
        UpgradeableSendShipCommand{*ship(id), site(siteId), 30, 2};
    }

    /// "10 AT_SEA, 60 TO_DOCKS": what becomes of the ship in the next seconds.
    std::string watch(std::string_view id, int seconds) {
        const auto state = [&] {
            return std::string(ShipModel::nameOf(ship(id)->state()).substr(sizeof("ShipModel")));
        };
        std::string story = "0 " + state(), last = state();
        bool wasHalfway = ship(id)->halfwayPassed();
        passSeconds(0.1);
        for (int second = 1; second <= seconds; ++second) {
            passSeconds(1);
            if (ship(id)->halfwayPassed() && !std::exchange(wasHalfway, true)) story += ", " + toText(second) + " half";
            if (state() != last) story += ", " + toText(second) + " " + (last = state());
        }
        return story;
    }
};

TEST_F(Ships, AVoyageKeepsItsTimesOnTheLongWayAndTheShortOne) {
    enterWith(moored("1"));
    for (const bool isFast : {false, true}) {
        context().gameSettings().setFastShips(isFast);
        send("1");
        EXPECT_EQ(fleet().countCommoditiesOnTheWay(), 30);
        EXPECT_EQ(watch("1", 80), "0 FROM_DOCKS, 10 AT_SEA, 31 half, 60 TO_DOCKS, 70 AT_DOCKS");
        const auto cargo = fleet().getShipCargoByObjectId("1");
        ASSERT_TRUE(cargo);
        EXPECT_EQ(cargo->bounds(), (Rect{200, 50, 30, 30}));
        EXPECT_EQ(ship("1")->alpha(), 1);
        EXPECT_EQ(ship("1")->travelTime(), 0);

        listen(*cargo, {CargoModelEvent::SINK});
        listen(*ship("1"), {ShipModelEvent::CARGO_CLAIMED});
        if (!isFast) listen(fleet(), {VesselsModelEvent::SHIP_CARGO_CLAIMED});
        EXPECT_EQ(fleet().claimShipCargo("1"), cargo);
        EXPECT_TRUE(takeHeard().starts_with("SINK CARGO_CLAIMED"));
        EXPECT_FALSE(cargo->interactable());
        EXPECT_EQ(fleet().countCommoditiesOnTheWay("4"), 0);
    }
    EXPECT_EQ(site().progress(), 60);
}

TEST_F(Ships, AFastShipTakesTheShortWayAndFadesAtItsEnd) {
    enterWith(moored("1"));
    context().gameSettings().setFastShips(true);
    send("1");
    const auto at = [&](double seconds) { return passSeconds(seconds), ship("1"); };
    EXPECT_NEAR(at(5)->isoY(), 100, 2);
    EXPECT_TRUE(ship("1")->isMoving());
    EXPECT_EQ(ship("1")->alpha(), 1);
    EXPECT_NEAR(at(3.5)->alpha(), 0.5, 0.05);
    EXPECT_EQ(at(2)->isoY(), 200);
    EXPECT_NEAR(at(54.5)->isoX(), 150, 2);
    EXPECT_NEAR(ship("1")->alpha(), 0.5, 0.05);
}

TEST_F(Ships, ALoginFindsEveryShipWhereItWouldBe) {
    const std::pair<int, const char*> cases[] = {
        {3, "0 FROM_DOCKS, 7 AT_SEA, 28 half, 57 TO_DOCKS, 67 AT_DOCKS"},
        {10, "0 AT_SEA, 21 half, 50 TO_DOCKS, 60 AT_DOCKS"},
        {40, "0 AT_SEA, 20 TO_DOCKS, 30 AT_DOCKS"},
        {55, "0 TO_DOCKS, 15 AT_DOCKS"},
        {65, "0 TO_DOCKS, 5 AT_DOCKS"},
        {70, "0 AT_DOCKS"},
    };
    for (const auto& [seconds, story] : cases) {
        GameContext::setValue(make<SynchronizedTime>(NOW));
        enterWith(underWay("1", seconds));
        EXPECT_EQ(site().progressOnTheWay(), seconds < 31 ? 30 : 0) << seconds;
        EXPECT_EQ(watch("1", 70), story);
        EXPECT_EQ(site().progress(), 30) << "delivered once, after " << seconds;
        EXPECT_TRUE(fleet().getShipCargoByObjectId("1"));
    }
}

TEST_F(Ships, AShipThatHasJustLeftSailsOnWhenEveryWayOutIsTaken) {
    enterWith(underWay("1", 5) + underWay("2", 4) + underWay("3", 3));
    EXPECT_EQ(watch("3", 60), "0 AT_SEA, 28 half, 57 PENDING");
}

TEST_F(Ships, AFreedBerthGoesToWhoeverCameHomeFirst) {
    enterWith(underWay("late", 100, "loaded='1'") + underWay("early", 200, "loaded='1'") + moored("a") + moored("b"));
    EXPECT_EQ(ship("early")->state(), ShipModel::PENDING);
    EXPECT_EQ(fleet().getShipsData().pendingCount, 2);
    EXPECT_EQ(site().progress(), 0) << "the server has those loads already";

    std::string told;
    fleet().addEventListener(VesselsModelEvent::SHIP_STATE_CHANGED, unowned([&](const Event& event) {
                                 told += static_cast<const VesselsModelEvent&>(event).ships[0]->objectId() + " ";
                             }));
    send("b");
    EXPECT_EQ(told, "early b ");
    EXPECT_EQ(ship("early")->dock(), ship("b")->dock());
    EXPECT_EQ(ship("late")->state(), ShipModel::PENDING);
    // That berth has no way out.
    EXPECT_EQ(watch("b", 12), "0 FROM_DOCKS, 10 AT_SEA");
}

TEST_F(Ships, AShipThatWaitsGoesStraightToSea) {
    enterWith(moored("a") + moored("b") + moored("c"));
    send("c");
    DeactivateShipCommand{*ship("a")};
    EXPECT_EQ(watch("c", 70), "0 AT_SEA, 31 half, 50 TO_DOCKS, 60 AT_DOCKS");
}

TEST_F(Ships, ALoadThatIsDeliveredIsNotGivenBack) {
    enterWith(moored("1"));
    send("1", "2");
    passSeconds(10.5);
    EXPECT_TRUE(ship("1")->canCancel(NOW + 10));
    passSeconds(1);
    EXPECT_FALSE(ship("1")->canCancel(NOW + 11));

    const std::size_t tasks = context().communicationStack().tasksWaitingCount();
    CancelShipCommand{*ship("1")};
    EXPECT_EQ(context().communicationStack().tasksWaitingCount(), tasks);
    EXPECT_EQ(context().sailorsModel().sailorsCount(), -2);
    EXPECT_EQ(ship("1")->state(), ShipModel::AT_SEA);
}

TEST_F(Ships, CargoIsNeitherReplacedNorClaimedTwice) {
    enterWith(underWay("1", 100, "loaded='1'"));
    const ShipCargoModel* cargo = ship("1")->cargo();
    warnings->count = 0;
    send("1");
    EXPECT_EQ(ship("1")->cargo(), cargo);
    EXPECT_EQ(site().progressOnTheWay(), 0);
    EXPECT_EQ(context().sailorsModel().sailorsCount(), 0);
    EXPECT_TRUE(fleet().claimShipCargo("1"));
    EXPECT_FALSE(fleet().claimShipCargo("1"));
    EXPECT_EQ(warnings->count, 2);
}

TEST_F(Ships, AShipThatIsCalledBackFromTheDepotFadeStays) {
    enterWith(moored("1") + moored("2") + moored("3"));
    SendShipToDepotCommand{*ship("1"), false};  // the third takes its berth
    passSeconds(1);
    ActivateShipCommand{*ship("1")};
    SendShipToDepotCommand{*ship("2"), false};
    SendShipToDepotCommand{*ship("3"), false};
    passSeconds(1);
    ActivateShipCommand{*ship("3")};
    passSeconds(11);
    EXPECT_EQ(ship("2")->state(), ShipModel::IDLE);
    for (const char* id : {"1", "3"}) {
        EXPECT_EQ(ship(id)->state(), ShipModel::AT_DOCKS) << id;
        EXPECT_EQ(ship(id)->alpha(), 1) << id;
    }
}

TEST_F(Ships, SlotsDecideWhoServes) {
    enterWith(moored("1") + "<item def_id='1' inst_id='2' capacity_level='3'/>");
    listen(fleet(), {VesselsModelEvent::SHIP_ADDED, VesselsModelEvent::SHIP_ACTIVATED});
    EXPECT_EQ(fleet().addShip("2", "shop")->state(), ShipModel::AT_DOCKS);
    EXPECT_EQ(fleet().addShip("1", "reward")->state(), ShipModel::IDLE);
    fleet().activateShip("2");
    EXPECT_EQ(takeHeard(), "SHIP_ADDED SHIP_ACTIVATED SHIP_ADDED ");
    EXPECT_EQ(fleet().getSlotUsage(), 3);
    EXPECT_EQ(fleet().getWeakestActiveShip(2), ship("100"));
    EXPECT_EQ(fleet().getStrongestInactiveShip(1), ship("2"));
    EXPECT_EQ(fleet().getShipDefIdCount("1", std::vector<std::string>{"reward"}), 1);
}

TEST_F(Ships, ALevelTakesEffectWhenTheShipHasNothingToDo) {
    enterWith(moored("1") + underWay("2", 20) + underWay("3", 5));
    for (const char* id : {"1", "2", "3"}) fleet().upgradeShipToLevel(id, 2, ShipLevelDefinition::BOTH);
    EXPECT_EQ(ship("1")->capacity(), 25);
    EXPECT_EQ(std::pair(ship("2")->capacity(), ship("2")->upgradeLevel()), std::pair(20, 2));
    fleet().claimShipCargo("2");
    CancelShipCommand{*ship("3")};
    for (const char* id : {"2", "3"}) EXPECT_EQ(ship(id)->capacity(), 25) << id;
}

TEST_F(Ships, TheFocusIsToldWhenItMoves) {
    enterWith(moored("1") + moored("2") + underWay("3", 45));
    listen(fleet(), {VesselsModelEvent::SHIP_FOCUSED});
    fleet().setFocusOnShip();
    fleet().setFocusOnShip("3");
    fleet().setFocusOnShip("3");
    EXPECT_EQ(takeHeard(), "SHIP_FOCUSED ");
    passSeconds(16);
    EXPECT_EQ(takeHeard(), "SHIP_FOCUSED ") << "nobody follows a ship that waits";
    EXPECT_FALSE(ship("3")->isFocusedIn());
}

TEST_F(Ships, AnOfferedShipLeavesForGoodEvenWithoutABerth) {
    enterWith("");
    const auto guest = newShip();
    guest->setOfferId("4");
    listen(*guest, {ShipModelEvent::STATE_CHANGED, ShipModelEvent::SAILING_ON_SEA_FINISHED});
    guest->setSailFromDocks();
    passSeconds(20);
    EXPECT_EQ(takeHeard(), "STATE_CHANGED STATE_CHANGED ");
    EXPECT_EQ(guest->state(), ShipModel::AT_SEA);

    const auto berth = context().definitions().getDefinition<ShipPathDefinition>(ObjectType::SHIP_PATH, "1");
    const Ref<ShipDock> pool[] = {make<ShipDock>(*berth, "merchant_offer")};
    ShipDock::tryToAssignArrivalDock(*guest, pool);
    EXPECT_EQ(guest->state(), ShipModel::PENDING) << "it came from the shop";
}

TEST_F(Ships, ALoginThatMakesNoSenseCostsOnlyTheShipsThatItNames) {
    enterWith("");
    const int usual = std::exchange(warnings->count, 0);
    enterWith(
        "<item def_id='99' inst_id='a'/>"
        "<item def_id='1' inst_id='b' sent='5' type='upgradeable' target_id='9'/>"
        "<item def_id='1' inst_id='c' sent='5' type='moon' target_id='1'/>"
        "<item def_id='1' inst_id='d' sent='1e300' type='upgradeable' target_id='1' target_level='-7' cargo='1e99'"
        " capacity_level='4000000000' captain_id='8'/>" +
        moored("e"));
    passSeconds(1);
    EXPECT_GE(warnings->count, usual + 4);
    EXPECT_EQ(fleet().totalShips(), 2);
    EXPECT_EQ(ship("e")->state(), ShipModel::AT_DOCKS);
}

}  // namespace brinvale::ships_test
