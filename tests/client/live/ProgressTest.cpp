/*
 * Tests what a player gains by progress: achievements, daily quests, the chests of lost treasures,
 * announced level-ups and gifts, and the guide's tasks. enter() logs in with the server's fields,
 * push() brings what the server sends later, commands collect the rewards, and sent() lists the
 * requests that followed. Rewards are rolled from seeds, so the expectations can name exact
 * amounts. A test that looks at screens has to call showScreens() first.
 */
#include "LiveRun.h"
#include "client/command/live/RewardCommands.h"
#include "client/game/rules/Chests.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/daily_quests/DailyQuestsModel.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/model/personal_guide/PersonalGuideModel.h"
#include "client/service/video_rewards/IVideoRewardsService.h"

namespace brinvale::progress_test {

class Achievements : public LiveRun {
protected:
    Achievements() {
        // Starts by closing the item's opening tag and ends with its closing tag, so that each
        // definition adds just its attributes. The quest and chest texts further down are cut in
        // the same way.
        const std::string levels = R"(><levels>
            <level amount='100' rank='cadet'><rewards><reward type='material' id='2' amount='5'/>
                <reward type='captain' id='3' amount='1'/><reward type='xp' id='0' amount='9'/></rewards></level>
            <level amount='200'/></levels></item>)";
        // 11 is hidden and needs 10, 12 needs both 9 and 10, and the 99 that 10 names has no
        // definition.
        define(ObjectType::ACHIEVEMENT, "<item def_id='10' unlocks_achievements='11,12,99'" + levels +
                                            "<item def_id='9'" + levels +
                                            "<item def_id='11' hide='1' req_achievement_ids='10'" + levels +
                                            "<item def_id='12' req_achievement_ids='9,10'" + levels);
    }
    static AchievementsModel& all() { return context().achievements(); }
    /// "10:1:30!" is achievement 10 at level 1 with progress 30, collectable; "." is done.
    static std::string list() {
        std::string text;
        for (const auto& one : all().getAchievements())
            text += one->defId() + ":" + toText(one->level()) + ":" + toText(one->progress()) +
                    (one->isCollectable() ? "! "
                     : one->isDone()      ? ". "
                                          : " ");
        return text;
    }
};

TEST_F(Achievements, TheLoginSaysWhereEachStands) {
    enter("");
    // Collectable ones come first, then those nearer their goal, and the finished last. A server
    // level above the confirmed one means that a level still has to be collected, so level 2 with
    // none confirmed is shown as level 1, collectable. The hidden 11 is listed once it can be
    // collected, at 100 but not at 99, and 77, which has no definition, is left out.
    const std::pair<const char*, const char*> cases[] = {
        {"def_id='10' level='1' progress='40' confirmed_level='0'", "10:1:40 9:1:0 "},
        {"def_id='10' level='1' progress='100' confirmed_level='1' done='1'", "9:1:0 10:2:0 "},
        {"def_id='10' level='2' progress='40' confirmed_level='0'", "10:1:0! 9:1:0 "},
        {"def_id='9' level='2' progress='200' confirmed_level='2' done='1'", "10:1:0 9:2:200. "},
        {"def_id='11' level='1' progress='100' confirmed_level='0'", "11:1:100! 9:1:0 10:1:0 "},
        {"def_id='11' level='1' progress='99' confirmed_level='-7'", "9:1:0 10:1:0 "},
        {"def_id='77' level='1'", "9:1:0 10:1:0 "},
    };
    for (const auto& [item, expected] : cases) {
        all().initAchievements(spelledOut(std::string("<xml><achievement><item ") + item + "/></achievement></xml>"));
        EXPECT_EQ(list(), expected) << item;
    }
}

