#include "DemoGame.h"
#include "client/command/HeartbeatCommand.h"
#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/command/city/BuildingCommands.h"
#include "client/command/city/ClaimCommands.h"
#include "client/command/fleet/CaptainCommands.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/fleet/VoyageCommands.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"

namespace brinvale::fleet_test {

class Fleet : public DemoGame {
protected:
    static VesselsModel& fleet() { return context().vesselsModel(); }
    static ShipModel& ship(std::string_view id) { return *fleet().getShip(id); }
    template <class T>
    static T& kind(ObjectType type, std::string_view id) {
        return *context().definitions().getDefinition<T>(type, id);
    }

    static void upgrade(std::string_view id, ShipLevelDefinition::Type type, bool forGems = false) {
        const int level = 1 + (type == ShipLevelDefinition::CAPACITY ? ship(id).capacityUpgradeLevel()
                                                                     : ship(id).sailorsUpgradeLevel());
        const PriceDefinition& price = *ship(id).getPrice(level, type);
        UpgradeShipCommand{id, level, price.xp, price.materialPrice, forGems ? price.gemPrice : 0, type};
    }
    static void claimCargo(std::string_view id) {
        const auto cargo = fleet().getShipCargoByObjectId(id);
        ClaimShipCargoCommand{cargo.get()};
        ResourcesAndXpChangeCommand{cargo->gain()};
    }
    static void claimCatch(std::string_view id) {
        const auto crate = fleet().getBoatCargoByObjectId(id);
        ClaimBoatCargoCommand{*crate};
        context().materialModel().addBoatCargo(crate->cargo());
    }

