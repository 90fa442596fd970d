/*
 * Checks the parts of the economy that run on amounts and time: the stock, the sailors, what
 * buildings add, the museum and the barrels. Each test logs in with what it needs, calls a model,
 * often lets seconds pass, and compares totals and events with sums that follow from the fixture's
 * definitions. Several tests stop just before or after a limit, so a changed time or amount in the
 * fixture moves the values expected here.
 */
#include "CityRun.h"
#include "client/command/city/MuseumCommands.h"

using namespace brinvale;

using EconomyModels = CityRun;

TEST_F(EconomyModels, TheStockRefusesOnlyWhatItIsAskedToGuard) {
    login(
        "<material><item def_id='1' amount='100'/><item def_id='2' amount='4'/><item def_id='4' amount='7'/>"
        "<item def_id='77' amount='1'/></material>");
    EXPECT_EQ(warnings->count, 1) << "for the material that there isn't";
    MaterialModel& stock = context().materialModel();
    listen(stock, {MaterialModelEvent::UPDATED});

    // Asks for 5 where there are 4, which is refused whole: the amount stays, no event goes out
    // and a warning is logged, as for the unknown 77.
    stock.removeMaterialPlayer("2", 5);
    stock.removeMaterialPlayer("77", 1);
    EXPECT_EQ(warnings->count, 3);
    EXPECT_EQ(amount("2"), 4);
    EXPECT_EQ(takeHeard(), "");
    stock.removeMaterialPlayer("2", 4);
    EXPECT_EQ(amount("2"), 0);
    EXPECT_EQ(takeHeard(), "UPDATED ");

    const PriceData price[] = {{"1", 130}, {"4", 2}};
    // This way has no guard: 100 - 130 leaves -30. A batch gives one event, however many materials
    // it holds.
    stock.substractMaterials(price);
    EXPECT_EQ(amount("1"), -30);
    const MaterialAmount cargo[] = {{"3", 10}, {"4", 5}};
    stock.addBoatCargo(cargo);
    EXPECT_EQ(takeHeard(), "UPDATED UPDATED ");
    EXPECT_EQ(stock.getPlayerCommoditiesTotal(), 20);
    stock.removeAllMaterials();
    EXPECT_EQ(stock.getPlayerCommoditiesTotal(), 0);
    EXPECT_EQ(amount("1"), -30);
}

TEST_F(EconomyModels, SailorsComeOneByOneUntilTheHousesAreFull) {
    login("<sailors>10</sailors><building><item def_id='2' inst_id='1' level='1'/></building>");
    SailorsModel& sailors = context().sailorsModel();
    listen(sailors, {SailorsModelEvent::COUNT_UPDATED});
    // sailors_regen is a rate per hour, so 60 brings one sailor each 60 seconds. 70 seconds give
    // one and leave 10 over; 52 more make 62, enough for the next.
    passSeconds(70);
    EXPECT_EQ(sailors.sailorsCount(), 11);
    passSeconds(52);
    EXPECT_EQ(sailors.sailorsCount(), 12) << "ten seconds of the second minute had passed";
    EXPECT_EQ(takeHeard(), "COUNT_UPDATED COUNT_UPDATED ");

    passSeconds(3600);
    sailors.addSailors(-2);
    sailors.addSailors(0);
    EXPECT_EQ(takeHeard(), "COUNT_UPDATED ");
    passSeconds(58);
    EXPECT_EQ(sailors.sailorsCount(), 10) << "a full house builds up no credit";
    passSeconds(4);
    EXPECT_EQ(sailors.sailorsCount(), 11);
    // A gift may pass the capacity of 12; the count then stays at 11 + 50.
    sailors.addSailors(50);
    passSeconds(600);
    EXPECT_EQ(sailors.sailorsCount(), 61);
}

TEST_F(EconomyModels, NobodyMovesIntoAHouseBeforeItIsPaidFor) {
    login("<sailors>10</sailors><building><item def_id='2' inst_id='1' level='1'/></building>");
    const SailorsModel& sailors = context().sailorsModel();
    const auto house =
        city().addBuilding("2", false, {.objectId = std::string(BuildingModel::NEW_ID), .dispatchAdded = true});
    passSeconds(70);
    EXPECT_EQ(sailors.sailorsCount(), 11) << "at the pace of the one house";
    passSeconds(600);
    EXPECT_EQ(sailors.sailorsCount(), 12) << "until it is full";

    city().assignObjectId(*house);
    // Two houses make 120 an hour, one sailor each 30 seconds, with room for 24, so 70 seconds
    // bring two.
    passSeconds(70);
    EXPECT_EQ(sailors.sailorsCount(), 14);
}