TEST_F(Achievements, ALevelIsCollectedItsSurplusCountsAndTheLastOneUnlocks) {
    enter("");
    const auto first = all().getAchievement("10");
    push("<achievement def_id='10' level='1' progress='130'/>");
    EXPECT_EQ(AchievementLevelDefinition::getRankLoca(first->rank()), "RNK002");
    ConfirmAchievementCommand{*first, first->rewards(), true};
    // Level 1 asks for 100, so 30 of the 130 carry over to level 2.
    EXPECT_EQ(list(), "10:2:30 9:1:0 ");
    EXPECT_EQ(amount("2"), 5);
    EXPECT_EQ(context().playerModel().xp(), 9);
    EXPECT_EQ(fleet().captainCount(), 0);
    const std::string badge =
        "_notification notif_type=info object_type=achievement object_id=10 version=0 event=0 state=0\n";
    // The badge is created when the push makes the level collectable and removed after it is
    // collected. watched_video is left out when the command's last argument is false.
    EXPECT_EQ(sent(), "create" + badge + "confirm_achievement def_id=10 watched_video=1\nremove" + badge);

    // Level 2 is the last, so collecting it completes 10 and brings 11, which needs nothing else.
    push("<achievement def_id='10' level='2' progress='200'/>");
    listen(all(), {AchievementsModelEvent::ACHIEVEMENT_ADDED, AchievementsModelEvent::ACHIEVEMENT_CONFIRMED});
    ConfirmAchievementCommand{*first, first->rewards(), false};
    EXPECT_EQ(takeHeard(), "ACHIEVEMENT_ADDED ACHIEVEMENT_CONFIRMED ");
    EXPECT_EQ(sent("confirm"), "confirm_achievement def_id=10\n");
    EXPECT_TRUE(all().getAchievement("11"));
    EXPECT_FALSE(all().getAchievement("12")) << "it needs both";
}

TEST_F(Achievements, AGoalOfNothingDoesNotUpsetTheOrder) {
    // A progress of 0 divided by a goal of 0 would be no number, which compares false with
    // everything and so gives a sort no usable order. A goal of 0, or no level at all, counts as
    // reached.
    define(ObjectType::ACHIEVEMENT, "<item def_id='3'><levels><level amount='0'/></levels></item><item def_id='2'/>");
    enter("<achievement><item def_id='9' level='1' progress='150'/></achievement>");
    EXPECT_EQ(list(), "9:1:150! 2:1:0! 3:1:0! 10:1:0 ");
}

class Quests : public LiveRun {
protected:
    Quests() {
        // Task 2 has order_id 1 and therefore comes first, as the check of tasks().front() below
        // expects.
        const std::string quest = R"( koef_min='0.9' koef_max='1.3' reward_count='3'>
            <tasks><task def_id='1' order_id='2'/><task def_id='2' order_id='1'/></tasks>
            <rewards><reward object_type='xp' object_def_id='0' chance='50' min_xp_pct='70' max_xp_pct='200'/>
                <reward object_type='material' object_def_id='1' chance='1000' bonus='12' round='10'/>
                <reward object_type='material' object_def_id='4' chance='30' bonus='2'/>
                <reward object_type='sailor' object_def_id='0' chance='20' amount='3'/></rewards></quest>)";
        const std::string quests = "<quests><quest def_id='2'" + quest + "</quests></item>";
        define(ObjectType::DAILY_QUEST,
               "<item def_id='7' type='daily'>" + quests + "<item def_id='8' type='tutorial'>" + quests);
    }
    static DailyQuestsModel& lines() { return context().dailyQuests(); }
    static auto roll() { return lines().getActiveQuestLine()->generateDailyQuestRewards("77", 100, 5); }
};

TEST_F(Quests, AChestIsRolledFromTheServersSeedOrFromWhoThePlayerIs) {
    enter("");
    // Without a seed from the server one is put together: for the daily line its id 7 before the
    // player's 77, plus the 2 finished lines, for the tutorial the quest's id 2 before 77 and no
    // count. A reward_seed of 0 is a seed like any other and gives a roll of its own.
    const std::pair<const char*, const char*> cases[] = {
        {"questline_def_id='7'", "material 1 160, sailor 0 3, xp 0 20"},     // 777 + 2
        {"questline_def_id='8'", "material 1 160, xp 0 10, material 4 27"},  // 277
        {"questline_def_id='7' reward_seed='123456789'", "material 1 290, sailor 0 3, xp 0 15"},
        {"questline_def_id='7' reward_seed='0'", "material 1 160, xp 0 7, material 4 26"},
    };
    for (const auto& [item, expected] : cases) {
        lines().read(spelledOut(std::string("<xml daily_questlines_finished='2'><quest><item def_id='2' ") + item +
                                "/></quest></xml>"));
        EXPECT_EQ(textOf(roll()), expected) << item;
        // A second roll has to give the same, so rolling may not use up the seed.
        EXPECT_EQ(textOf(roll()), expected) << "once more: " << item;
    }
    const auto daily = context().definitions().getDefinition<DailyQuestLineDefinition>(ObjectType::DAILY_QUEST, "7");
    // 7 and 123456789 are joined to 7123456789, too large for 32 bits, which wraps to -1466477803;
    // the 1 finished line makes it -1466477802.
    EXPECT_EQ(Chests::questSeed(*daily, daily->quests().front(), "123456789", 1), 7123456789.0 - 2 * 4294967296.0 + 1);
}

