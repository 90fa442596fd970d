/*
 * Checks the windows that tell a player of progress: achievements, daily quests, friends and news.
 * The rules behind them are called directly with made-up models, while the windows are opened in a
 * veteran's game and driven by their controls. What the client sends is overheard through the
 * harbour's task hook, and answers are replaced through the intercept hook. The news tests put a
 * scripted page in place of the real web view, and that replacement has to be in place before the
 * game is entered and removed afterwards.
 */
#include <gtest/gtest.h>

#include "base/Numbers.h"
#include "client/config/SessionData.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/protocol/AES.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/daily_quests/DailyQuestsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/friend/FriendsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/outer_ui/OuterUI.h"
#include "client/ui/control/friends/FriendRankings.h"
#include "client/ui/control/news/NewsWindow.h"
#include "client/ui/control/quests/AchievementRules.h"
#include "client/ui/control/quests/AchievementsMenu.h"
#include "client/ui/control/quests/DailyQuests.h"
#include "client/ui/control/quests/QuestSentence.h"
#include "client/ui/control/rewards/Tiles.h"
#include "game/PlayedGame.h"
#include "platform/Extension.h"
#include "ui/lists/ListControl.h"

namespace brinvale::progress_windows_test {

struct ProgressWindows : testing::Test, PlayedGame {
    ProgressWindows() : PlayedGame("veteran") {}
    void SetUp() override { ASSERT_TRUE(enter()); }
    void TearDown() override {
        advance(40);  // pictures may still be on their way
        EXPECT_EQ(takeComplaints(), "");
    }