TEST_F(EconomyModels, ABuildingThatIsGivenUpLeavesNothingBehind) {
    login(
        "<ship_slot_max>2</ship_slot_max><mat_slot_max>300</mat_slot_max>"
        "<building><item def_id='2' inst_id='1' level='1'/><item def_id='6' inst_id='2' level='2'/></building>");
    const auto benefits = [] {
        return std::array<double, 7>{context().sailorsModel().sailorsRegen(),
                                     context().sailorsModel().sailorsCapacity(),
                                     double(context().gameValue().shipSlots()),
                                     double(context().gameValue().boatLevel()),
                                     double(context().gameValue().storageCapacity()),
                                     double(context().museumModel().capacity()),
                                     double(city().storageBuilt())};
    };
    const auto buy = [](const char* defId) {
        return city().addBuilding(defId, false,
                                  {.objectId = std::string(BuildingModel::NEW_ID), .dispatchAdded = true});
    };
    // Regeneration, sailor room, ship slots, boat level, storage, museum room, stores. Ship slots
    // and storage are the login's own 2 and 300, to which the buildings it lists add nothing.
    const std::array<double, 7> atLogin{60, 12, 2, 0, 300, 0, 1};
    ASSERT_EQ(benefits(), atLogin);
    for (const char* defId : {"2", "6", "7", "8"}) {
        buy(defId);
        EXPECT_NE(benefits(), atLogin) << defId;
        city().removeBuilding(BuildingModel::NEW_ID);
        EXPECT_EQ(benefits(), atLogin) << defId;
    }

    // Two houses and a store are kept: each counts once, at once and after its upgrade.
    for (const char* defId : {"2", "2", "6"}) city().assignObjectId(*buy(defId));
    // The two houses add 60 and 12 each to the login's 60 and 12. Ship slots do not add up: 3 is
    // the amount of a single house. The store adds 100 to 300.
    EXPECT_EQ(benefits(), (std::array<double, 7>{180, 36, 3, 0, 400, 0, 1}));
    city().upgradeBuilding("41");
    city().upgradeBuilding("43");
    city().upgradeBuilding("43");
    // House 41 goes from 60 to 90 and from 12 to 20. Store 43 goes from 100 over 150 to 250, which
    // makes 300 + 250.
    EXPECT_EQ(benefits(), (std::array<double, 7>{210, 44, 3, 0, 550, 0, 1}));
}

TEST_F(EconomyModels, TheMuseumEarnsInTurnsUntilItIsClaimed) {
    login("<slot><item type='ship' ai='1'/><item type='museum_ship' ai='12' last_used='" + toText(NOW) +
          "'/></slot><building><item def_id='7' inst_id='1' level='1'/></building>"
          "<museum><item def_id='1' inst_id='3' source_type='shop'/><item def_id='1' inst_id='4' source_type='pack'/>"
          "<item def_id='99' inst_id='5'/><item def_id='2' inst_id='6'/></museum>");
    MuseumModel& museum = context().museumModel();
    EXPECT_EQ(museum.itemsCount(), 3);
    EXPECT_EQ(museum.getShipDefIdCount("1"), 2);
    EXPECT_EQ(museum.getShipDefIdCount("1", std::vector<std::string>{"pack"}), 1);

    // Three turns of 3600 seconds are over and a fourth is 100 seconds old. Three ships at 10 a
    // turn earn 90 so far, and all 8 turns would earn 240.
    skipSeconds(3 * 3600 + 100);
    EXPECT_EQ(museum.passedTurns(), 3);
    EXPECT_EQ(museum.productionAmount(), 90);
    EXPECT_EQ(museum.maxProductAmount(), 240);
    EXPECT_NEAR(museum.remainingSeconds(), 5 * 3600 - 100, 2);
    EXPECT_EQ(city().getBuilding("1")->state(), BuildingModel::PRODUCING);

    // Making the object carries out the command; nothing else is called on it.
    ClaimMuseumProductionCommand{true};
    EXPECT_EQ(amount("1"), 90);
    EXPECT_EQ(museum.passedTurns(), 0);
    EXPECT_EQ(city().getBuilding("1")->state(), BuildingModel::IDLE);
    EXPECT_NEAR(museum.remainingSeconds(), 8 * 3600 - 100, 2) << "the turn under way goes on";

    // While the building is upgraded, what it was busy with before has no say in it.
    city().startBuildingUpgrade("1", double(context().synchronizedTime().timestamp()), false);
    // 20 hours are 72000 seconds: less than the 100000 of the upgrade, but more than the 8 hours
    // of a full cycle, so the claim adds 240 to the 90.
    skipSeconds(20 * 3600);
    EXPECT_EQ(city().getBuilding("1")->state(), BuildingModel::UPGRADING);
    EXPECT_TRUE(museum.isFinished());
    ClaimMuseumProductionCommand{true};
    EXPECT_EQ(amount("1"), 330);
    EXPECT_NEAR(museum.remainingSeconds(), 8 * 3600, 1) << "time after the last turn is lost";

    city().speedupBuildingUpgrade("1");
    city().upgradeBuilding("1");
    EXPECT_EQ(museum.capacity(), 9);
    // Level 2 has turns of 1800 seconds at 20 a ship: one turn and three ships make 60.
    skipSeconds(1801);
    EXPECT_EQ(museum.productionAmount(), 60);
}