TEST_F(Quests, ALineIsFinishedCollectedAndComesAgain) {
    const std::string tasks =
        "><tasks def_id='1' progress='0' req_progress='3'/><tasks def_id='2' progress='1' req_progress='1'/>";
    enter("<daily_questlines_finished>2</daily_questlines_finished><quest><item questline_def_id='7' def_id='2'" +
          tasks + "</item></quest>");
    warnings->count = 0;
    lines().onUpdate.add(unowned([this](DailyQuestsModel::Change change) { heard += toText(change); }));
    const auto quest = lines().getActiveQuestLine();
    EXPECT_EQ(quest->tasks().front()->defId(), "2");
    EXPECT_EQ(quest->finishedTasks(), 1);
    EXPECT_FALSE(quest->isCollectable());

    // A push may carry just what has changed: the goal of 3 and the finished task 2 are kept from
    // the login.
    push("<quest questline_def_id='7' def_id='2'><tasks def_id='1' progress='3'/></quest>");
    ASSERT_TRUE(quest->isCollectable());
    DailyQuestsCollectCommand{*quest, 5, roll(), false};
    EXPECT_EQ(sent(),
              "confirm_quest_reward quest_id=2 questline_id=7 player_level=5 rewards=[[type=material id=1 amount=160] "
              "[type=sailor id=0 amount=3] [type=xp id=0 amount=20]]\n");
    EXPECT_EQ(amount("1"), 160);
    EXPECT_EQ(context().sailorsModel().sailorsCount(), 3);
    EXPECT_EQ(context().playerModel().xp(), 20);
    EXPECT_FALSE(lines().getQuestLine("7", "2"));

    push("<quest questline_def_id='7' def_id='2'" + tasks + "</quest><quest questline_def_id='8' def_id='2'/>");
    // The count is now 3, so the seed moves from 779 to 780 and the same quest gives another
    // chest.
    EXPECT_EQ(textOf(roll()), "material 1 160, material 4 27, sailor 0 3") << "one more line is finished";
    lines().confirmDailyQuestLine("8", "2");
    EXPECT_TRUE(lines().getQuestLine("8", "2")->done());
    EXPECT_EQ(takeHeard(), "21331");
    EXPECT_EQ(warnings->count, 0);
}

TEST_F(Quests, WhatIsWrongInAPushCostsOnlyItself) {
    define(ObjectType::ACHIEVEMENT, "<item def_id='9'><levels><level amount='10'/></levels></item>");
    enter("<quest><item questline_def_id='7' def_id='2'><tasks def_id='1' req_progress='900'/></item></quest>");
    showScreens();
    const char* const faults[] = {
        "<quest questline_def_id='66' def_id='2'/>",
        "<quest questline_def_id='7' def_id='66'/>",
        "<quest questline_def_id='7' def_id='2'><tasks def_id='66' progress='1'/></quest>",
        "<quest questline_def_id='7' def_id='2'><tasks def_id='1' progress='1e30'/></quest>",
        "<achievement def_id='66' level='1' progress='1'/>",
        "<achievement def_id='9' level='1' progress='lots'/>",
        "<achievement def_id='9' level='-1' progress='20'/>",
        "<level_up>high</level_up>",
        "<news_count>-3</news_count>",
        "<next_wreck>soon</next_wreck>",
        "<next_social_contract>1e99</next_social_contract>",
        "<sync_interval>2000000000</sync_interval>",
        "<global_contracts><item def_id='66' progress='1'/></global_contracts>",
        "<items><item type='material' id='66' amount='1'/></items>",
        "<items><item type='teapot' id='1' amount='1'/></items>",
        "<items><item type='material' id='1' amount='-5'/></items>",
        "<captain_migration xp='much'/>",
        "<show_rating_popup delay='-1'/>",
    };
    int progress = 0;
    for (const std::string fault : faults) {
        warnings->count = 0;
        // Each fault shares its push with a sound quest update, which has to get through. The
        // progress rises each time, so a value left from the round before can't pass for the new
        // one.
        push(fault + "<quest questline_def_id='7' def_id='2'><tasks def_id='1' progress='" + toText(++progress) +
             "'/></quest>");
        EXPECT_EQ(warnings->count, 1) << fault;
        EXPECT_EQ(lines().getActiveQuestLine()->tasks().front()->progress(), progress) << fault;
    }
    // Its goal is 10, so the refused progress of 20 would have made it collectable.
    EXPECT_FALSE(context().achievements().getAchievement("9")->isCollectable());
    EXPECT_EQ(screens->takeNotes(), "");
}