    void open(const UIView& id) {
        context().ui().show(id, WindowLayer::WINDOW);
        advance(40);
    }
    // The row is looked up afresh on each call, so a loop that waits for a button sees the row as
    // it is now, even after the window was closed and opened again.
    Ref<IHaveInteraction> inFirstAchievement(std::string_view id) const {
        const auto row = control<ListControl>("lstAchievements")->rendererPool()[0]->view();
        return row->componentsMap()->itemFor<IHaveInteraction>(id);
    }
};

TEST_F(ProgressWindows, AnAchievementCountsForTheRanksThatItHasPassed) {
    const auto at = [](const char* defId, int level, bool isDone) {
        const auto one = make<AchievementModel>(
            context().definitions().getDefinition<AchievementDefinition>(ObjectType::ACHIEVEMENT, defId));
        // The last argument is the number of levels behind it: level 3 in progress has passed 2,
        // while level 6 when done has passed 6.
        one->restore(level, 0, isDone, level - !isDone);
        return one;
    };
    // Writes one digit for each rank that has a total, so \"10\" means one achievement counted in
    // the first rank and none in the second.
    const auto ranksOf = [](const Ref<AchievementModel>& one) {
        std::string told;
        for (const SummaryData& rank : listAchievements({&one, 1}, {}).summary)
            if (rank.total > 0) told += toText(rank.current);
        return told;
    };
    // Six levels make two ranks of three. At level 3 only two are passed, so no rank counts; at
    // level 4 three are passed and the first one does; the second needs the sixth level done.
    ASSERT_EQ(at("2", 1, false)->totalLevels(), 6);
    EXPECT_EQ(ranksOf(at("2", 3, false)), "00");
    EXPECT_EQ(ranksOf(at("2", 4, false)), "10");
    EXPECT_EQ(ranksOf(at("2", 6, false)), "10");
    EXPECT_EQ(ranksOf(at("2", 6, true)), "11");
    // Level 31 in progress has 30 levels behind it, which fills 30 / 3 = 10 ranks and leaves the
    // eleventh open.
    EXPECT_EQ(ranksOf(at("1", 31, false)), "11111111110");

    // An achievement of an event belongs to no rank and is listed only while its event is among
    // the running ones.
    const auto ofEvent = at("12", 1, false);
    const std::string running[] = {"33"};
    EXPECT_EQ(ranksOf(ofEvent), "");
    EXPECT_EQ(listAchievements({&ofEvent, 1}, running).event.size(), 1u);
    EXPECT_EQ(listAchievements({&ofEvent, 1}, {}).regular.size(), 0u);
    // Once its goal is reached it is listed with the regular ones although its event is not
    // running, so it does not vanish before it is collected.
    ofEvent->setReached(1, ofEvent->goalProgress());
    EXPECT_EQ(listAchievements({&ofEvent, 1}, {}).regular.size(), 1u);
}

TEST_F(ProgressWindows, ALevelCollectedByHandDuringTheCountUpIsNeitherMultipliedNorCollectedAgain) {
    std::string confirmed;
    harbour->onTask = [&](int, const XmlNode& task) {
        // The brackets make a confirmation without a video visible as \"[]\"; without them its
        // empty text would leave no trace.
        if (task.textOf("action") == "confirm_achievement")
            confirmed += "[" + std::string(task.textOf("watched_video")) + "]";
    };
    const auto achievement = context().achievements().getAchievements()[0];
    const int level = achievement->level(), amount = achievement->rewards()[0].amount;
    open(UIView::ACHIEVEMENTS_MENU);
    inFirstAchievement("btnReward")->onTriggered().dispatch();
    // The button is disabled once the video is over and the count-up runs. The model must still
    // hold the plain amount then, since a level collected by hand at this point is paid without
    // the multiplier.
    for (int i = 0; i < 100 && inFirstAchievement("btnCollect")->enabled(); ++i) advance(100);
    ASSERT_FALSE(inFirstAchievement("btnCollect")->enabled());
    EXPECT_EQ(achievement->rewards()[0].amount, amount);

    // Opening the window again gives a row whose button can be pressed while the first count-up
    // may still have time to run.
    context().ui().hideAll(UIView::ACHIEVEMENTS_MENU);
    open(UIView::ACHIEVEMENTS_MENU);
    inFirstAchievement("btnCollect")->onTriggered().dispatch();
    // Leaves time for anything still pending from the first row. A second collection would show as
    // a level too many or as a second pair of brackets.
    for (int i = 0; i < 8; ++i) advance(1000);
    EXPECT_EQ(achievement->level(), level + 1);
    EXPECT_EQ(confirmed, "[]");
}

TEST_F(ProgressWindows, ASecondPressDoesNotDisturbTheVideoThatPlays) {
    std::string told;
    harbour->onTask = [&](int, const XmlNode& task) {
        if (task.textOf("action") == "video_rewards_tracking") told.append(task.textOf("action_type")).append(" ");
        if (task.textOf("action") == "confirm_achievement")
            told.append("watched ").append(task.textOf("watched_video"));
    };
    open(UIView::ACHIEVEMENTS_MENU);
    // The second press comes 1100 after the first, while the video still plays. Had it begun
    // another video, a second \"start\" would be recorded.
    for (int presses = 0; presses < 2; ++presses)
        inFirstAchievement("btnReward")->onTriggered().dispatch(), advance(1100);
    for (int i = 0; i < 20; ++i) advance(1000);
    EXPECT_EQ(told, "start finish watched 1");
}

TEST_F(ProgressWindows, EveryTaskHasItsSentence) {
    const auto lines = context().definitions().listOf<DailyQuestLineDefinition>(ObjectType::DAILY_QUEST);
    for (const auto& line : lines)
        for (const DailyQuestDefinition& quest : line->quests())
            for (const DailyQuestTaskDefinition& task : quest.tasks) {
                const std::string sentence = questSentence(task, 3);
                // A sentence with % or ! in it fails as well as an empty one, which catches
                // placeholders that were not filled in.
                EXPECT_TRUE(!sentence.empty() && sentence.find_first_of("%!") == std::string::npos)
                    << task.action << " " << task.type << ": " << sentence;
            }

    // The same action reads differently by type: materials are named with their amount, a building
    // is told by what it produces and without the amount, and combinations without a sentence give
    // an empty text.
    const struct {
        const char *action, *type, *objectId, *sentence;
    } cases[] = {
        {"collect", "material", "3", "Gather 1 200 fish"},
        {"collect", "building", "3", "Produce wood in town"},
        {"use", "sailors", "0", "Send 1 200 sailors to sea and back"},
        {"use", "material", "0", "Spend 1 200 gems"},
        {"send_to_treasure", "ship", "2", ""},
        {"send_to_contractor", "ship", "0", ""},
        {"total_bought", "building", "0", ""},
    };
    // A copy of a real task, of which only the three fields that choose the sentence are replaced.
    DailyQuestTaskDefinition task = lines[0]->quests()[0].tasks[0];
    for (const auto& c : cases) {
        task.action = c.action, task.type = c.type, task.objectId = c.objectId;
        EXPECT_EQ(questSentence(task, 1200), c.sentence);
    }
    // The last case looks up building 0, which does not exist. Its complaint is expected here and
    // taken away, so that TearDown() finds none.
    EXPECT_EQ(takeComplaints(), "Definition type building defId 0 is missing.\n");
}

TEST_F(ProgressWindows, OnlyTheChestOfAFinishedQuestOpensAndItShowsItsShipsFirst) {
    const auto quest = context().dailyQuests().getActiveQuestLine();
    // The window is given a quest that is not done and must not stay open.
    context().ui().show(UIView::DAILY_QUEST_REWARD, WindowLayer::POPUP, DailyQuestsData{quest});
    EXPECT_FALSE(isOpen(UIView::DAILY_QUEST_REWARD));
    EXPECT_FALSE(quest->done());

    Chests::Rewards rolled;
    for (const ObjectType type : {ObjectType::XP, ObjectType::SHIP, ObjectType::CAPTAIN, ObjectType::SHIP})
        rolled.push_back(make<GeneratedRewardData>(type, "1", 1));
    // Ships come first in the order they were rolled (1, then 3), then the captain (2), and
    // experience, though rolled first, goes last.
    EXPECT_EQ(inShownOrder(rolled), (Chests::Rewards{rolled[1], rolled[3], rolled[2], rolled[0]}));
}

TEST_F(ProgressWindows, FriendsWithoutContractsAreNotRankedByThemButThePlayerIs) {
    open(UIView::FRIENDS_LIST);
    advance(100);
    const auto& friends = context().friendsModel().friends();
    const FriendVO& beginner = friends.back();
    ASSERT_EQ(beginner.globalContracts(), 0);
    // The beginner is passed as the player, and so gets the last of the six places in spite of
    // having no contracts.
    const auto places = FriendRanking::ALL[FriendRanking::GLOBAL_CONTRACT_FILTER].rank(friends, beginner);
    EXPECT_EQ(places.size(), 6u);
    EXPECT_EQ(places.back().id(), beginner.id());

    // No event has a contractor here, so this tab is hidden.
    EXPECT_FALSE(control("btnGlobalContract")->visible());
    // The hidden tab cannot be tapped, so it is selected directly to see how its rows look.
    control<ICanBeSelected>("btnGlobalContract")->setSelected(true);
    const auto best = control<ListControl>("lstFriends")->rendererPool()[0]->view();
    EXPECT_EQ(best->currentState(), "GLOBAL_CONTRACT");
    EXPECT_EQ(best->componentsMap()->itemFor<IHaveText>("lblAmount")->text(), "14");
}

TEST_F(ProgressWindows, APlayerWithoutFriendsIsToldSo) {
    intercept = [](const HttpRequest& request, HttpAnswer answer) {
        if (request.url.find("friendlist") == std::string::npos) return false;
        answer.status(200);
        // The answer has to be encrypted and in Base64 like a real one, or the client could not
        // read the empty list in it.
        answer.complete(toBytes(AES().encryptString2Base64("<xml/>")));
        return true;
    };
    open(UIView::FRIENDS_LIST);
    // Waits for the list to leave its loading state, but for no more than 100 rounds.
    for (int i = 0; i < 100 && stateOf(UIView::FRIENDS_LIST) == "LOADING"; ++i) advance(1000);
    EXPECT_EQ(stateOf(UIView::FRIENDS_LIST), "CONNECT");
    EXPECT_FALSE(control("btnFacebook")->visible());
}

TEST_F(ProgressWindows, TheAwardsOpenOnAPageThatExistsWhenTheFestivalIsOver) {
    // The category is remembered in the model and outlives the window, so it can name a page that
    // is gone by the next opening. The window must then fall back to the regular achievements.
    context().achievements().lastSelectedCategory = AchievementsMenu::EVENT;
    open(UIView::ACHIEVEMENTS_MENU);
    EXPECT_TRUE(control<ICanBeSelected>("btnEvent")->selected());
    context().ui().hideAll(UIView::ACHIEVEMENTS_MENU);

    for (const auto& event : context().eventsModel().getActiveEvents()) event->setActive(false);
    open(UIView::ACHIEVEMENTS_MENU);
    EXPECT_TRUE(control<ICanBeSelected>("btnAchievements")->selected());
    EXPECT_GT(control<ListControl>("lstAchievements")->dataProvider()->length(), 0);
}

TEST_F(ProgressWindows, TheNewsSaySoWhenNoBrowserHasOpenedAfterAll) {
    context().appService().openNews();
    advance(40);
    EXPECT_EQ(stateOf(UIView::NEWS_WINDOW), "IN_BROWSER");
    // The window first trusts that a browser has opened; this signal, which may come later,
    // corrects it.
    onAddressUnopened.dispatch();
    EXPECT_EQ(stateOf(UIView::NEWS_WINDOW), "NO_BROWSER");
}

// A web view that loads nothing: it keeps the address and the place it was given, and the test
// dispatches its signals by hand.
struct ScriptedPage : WebView {
    void load(const std::string& page) override { address = page; }
    void setViewport(double x, double y, double width, double height) override { viewport = {x, y, width, height}; }
    /// Tells whether the page was held back.
    bool goTo(const char* location) {
        Navigation navigation{location};
        // Listeners get the navigation itself and mark it as prevented, so the answer can be read
        // from it right after the dispatch.
        onLocationChanging.dispatch(navigation);
        return navigation.isPrevented;
    }

