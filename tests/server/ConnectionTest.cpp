/*
 * Puts a headless client and a harbour through bad connections and checks that what the player did
 * is applied once and in order, or that the player is told. Connection is the fixture for single
 * cases: face scripts the faults, applied notes what the harbour took, and tests compare it with
 * player->done. Evening plays random but repeatable mixtures of tasks, pushes, outages and
 * restarts, and the last test judges 2000 of them. Time moves when machine.advance is called, so
 * minutes of retries pass at once.
 */
#include "HeadlessPlayer.h"

#include <random>

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/service/connection/Heartbeat.h"
#include "client/service/connection/SaveGuard.h"
#include "client/service/screens/IWindows.h"

using namespace brinvale;

namespace {

/// Keeps what players would see an error screen for.
struct ErrorScreen : LogTarget {
    // Severe entries are strung together, so a test that compares the whole text also catches a
    // second one. A cause adds its id and message: "Task error." is followed by 1008 and the
    // harbour's words.
    void log(const LogEntry& entry) override {
        warnings += entry.level == LogLevel::WARN;
        if (!entry.isSevere()) return;
        shown += entry.text() + " " + (entry.cause ? toText(entry.cause->id()) + " " + entry.cause->message() : "");
        GameContext::stop();
    }
    std::string shown;
    int warnings = 0;
};

struct Connection : testing::Test {
    void SetUp() override {
        useTestKeys();
        Logging::setTargets({screen});
        harbour = openHarbour(machine);
        harbour->onTask = [this](int, const XmlNode& task) {
            // Tasks other than rate_box are noted as 0, so they show in the size and would spoil a
            // comparison with the player's numbers.
            applied.push_back(task.textOf("action") == "rate_box" ? parseLeadingInt(task.textOf("inst_id")) : 0);
        };
        machine.http().setTransport(std::make_unique<HarbourTransport>(harbour));
        player = make<HeadlessPlayer>("a device for tests");
        player->login();
        machine.advance(100);
        ASSERT_TRUE(player->isPlaying());
    }
    void TearDown() override {
        player = nullptr;
        Turn::end();
        ProcessState::reset();
    }

    void face(std::string_view faults) { harbour->setFaults(1, Fault::parse(faults)); }

    TestPlatform machine;
    std::shared_ptr<ErrorScreen> screen = std::make_shared<ErrorScreen>();
    std::shared_ptr<HarbourServer> harbour;
    std::vector<int> applied;
    Ref<HeadlessPlayer> player;
};

/// A player with ten coins, who believes what the server says about the news.
struct Purse : SynchronizedModels {
    int level() const override { return 1; }
    // The purse claims ten of material 1 whatever the server has, so a push of another amount is a
    // difference.
    StateSnapshot snapshot() const override {
        StateSnapshot snapshot;
        snapshot.addMaterial("1", 10);
        return snapshot;
    }
    // Appends, so news that came twice would read 22 and not 2.
    void apply(const XmlNode& push) override { news += push.textOf("news_count"); }
    std::string news;
};

constexpr int LOSS = 9 * 32 * 1000;  // milliseconds until nine attempts have failed

}  // namespace

