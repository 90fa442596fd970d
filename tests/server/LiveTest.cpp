/*
 * Plays the timed and rewarded features of the demo game (quests, offers, treasures, achievements,
 * the event, gifts and videos) by sending client commands to the demo's server. A test opens with
 * begin(), which names a starting state and may change the ledger before play; then it sends
 * commands, lets time pass and checks the client's models. Many tests also write the game as one
 * text, log in again and demand the same text, so what the client worked out must equal what a
 * login brings. The last test hands the ledger tasks that it has to refuse.
 */
#include <set>

#include "DemoGame.h"
#include "client/command/HeartbeatCommand.h"
#include "client/command/city/BuildingCommands.h"
#include "client/command/city/ClaimCommands.h"
#include "client/command/fleet/CaptainCommands.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/command/live/OfferCommands.h"
#include "client/command/live/RewardCommands.h"
#include "client/command/player/AppCommands.h"
#include "client/game/definition/GiftDefinition.h"
#include "client/game/enum/Material.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/daily_quests/DailyQuestsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/special_pack/SpecialPackModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/video_rewards/VideoRewardsModel.h"
#include "server/Season.h"
#include "server/Wire.h"
#include "server/ledger/live/Goal.h"

namespace brinvale::live_test {

// Both count seconds, in 64 bits: 30 * 365 * DAY is 946,080,000, and a present-day time plus that
// is beyond the range of a signed 32-bit number.
constexpr std::int64_t HOUR = 3600, DAY = 24 * HOUR;

// Keeps no model of its own: each helper reads the present context, so it still gives the right
// object after stayAway() has replaced the whole game. A Ref that a test holds itself doesn't
// follow such a change.
class DemoLife : public DemoGame {
protected:
    static PlayerModel& player() { return context().playerModel(); }
    static Ref<DailyQuestModel> quest() { return context().dailyQuests().getActiveQuestLine(); }
    // Gives the first active ship from this source, or null when there is none. Inactive ships are
    // passed over, so null can also mean that the offer is known but not running.
    static Ref<ShipModel> offered(std::string_view source) {
        for (const auto& ship : context().offersModel().getShips())
            if (ship->sourceType() == source && ship->isActive()) return ship;
        return nullptr;
    }
    // Goes from the offer's ship to its cargo by the ship's object id. It is null without an
    // active items_offer, and the buying test relies on that to see that the last chest is gone.
    static Ref<ItemsOfferCargoModel> chest() {
        const auto ship = offered("items_offer");
        return ship ? context().offersModel().getCargoByObjectId(ship->objectId()) : nullptr;
    }

    /// The player comes back after so long.
    void stayAway(std::int64_t seconds) {
        // The order matters: what is under way is settled while the client still exists, then the
        // context is disposed of, and only then does the clock move. So no client lives through
        // the gap, and the login meets all of it at once. With 0 seconds this is a plain restart.
        settle();
        GameContext::dispose();
        secondsSkipped += seconds;
        login();
    }