class Treasures : public LiveRun {
protected:
    Treasures() {
        const std::string chest = R"( koef_min='0.9' koef_max='1.3' reward_count='3'><rewards>
            <reward type='xp' id='0' chance='50' min_xp_pct='70' max_xp_pct='200'/>
            <reward type='material' id='1' chance='1000' bonus='12' round='10'/>
            <reward type='material' id='4' chance='30' bonus='2'/>
            <reward type='sailor' id='0' chance='20' amount='3'/></rewards></chest>)";
        const std::string chests = "<chests><chest unlock_time='0'" + chest + "<chest unlock_time='60'" + chest +
                                   "<chest unlock_time='60'" + chest + "</chests></item>";
        // 3 is for players who were away for three days, 4 for levels up to 5, and 5 from level 6
        // on. In each the first chest opens at once and the others need 60 seconds.
        define(ObjectType::LOST_TREASURE, "<item def_id='3' req_unplayed_days='3' positions='10,20;30,40;'>" + chests +
                                              "<item def_id='4' max_level='5' positions='7,7;'>" + chests +
                                              "<item def_id='5' req_level='6'>" + chests);
    }
    void enterAfter(int secondsAway, const std::string& fields = "") {
        enter("<last_regen>" + ago(secondsAway) + "</last_regen>" + fields);
    }
    static Ref<LostTreasureModel> open() { return context().lostTreasures().getTreasure(); }
};

TEST_F(Treasures, ItsChestsOpenOneByOne) {
    // One second short of three days, so treasure 3 isn't due and 4 comes.
    enterAfter(3 * 86400 - 1);
    const auto treasure = open();
    EXPECT_EQ(treasure->bounds().x, 40) << "all lie at the first definition's first place";
    listen(*treasure, {LostTreasureModelEvent::STATE_CHANGE, LostTreasureModelEvent::SINK});
    LostTreasureCollectCommand{*treasure, treasure->generateRewards(5, 100), false};
    LostTreasureUnlockCommand{*treasure};
    EXPECT_EQ(sent(),
              "activate_lost_treasure def_id=4\n"
              "collect_lost_treasure def_id=4 rewards=[[object_type=material def_id=1 amount=170] "
              "[object_type=material def_id=4 amount=28] [object_type=sailor def_id=0 amount=3]]\n"
              "unlock_lost_treasure def_id=4\n");
    passSeconds(59);
    EXPECT_EQ(treasure->state(), LostTreasureModel::UNLOCKING);
    passSeconds(2);
    EXPECT_EQ(treasure->state(), LostTreasureModel::COLLECTABLE);
    const auto second = treasure->generateRewards(5, 100);
    EXPECT_EQ(textOf(second), "material 1 260, material 4 44, xp 0 11");
    LostTreasureCollectCommand{*treasure, second, false};
    EXPECT_EQ(amount("1"), 430);

    LostTreasureUnlockCommand{*treasure};
    skipSeconds(61);
    takeHeard();
    // An empty list of rewards still collects the chest. It is the third and last, so the treasure
    // sinks.
    LostTreasureCollectCommand{*treasure, {}, false};
    EXPECT_EQ(takeHeard(), "STATE_CHANGE SINK ");
    EXPECT_FALSE(open());
}