TEST_F(Connection, APlayerLosesTheServerGetsItBackAndGoesOn) {
    player->act(), player->act();
    machine.advance(5000);
    EXPECT_EQ(applied, player->done);

    int notices = 0;
    player->stack().tellOfLoss(unowned([&] { ++notices; }));
    // The fifth attempt reaches the harbour and its answer is lost, so later repeats carry tasks
    // that were already applied.
    face("drop drop drop drop mute drop drop drop drop");
    player->act();
    machine.advance(LOSS);
    // The loss itself is silent: nine attempts have failed by now, but the notice waits until the
    // player acts again.
    EXPECT_EQ(notices, 0);
    player->act();
    machine.advance(10'000);
    EXPECT_EQ(notices, 1);
    EXPECT_TRUE(player->stack().isLost());

    player->stack().tryToReconnect();
    player->act();
    machine.advance(10'000);
    EXPECT_EQ(applied, player->done) << "what the server had applied unheard counts once";
    EXPECT_TRUE(player->stack().stackEmpty());
    EXPECT_EQ(screen->shown, "");
}

TEST_F(Connection, ALateAnswerAfterALossSetsEverythingGoingAgain) {
    face("drop drop drop drop drop drop drop drop late:40000");
    player->act();
    // At 32 seconds an attempt, the ninth starts after about 256 seconds and its answer comes 40
    // later, near 296 at the earliest. So it is still missing at 292 and has come by 312.
    machine.advance(LOSS + 4000);
    ASSERT_TRUE(player->stack().isLost());
    player->act();
    machine.advance(20'000);
    EXPECT_FALSE(player->stack().isLost());
    EXPECT_EQ(applied, player->done);
}

TEST_F(Connection, SavingGoesOnWhenTimeGoesBack) {
    // The client's clock starts 50 ahead. Five seconds must still do for saving in each round,
    // without waiting for the harbour's time to catch up.
    context().synchronizedTime().updateTimestamp(context().synchronizedTime().timestamp() + 50);
    for (int i = 0; i < 3; ++i) {
        player->act();
        machine.advance(5000);
        EXPECT_EQ(applied, player->done);
    }
}

TEST_F(Connection, ARefusalStopsTheGameAndSaysWhy) {
    struct {
        const char *fault, *shown;
    } cases[] = {
        {"refuse:2000", "Task collection error: Future collection. 2000 As the script of faults wants it"},
        {"refuse:1010", "Task collection error. 1010 As the script of faults wants it"},
        {"refuse-task:1008", "Task error. 1008 As the script of faults wants it"},
    };
    for (const auto& c : cases) {
        screen->shown.clear();
        face(c.fault);
        player->act();
        machine.advance(100'000);
        EXPECT_EQ(screen->shown, c.shown);
        // The error screen has stopped the game, so the next case needs a new login.
        player->login();
        machine.advance(100);
    }
}

TEST_F(Connection, TheSecondLoginOfAnAccountEndsTheFirst) {
    const std::string sessionBefore = context().sessionData().sessionId();
    player->login();
    machine.advance(100);
    EXPECT_NE(context().sessionData().sessionId(), sessionBefore);
    // With the old session id back in place the client speaks as the first login would, and the
    // harbour has to refuse it.
    context().sessionData().setSessionId(sessionBefore);
    player->act();
    machine.advance(5000);
    EXPECT_EQ(screen->shown, "Task collection error. 1009 The player has logged in again since");
    EXPECT_TRUE(applied.empty());
}

TEST_F(Connection, ARestartWaitsForWhatIsQueuedButNotForEver) {
    std::string told;
    const auto finish = [&] {
        player->stack().finish(unowned([&](bool everythingConfirmed) { told += everythingConfirmed ? "+" : "-"; }));
    };
    context().gameSettings().setMusicOn(false);
    // Sixty tasks and the one for the music make the 61 below. finish gets them confirmed within
    // half a second, where other tests allow 5 seconds for an ordinary save.
    for (int i = 0; i < 60; ++i) player->act();
    finish();
    machine.advance(500);
    EXPECT_EQ(told, "+");
    EXPECT_EQ(applied.size(), 61u) << "with the settings";

    face("drop drop");
    player->act();
    finish();
    // The wait is still on after 4 seconds and given up by 6, when the callback hears that not
    // everything was confirmed.
    machine.advance(4000);
    EXPECT_EQ(told, "+");
    machine.advance(2000);
    EXPECT_EQ(told, "+-");

    finish();
    player->stack().stop();
    machine.advance(0);
    EXPECT_EQ(told, "+--") << "the end of the run ends the waiting";
    // After stop the answer comes inside the call, with no advance needed.
    finish();
    EXPECT_EQ(told, "+---");
}

TEST_F(Connection, SettingsComeBackWithTheNextLogin) {
    context().gameSettings().setMusicOn(false);
    // Both changes go out as one task, and the scale comes back with three decimals: 0.7805 as
    // 0.781.
    context().gameSettings().setCityScale(0.7805);
    machine.advance(6000);
    EXPECT_EQ(applied.size(), 1u);
    player->login();
    machine.advance(100);
    EXPECT_FALSE(context().gameSettings().musicOn());
    EXPECT_EQ(context().gameSettings().cityScale(), 0.781);
}

TEST_F(Connection, TasksUnderWayStayAsTheyWereSent) {
    std::string badges;
    harbour->onTask = [&](int, const XmlNode& task) { badges.append(task.textOf("object_id")).append(" "); };
    const auto badge = [&](int id) {
        // Tasks joined by object_id merge while they wait, so 1 and 2 leave as one task.
        Task task("rate_box");
        player->stack().addTask(task.set("object_id", id).joinBy("object_id"));
    };
    face("mute");
    badge(1), badge(2);
    machine.advance(5000);
    // The first collection was applied but its answer is lost, so it is sent again. Had 3 and 4
    // been joined to it, the repeat would differ from what the harbour already knows.
    badge(3), badge(4);
    machine.advance(60'000);
    EXPECT_EQ(badges, "1,2 3,4 ");
}

TEST_F(Connection, WhatTheServerPushesReachesTheModelsAndDifferencesAreReportedOnce) {
    const auto purse = std::make_shared<Purse>();
    player->stack().setModels(purse);
    const auto coins = [](int count) {
        return "<material><item><def_id>1</def_id><value>" + toText(count) + "</value></item></material>";
    };
    // Ten coins agree with the purse. Eleven bring the one warning; twelve differ too, but just
    // leave their trace in the log.
    for (const std::string& push : {"<news_count>2</news_count>" + coins(10), coins(11), coins(12)}) {
        harbour->push(1, push);
        player->act();
        machine.advance(5000);
    }
    EXPECT_EQ(purse->news, "2");
    EXPECT_EQ(screen->warnings, 1);
    EXPECT_NE(player->stack().commLog().find("<value>12</value>"), std::string::npos);
}

TEST_F(Connection, TheHeartbeatKeepsItsPeriodWhateverThePlayerDoes) {
    int beats = 0;
    harbour->onTask = [&](int, const XmlNode& task) { beats += task.textOf("action") == "heartbeat"; };
    const auto definitions = make<DefinitionsDatabase>();
    definitions->updateData(XmlDocument::parse("<settings><item><def_id>1</def_id><pairs><pair><key>heartbeat_interval"
                                               "</key><value>60</value></pair></pairs></item></settings>",
                                               "settings"),
                            ObjectType::SETTINGS);
    GameContext::setValue(definitions);
    GameContext::setValue(make<Heartbeat>());
    for (const bool isBusy : {false, true}) {
        beats = 0;
        // 660 seconds hold 11 beats at best, and a few seconds of delay per beat make it 10. The
        // tolerance admits these two counts.
        for (int second = 0; second < 660; second += 10) {
            if (isBusy) player->act();
            machine.advance(10'000);
        }
        EXPECT_NEAR(beats, 10.5, 0.5) << "every minute, and a few seconds more until it leaves";
    }
}

namespace {

/// The windows of a player who only looks which are open.
struct SeenWindows : Object, IWindows {
    void hideAll(const UIView&) override {}
    bool isAnyShown(const UIView& id) const override { return shown == id.modelName(); }
    int countShownViews(int, int) const override { return !shown.empty(); }
    bool hitTest(double, double) const override { return false; }
    void open(const UIView& id, int, const Value&) override { shown = id.modelName(); }
    void openLazily(const UIView&, int, const Value&) override {}
    bool passData(const UIView&, const Value&) override { return false; }

    std::string_view shown;
};

/// Notes the numbers that the server pushes.
struct Listener : Purse {
    void apply(const XmlNode& push) override {
        for (const XmlNode count : push.children("news_count")) heard.push_back(parseLeadingInt(count.text()));
    }
    std::vector<int> heard;
};

/// A player's evening in bad weather, always the same for one seed.
class Evening {
public:
    Evening(TestPlatform& machine, std::uint32_t seed)
        : _machine(machine), _random(seed), _storm(static_cast<int>(seed % 8)), _hasBlackout(seed % 50 == 7) {
        _harbour->onTask = [this](int, const XmlNode& task) {
            applied.push_back(parseLeadingInt(task.textOf("inst_id")));
        };
        const auto weather = [this](const HttpRequest&) { return nextFault(); };
        machine.http().setTransport(std::make_unique<HarbourTransport>(_harbour, weather));
    }

    void play() {
        player->login();
        untilPlaying();
        for (int i = 0; i < 8; ++i) {
            if (chance(30)) push();
            for (int tasks = chance(5) ? 60 : roll(4); tasks > 0; --tasks) player->act();
            if (_storm && chance(15)) _isOut = !_isOut;
            _machine.advance(roll(8000));
            if (_hasBlackout && i == 4) sitThroughBlackout();
            if (chance(5)) restart();
        }
        // From here on requests meet no new faults, so the wait for confirmation can end.
        _storm = 0;
        _isOut = false;
        player->act();  // brings the last push
        until("everything is confirmed", [&] { return player->stack().stackEmpty(); });
        // A delayed request may still be on its way after its repeat was confirmed. It has to
        // arrive before applied is judged, or a double count would go unseen.
        _machine.advance(std::max<std::int64_t>(0, _lastArrival - _machine.clock().millis()));
    }

    std::vector<int> applied, pushed;
    /// What was unconfirmed when the player, with the window of the lost connection open, asked again for a restart.
    std::vector<int> givenUp;
    int losses = 0, secondTries = 0;
    const std::shared_ptr<Listener> listener = std::make_shared<Listener>();
    Ref<HeadlessPlayer> player = make<HeadlessPlayer>("a device for tests");

private:
    // The standard fixes mt19937's numbers but not what its distributions make of them, so a plain
    // remainder keeps a seed's evening the same across libraries. sides must be above 0.
    int roll(int sides) { return static_cast<int>(_random() % static_cast<std::uint32_t>(sides)); }
    bool chance(int percent) { return roll(100) < percent; }

    void until(const std::string& what, const std::function<bool()>& holds) {
        for (int seconds = 0; !holds(); ++seconds) {
            if (seconds == 3600) throw Error("An hour has passed, and it isn't so that " + what);
            _machine.advance(1000);
            // Each second has a 5 percent chance to end an outage; without it, a wait that begins
            // in one couldn't finish.
            if (chance(5)) _isOut = false;
        }
    }

    void untilPlaying() {
        until("the player is logged in", [&] { return player->isPlaying(); });
        GameContext::setValue(_windows = make<SeenWindows>());
        player->stack().setModels(listener);
        player->stack().tellOfLoss(on(player.get(), "loss", [this] {
            ++losses;
            player->stack().tryToReconnect();
        }));
    }

    void push() {
        // Numbered 1, 2, 3 and on, so gaps, repeats and swaps show in what the listener heard.
        pushed.push_back(static_cast<int>(pushed.size()) + 1);
        _harbour->push(1, "<news_count>" + toText(pushed.back()) + "</news_count>");
    }

    void sitThroughBlackout() {
        _isOut = true;
        player->act();
        // 300 seconds are longer than the 288 of LOSS, enough for nine attempts to fail, and the
        // act before gives them something to send.
        _machine.advance(300'000);
        _isOut = false;
    }

    void restart() {
        bool hasLeft = false;
        const auto guard = make<SaveGuard>();
        const Callback<> leave = unowned([&] {
            hasLeft = true;
            // Counted before the new login: the last so many of done are what the player gives up.
            // With 10 done and 3 waiting, these are 8, 9 and 10.
            const auto unconfirmed = static_cast<std::ptrdiff_t>(player->stack().tasksWaitingCount());
            givenUp.insert(givenUp.end(), player->done.end() - unconfirmed, player->done.end());
            player->login();
        });
        guard->leave(leave);
        _machine.advance(6000);
        // finish gives up waiting within 6 seconds, so by now the player has either left or sees
        // the window of the connection.
        if (!hasLeft && !_windows->isAnyShown(UIView::CONNECTION_INFO)) throw Error("The player waits and isn't told");
        if (!hasLeft && chance(50)) {
            ++secondTries;
            player->stack().tryToReconnect();
            until("the restart has come", [&] { return hasLeft; });
        } else if (!hasLeft) {
            guard->leave(leave);
            _machine.advance(6000);
        }
        untilPlaying();
    }

    Fault nextFault() {
        Fault fault;
        fault.breaks = _isOut;
        // An outage breaks the request without a roll. Otherwise storm 1 picks 12 in 100 requests
        // and storm 7 picks 84, with ten equally likely kinds of fault.
        if (_isOut || !chance(_storm * 12)) return fault;
        const int kind = roll(10);
        fault.breaks = kind == 0;
        fault.losesRequest = kind == 1;
        fault.losesReply = kind == 2;
        // Just under 50 seconds at most, which is longer than the 32 of an attempt, so a request
        // can arrive after its own repeat.
        if (kind == 3) fault.requestDelay = roll(50'000);
        if (kind == 4) fault.replyDelay = roll(50'000);
        fault.repeats = kind == 5;
        fault.garbles = kind == 6;
        if (kind == 7) fault.status = 502;
        fault.forgetsTime = kind == 8;
        fault.confusesId = kind == 9;
        _lastArrival = std::max(_lastArrival, _machine.clock().millis() + fault.requestDelay + 1);
        return fault;
    }

    TestPlatform& _machine;
    const std::shared_ptr<HarbourServer> _harbour = openHarbour(_machine);
    Ref<SeenWindows> _windows;
    std::mt19937 _random;
    int _storm;  // 0 is calm
    bool _hasBlackout;
    bool _isOut = false;
    std::int64_t _lastArrival = 0;
};

bool hasEachOnceAndInOrder(const std::vector<int>& numbers) {
    // Looks for a number that isn't smaller than its successor. 1, 3, 4 passes, since gaps are
    // judged by the caller; 1, 2, 2 and 2, 1 don't.
    return std::ranges::adjacent_find(numbers, std::greater_equal()) == numbers.end();
}

}  // namespace

TEST(Connections, LoseNoActionUnannouncedAndCountNoneTwice) {
    useTestKeys();
    TestPlatform machine;
    const auto screen = std::make_shared<ErrorScreen>();
    Logging::setTargets({screen});
    int insisted = 0, secondTries = 0, losses = 0;
    for (std::uint32_t seed = 0; seed < 2000; ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Evening evening(machine, seed);
        evening.play();
        ASSERT_EQ(screen->shown, "");
        ASSERT_TRUE(hasEachOnceAndInOrder(evening.applied));
        ASSERT_TRUE(hasEachOnceAndInOrder(evening.listener->heard));
        std::vector<int> lost;
        std::ranges::set_difference(evening.player->done, evening.applied, std::back_inserter(lost));
        // The lost tasks must be among those given up, but needn't be all of them: the harbour may
        // have applied some whose answer never came.
        ASSERT_TRUE(std::ranges::includes(evening.givenUp, lost)) << "the player wasn't told";
        if (evening.givenUp.empty()) {
            ASSERT_EQ(evening.listener->heard, evening.pushed) << "an answer that is repeated brings its pushes";
        }
        insisted += !evening.givenUp.empty();
        secondTries += evening.secondTries;
        losses += evening.losses;
    }
    // Keeps the test from passing without having met the rare cases. insisted counts evenings, the
    // other two count events.
    EXPECT_GT(insisted, 50);
    EXPECT_GT(secondTries, 50);
    EXPECT_GT(losses, 20);
    ProcessState::reset();
}