    /// All that these features keep.
    static std::string game() {
        // Everything that a login must preserve goes into this text, so a feature is covered by
        // the comparison only once it has a line here.
        std::string text = "level " + toText(player().level()) + " xp " + toText(player().xp()) + "\n";
        // Only the amounts are written, not the ids, so two texts agree only if the materials also
        // come in the same order.
        for (const auto& [id, material] : context().materialModel().getPlayerMaterials())
            text += toText(material.amount()) + " ";
        for (const auto& building : context().buildablesModel().getBuildings())
            text += "\n" + building->toString() + " " + toText(building->level()) + " at " + toText(building->tileX());
        // The set sorts these lines, so a login may hand out ships, achievements, offers and gifts
        // in another order without a difference. Equal lines would merge into one; the object id
        // keeps two ships of the same kind apart.
        std::set<std::string> lines;
        for (const auto& ship : context().vesselsModel().getShips())
            lines.insert("ship " + ship->objectId() + " " + ship->defId() + " " + ship->sourceType());
        for (const auto& one : context().achievements().getAchievements())
            lines.insert("achievement " + one->defId() + " " + toText(one->level()) + " " + toText(one->progress()));
        for (const auto& ship : context().offersModel().getShips())
            if (ship->isActive()) lines.insert("offer " + ship->sourceType() + " " + ship->offerId());
        for (const std::string& gift : player().collectedGifts()) lines.insert("gift " + gift);
        for (const std::string& line : lines) text += "\n" + line;
        // The quest, like the treasure below, is written only when there is one. One that vanishes
        // or appears with a login therefore changes the text.
        if (quest()) {
            text += "\nquest " + quest()->questlineId() + "/" + quest()->defId();
            for (const auto& task : quest()->tasks()) text += " " + task->defId() + ":" + toText(task->progress());
        }
        if (const auto treasure = context().lostTreasures().getTreasure())
            text += "\ntreasure " + treasure->defId() + " " + toText(treasure->claimedChests()) + " " +
                    toText(treasure->unlockStarted());
        return text + "\ncaptains " + toText(context().vesselsModel().captainCount()) + " pack " +
               toText(context().specialPack().endTime()) + "\n" + context().notificationModel().listAllItems();
    }

    void expectTheSameAfterALogin() {
        // Settles first, so that the text is taken with no command still under way; otherwise the
        // login could show a later state than the text.
        settle();
        const std::string before = game();
        login();
        EXPECT_EQ(game(), before);
    }

    /// The server counts these deeds, and tells of them with its next answer.
    void doOnTheServer(const std::function<void(Ledger&)>& deeds) {
        settle();
        // The deeds go straight into the ledger of the latest player, past the client. The
        // client's quest therefore knows nothing of them until the login below builds it anew.
        harbour->withLedger(HarbourServer::LATEST_PLAYER, deeds);
        login();
    }

    // Does enough of four kinds of work in one go: 20 ships sent, 20 loads of 30 pieces of
    // material 4 (600 in all), 200 sailors used and 20 barrels collected. It has the signature
    // that begin() and doOnTheServer() take, so it can serve as the change to either.
    static void workForQuests(Ledger& ledger) {
        for (int times = 0; times < 20; ++times) {
            ledger.count("send", ObjectType::UPGRADEABLE, "1");
            ledger.count("unload", ObjectType::MATERIAL, "4", 30);
            ledger.count("use", ObjectType::SAILOR, "0", 10);
            ledger.count("collect", ObjectType::BARREL, "1");
        }
    }