TEST_F(Treasures, AChestCollectedJustBeforeTheUpdateUnlocksNothingMore) {
    // One chest is claimed and the second's 60 seconds were over 40 ago, so it can be collected
    // before the model's next update. That update mustn't pass the finished unlocking on to the
    // third chest.
    enterAfter(
        0, "<lost_treasure><item def_id='4' claimed_chests='1' unlock_started='" + ago(100) + "'/></lost_treasure>");
    warnings->count = 0;
    const auto treasure = open();
    LostTreasureCollectCommand{*treasure, {}, false};
    passSeconds(2);
    EXPECT_EQ(treasure->state(), LostTreasureModel::IDLE);
    // Unlocked and collected in the same moment, the last chest leaves the following update
    // without a chest to look at.
    LostTreasureUnlockCommand{*treasure};
    LostTreasureCollectCommand{*treasure, {}, false};
    passSeconds(2);
    EXPECT_EQ(warnings->count, 0) << "nor is anything read past the last";
}

TEST_F(Treasures, OneWaitsForWhoeverWasAwayLongEnough) {
    enterAfter(3 * 86400);
    EXPECT_EQ(open()->defId(), "3");
}

TEST_F(Treasures, ALevelsTreasureComesWhenTheCityIsFree) {
    enterAfter(0, "<lost_treasure><item def_id='4' claimed_chests='3'/></lost_treasure>");
    showScreens();
    screens->windowsOpen = 1;
    reachLevel(6);
    // These 20 seconds don't count, because a window is open. The wait of about ten seconds begins
    // when it closes: nothing at 9, treasure 5 at 11.
    passSeconds(20);
    screens->windowsOpen = 0;
    passSeconds(9);
    EXPECT_FALSE(open());
    passSeconds(2);
    EXPECT_EQ(sent(), "activate_lost_treasure def_id=5\n");
}

struct Videos : IVideoRewardsService {
    void initialize(const Ref<VideoRewardsModel>&) override {}
    void setActive(bool) override {}
    bool isEnabled() const override { return true; }
    bool isAvailable(const std::string&) const override { return true; }
    // Other placements get 1, so a command that asked under the wrong one would show plain
    // amounts.
    double getRewardMultiplierFor(const std::string& placement) const override {
        return placement == "lost_treasure" ? multiplier : 1;
    }
    void play(const VideoRewardData&, const Callback<bool>&) override {}
    bool isWatched(const VideoRewardData&) const override { return false; }
    void markWatched(const VideoRewardData&) override {}
    double multiplier = 1;
};

TEST_F(Treasures, AVideoMultipliesAmountsAndShips) {
    enterAfter(0);
    const auto videos = make<Videos>();
    GameContext::setValue(videos);
    // Fractions are cut: 15 x 1.5 gives 22 and 15 x 2 gives 30, together 52. A ship reward counts
    // as one ship although its amount says 7, so 1.5 still gives 1 and 2 gives 2, together 3.
    const Chests::Rewards rolled{make<GeneratedRewardData>(ObjectType::MATERIAL, "4", 15),
                                 make<GeneratedRewardData>(ObjectType::SHIP, "1", 7)};
    for (const double multiplier : {1.5, 2.0}) {
        videos->multiplier = multiplier;
        LostTreasureCollectCommand{*open(), rolled, true};
    }
    const auto task = [](const char* wood, const char* ships) {
        return std::string("collect_lost_treasure def_id=4 rewards=[[object_type=material def_id=4 amount=") + wood +
               "] [object_type=ship def_id=1 amount=" + ships + "]] watched_video=1\n";
    };
    EXPECT_EQ(sent("collect"), task("22", "1") + task("30", "2"));
    EXPECT_EQ(amount("4"), 52);
    EXPECT_EQ(fleet().getShipDefIdCount("1", std::vector<std::string>{"lost_treasure"}), 3);
}

using Announcements = LiveRun;

