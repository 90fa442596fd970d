/*
 * Checks the commands that buy, move, upgrade and run buildings, buy ground, send boats, open
 * barrels, fill the museum and collect gifts, along with the offers DTOUtil draws up for them. The
 * fixture defines a small town, enterWith logs a player in with buildings and materials, and a
 * test then runs a command simply by constructing it as a temporary. The outcome is read from the
 * models, from the tasks sent() returns and from the notes the screens took. Reading tasks or
 * notes also empties them, so a bare sent() sets the starting point for the next comparison.
 */
#include "LiveRun.h"
#include "client/command/city/BuildingCommands.h"
#include "client/command/city/ClaimCommands.h"
#include "client/command/city/MuseumCommands.h"
#include "client/game/definition/GiftDefinition.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/shop/DTOUtil.h"

namespace brinvale::city_commands_test {

/// A town hall that allows one house at level 1, two at level 3, and a mill; the pier allows three boats.
class Town : public LiveRun {
protected:
    // The prices fit the stock enterWith hands out: the house takes 60 of the 100 of material 1
    // and exactly the 20 of material 4. The sawmill has a slot from hall level 1 on but itself
    // requires level 2, so it is counted before it can be built. Changing a number here shifts
    // expected values in several tests.
    Town() {
        define(ObjectType::BUILDING, R"(
            <item def_id='1' name='House' name_loc='HALL' type='townhall' hide='1' max_level='3'><levels>
                <level sailors_regen='10' sailors_cap='5'><slots><slot type='building' id='9' amount='1'/>
                    <slot type='building' id='10' amount='1'/><slot type='building' id='3' amount='1'/></slots></level>
                <level sailors_regen='25' sailors_cap='6' xp='30' upgrade_time='60' gem_upgrade_time='5' gem_price='7'
                       player_level='5' player_level_gem='6' texture='old' texture_new='new'>
                    <materials><material id='1' amount='100'/></materials>
                    <slots><slot type='building' id='9' amount='1'/><slot type='building' id='10' amount='1'/>
                        <slot type='building' id='3' amount='2'/></slots></level>
                <level xp='45' upgrade_time='3600' req_type='building' req_id='8' req_level='2'>
                    <slots><slot type='building' id='9' amount='2'/><slot type='building' id='10' amount='1'/>
                        <slot type='building' id='3' amount='2'/></slots></level></levels></item>
            <item def_id='9' name='House' type='house' on_grid='1' tile_width='1' tile_height='1' max_level='1'><levels>
                <level xp='10' req_type='building' req_id='1' req_level='1' gem_price='4'>
                    <materials><material id='1' amount='60'/><material id='4' amount='20'/></materials></level></levels></item>
            <item def_id='10' name='House' type='tavern' max_level='1'><levels>
                <level xp='3' req_type='building' req_id='1' iso_x='100' iso_y='200' iso_width='30' iso_height='50'>
                    <materials><material id='1' amount='5'/></materials></level></levels></item>
            <item def_id='3' name='Sawmill' name_loc='HALL' type='factory' on_grid='1' max_level='1'><levels>
                <level req_type='building' req_id='1' req_level='2'><prod_outputs>
                    <prod_output id='2' material_id='4' amount='14' time='20'>
                        <inputs><input id='3' amount='10'/><input id='1' amount='1'/></inputs></prod_output>
                </prod_outputs></level></levels></item>
            <item def_id='8' name='Pier' name_loc='YARD' type='small_workshop' hide='1' max_level='2'><levels>
                <level boat_level='1'><slots><slot type='boat' id='0' amount='3'/></slots></level>
                <level boat_level='2'><slots><slot type='boat' id='0' amount='5'/></slots></level></levels></item>)");
    }
    // The hall takes inst_id 1, so further buildings need other ids. The 41 in ai_building becomes
    // the id of the first building bought. Screens are set only after the login, so they note what
    // the test does and not the login itself.
    void enterWith(const std::string& buildings, const std::string& fields = "") {
        enter(fields + "<building><item def_id='1' inst_id='1' level='1'/>" + buildings +
              "</building><ai_building>41</ai_building><material><item def_id='1' amount='100'/><item def_id='4' "
              "amount='20'/></material>");
        showScreens();
    }
    // Dereferences the lookup unchecked, so the id has to be one that was entered or bought.
    static BuildingModel& building(std::string_view id) { return *city().getBuilding(id); }
    static BuildingModel& place(const std::string& defId) {
        // The id -1 is provisional. Placing the building gives it its real one, 41 for the first,
        // which frees -1 for the next call. A building that isn't on the grid gets no position and
        // is therefore reported at x=0 y=0.
        const auto bought = city().addBuilding(defId, false, {.objectId = "-1", .dispatchAdded = true});
        if (bought->isOnGrid()) city().setPosition("-1", 9, 10, true);
        NewBuildingPlacementCommand{*bought};
        return *bought;
    }
    /// "9:0/1" can be built, "9:1/1@3" needs level 3 of its requirement, "10:1/1#" is at its limit.
    static std::string shop() {
        std::string text;
        // The limit is asked before the requirement, so a building that has reached its limit for
        // good shows "#" and no level.
        for (const BuildingDTO& line : DTOUtil::getBuildingDTO())
            text += line.defId + ":" + toText(line.currentCount) + "/" + toText(line.maxCount) +
                    (line.maximumCountBuild ? "#"
                     : line.requirementNeed ? "@" + toText(line.requirementLevel)
                                            : "") +
                    " ";
        return text;
    }
};

TEST_F(Town, BuildingsAreBoughtAndMovedAndEachShowsItsPriceASecondLater) {
    enterWith("");
    EXPECT_EQ(shop(), "10:0/1 9:0/1 2:0/0@1 6:0/0@1 7:0/0@1 3:0/1@2 ") << "what requires nothing can't be bought";
    // Index 1 is the house, second in the list above. It needs 60 and 20 of a stock of 100 and 20,
    // so material 4 is used to the last piece.
    EXPECT_FALSE(DTOUtil::getBuildingDTO()[1].missingMaterials) << "just enough is enough";
    EXPECT_EQ(context().notificationModel().listAllItems(), "alert_building_9_0_0_0\nalert_building_10_0_0_0");

    BuildingModel& house = place("9");
    place("10");
    EXPECT_EQ(house.objectId(), "41");
    // The tavern has a fixed place, and the camera goes to the middle of its rectangle: 100 + 30 /
    // 2 = 115 and 200 + 50 / 2 = 225.
    EXPECT_EQ(screens->takeNotes(), "10 xp; 3 xp; camera 115 225; ");
    passSeconds(1.1);
    // The notes about the prices come later than those about experience, and the tavern's comes
    // before the house's although the house was bought first. The stock ends at 100 - 60 - 5 = 35.
    EXPECT_EQ(screens->takeNotes(), "-5 material1; -60 material1 -20 material4; ");
    EXPECT_EQ(amount("1"), 35);
    EXPECT_EQ(context().playerModel().xp(), 13);
    // The next house slot comes with hall level 3, hence "@3". The tavern has one slot at all
    // three levels, so more upgrades wouldn't help and it shows "#".
    EXPECT_EQ(shop(), "2:0/0@1 6:0/0@1 7:0/0@1 3:0/1@2 9:1/1@3 10:1/1# ");
    EXPECT_EQ(context().notificationModel().listAllItems(), "");
    EXPECT_EQ(sent("purchase"),
              "purchase type=building def_id=9 x=9 y=10 payment_type=standard\n"
              "purchase type=building def_id=10 x=0 y=0 payment_type=standard\n");

    city().setPosition("41", 11, 9, true);
    MoveBuildingPlacementCommand{house};
    EXPECT_EQ(sent(), "move_building inst_id=41 x=11 y=9\n");
}

TEST_F(Town, AnUpgradeIsFreeForBeginnersAndPaidFromLevelSixOn) {
    enterWith("<item def_id='8' inst_id='2' level='1'/>");
    BuildingModel& hall = building("1");
    // An offer describes the step from level 1 to level 2. The increment is the difference of the
    // two sailors_regen values, 25 - 10 = 15. Of the slots only the sawmill's changes, so it alone
    // is listed: "312" reads as definition 3, from 1 to 2.
    const auto offer = DTOUtil::getTownHallDTO(hall);
    EXPECT_TRUE(offer->upgradePossible());
    EXPECT_EQ(offer->nameLoc + " " + offer->newTexture + " " + offer->playerLevel + "/" + offer->playerLevelGem,
              "Town hall old /6");
    EXPECT_EQ(offer->regenerationIncrement, 15);
    ASSERT_EQ(offer->items.size(), 1u);
    EXPECT_EQ(
        offer->items[0].definition->defId() + toText(offer->items[0].currentCount) + toText(offer->items[0].maxCount),
        "312");

    // Paying with gems picks gem_upgrade_time, so 6.1 seconds are enough for the 5 it takes, where
    // the ordinary way needs 60. The gem price of 7 isn't charged at player level 5, which is why
    // the gems, material 2, stay at 0.
    BuildingUpgradeStartCommand{hall, *offer, true};
    EXPECT_FALSE(offer->upgradePossible());
    passSeconds(6.1);
    ASSERT_EQ(hall.state(), BuildingModel::UPGRADE_FINISHED);
    BuildingUpgradeCommand{hall};
    EXPECT_EQ(amount("2"), 0);
    EXPECT_EQ(sent("upg"),
              "start_building_upg inst_id=1 level=1 payment_type=gem debug_type=townhall debug_defId=1 "
              "debug_tileX=0 debug_tileY=0\nfinish_building_upg inst_id=1\n");
    EXPECT_EQ(screens->takeNotes(), "30 xp; ");
    // House, tavern and, now that the hall has level 2, the sawmill can be built.
    EXPECT_EQ(context().notificationModel().countNotifications(NotificationType::ALERT, ObjectType::BUILDING), 3u);

    // Level 3 asks for a level 2 pier and the one here has level 1, so the offer says no. The
    // upgrade below is started all the same: the command leaves that check to its caller.
    const auto next = DTOUtil::getUpgradeBuildingDTO(hall);
    EXPECT_EQ(next->requirementName + next->requirementLevel, "Shipyard2");
    EXPECT_FALSE(next->upgradePossible());
    reachLevel(6);
    BuildingUpgradeStartCommand{hall, *next, false};
    // Drops the start task, which "upg" would match as well.
    sent();
    BuildingUpgradeSpeedUpCommand{hall, 18};
    EXPECT_EQ(sent("upg"), "speedup_building_upg inst_id=1\n");
    EXPECT_EQ(amount("2"), -18);
    // 30 for level 2 and 45 for level 3. Reaching player level 6 in between leaves the sum as it
    // was.
    EXPECT_EQ(context().playerModel().xp(), 75);
    EXPECT_FALSE(DTOUtil::getUpgradeBuildingDTO(hall)) << "there is no next level";
}

TEST_F(Town, AMillProducesAndIsHurried) {
    enterWith("<item def_id='3' inst_id='2' level='1'/>");
    sent();
    BuildingModel& mill = building("2");
    StartBuildingProductionCommand{mill, mill.levelDefinition().production.front()};
    // The player had none of material 3. Starting takes the inputs without asking for the stock,
    // so the amount drops below zero.
    EXPECT_EQ(amount("3"), -10);
    passSeconds(21.1);
    FinishBuildingProductionCommand{mill};
    StartBuildingProductionCommand{mill, mill.levelDefinition().production.front()};
    // Hurrying also collects the output, so the mill is idle afterwards and no finish task follows
    // for the second batch. Two batches make 20 + 14 + 14 = 48, and the gem isn't charged at level
    // 5.
    BuildingProductionSpeedUpCommand{mill, 1};
    EXPECT_EQ(amount("4"), 48);
    EXPECT_EQ(amount("2"), 0);
    EXPECT_EQ(mill.state(), BuildingModel::IDLE);
    EXPECT_EQ(screens->takeNotes(), "14 material4; ");
    EXPECT_EQ(sent(),
              "start_building_prod inst_id=2 prod_id=2\nfinish_building_prod inst_id=2\n"
              "start_building_prod inst_id=2 prod_id=2\nspeedup_building_prod inst_id=2\n");
}

TEST_F(Town, GroundNextToTheTownIsOfferedAndCostsBeginnersTheirGems) {
    define(ObjectType::BUILD_AREA,
           R"(<item def_id='2' req_id='1' xp='8' gem_price='9' req_type='building' req_def_id='1' req_level='2'/>
                                      <item def_id='3' req_id='2'/>)");
    enterWith("", "<buildarea>1</buildarea>");
    // Only area 2 is offered, since it follows area 1, which the player owns. Area 3 follows area
    // 2 and appears once that is bought.
    const auto offers = DTOUtil::getBuildAreaDTO();
    ASSERT_EQ(offers.size(), 1u);
    EXPECT_EQ(offers[0].requirementName + toText(offers[0].requirementLevel), "Town hall2");
    EXPECT_TRUE(offers[0].gemsNeed);
    // The hall has level 1 and the area asks for 2, but paying with gems passes over that. Unlike
    // hurrying or upgrading, this costs the gems even at level 5.
    BuyBuildareaCommand{offers[0], true};
    EXPECT_EQ(sent("purchase"), "purchase type=buildarea def_id=2 payment_type=gem\n");
    EXPECT_EQ(amount("2"), -9);
    EXPECT_EQ(context().playerModel().xp(), 8);
    EXPECT_EQ(DTOUtil::getBuildAreaDTO().at(0).defId, "3");
}

TEST_F(Town, BoatsAreOfferedForFreeBerthsAndNeverWithoutAPrice) {
    define(ObjectType::BOAT, R"(<item def_id='1' req_type='building' req_id='8'><levels>
            <level turn_count='5' turn_time='20' output_amount='25'/><level turn_count='4' turn_time='6' output_amount='40'/></levels>
        <prices><price><materials><material id='1' amount='70'/></materials></price></prices></item>)");
    enterWith("<item def_id='8' inst_id='2' level='1'/>");
    const auto offers = DTOUtil::getBoatDTO();
    ASSERT_EQ(offers.size(), 2u) << "three are allowed, but there are two berths";
    EXPECT_EQ(offers[1].x, 50);
    EXPECT_EQ(offers[1].materialPrice.at(0).amount, 70);
    // The definition holds a single price, which serves the first boat. With one boat owned there
    // is none for a second, so the list is empty although a berth is still free.
    fleet().addBoat("1", *offers[0].dock, 1);
    EXPECT_TRUE(DTOUtil::getBoatDTO().empty());

    // newMaxCount is the gain, 5 - 3 = 2, not the new total. Profit is turns times output, 5 * 25
    // = 125 and 4 * 40 = 160, and time is turns times turn time, 5 * 20 = 100 and 4 * 6 = 24.
    const auto pier = DTOUtil::getUpgradeSmallWorkshopDTO(building("2"));
    EXPECT_EQ((std::vector{pier->currentMaxCount, pier->newMaxCount, pier->currentProfit, pier->newProfit,
                           pier->currentTime, pier->newTime}),
              (std::vector{3, 2, 125, 160, 100, 24}));
}

TEST_F(Town, TheShipShopCountsOnlyWhatItHasSold) {
    const std::string rest =
        " name_loc='BRIG' req_type='building' max_count='1'><levels><level sailors='4' capacity='9'/>"
        "<level sailors='6' capacity='15'/></levels></item>";
    define(ObjectType::SHIP, "<item def_id='1' shop_order_id='3' req_id='1' player_level='6'" + rest +
                                 "<item def_id='2' shop_order_id='2' req_id='1' req_level='3' version_id='5'" + rest +
                                 "<item def_id='3' shop_order_id='1' req_id='8'" + rest + "<item def_id='4' hide='1'" +
                                 rest);
    enterWith("<item def_id='7' inst_id='2' level='1'/>",
              "<ship><item def_id='2' inst_id='1' source_type='reward'/></ship><museum><item def_id='1' inst_id='1' "
              "source_type='shop'/></museum>");
    // Lines follow shop_order_id, and the hidden ship 4 is left out. Ship 3 lacks its pier. Ship 2
    // lacks hall level 3 but isn't at its limit, because the one owned was a reward. Ship 1 is at
    // its limit through the one bought, which counts even in the museum, and it needs player level
    // 6.
    std::string text;
    for (const ShipDTO& line : DTOUtil::getShipDTO())
        text += line.defId + ":" + line.requirementName + toText(line.requirementLevel) +
                (line.maximumCountBuild ? "#" : "") + (line.playerLevelNeed ? "L " : " ");
    EXPECT_EQ(text, "3:Shipyard1 2:Town hall3 1:0#L ");
    ASSERT_EQ(DTOUtil::getNewShipDTO().size(), 1u);
    // Ship 2 is the one with the new content version. Its capacity is that of its last level, 15,
    // not the 9 it starts with.
    EXPECT_EQ(DTOUtil::getNewShipDTO()[0].capacityMax, 15);

    const auto museum = DTOUtil::getUpgradeMuseumDTO(building("2"));
    EXPECT_EQ((std::vector{museum->currentSlots, museum->newSlots, museum->currentProfit, museum->newProfit,
                           museum->currentTime, museum->newTime}),
              (std::vector{5, 9, 80, 200, 28800, 18000}));
}

TEST_F(Town, ACatchClaimedInMidTripBeginsTheTripAnew) {
    enterWith("", "<boat><item def_id='1' inst_id='4' level='1'/></boat>");
    sent();
    BoatModel& boat = *fleet().getBoat("4");
    SendBoatFishingCommand{boat};
    passSeconds(45);
    ClaimBoatCargoCommand{*fleet().getBoatCargoByObjectId("4")};
    // Only whole turns are claimed. The trip then starts afresh at the moment of the claim with
    // all five turns, so the part of a third turn already sailed is lost.
    EXPECT_EQ(sent(), "start_boat_prod inst_id=4\nfinish_boat_prod inst_id=4 turns=2\n");
    EXPECT_EQ(boat.turnsLeft(), 5);
    EXPECT_EQ(boat.startTime(), NOW + 45);
    EXPECT_FALSE(fleet().getBoatCargoByObjectId("4"));
}

TEST_F(Town, ABoatThatWasOutWhenThePierGrewHandsInItsCatchAsItRises) {
    enterWith("<item def_id='8' inst_id='2' level='1'/>", "<boat><item def_id='1' inst_id='4' level='1'/></boat>");
    screens->isInTheCity = false;
    SendBoatFishingCommand{*fleet().getBoat("4")};
    passSeconds(21);
    // A finished turn waits in the boat's cargo and reaches the stock only when it is handed in.
    EXPECT_EQ(amount("3"), 0);
    city().upgradeBuilding("2");
    passSeconds(20);
    // The pier's upgrade doesn't hand in the catch at once: the two turns include one that ended
    // after it. They are paid at 25 each, and the boat then has the pier's boat_level, 2.
    EXPECT_EQ(sent("finish"), "finish_boat_prod inst_id=4 turns=2\n");
    EXPECT_EQ(amount("3"), 50);
    EXPECT_EQ(fleet().getBoat("4")->level(), 2);
}

TEST_F(Town, ABarrelIsOpenedOnce) {
    // Level 6 is what barrels ask for while no event lowers it.
    enterWith("", "<level>6</level><last_barrel_amount>4711</last_barrel_amount>");
    sent();
    passSeconds(5.5);
    const auto barrel = context().barrels().getBarrels().at(0);
    ClickBarrelCommand{*barrel};
    EXPECT_EQ(sent(), "confirm_barrel def_id=1 material_id=4 type=material amount=15 player_level=6\n");
    EXPECT_EQ(amount("4"), 20 + 15);
    EXPECT_EQ(screens->takeNotes(), "15 material4; ");
    EXPECT_TRUE(barrel->clicked());
}

TEST_F(Town, TheFirstShipInTheMuseumSetsItGoing) {
    define(ObjectType::SHIP, "<item def_id='1' hide='1' museum_xp='20'><levels><level/></levels></item>");
    enterWith("<item def_id='7' inst_id='2' level='1'/>", "<ship><item def_id='1' inst_id='6'/></ship>");
    // The badge is there so that storing the ship has one to remove. Its own task is dropped by
    // the sent() below.
    context().notificationModel().createNotification(*ship("6"));
    sent();
    StoreShipInMuseumCommand{*ship("6")};
    // The order matters to the expectation: the museum is confirmed with no turns to pay before
    // the ship goes in, so its time starts with this first ship.
    EXPECT_EQ(sent(),
              "remove_notification notif_type=info object_type=ship object_id=6 version=0 event=0 state=0\n"
              "confirm_museum turns=0\nstore_ship_museum inst_id=6\n");
    EXPECT_EQ(fleet().totalShips(), 0);
    EXPECT_EQ(context().playerModel().xp(), 20);
}

TEST_F(Town, GiftsGiveMaterialsAndShipsAndTheServerHearsOfWhatCannotBeThrownAway) {
    define(ObjectType::GIFT, R"(<item def_id='2'><rewards><reward type='material' id='2' amount='30'/>
                                    <reward type='xp' id='0' amount='5'/><reward type='ship' id='1' amount='3'/></rewards></item>)");
    enterWith("");
    sent();
    GiftCollectCommand{*context().definitions().getDefinition<GiftDefinition>(ObjectType::GIFT, "2")};
    RemoveMaterialCommand{"4", 5};
    // Only 15 are left after the first removal, so 16 can't be taken. The task goes out anyway,
    // the stock stays at 15 and the one warning counted below is raised.
    RemoveMaterialCommand{"4", 16};
    DeleteAllPlayerMaterialsCommand{};
    EXPECT_EQ(sent(),
              "confirm_gift def_id=2\nremove_material def_id=4 amount=5\nremove_material def_id=4 amount=16\n"
              "delete_all_player_materials\n");
    // Deleting everything only tells the server, and the local amounts stay. The gift's xp reward
    // adds nothing, and its ship reward brings one ship despite an amount of 3.
    EXPECT_EQ((std::vector<double>{amount("2"), amount("4"), context().playerModel().xp()}),
              (std::vector<double>{30, 15, 0}));
    EXPECT_EQ(fleet().getShipDefIdCount("1", std::vector<std::string>{"reward"}), 1);
    EXPECT_EQ(warnings->count, 1);
}

}  // namespace brinvale::city_commands_test