    std::string address;
    Rect viewport;
};

struct ScriptedPages : WebViewExtension {
    // Keeps the newest page, so that the test can drive the same object that the window holds.
    Ref<WebView> open() override { return last = make<ScriptedPage>(); }
    Ref<ScriptedPage> last;
};

struct NewsPage : ProgressWindows {
    // The extension is set in the constructor because SetUp(), which enters the game, runs after
    // it. The destructor takes it out again, or later tests would get scripted pages instead of a
    // browser.
    NewsPage() { extension<WebViewExtension>() = pages; }
    ~NewsPage() override { extension<WebViewExtension>() = nullptr; }

    ScriptedPage& openNews(const std::string& defId = {}) {
        context().appService().openNews(defId);
        advance(40);
        // The reference lives as long as the page is held, and another openNews() replaces the Ref
        // in pages->last. Don't use an earlier page after that.
        return *pages->last;
    }
    const Ref<ScriptedPages> pages = make<ScriptedPages>();
};

TEST_F(NewsPage, SpeaksByTheAddressesThatItGoesTo) {
    std::string inBrowser;
    // Records the address instead of opening it, and answers true as a browser that opened would.
    setAddressOpener([&](const std::string& address) { return inBrowser += address, true; });
    ScriptedPage& page = openNews("12");
    const SessionData& session = context().sessionData();
    EXPECT_EQ(page.address, session.newsURL() + "&pid=" + toText(session.pid()) + "&session_id=" + session.sessionId() +
                                "&def_id=12");

    page.onComplete.dispatch();
    EXPECT_FALSE(control("grpNewsPlaceholder")->visible());
    // The page must sit in the middle of a screen 1366 wide, so its centre lies within 1 of 683.
    EXPECT_NEAR(page.viewport.x + page.viewport.width / 2, 1366 / 2, 1);
    EXPECT_GT(page.viewport.width, 900);

    // The count is found anywhere in the address. A space before the number is skipped, 0x1f is
    // read as hexadecimal (16 + 15 = 31), and a name without a value gives 0.
    const std::pair<const char*, int> counts[] = {
        {"game://?a=1&updateNewsCount=3", 3},
        {"game://updateNewsCount= 4&close=1", 4},
        {"game://updateNewsCount=0x1f", 31},
        {"game://a=7/updateNewsCount", 0},
    };
    for (const auto& [address, count] : counts) {
        EXPECT_TRUE(page.goTo(address));
        EXPECT_EQ(context().playerModel().newsCount(), count) << address;
    }
    // Pages are never left by such addresses: a web address goes to the browser, while a file is
    // opened nowhere and leaves a complaint, which has to be taken here for TearDown() to pass.
    EXPECT_TRUE(page.goTo("https://harbour.test/tides"));
    EXPECT_TRUE(page.goTo("file:///etc/passwd"));
    EXPECT_EQ(inBrowser, "https://harbour.test/tides");
    EXPECT_NE(takeComplaints(), "");

    EXPECT_TRUE(isOpen(UIView::NEWS_WINDOW));
    // This address closes the window and disposes the page, unlike those before it. The page can
    // still be asked because pages->last holds it.
    page.goTo("https://harbour.test/enclosed");
    EXPECT_FALSE(isOpen(UIView::NEWS_WINDOW));
    EXPECT_TRUE(page.isDisposed());
}

TEST_F(NewsPage, GoesOnAnErrorWithoutTellingTheSession) {
    ScriptedPage& page = openNews();
    // Without a definition the session's id is the last part of the address, so the text added
    // here follows it directly. The complaint must keep everything around the id but show its
    // value as empty.
    page.onError.dispatch(Error("No answer from " + page.address + "&x=1"));
    const std::string complaint = takeComplaints();
    EXPECT_TRUE(complaint.starts_with("News error: ") && complaint.ends_with("&session_id=&x=1\n")) << complaint;
    EXPECT_TRUE(page.isDisposed());
    EXPECT_EQ(stateOf(UIView::NEWS_WINDOW), "FAILED");
    tap("btnOk");

    ScriptedPage& second = openNews();
    OuterUI::instance()->showErrorSignal.dispatch();
    EXPECT_TRUE(second.isDisposed());
    EXPECT_FALSE(isOpen(UIView::NEWS_WINDOW));
}

}  // namespace brinvale::progress_windows_test