TEST_F(Announcements, WhatComesBeforeTheWindowsIsDeliveredWhenTheyAreThere) {
    define(ObjectType::MATERIAL, "<item def_id='1' name_loc='COINS'/>");
    define(ObjectType::LEVEL_UP, R"(<item def_id='5' xp='100'><rewards><reward type='material' id='1' amount='60'/>
                                        <reward type='sailor' id='0' amount='4'/>
                                        <reward type='ship' id='1' amount='1'/></rewards></item>)");
    enter("");
    context().playerModel().updateXp(225);
    push(R"(<items><item type='material' id='1' amount='5'/><item type='captain' id='3' bonus_amount='25'/>
                   <item type='ship' id='2' amount='1'/></items>
            <captain_migration xp='3'/><news_count>2</news_count><level_up>7</level_up>)");
    passSeconds(3);
    EXPECT_EQ(context().playerModel().newsCount(), 2);
    // The material waits for the window that claims it; ships, captain and sailors don't.
    EXPECT_EQ(amount("1"), 0);
    // What the server has numbered doesn't wait: a purchase would take its id.
    ASSERT_EQ(fleet().totalShips(), 2);
    EXPECT_EQ(fleet().getShip("100")->defId() + " " + fleet().getShip("101")->defId(), "1 2");
    EXPECT_EQ(fleet().captainCount(), 1);
    EXPECT_EQ(context().sailorsModel().sailorsCount(), 4) << "or others would come and take their beds";

    showScreens();
    passSeconds(0.1);
    EXPECT_EQ(screens->takeNotes(), "levelUp 22; levelUp 22; pushItem 23; captainMigration 23; ");
    // 60 from the level's reward and 5 from the pushed item.
    EXPECT_EQ(amount("1"), 65);
    // The windows claim everything in their data, but what was handed over before them must not be
    // added again.
    EXPECT_EQ(context().sailorsModel().sailorsCount(), 4);
    EXPECT_EQ(fleet().getCaptain("60")->bonusAmount(), 25);
    EXPECT_EQ(fleet().totalShips() + fleet().captainCount(), 3);
}

TEST_F(Announcements, TheRatingIsAskedForInTheCityAndOnce) {
    enter("<show_rating_popup delay='5'/>");
    showScreens();
    screens->isInTheCity = false;
    // The delay of 5 runs out while the city is hidden; the question is kept until the player goes
    // there.
    passSeconds(6);
    EXPECT_EQ(screens->takeNotes(), "");
    context().sharedDispatcher().goToCity.dispatch();
    push("<show_rating_popup/>");
    EXPECT_EQ(screens->takeNotes(), std::string(UIView::RATE.modelName()) + " 21; ");
}

using Guide = LiveRun;

TEST_F(Guide, ItKeepsWhatThePlayerHasNotBeenShown) {
    define(ObjectType::PERSONAL_GUIDE, R"(<item def_id='1'><tasks><task id='1'/><task id='3'/><task id='5'/>
        <task id='6'><speeches><speech loca='HELLO' guide_orientation='left'/></speeches></task></tasks></item>)");
    enter("");
    // tasks lists what has been shown. If it is missing, level 1 gets the whole guide and level 2
    // none; if it is empty, all are open at level 9 too. A blank after the comma spoils the match,
    // so task 5 stays open in that case. Guide 2 has no definition.
    const struct {
        int level;
        const char *progress, *open;
    } cases[] = {
        {1, "guide_id='1'", "1356"},
        {2, "guide_id='1'", "none"},
        {9, "guide_id='1' tasks=''", "1356"},
        {9, "guide_id='1' tasks='3,5'", "16"},
        {9, "guide_id='1' tasks='3, 5'", "156"},
        {1, "guide_id='2'", "none"},
    };
    for (const auto& c : cases) {
        const auto login =
            spelledOut("<xml level='" + toText(c.level) + "'><personal_guide " + c.progress + "/></xml>");
        // Read before the guide, which goes by the player's level when the login names no tasks.
        context().playerModel().read(login);
        const auto guide = make<PersonalGuideModel>();
        guide->read(login);
        std::string open = guide->tasks() ? "" : "none";
        // value_or returns a vector by value that the loop keeps alive, so a missing guide simply
        // gives no turns.
        for (const auto& task : guide->tasks().value_or(std::vector<Ref<PersonalTask>>())) open += task->id();
        EXPECT_EQ(open, c.open) << c.level << " " << c.progress;
        if (guide->tasks()) {
            // In each case with a guide, task 6 is still open and last, and it is the one with a
            // speech.
            EXPECT_EQ(guide->tasks()->back()->getSpeech(0)->guideOrienation, "left");
        }
    }
}

}  // namespace brinvale::progress_test
