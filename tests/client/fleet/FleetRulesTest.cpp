#include "FleetRun.h"
#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/game/definition/fleet/BoatDefinition.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/definition/fleet/PathDefinitions.h"
#include "client/game/rules/VoyageRules.h"

namespace brinvale::fleet_rules_test {

using FleetRules = FleetRun;

TEST_F(FleetRules, ACargoIsSplitBetweenShipAndCaptain) {
    const VoyageGoods site = VoyageGoods::ofSite("4", 260, 2), market{ObjectType::MATERIAL, "1", 140, 1, 3};
    struct {
        VoyageGoods goods;
        CaptainBonus captain;
        int slots, amount, bonus, xpBonus, xp;
    } cases[] = {
        {site, {}, 1, 260, 0, 0, 58},
        {site, {"capacity_flat", 30}, 1, 200, 60, 0, 58},
        {site, {"material_profit_pct", 30}, 2, 200, 60, 0, 174},
        {site, {"xp_profit_pct", 25}, 1, 260, 0, 14, 72},
        {site, {"crew_flat", 25}, 1, 260, 0, 0, 58},
        {market, {"capacity_flat", 40}, 1, 300, 120, 0, 58},
    };
    for (const auto& c : cases) {
        const ShipCargoChangeData cargo =
            VoyageRules::createCargoData({c.goods, 20, 3600, 100, c.slots, 10, 1.5, c.captain});
        EXPECT_EQ(std::tuple(cargo.amount, cargo.cargoBonus, cargo.xpForSail, cargo.xpBonusForSail, cargo.totalXp()),
                  std::tuple(c.amount, c.bonus, 58, c.xpBonus, c.xp))
            << c.captain.type;
    }
    EXPECT_EQ(VoyageRules::sailorsCost(20, {"sailors_flat", 5}), 15);
    EXPECT_EQ(VoyageRules::sailorsCost(20, {"sailors_flat", 30}), 0);
    EXPECT_EQ(VoyageRules::sailorsCost(20, {"crew_flat", 5}), 20);
}

TEST_F(FleetRules, AChangeBooksWhatItKnows) {
    enter("");
    warnings->count = 0;
    ResourcesAndXpChangeCommand{ShipCargoChangeData{ObjectType::MATERIAL, "4", 40, 10, 12, 3, 2}};
    ResourcesAndXpChangeCommand{ShipCargoChangeData{{}, "4", 40, 10, 1, 0, 1}};
    ResourcesAndXpChangeCommand{TwoResourcesChangeData{{ObjectType::CAPTAIN, "1", 1}, {ObjectType::SAILOR, "", 7}}};
    ResourcesAndXpChangeCommand{ThreeResourceChangeData{{ObjectType::MATERIAL, "4", 1}, {}, {}}};
    EXPECT_EQ(std::tuple(amount("4"), context().playerModel().xp(), context().sailorsModel().sailorsCount()),
              std::tuple(50.0, 31.0, 7.0));
    EXPECT_EQ(warnings->count, 1);
}

TEST_F(FleetRules, TwoTracksShareTheLevelsOfOneShip) {
    std::string xml = "<items><item><def_id>3</def_id><levels><level id='1'><xp>7</xp></level></levels>";
    for (const auto& [track, count] : {std::pair<std::string, int>{"capacity", 10}, {"sailors", 8}}) {
        xml += "<" + track + "_levels>";
        for (int n = 1; n <= count; ++n)
            xml += "<level id='" + toText(n) + "'><" + track + ">" + toText(n * count) + "</" + track + "></level>";
        xml += "</" + track + "_levels>";
    }
    DefinitionsDatabase& definitions = context().definitions();
    definitions.updateData(XmlDocument::parse(xml + "</item><item><def_id>4</def_id></item></items>", "a test"),
                           ObjectType::SHIP);
    const auto kind = definitions.getDefinition<ShipDefinition>(ObjectType::SHIP, "3");
    const auto ship = make<ShipModel>(kind, "1", 2, 3, "");
    EXPECT_EQ(std::tuple(ship->upgradeLevel(), ship->capacityMaxLevel(), ship->sailorsMaxLevel()), std::tuple(4, 8, 9));
    EXPECT_EQ(std::pair(ship->capacity(), ship->sailors()), std::pair(20, 24));
    EXPECT_EQ(kind->shopPrice().xp, 7);
    EXPECT_EQ(kind->getPrice(9, ShipLevelDefinition::SAILORS), nullptr);

    warnings->count = 0;
    EXPECT_EQ(kind->getCapacity(12), 100);
    EXPECT_EQ(kind->getCapacity(-3), 10);
    EXPECT_EQ(definitions.getDefinition<ShipDefinition>(ObjectType::SHIP, "4")->getCapacity(), 0);
    EXPECT_EQ(warnings->count, 3);
}

TEST_F(FleetRules, NumbersThatMakeNoPathGiveOneWarningAndNoBerth) {
    const char* cases[] = {
        "points='0,0,5' controls='1,1'",
        "points='0,0,5,x' controls='1,1'",
        "points='0,0,5,' controls='1,1'",
        "points='0,0,5,1e30' controls='1,1'",
        "points='0,0,5,5,9,9' controls='1,1'",
        "points='0,0,5,5' controls='1,1' dock_index='1'",
        "points='0,0,5,5' controls='1,1' dock_index='-1'",
        "",
    };
    for (const std::string fields : cases) {
        warnings->count = 0;
        define(ObjectType::SHIP_PATH, "<item def_id='2' " + fields + "/>");
        EXPECT_EQ(warnings->count, 1) << fields;
    }
    enter("<ship><item def_id='1' activated='1'/><item def_id='1' activated='1'/></ship>");
    EXPECT_EQ(fleet().getShipsData().pendingCount, 1);
}

TEST_F(FleetRules, ATurnTakesAtLeastASecond) {
    define(ObjectType::BOAT,
           "<item def_id='1'><levels><level turn_count='2000000000'/></levels></item><item def_id='2'/>");
    enter("<boat><item def_id='1' prod_start='1'/><item def_id='2' prod_start='1'/></boat>");
    EXPECT_EQ(context().definitions().getDefinition<BoatDefinition>(ObjectType::BOAT, "1")->nearestLevel(1).turnTime,
              1);
    EXPECT_EQ(fleet().getBoatCargo().size(), 1u);
}

}  // namespace brinvale::fleet_rules_test