    void collectQuest() {
        // A failed ASSERT_TRUE leaves only this helper, not the calling test, so a loop around it
        // needs an end of its own.
        ASSERT_TRUE(quest() && quest()->isCollectable());
        // The rewards are drawn on the client and sent along with the command. They depend on the
        // player's id, level and the experience to the next level, so they are worked out before
        // the command can change any of these.
        const auto rewards =
            quest()->generateDailyQuestRewards(player().pid(), toInt32(player().xpNext()), player().level());
        DailyQuestsCollectCommand{*quest(), player().level(), rewards, false};
    }
};

TEST_F(DemoLife, ANewPlayerBuildsUpgradesProducesAndIsGivenTheFirstQuest) {
    begin("newgame", [](Ledger& ledger) { ledger.addMaterial(Material::FISH, 100); });
    BuildablesModel& city = context().buildablesModel();
    // There is no quest yet. The one asserted further down must come from what the player does in
    // between, which also lifts the level to 2 or more.
    EXPECT_FALSE(quest());
    const auto yard = city.addBuilding("9", true, {.objectId = "-1", .dispatchAdded = true});
    NewBuildingPlacementCommand{*yard};
    const auto mill = city.addBuilding("3", true, {.objectId = "-1", .dispatchAdded = true});
    // The building is moved under the id "-1" before its placement is sent. Afterwards the test
    // asks mill for its id instead, since the next move has to name the building as it is known by
    // then.
    city.setPosition("-1", 24, 22, true);
    NewBuildingPlacementCommand{*mill};
    city.setPosition(mill->objectId(), 23, 22, true);
    MoveBuildingPlacementCommand{*mill};

    StartBuildingProductionCommand{*mill, mill->levelDefinition().production.front()};
    // Two seconds more than the production needs, so that it is surely over when it is finished.
    // The second production isn't waited for but hurried, so both ways to the goods are covered.
    passSeconds(mill->productionTime() + 2);
    FinishBuildingProductionCommand{*mill};
    StartBuildingProductionCommand{*mill, mill->levelDefinition().production.front()};
    BuildingProductionSpeedUpCommand{*mill, 1};
    for (const auto& building : {mill, city.getBuilding("1")}) {
        BuildingUpgradeStartCommand{*building, *DTOUtil::getUpgradeBuildingDTO(*building), true};
        BuildingUpgradeSpeedUpCommand{*building, 1};
    }
    BuyBuildareaCommand{DTOUtil::getBuildAreaDTO().at(0), true};
    settle();
    // These two are ASSERTs because the lines below dereference quest().
    ASSERT_GE(player().level(), 2);
    ASSERT_TRUE(quest());
    EXPECT_EQ(quest()->finishedTasks(), 1) << "the two loads of wood count, though they came before the quest";
    EXPECT_TRUE(context().achievements().getAchievement("5")->isCollectable());

    // Barrels come with time, so this waits second by second, 100 at most. If none has come by
    // then, at(0) throws and the test fails instead of reading past the end.
    for (int waited = 0; waited < 100 && context().barrels().getBarrels().empty(); ++waited) passSeconds(1);
    ClickBarrelCommand{*context().barrels().getBarrels().at(0)};
    settle();
    EXPECT_EQ(quest()->finishedTasks(), 2);
    expectTheSameAfterALogin();
}

TEST_F(DemoLife, ARestartInTheMiddleOfAnythingLeavesNothingBehind) {
    begin("veteran");
    const auto building = [](const char* id) { return context().buildablesModel().getBuilding(id); };
    // States in which a restart may catch the game: just logged in, after 90 seconds of play, with
    // a production running, with a building added but not placed, and with a placement sent but
    // not settled. Each starts from the login that ends the round before.
    const std::function<void()> moments[] = {
        [] {},
        [&] { passSeconds(90); },
        [&] {
            StartBuildingProductionCommand{*building("16"), building("16")->levelDefinition().production.front()};
        },
        [&] { context().buildablesModel().addBuilding("2", true, {.objectId = "-1", .dispatchAdded = true}); },
        [&] { NewBuildingPlacementCommand{*context().buildablesModel().addBuilding("2", true, {.objectId = "-1"})}; },
    };
    for (const auto& moment : moments) {
        moment();
        // This reference is good only until dispose(); after that the test looks at the weak
        // pointers alone.
        const GameContext& run = context();
        std::vector<Weak<const Object>> old;
        // The list holds raw pointers and old holds weak ones, so the test itself keeps none of
        // these objects alive. A Ref kept here would make the count below fail.
        for (const Object* model : std::initializer_list<const Object*>{
                 &run.definitions(), &run.synchronizedTime(), &run.playerModel(), &run.buildablesModel(),
                 &run.barrels(), &run.offersModel(), &run.specialPack(), &run.notificationModel(), &run.eventsModel(),
                 quest().get(), building("16").get(), run.lostTreasures().getTreasure().get(),
                 offered("items_offer").get()})
            old.push_back(weakOf(model));
        for (const auto& barrel : run.barrels().getBarrels()) old.push_back(barrel);
        GameContext::dispose();
        EXPECT_EQ(ContextEventDispatcher::count(), 0u);
        // No time passes here, so an object that would go only at some later moment counts as left
        // behind.
        machine.advance(0);
        EXPECT_EQ(std::ranges::count_if(old, [](const auto& object) { return !object.expired(); }), 0);
        login();
    }
}

TEST_F(DemoLife, BothSidesCountTheSameWhileTheRewardsOfTwoLevelsWaitForTheirWindow) {
    // The added experience leads to level 3, so two level-ups are due, from 1 to 2 and from 2 to
    // 3, and neither has been claimed.
    begin("unguided", [](Ledger& ledger) { ledger.addXp(200); });
    // Sends a heartbeat, waits for the answer and returns what was complained of. An empty text
    // means that client and server agree.
    const auto compareBooks = [this] {
        HeartbeatCommand{};
        settle();
        return takeComplaints();
    };
    const double coins = stock(Material::COIN);
    // Set before the first heartbeat, so the reward windows are held back from the start. The
    // level must already be 3 while the coins stay as they were, and the books must agree
    // nevertheless.
    screens->holdsBack = true;
    EXPECT_EQ(compareBooks(), "");
    EXPECT_EQ(context().playerModel().level(), 3);
    EXPECT_EQ(compareBooks(), "");
    EXPECT_EQ(stock(Material::COIN), coins);

    // Claims the rewards in the order of the levels and compares after each, so that a difference
    // can be pinned on one claim. Only after both are the coins expected to have grown.
    for (const int completed : {1, 2}) {
        ClaimLevelupCommand{DTOUtil::getLevelUpDTO(completed, completed + 1)};
        EXPECT_EQ(compareBooks(), "") << completed;
    }
    EXPECT_GT(stock(Material::COIN), coins);
}

TEST_F(DemoLife, TheVeteranHasEverythingUnderWay) {
    begin("veteran");
    // The offers are looked for only after 12 seconds of play; the other tests that need them wait
    // as long.
    passSeconds(12);
    EXPECT_TRUE(context().eventsModel().isActive("33"));
    EXPECT_TRUE(offered("merchant_offer") && offered("vintage_offer") && chest());
    EXPECT_TRUE(context().specialPack().active());
    EXPECT_EQ(context().lostTreasures().getTreasure()->state(), LostTreasureModel::UNLOCKING);
    EXPECT_TRUE(context().achievements().getAchievements().front()->isCollectable());
    EXPECT_EQ(quest()->finishedTasks(), 1);
    expectTheSameAfterALogin();
}

TEST_F(DemoLife, ANewcomerMeetsEachFeatureWithinTheFirstHours) {
    // Set before begin(), so that the game itself is created at this late time and no step of the
    // test runs at an earlier one.
    secondsSkipped = 30 * 365 * DAY;  // the seconds since 1970 no longer fit into 32 bits
    begin("newgame");
    EXPECT_TRUE(context().offersModel().getShips().empty()) << "but none in the first minute";
    // Level 8 is written into the ledger, not earned, and the hour away follows it. So the
    // features below have both the level and the time when they are looked for.
    doOnTheServer([](Ledger& ledger) { ledger.state().set("level", 8); });
    stayAway(HOUR);
    passSeconds(12);
    EXPECT_TRUE(context().eventsModel().isActive("33"));
    EXPECT_TRUE(offered("merchant_offer") && offered("vintage_offer") && chest());
    EXPECT_TRUE(context().specialPack().active() && context().lostTreasures().getTreasure() && quest());
}

TEST_F(DemoLife, TheEventEndsAndComesAgainInAnyYear) {
    secondsSkipped = 7 * 365 * DAY;
    begin("veteran");
    // The event shows in two places that must agree: while the dealer is on the map, ship 33 is
    // for sale exactly once, and while he is hidden it isn't for sale at all.
    const auto isThere = [] {
        const bool isShown = !context().mapModel().getLocation("20", ObjectType::DEALER)->isHidden();
        EXPECT_EQ(DTOUtil::getShipDTO("33").size(), isShown ? 1u : 0u);
        return isShown;
    };
    EXPECT_TRUE(isThere());
    // Stops 30 seconds short of the tenth day. The 45 seconds that follow are played, so the
    // client itself has to end the event about 15 seconds past the ten days, without the help of a
    // login.
    stayAway(10 * DAY - 30);
    EXPECT_TRUE(isThere());
    passSeconds(45);
    EXPECT_FALSE(isThere());
    // A restart with no time in between: the login has to find the event over as well.
    stayAway(0);
    EXPECT_FALSE(isThere());
    // With the ten days already gone, this adds up to one Season::LENGTH since the start and a few
    // seconds more, so the next round of the event has begun.
    stayAway(Season::LENGTH - 10 * DAY);
    EXPECT_TRUE(isThere());
}

TEST_F(DemoLife, ADailyLineIsFinishedAndBeginsAgainAfterMidnight) {
    begin("veteran", workForQuests);
    std::string collected;
    // Bounded by 5 rounds, so a quest that can't be collected doesn't hold the test forever. The
    // expected text shows three rounds, after which quest() is null.
    for (int quests = 0; quests < 5 && quest(); ++quests) {
        if (!quest()->isCollectable()) doOnTheServer(workForQuests);
        // Written down before collecting, because afterwards quest() is the next one or null.
        collected += quest()->questlineId() + "/" + quest()->defId() + " ";
        collectQuest();
        settle();
        expectTheSameAfterALogin();
    }
    EXPECT_EQ(collected, "2/2 3/1 2/3 ");

    // Away for 85,800 seconds and then in play for 600, one day together. The line must still be
    // missing before the last ten minutes, and the new quest is looked for only when a command
    // sent after them has been answered.
    stayAway(DAY - 600);
    EXPECT_FALSE(quest());
    passSeconds(600);
    RateBoxTrackingCommand{RateBoxTrackingCommand::CLOSED};
    settle();
    ASSERT_TRUE(quest());
    // Reads as quest 1 with 0 of 2 tasks finished: the work done for the old round doesn't carry
    // over.
    EXPECT_EQ(quest()->defId() + ":" + toText(quest()->finishedTasks()) + "/" + toText(quest()->totalTasks()), "1:0/2");
}

TEST_F(DemoLife, WhatCanBeDoneOnceCountsForAQuestThatAsksForItLater) {
    begin("newgame", [](Ledger& ledger) {
        // No deed is counted in this test. The three finished tasks can come only from how things
        // stand in the ledger: the level, the building, the outpost and the contractor. find()
        // serves for the building that a new game has, findOrAdd() for rows that may not be there
        // yet.
        ledger.own().block("quest_lines").findOrAdd("def_id", "1").set("next", 4);
        const Row player = ledger.state().set("level", 8);
        player.child("building").find("def_id", "1").set("level", 3);
        player.block("outpost").findOrAdd("def_id", "2").set("done", true);
        player.block("contractor").findOrAdd("def_id", "1").set("quest_id", 2);
    });
    ASSERT_TRUE(quest());
    EXPECT_EQ(quest()->defId() + " " + toText(quest()->finishedTasks()), "4 3");
}

TEST_F(DemoLife, TwoQuestsThatAreCollectedAtOnceGoOnInTheSameOrder) {
    begin("veteran", workForQuests);
    int collected = 0;
    // Unlike the test of the daily line, nothing is settled between the two commands. The client
    // goes on to the second quest before the first is answered, and the login must find the server
    // at the same point.
    for (; quest() && quest()->isCollectable(); ++collected) collectQuest();
    EXPECT_EQ(collected, 2);
    expectTheSameAfterALogin();
}

TEST_F(DemoLife, EveryGoalOfTheDemoIsOneThatTheServerCounts) {
    begin("veteran");
    std::vector<Goal> goals;
    for (const auto& one : context().definitions().listOf<AchievementDefinition>(ObjectType::ACHIEVEMENT))
        goals.push_back({one->action(), one->countedType(), one->objectId()});
    for (const auto& line : context().definitions().listOf<DailyQuestLineDefinition>(ObjectType::DAILY_QUEST))
        for (const DailyQuestDefinition& one : line->quests())
            for (const DailyQuestTaskDefinition& task : one.tasks)
                goals.push_back({task.action, task.type, task.objectId});

    // The deeds that goals are held against. The list is kept by hand, so a goal that lives on a
    // new kind of deed fails here until the pair is added. ObjectType::from() must know each
    // second name, as its result is dereferenced unchecked.
    const std::pair<const char*, const char*> deeds[] = {
        {"send", "upgradeable"},  {"send", "treasure"},    {"send", "contractor"},
        {"send", "wreck"},        {"send", "marketplace"}, {"unload", "material"},
        {"fish", "material"},     {"produce", "material"}, {"use", "material"},
        {"use", "sailor"},        {"collect", "barrel"},   {"collect", "building"},
        {"purchase", "building"}, {"upgrade", "building"}, {"upgrade", "ship"},
        {"finish", "contractor"}, {"finish", "outpost"},   {"finish", "social_contract"},
        {"finish", "quest_line"},
    };
    harbour->withLedger(HarbourServer::LATEST_PLAYER, [&](Ledger& ledger) {
        for (const Goal& goal : goals) {
            const auto counts = [&](const auto& deed) {
                // The deed takes over the goal's own object id, so only action and type decide
                // whether some deed can move the goal.
                return goal.gainBy({deed.first, *ObjectType::from(deed.second), goal.objectId}) > 0;
            };
            EXPECT_TRUE(goal.standing(ledger) || std::ranges::any_of(deeds, counts)) << goal.action << " " << goal.type;
        }
        EXPECT_EQ((Goal{"have_upgraded", "building", "1"}.standing(ledger)), 5);
        EXPECT_EQ((Goal{"total_bought", "building", "3"}.standing(ledger)), 2);
    });
    // Such a goal counts loads, not pieces: 30 pieces of material 4 unloaded together give 1, and
    // a load of material 5 gives nothing.
    EXPECT_EQ((Goal{"collect", "cargo", "4"}.gainBy({"unload", ObjectType::MATERIAL, "4", 30})), 1);
    EXPECT_EQ((Goal{"collect", "cargo", "4"}.gainBy({"unload", ObjectType::MATERIAL, "5", 30})), 0);
}

TEST_F(DemoLife, AnAchievementIsCollectedToItsEndAndOpensTheNext) {
    begin("veteran", [](Ledger& ledger) {
        ledger.count("produce", ObjectType::MATERIAL, "4", 40'000);
        ledger.count("produce", ObjectType::MATERIAL, "5", 40'000);
    });
    const double gems = stock(Material::GEM);
    for (const char* id : {"3", "4"}) {
        const auto achievement = context().achievements().getAchievement(id);
        // The command moves this same achievement on at once, so the loop collects level after
        // level without settling and ends when nothing is left to collect.
        while (achievement->isCollectable()) {
            const bool hasWatched = achievement->level() == 4;
            // A copy, so that doubling the amounts for a watched video, done here at level 4
            // alone, doesn't touch the achievement's own rewards.
            auto rewards = achievement->rewards();
            for (RewardDefinition& reward : rewards) reward.amount *= hasWatched ? 2 : 1;
            ConfirmAchievementCommand{*achievement, rewards, hasWatched};
        }
        EXPECT_TRUE(achievement->isDone());
    }
    // This comes to 28 * 2 + 4 = 60 gems for both achievements together.
    EXPECT_EQ(stock(Material::GEM) - gems, (2 * 5 + 8 + 10) * 2 + 4);
    EXPECT_TRUE(context().achievements().getAchievement("11"));
    expectTheSameAfterALogin();
}

TEST_F(DemoLife, ATreasuresChestsAreTheSameWithOrWithoutALoginBetween) {
    begin("veteran");
    const auto treasure = [] { return context().lostTreasures().getTreasure(); };
    // Draws with a fixed level of 20 and a fixed 1000 for the experience, so two texts can differ
    // only through the treasure and its draws, not through the player's progress.
    const auto roll = [&] {
        std::string text;
        for (const auto& reward : treasure()->generateRewards(20, 1000))
            text += reward->defId() + ":" + toText(reward->amount()) + " ";
        return text;
    };
    while (treasure() && treasure()->defId() == "3") {
        // The veteran's first chest is being unlocked already, so the command is needed only for a
        // treasure that is idle.
        if (treasure()->state() == LostTreasureModel::IDLE) LostTreasureUnlockCommand{*treasure()};
        stayAway(treasure()->currentChest()->unlockTime);
        passSeconds(2);
        ASSERT_EQ(treasure()->state(), LostTreasureModel::COLLECTABLE);
        LostTreasureCollectCommand{*treasure(),
                                   treasure()->generateRewards(player().level(), toInt32(player().xpNext())), false};
        // The treasure is gone after its last chest. The empty text then also checks that the
        // login doesn't bring it back.
        const std::string next = treasure() ? roll() : "";
        expectTheSameAfterALogin();
        EXPECT_EQ(treasure() ? roll() : "", next);
    }
    EXPECT_FALSE(treasure());
    stayAway(3 * DAY + 60);
    EXPECT_EQ(treasure()->defId(), "4") << "the one for those who come home";
}

TEST_F(DemoLife, EachOfferIsBoughtAndDoesNotComeAgain) {
    begin("veteran");
    passSeconds(12);
    BuyShipsOfferCommand{*offered("merchant_offer"), false};
    BuyShipsOfferCommand{*offered("vintage_offer"), true};
    const auto peek = [] {
        std::string text;
        for (const auto& reward : chest()->generateRewards(20, 1000))
            text += reward.defId() + ":" + toText(reward.amount) + " ";
        return text;
    };
    for (int opened = 0; opened < 5; ++opened) {
        ASSERT_TRUE(chest());
        const auto rewards = chest()->generateRewards(player().level(), toInt32(player().xpNext()));
        // A chest is opened in two steps: this command tells the server of the purchase and its
        // rewards, and AddItemsOfferRewardsCommand brings them into the client's game afterwards.
        BuyItemsOfferCommand{*chest(), rewards};
        settle();
        AddItemsOfferRewardsCommand{rewards};
        RateBoxTrackingCommand{RateBoxTrackingCommand::CLOSED};  // its answer compares the stock
        // What the next chest would hold, drawn with fixed figures before the login and compared
        // after it. After the fifth chest there is none, and both texts are empty.
        const std::string next = chest() ? peek() : "";
        expectTheSameAfterALogin();
        passSeconds(12);
        EXPECT_EQ(chest() ? peek() : "", next);
        login();
        passSeconds(12);
    }
    EXPECT_TRUE(context().offersModel().getShips().empty());
}

TEST_F(DemoLife, WhatIsBoughtBeforeAChestIsConfirmedHasTheSameIdOnBothSides) {
    begin("veteran");
    passSeconds(12);
    const auto ids = [] {
        std::set<std::string> all;
        for (const auto& ship : context().vesselsModel().getShips())
            all.insert("ship " + ship->objectId() + " is " + ship->defId());
        for (const auto& captain : context().vesselsModel().getMyCaptains())
            all.insert("captain " + captain->objectId() + " is " + captain->defId());
        return all;
    };
    // Two copies of the chest's first reward, turned into ship 32 and captain 20, because only
    // ships and captains get ids that the two sides could number differently.
    std::vector rewards(2, chest()->generateRewards(player().level(), toInt32(player().xpNext())).front());
    rewards[0].definition.type = "ship", rewards[0].definition.defId = "32";
    rewards[1].definition.type = "captain", rewards[1].definition.defId = "20";
    const std::size_t before = ids().size();

    BuyItemsOfferCommand{*chest(), rewards};
    // A ship and a captain are bought while the chest is paid for but not yet confirmed. The
    // client thus adds the chest's two last, though their purchase came first.
    BuyShipCommand{*context().definitions().getDefinition<ShipDefinition>(ObjectType::SHIP, "1"), false};
    const auto captain = context().vesselsModel().rotatedCaptains().front();
    const PriceData price = captain->shopPrice(context().vesselsModel().cptRotPlayerLevel());
    BuyCaptainCommand{*captain, price.defId, price.amount};
    settle();
    AddItemsOfferRewardsCommand{rewards};

    const auto ofClient = ids();
    // Four more: the ship and the captain from the chest, and the two bought in between. As each
    // line joins object id and definition, exchanged ids would show after the login.
    EXPECT_EQ(ofClient.size(), before + 4);
    login();
    EXPECT_EQ(ids(), ofClient);
}

TEST_F(DemoLife, GiftsAndVideosAreRemembered) {
    begin("veteran");
    GiftCollectCommand{*context().definitions().getDefinition<GiftDefinition>(ObjectType::GIFT, "2")};
    for (const char* action : {"start", "close", "finish", "finish"})
        VideoRewardsTrackingCommand{action, VideoRewardData("treasure_reward", "1", "0", now())};
    expectTheSameAfterALogin();
    // Builds a fresh model from the last login's data, so it asks what the server remembered, not
    // what the running client knows. After two finished videos the treasure's is barred; four
    // hours later it is open again.
    const auto mayWatch = [] {
        const auto videos = make<VideoRewardsModel>();
        videos->initialize(context().loginData().data());
        return std::pair(videos->isAvailable("treasure_reward"), videos->isAvailable("wreck_reward"));
    };
    EXPECT_EQ(mayWatch(), std::pair(false, true));
    stayAway(4 * HOUR);
    EXPECT_EQ(mayWatch(), std::pair(true, true));
}

TEST_F(DemoLife, WhatCannotBeBookedIsRefused) {
    begin("veteran");
    // Builds a collection with a single task, stamped with the present time, in the form that
    // Ledger::book() reads.
    const auto task = [](std::string_view action, std::initializer_list<std::pair<const char*, const char*>> fields) {
        std::string text = "<xml><task>" + element("action", action) + element("time", toText(now()));
        for (const auto& [name, value] : fields) text += element(name, value);
        return XmlDocument::parse(text + "</task></xml>", "a collection");
    };
    const std::pair<XmlDocument, const char*> cases[] = {
        {task("confirm_achievement", {{"def_id", "2"}}), "nothing to collect"},
        {task("confirm_achievement", {{"def_id", "5"}}), "nothing to collect"},
        {task("confirm_quest_reward", {{"questline_id", "2"}, {"quest_id", "1"}}), "isn't on quest 1"},
        {task("confirm_quest_reward", {{"questline_id", "2"}, {"quest_id", "2"}}), "isn't finished"},
        {task("collect_lost_treasure", {{"def_id", "1"}}), "has no chest"},
        {task("confirm_gift", {{"def_id", "1"}}), "collected already"},
        {task("purchase", {{"type", "merchant_offer"}, {"def_id", "1"}, {"item_id", "30"}}), "has sold"},
        {task("purchase", {{"type", "vintage_offer"}, {"def_id", "1"}, {"item_id", "7"}}), "no such ship"},
        {task("activate_event", {{"def_id", "66"}}), "no event 66"},
        {task("create_notification", {{"notif_type", "alert"}, {"object_type", "teapot"}, {"object_id", "1"}}),
         "no such badges"},
    };
    for (const auto& [collection, reason] : cases) {
        // Stays empty if the ledger takes the task, and then the search for the reason fails, so a
        // missing refusal is noticed too.
        std::string refusal;
        try {
            harbour->withLedger(HarbourServer::LATEST_PLAYER,
                                [&, &collection = collection](Ledger& ledger) { ledger.book(collection); });
        } catch (const Refusal& error) {
            refusal = error.message();
        }
        EXPECT_NE(refusal.find(reason), std::string::npos) << reason << " / " << refusal;
    }
}

}  // namespace brinvale::live_test