TEST_F(EconomyModels, TheFirstShipOfTheMuseumBeginsACycle) {
    login("<building><item def_id='7' inst_id='1' level='1'/></building>");
    MuseumModel& museum = context().museumModel();
    museum.addShip(newShip());
    EXPECT_EQ(museum.remainingSeconds(), 8 * 3600);
    EXPECT_FALSE(context().communicationStack().stackEmpty()) << "the server hears of it";
    skipSeconds(3601);
    // The turn that is over counts for the ship that comes after it as well: 1 turn, 2 ships, 10
    // each.
    museum.addShip(newShip());
    EXPECT_EQ(museum.productionAmount(), 20);
}

TEST_F(EconomyModels, BarrelsComeToTheirSpotsAndSink) {
    login("<level>5</level>");
    BarrelsModel& barrels = context().barrels();
    listen(barrels, {BarrelsModelEvent::BARRELS_SPAWNED, BarrelsModelEvent::BARRELS_REMOVED});
    barrels.setupBarrel("0", 5);
    passSeconds(60);
    EXPECT_EQ(takeHeard(), "") << "not for beginners";
    barrels.setTrigger();
    passSeconds(20.5);
    EXPECT_EQ(takeHeard(), "BARRELS_SPAWNED BARRELS_SPAWNED ") << "there are two spots";

    const auto tapped = barrels.getBarrels()[0], other = barrels.getBarrels()[1];
    listen(*tapped, {BarrelModelEvent::SINK});
    listen(*other, {BarrelModelEvent::SINK});
    // A tapped barrel sinks at once but leaves the model only 2 seconds later: not yet after 1.9,
    // but by 2.1.
    tapped->setClicked();
    EXPECT_EQ(takeHeard(), "SINK ");
    passSeconds(1.9);
    EXPECT_EQ(takeHeard(), "");
    passSeconds(0.2);
    EXPECT_EQ(takeHeard(), "BARRELS_REMOVED ");

    // Barrels of another kind begin with all spots, however late the old ones give theirs back.
    barrels.setupBarrel("2", 5);
    passSeconds(3);
    EXPECT_EQ(takeHeard(), "SINK BARRELS_REMOVED ");
    passSeconds(51);
    barrels.setupBarrel("1", 6);
    // Enough for both spots at 5 seconds each, and less than the 30 seconds a barrel lives.
    passSeconds(27);
    EXPECT_EQ(barrels.getBarrels().size(), 2u);
    EXPECT_NE(barrels.getBarrels()[0]->pos(), barrels.getBarrels()[1]->pos());
}

TEST_F(EconomyModels, BarrelsHoldWhatTheServerKnows) {
    login("<level>10</level>");
    BarrelsModel& barrels = context().barrels();
    EXPECT_FALSE(barrels.getNextBarrellMaterial());
    barrels.setupBarrel("1", 10);
    // The two materials take turns and the amount changes from draw to draw, so the order of the
    // calls is part of what is expected.
    for (const auto& [defId, amount] : {std::pair{"4", 31}, {"0", 50}, {"4", 30}, {"0", 34}}) {
        const auto reward = barrels.getNextBarrellMaterial();
        ASSERT_TRUE(reward);
        EXPECT_EQ(reward->definition.defId, defId);
        EXPECT_EQ(reward->amount, amount);
    }
}

TEST_F(EconomyModels, AMuseumTurnThatEndsJustBeforeTheClaimIsNotLost) {
    login("<slot><item type='museum_ship' last_used='" + toText(NOW) +
          "'/></slot><building><item def_id='7' inst_id='1' level='1'/></building><museum><item def_id='1' "
          "inst_id='3'/></museum>");
    skipSeconds(3600 + 100);
    // Two turns are over by the clock, but the museum has counted only one. The claim pays that
    // one, 10 for the single ship, and the second stays for the next claim.
    context().synchronizedTime().updateTimestamp(NOW + 2 * 3600);  // no poll has seen it yet
    ClaimMuseumProductionCommand{true};
    EXPECT_EQ(amount("1"), 10);
    EXPECT_EQ(context().museumModel().passedTurns(), 1);
}