    /// What must outlive a run.
    static std::set<std::string> facts() {
        std::set<std::string> facts{"xp " + toText(context().playerModel().xp())};
        for (const auto& [id, material] : context().materialModel().getPlayerMaterials())
            facts.insert(material.toString());
        for (const auto& s : fleet().getShips())
            facts.insert("ship " + s->objectId() + " of " + s->defId() + " from " + s->sourceType() + " at " +
                         toText(s->capacityUpgradeLevel()) + "/" + toText(s->sailorsUpgradeLevel()) +
                         (s->isActive() ? " serves" : " rests") +
                         (s->captain() ? " under " + s->captain()->objectId() : ""));
        for (const auto& c : fleet().getMyCaptains())
            facts.insert("captain " + c->objectId() + " of " + c->defId() + " on " + c->shipId() + " gives " +
                         toText(c->bonusAmount()) + " x" + toText(c->charges()));
        for (const auto& boat : fleet().getBoats())
            facts.insert("boat " + boat->objectId() + " at " + toText(boat->level()));
        for (const auto& id : fleet().cptNewDefIds()) facts.insert("offered " + id);
        for (const auto& id : fleet().cptSoldOutRotatedDefIds()) facts.insert("sold out " + id);
        return facts;
    }
    void expectTheSameAfterALogin() {
        settle();
        const auto before = facts();
        login();
        EXPECT_EQ(facts(), before);
    }
};

TEST_F(Fleet, ShipsAreBoughtUpgradedAndLaidUp) {
    begin("veteran", [](Ledger& ledger) { ledger.addMaterial("18", 100); });
    const double coins = stock("1"), gems = stock("2");
    BuyShipCommand{kind<ShipDefinition>(ObjectType::SHIP, "2"), false};
    BuyShipCommand{kind<ShipDefinition>(ObjectType::SHIP, "5"), true};
    EXPECT_EQ(std::pair(coins - stock("1"), gems - stock("2")), std::pair(700.0, 90.0));
    EXPECT_TRUE(ship("100").isActive() && !ship("101").isActive()) << "one slot was free";
    ActivateShipCommand{ship("101")};
    expectTheSameAfterALogin();

    upgrade("100", ShipLevelDefinition::BOTH);
    upgrade("100", ShipLevelDefinition::BOTH, true);
    upgrade("7", ShipLevelDefinition::SAILORS);
    upgrade("7", ShipLevelDefinition::CAPACITY);
    SendShipToDepotCommand{ship("1"), false};
    ActivateShipCommand{ship("101")};
    expectTheSameAfterALogin();
    EXPECT_EQ(std::tuple(ship("100").capacity(), ship("7").level(), ship("101").isActive()), std::tuple(72, 6, true));
    EXPECT_EQ(fleet().getCaptain("1")->shipId(), "0");
}

TEST_F(Fleet, WhatIsBoughtWhileAnAnswerBringsMoreHasTheFirstNumber) {
    for (const std::string fault : {"late:9000", "cut", "mute"}) {
        begin("veteran");
        settle();
        harbour->push(HarbourServer::LATEST_PLAYER,
                      "<items><item><type>ship</type><id>3</id><amount>1</amount></item>"
                      "<item><type>captain</type><id>6</id><amount>1</amount></item></items>");
        harbour->setFaults(HarbourServer::LATEST_PLAYER, Fault::parse(fault));
        HeartbeatCommand{};
        passSeconds(8);
        if (!fault.starts_with("late")) HeartbeatCommand{};  // the answer that counts is asked for later
        BuyShipCommand{kind<ShipDefinition>(ObjectType::SHIP, "2"), false};
        const auto captain = fleet().rotatedCaptains().front();
        const PriceData price = captain->shopPrice(fleet().cptRotPlayerLevel());
        BuyCaptainCommand{*captain, price.defId, price.amount};
        settle();
        EXPECT_EQ(ship("100").defId() + ship("101").defId(), "23") << fault;
        EXPECT_EQ(fleet().getCaptain("101")->defId(), "6") << fault;
        expectTheSameAfterALogin();
    }
}

TEST_F(Fleet, AHeartbeatCountsAlthoughALaterAnswerWasLost) {
    for (const std::string fault : {"ok, ok", "ok, mute"}) {
        begin("veteran");
        settle();
        harbour->push(HarbourServer::LATEST_PLAYER,
                      "<items><item><type>ship</type><id>3</id><amount>1</amount></item></items>");
        harbour->setFaults(HarbourServer::LATEST_PLAYER, Fault::parse(fault));
        for (int i = 0; i < 120; ++i) {  // what was done while there was no network
            Task task("rate_box");
            task.set("inst_id", i);
            context().communicationStack().addTask(task);
        }
        settle();
        ASSERT_TRUE(fleet().getShip("100")) << fault;
        bool isInBooks = false;
        harbour->withLedger(HarbourServer::LATEST_PLAYER, [&](Ledger& ledger) {
            isInBooks = bool(ledger.state().child("ship").find("inst_id", "100"));
        });
        EXPECT_TRUE(isInBooks) << fault;
        DeactivateShipCommand{ship("100")};
        settle();
        EXPECT_EQ(takeComplaints(), "") << fault;
    }
}

TEST_F(Fleet, SailorsAreBoughtByTheThirteen) {
    begin("veteran", [](Ledger& ledger) { ledger.state().set("sailors", 1000); });
    const double gems = stock("2");
    BuySailorsCommand{27, 3};
    BuyMoreSailorsCommand{26, 2};
    expectTheSameAfterALogin();
    EXPECT_EQ(std::pair(context().sailorsModel().sailorsCount(), gems - stock("2")), std::pair(1053.0, 5.0));
}

TEST_F(Fleet, TheTavernsOfferIsKeptAndItsCaptainsServe) {
    begin("veteran");
    ASSERT_EQ(fleet().rotatedCaptains().size(), 5u);
    for (const auto& captain : fleet().rotatedCaptains()) {
        const PriceData price = captain->shopPrice(fleet().cptRotPlayerLevel());
        BuyCaptainCommand{*captain, price.defId, price.amount};
    }
    AssignCaptainCommand{*fleet().getCaptain("100"), ship("1"), true};
    AssignCaptainCommand{*fleet().getCaptain("101"), ship("5"), false};
    RemoveCaptainCommand{ship("5")};
    SellCaptainCommand{*fleet().getCaptain("1")};
    expectTheSameAfterALogin();
    EXPECT_EQ(fleet().captainCount(), 7);
    EXPECT_EQ(fleet().cptSoldOutRotatedDefIds().size(), 2u);
}

TEST_F(Fleet, TheFestivalsCaptainIsOnOfferAgainAfterTheLastCharge) {
    begin("veteran", [](Ledger& ledger) { ledger.addMaterial("18", 100); });
    ASSERT_EQ(fleet().totalEventCaptains(), 1);
    const CaptainDefinition& captain = *fleet().eventCaptains().front();
    const PriceData price = captain.shopPrice(fleet().cptRotPlayerLevel());
    BuyCaptainCommand{captain, price.defId, price.amount};
    AssignCaptainCommand{*fleet().getCaptain("100"), ship("1"), true};
    expectTheSameAfterALogin();
    EXPECT_EQ(fleet().cptSoldOutEventDefIds(), std::vector<std::string>{"20"});

    fleet().getCaptain("100")->setCharges(1);
    fleet().chargeCaptain("1", "100");
    EXPECT_TRUE(fleet().cptSoldOutEventDefIds().empty());
}

TEST_F(Fleet, ACaptainIsChargedForWhatTheShipCouldNotCarryWithALevelThatHasNotTakenEffect) {
    begin("veteran");
    passSeconds(31);
    claimCargo("3");
    ASSERT_EQ(ship("3").capacity(), 105);
    AssignCaptainCommand{*fleet().getCaptain("2"), ship("3"), false};
    auto& site = *context().mapModel().getLocation<UpgradeableModel>("4", ObjectType::UPGRADEABLE);
    UpgradeableSendShipCommand{ship("3"), site, 240, site.sailors()};
    EXPECT_EQ(std::pair(ship("3").cargo()->cargo(), ship("3").cargo()->cargoBonus()), std::pair(210, 30));
    const PriceDefinition& price = *ship("3").getPrice(3, ShipLevelDefinition::BOTH);
    UpgradeShipCommand{"3", 3, price.xp, {}, price.gemPrice, ShipLevelDefinition::BOTH};
    SpeedupShipCommand{ship("3"), 1};
    passSeconds(11);
    claimCargo("3");
    expectTheSameAfterALogin();
    EXPECT_EQ(std::pair(fleet().getCaptain("2")->charges(), ship("3").capacity()), std::pair(4, 135));
}

TEST_F(Fleet, ACaptainIsChargedForWhatTheSiteAskedWhenTheShipLeft) {
    begin("veteran", [](Ledger& ledger) { ledger.grant(ObjectType::CAPTAIN, "2", 1); });
    AssignCaptainCommand{*fleet().getCaptain("100"), ship("1"), true};
    auto& site = *context().mapModel().getLocation<UpgradeableModel>("4", ObjectType::UPGRADEABLE);
    UpgradeableSendShipCommand{ship("1"), site, 190, site.sailors()};
    settle();
    harbour->withLedger(HarbourServer::LATEST_PLAYER, [](const Ledger& ledger) {
        ledger.state().child("upgradeables").find("def_id", "4").set("sailors", 99);  // another ship has left since
    });
    SpeedupShipCommand{ship("1"), 1};
    passSeconds(11);
    claimCargo("1");
    expectTheSameAfterALogin();
}

TEST_F(Fleet, AVideoMultipliesAWrecksChestAndAThriftyCaptainSavesSailors) {
    begin("veteran", [](Ledger& ledger) { ledger.state().set("sailors", 1000); });
    AssignCaptainCommand{*fleet().getCaptain("3"), ship("1"), true};
    auto& wreck = *context().mapModel().getLocation<ShipwreckModel>("1", ObjectType::SHIPWRECK);
    SendShipWreckCommand{ship("1"), wreck, 8 - 4};
    CancelShipCommand{ship("1")};
    SendShipWreckCommand{ship("1"), wreck, 8 - 4};
    SpeedupShipCommand{ship("1"), 1};
    passSeconds(11);

    const double stone = stock("5");
    const auto cargo = fleet().getShipCargoByObjectId("1");
    for (int taps = 0; taps < 2; ++taps) UnloadWreckAndTreasureCommand().unloadWreck(*cargo, true, 2);
    ResourcesAndXpChangeCommand{cargo->gain()};
    EXPECT_EQ(stock("5") - stone, 680);
    expectTheSameAfterALogin();
    EXPECT_EQ(std::pair(context().sailorsModel().sailorsCount(), fleet().getCaptain("3")->charges()),
              std::pair(996.0, 5));
    EXPECT_FALSE(context().mapModel().getLocation("1", ObjectType::SHIPWRECK));
}

TEST_F(Fleet, BoatsGrowWithThePierWheneverTheirCatchIsClaimed) {
    // Seconds after the start: a turn takes 20, and the pier is ready at 25.
    for (const int claimAt : {0, 23, 30}) {
        SCOPED_TRACE(claimAt);
        begin("newgame", [](Ledger& ledger) {
            ledger.state().child("building").find("def_id", "8").set("upg_start", ledger.now() - 100);
        });
        screens->stop();  // a city on screen would do the claiming itself
        SendBoatFishingCommand{*fleet().getBoat("1")};
        for (int second = 1; second <= 66; ++second) {
            passSeconds(1);
            if (second == 25) BuildingUpgradeCommand{*context().buildablesModel().getBuilding("4")};
            if (second == claimAt) claimCatch("1");
        }
        claimCatch("1");
        EXPECT_EQ(stock("3"), 20 + 8 + 8 + 16);

        BuyBoatCommand{kind<BoatDefinition>(ObjectType::BOAT, "1"), *fleet().getFreeBoatDocks().front()};
        SendBoatFishingCommand{*fleet().getBoat("100")};
        expectTheSameAfterALogin();
        passSeconds(100);
        claimCatch("100");
        EXPECT_EQ(std::pair(stock("1"), stock("3")), std::pair(600.0 - 100, 52.0 + 4 * 16));
        expectTheSameAfterALogin();
        EXPECT_TRUE(fleet().getBoat("100")->isIdle() && !fleet().getBoatCargoByObjectId("100"));
    }
}

TEST_F(Fleet, WhatContradictsTheBooksIsRefused) {
    begin("veteran");
    const std::pair<std::string, const char*> cases[] = {
        {"send_ship_wreck</action><inst_id>4</inst_id><dest_id>1</dest_id>", "is under way"},
        {"send_ship_wreck</action><inst_id>5</inst_id><dest_id>1</dest_id>", "is in the depot"},
        {"load_ship_upgradeable</action><inst_id>3</inst_id>", "has been there already"},
        {"cancel_ship</action><inst_id>3</inst_id>", "has delivered"},
        {"unload_ship_upgradeable</action><inst_id>1</inst_id>", "has no voyage"},
        {"dock_ship_outpost</action><inst_id>2</inst_id>", "sails to a upgradeable"},
        {"upgrade_ship</action><inst_id>5</inst_id><upgrade_type>standard</upgrade_type>", "has its last level"},
        {"upgrade_ship</action><inst_id>1</inst_id><upgrade_type>sailors</upgrade_type>", "has no such upgrade"},
        {"purchase</action><type>ship</type><def_id>2</def_id><payment_type>gem</payment_type>", "sold for gems"},
        {"start_building_upg</action><inst_id>12</inst_id><level>1</level>", "is busy"},
        {"start_building_prod</action><inst_id>14</inst_id><prod_id>1</prod_id>", "is busy"},
        {"finish_boat_prod</action><inst_id>1</inst_id><turns>9</turns>", "only 4 turns"},
    };
    for (const auto& [task, why] : cases) {
        const auto collection = XmlDocument::parse(
            "<xml><task><action>" + task + "<time>" + toText(now()) + "</time></task></xml>", "a test");
        std::string said;
        try {
            harbour->withLedger(HarbourServer::LATEST_PLAYER, [&](Ledger& ledger) { ledger.book(collection); });
        } catch (const Error& refusal) {
            said = refusal.message();
        }
        EXPECT_TRUE(said.ends_with(why)) << task << ": " << said;
    }
}

}  // namespace brinvale::fleet_test
