/*
 * Drives a RunCycle through restarts, quits, lost connections and errors on a test platform whose
 * clock moves only by advance(). Harbour supplies a start-up of four chained steps of a second
 * each, so a run completes after 4000 ms. The steps register the services in the context, and
 * nearly everything they make is noted in a global list of weak references, which shows what
 * outlives its run. Requests to the server double end up in the fixture's reports, where the tests
 * look for what was logged. What is pending runs on advance(0), so tests call it before they look.
 */
#include "client/start/RunCycle.h"

#include "base/ProcessState.h"
#include "base/Text.h"
#include "base/Uncaught.h"
#include "client/config/Filelist.h"
#include "client/config/GameContext.h"
#include "client/config/ServerError.h"
#include "client/config/SessionData.h"
#include "client/dispatcher/EventMap.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/protocol/Secrets.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/LogstashLogTarget.h"
#include "client/logging/MemoryUtil.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "doubles/TestPlatform.h"
#include "platform/Codecs.h"
#include "platform/Xml.h"
#include "ui/base/UITrace.h"

using namespace brinvale;

namespace {

/// Everything that the runs of a test make, to see whether it goes with them.
std::vector<Weak<Object>> made;

// The list gets a weak reference only, so tracking an object never keeps it alive.
template <class T, class... Args>
Ref<T> track(Args&&... args) {
    auto object = make<T>(std::forward<Args>(args)...);
    made.push_back(object);
    return object;
}

/// Listens to the models and waits for a timer, as a window of the HUD does.
class Counter : public Object {
public:
    // Listens in four ways: directly, through the event map, through a dispatcher and by a timer.
    // If a restart forgets the timer, it gives itself away within 100 ms.
    void init() override {
        context().gameSettings().addEventListener(GameSettingsModelEvent::SNOW_CHANGED, on<&Counter::refresh>(this));
        context().eventMap().map(context().gameSettings(), GameSettingsModelEvent::FX_TOGGLE,
                                 on<&Counter::refresh>(this));
        context().sharedDispatcher().goToCity.add(on<&Counter::refresh>(this));
        platform().timers().every(100, on<&Counter::refresh>(this));
    }
    void refresh() { ++refreshed; }
    // Static, so it counts the calls to counters of all runs, even those that nobody can reach any
    // more.
    static inline int refreshed = 0;
};

/// Registers services as the start-up does; each takes a while.
template <int NUMBER>
class ServiceStep : public SequenceStep {
public:
    ServiceStep() : SequenceStep("service " + std::to_string(NUMBER)) {
        // Ends the chain at 0, which waits for nobody and starts at once.
        if constexpr (NUMBER > 0) waitFor<ServiceStep<NUMBER - 1>>();
    }
    void start() override {
        // Noted on start, so a run that is cut short lists only the steps it reached.
        made.push_back(weakOf<Object>(this));
        // The services come one step at a time, so a restart meets a context that is partly
        // filled: after 500 ms it holds only the dispatcher of these, after 1500 ms the session
        // data, too.
        if (NUMBER == 0) GameContext::setValue(track<SharedDispatcher>());
        if (NUMBER == 1) GameContext::setValue(track<SessionData>());
        if (NUMBER == 2) {
            GameContext::setValue(track<GameSettingsModel>(XmlNode()));
            GameContext::setValue(track<SynchronizedTime>(1'700'000'000));
            GameContext::setValue(track<CommunicationStack>(2));
            context().communicationStack().start();
        }
        // The step owns the window, so the window can go only when the step does.
        if (NUMBER == 3) made.push_back(_window = make<Counter>());
        _timer = platform().timers().after(1000, on<&ServiceStep::done>(this));
    }
    // Without this, the timer of a cancelled step would stay pending and could still report a
    // success.
    void cancel() override { platform().timers().cancel(_timer); }
    void done() { success(); }

private:
    Ref<Counter> _window;
    TimerId _timer = 0;
};

// Counts how often a run is set up and how often one gets to its end. The two differ when a run is
// cut short.
class Harbour : public RunCycle {
public:
    int runs = 0, completed = 0;
    std::function<void()> then;

protected:
    void addSteps(Sequence& sequence) override {
        ++runs;
        // The context and its log target already exist when the steps are added. The list of
        // targets holds a reference to the target, which is why a test that wants everything gone
        // has to empty it.
        Logging::setTargets({refOf(&context().logstash())});  // nothing on the screen of whoever runs the tests
        made.push_back(weakOf(&sequence));
        made.push_back(weakOf(&context().logstash()));
        sequence.addStep<ServiceStep<0>>();
        sequence.addStep<ServiceStep<1>>();
        sequence.addStep<ServiceStep<2>>();
        sequence.addStep<ServiceStep<3>>();
    }
    void onInitComplete() override {
        ++completed;
        if (then) then();
    }
};

// Counts the objects that somebody still owns.
long alive(const std::vector<Weak<Object>>& objects) {
    return std::ranges::count_if(objects, [](const auto& object) { return !object.expired(); });
}

// A template, so that the exception pointer is made from the exact type thrown, and Error::of()
// gets it as it would a caught exception.
template <class Thrown>
void warnOf(const Thrown& thrown) {
    static const Logger log("Harbour");
    const Error error = Error::of(std::make_exception_ptr(thrown));
    log.warnVerbose("Broken", {}, {}, &error);
}

class RunCycleTest : public testing::Test {
protected:
    RunCycleTest() {
        // The list is global and would otherwise carry over the objects of the test before.
        made.clear();
        appConfig().set("error_log", "http://errors/");
        for (const char* setting : {"connection_key", "connection_iv"}) appConfig().set(setting, "0123456789abcdef");
        // Any request counts as a report. Its body is decoded first, so tests can search it for
        // plain text, and the answer is always an empty success.
        machine.serve([this](const HttpRequest& request, HttpAnswer answer) {
            reports.push_back(urlDecode(asText(request.body)));
            answer.status(200), answer.complete({});
        });
    }
    ~RunCycleTest() override {
        // The game must be gone before the state of the process is reset; as a member it would
        // otherwise be destroyed only after this body.
        game = nullptr;
        ProcessState::reset();
    }

    TestPlatform machine;
    std::vector<std::string> reports;
    // Declared last, because it needs the platform when it is made.
    Ref<Harbour> game = make<Harbour>();
};

}  // namespace

TEST_F(RunCycleTest, ARestartInTheMiddleOfAnythingLeavesNothingBehind) {
    // From inside the first steps to long after the last one.
    for (const int moment : {0, 500, 1000, 1500, 2500, 3500, 4500}) {
        game->start();
        machine.advance(moment);
        // Takes all that was noted since the last round, including what the doubled start at that
        // round's end has made.
        const auto old = std::exchange(made, {});
        game->start();
        // The second call comes before the first one's run has had any time, and still only one
        // run may result.
        game->start();
        // Checked before the loop turns: listeners must be off as soon as start() returns, whereas
        // the objects themselves have until advance(0).
        EXPECT_EQ(ContextEventDispatcher::count(), 0u) << moment;
        machine.advance(0);
        EXPECT_EQ(alive(old), 0) << moment;
    }
    // The new run makes its window only after three steps, at 3000 ms. Within the first 1000 ms
    // any call must therefore come from an older one.
    Counter::refreshed = 0;
    machine.advance(1000);
    EXPECT_EQ(Counter::refreshed, 0) << "no window of an old run hears anything";

    const int completed = game->completed;
    // Together with the second above this makes 5000 ms, enough for one start-up of 4000 ms. A
    // second one running alongside would raise the count by 2.
    machine.advance(4000);
    EXPECT_EQ(game->completed, completed + 1) << "exactly one start-up runs";

    game = nullptr;
    // Lets go of the log target, which the list would keep alive beyond its game.
    Logging::setTargets({});
    machine.advance(100);
    EXPECT_EQ(alive(made), 0);
    EXPECT_EQ(machine.timers().count(), 0u);
    EXPECT_FALSE(GameContext::exists());
}

TEST_F(RunCycleTest, ARestartGivesTheServerTimeToHearWhatThePlayerDid) {
    game->start();
    machine.advance(5000);
    // An unsent task is what makes the restart wait. The old run is still there after 4 seconds,
    // and the new one has begun by 6.
    context().communicationStack().addTask(Task("cancel_ship"));
    game->start();
    machine.advance(4000);
    EXPECT_EQ(game->runs, 1);
    machine.advance(2000);
    EXPECT_EQ(game->runs, 2) << "but not for ever";
}

TEST_F(RunCycleTest, SoDoesTheEndOfTheProgramThoughThePlayerInsists) {
    for (const bool insists : {false, true}) {
        game->start();
        machine.advance(5000);
        context().communicationStack().addTask(Task("cancel_ship"));
        game->quit();
        // Once the end has been asked for, a start is ignored, as the count of runs shows below.
        game->start();
        machine.advance(4000);
        EXPECT_FALSE(machine.loop().isQuitting());
        // Asking again doesn't shorten the wait: the loop goes on at 4 seconds and quits by 6
        // either way.
        if (insists) game->quit();
        EXPECT_FALSE(machine.loop().isQuitting());
        machine.advance(2000);
        EXPECT_TRUE(machine.loop().isQuitting());
        EXPECT_EQ(game->runs, 1) << "no run begins at the end";
        // Cleared first, so the old cycle is gone before the next is made; a plain assignment
        // would have both alive for a moment.
        game = nullptr;
        game = make<Harbour>();
        // Uses up the request to quit, since the next round expects the loop not to be quitting.
        machine.loop().run();  // ends at once
    }
}

TEST_F(RunCycleTest, TriesAgainWhenTheNetworkWasLostDuringTheStartUp) {
    game->start();
    // In the middle of the first step, so the start-up is far from complete.
    machine.advance(500);
    guarded([] { throw Error("Stream error", HttpCall::NETWORK_ERROR); });
    machine.advance(4900);
    EXPECT_EQ(game->runs, 1);
    EXPECT_EQ(reports.size(), 1u);
    // No retry has begun after 4.9 seconds. It must have by 5.9, because its 4 seconds of steps
    // are over when 9.9 have passed.
    machine.advance(5000);
    EXPECT_EQ(game->runs, 2);
    EXPECT_EQ(game->completed, 1);

    guarded([] { throw Error("Stream error", HttpCall::NETWORK_ERROR); });
    machine.advance(10'000);
    EXPECT_EQ(game->runs, 2) << "a game that is under way goes on";
}

TEST_F(RunCycleTest, AnUncaughtErrorStopsTheGameOnceAndIsReported) {
    game->start();
    machine.advance(5000);
    std::string shown;
    context().logstash().onStopped.add(
        unowned([&](const Error& error, const std::string&) { shown += error.message(); }));
    Secrets::add("secret-token");
    static const Logger log("Harbour");
    log.info("Logged in with {0}", {"secret-token"});

    guarded([] { throw Error("The crane fell"); });
    // Thrown before the loop turns. It must neither reach the screen nor cause a report, but it
    // stays in the log for the next one.
    guarded([] { throw Error("So did the other"); });
    machine.advance(0);
    EXPECT_EQ(shown, "The crane fell");
    ASSERT_EQ(reports.size(), 1u);
    // Secrets::add() has to come before the line is logged for the stars to take the token's
    // place.
    EXPECT_NE(reports[0].find("Logged in with ***"), std::string::npos) << reports[0];
    EXPECT_TRUE(GameContext::exists()) << "the error screen still reads from it";

    // A start is also the way out of a stopped game.
    game->start();
    machine.advance(5000);
    EXPECT_EQ(game->completed, 2);
    guarded([] { throw Error("And the third"); });
    machine.advance(0);
    ASSERT_EQ(reports.size(), 2u);
    EXPECT_NE(reports[1].find("So did the other"), std::string::npos) << "a report shows what came before a restart";
    EXPECT_NE(reports[1].find("InitCount: 2"), std::string::npos);
}

TEST_F(RunCycleTest, AnErrorStopsTheGameEvenWhenItIsNoNews) {
    game->start();
    machine.advance(5000);
    static const Logger log("Harbour");
    const Error cause("The crane is loose");
    log.warnVerbose("Noticed", {}, {}, &cause);
    // The cause was already reported with the warning, so there is no second report, yet the game
    // has to stop all the same.
    log.errorVerbose("Fallen", {}, {}, &cause);
    machine.advance(0);
    EXPECT_EQ(reports.size(), 1u) << "the warning's";
    EXPECT_TRUE(context().communicationStack().isDisposed());
}

TEST_F(RunCycleTest, ReportsWarningsOnceAndNotTooManyAtATime) {
    game->start();
    machine.advance(5000);
    static const Logger log("Harbour");
    const auto definitions = make<DefinitionsDatabase>();
    // Materials without a single item, so that the ids 7 and 8 are both missing.
    definitions->updateData(XmlDocument::parse("<material/>", "material"), ObjectType::MATERIAL);
    // The entries build on each other. Fog is refused 3 seconds after a report, but 6 seconds are
    // enough elsewhere, so the gap required lies between. A refused warning isn't remembered: Fog
    // gets through later. A repetition is refused even after a minute and takes up no turn, as
    // Storm 2 is reported at the same moment. The error stops the game, so only what must stay
    // silent may follow it.
    struct {
        const char* what;
        int pause;  // seconds before it
        std::function<void()> entry;
        bool isReported;
    } cases[] = {
        {"a warning", 0, [] { log.warn("Storm {0}", {1}); }, true},
        {"another one right after it", 3, [] { log.warn("Fog"); }, false},
        {"the same later", 6, [] { log.warn("Fog"); }, true},
        {"a repetition", 60, [] { log.warn("Storm {0}", {1}); }, false},
        {"the same of something else", 0, [] { log.warn("Storm {0}", {2}); }, true},
        {"a library's error", 6, [] { warnOf(std::out_of_range("mast")); }, true},
        {"another one", 6, [] { warnOf(std::out_of_range("keel")); }, true},
        {"a missing definition", 6, [&] { definitions->getDefinition(ObjectType::MATERIAL, "7"); }, true},
        {"another missing definition", 6, [&] { definitions->getDefinition(ObjectType::MATERIAL, "8"); }, true},
        {"a remark about a view", 6, [] { uiTrace.warn("Unknown state"); }, false},
        {"a refusal by the server", 6,
         [] {
             // This code isn't worth a report, whereas 2001 in the next test is.
             const ServerError refusal(1008);
             log.errorVerbose("Refused", {}, {}, &refusal);
         },
         false},
        {"an error", 6, [] { log.error("Sunk"); }, true},
        {"a warning after the game has stopped", 6, [] { log.warn("Rats"); }, false},
    };
    for (auto& test : cases) {
        machine.advance(test.pause * 1000);
        // After the pause, so that only what the entry itself causes is counted.
        reports.clear();
        test.entry();
        machine.advance(0);
        EXPECT_EQ(!reports.empty(), test.isReported) << test.what;
        for (const std::string& report : reports) EXPECT_EQ(report.find("{0}"), std::string::npos) << report;
    }
}

TEST_F(RunCycleTest, AReportedServerErrorTellsWhatWasSaid) {
    game->start();
    machine.advance(5000);
    static const Logger log("Harbour");
    const ServerError refusal(2001);
    log.errorVerbose("Refused", {}, {}, &refusal);
    machine.advance(0);
    ASSERT_EQ(reports.size(), 1u);
    // The report is JSON, so the line break appears as a backslash and an n.
    EXPECT_NE(reports[0].find("Refused\\nLAST SENT:"), std::string::npos) << reports[0];
}

TEST_F(RunCycleTest, ReportsObjectsThatShouldHaveGone) {
    game->start();
    machine.advance(5000);
    MemoryUtil::setEnabled(true);
    const auto first = make<SharedDispatcher>(), second = make<SharedDispatcher>(), other = make<SharedDispatcher>();
    MemoryUtil::watch(first.get());
    // This one dies at the end of the statement and must not count.
    MemoryUtil::watch(make<SharedDispatcher>().get());
    // Counted under a name of its own, so it doesn't add to the dispatchers, of which one is
    // allowed.
    MemoryUtil::watch(other.get(), 1, "other");
    machine.advance(60'000);
    EXPECT_TRUE(reports.empty());
    MemoryUtil::watch(second.get());
    machine.advance(60'000);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_NE(reports[0].find("Memory leaks: SharedDispatcher: count 2, max 1"), std::string::npos) << reports[0];
}

TEST_F(RunCycleTest, AReportShowsTheLatestLinesUpToTenThousandCharacters) {
    game->start();
    static const Logger log("Harbour");
    // 30 lines of 500 make 15,000 characters, half as many again as fit. Each "ü" takes two bytes
    // in UTF-8, so a limit counted in bytes would show.
    for (int i = 0; i < 30; ++i) {
        std::string line;
        for (int n = 0; n < 500; ++n) line += "ü";
        log.info(line);
    }
    // The lines above are only information; it takes a warning to send them.
    log.warn("Full");
    machine.advance(0);
    ASSERT_EQ(reports.size(), 1u);
    const Json record = parseJson(reports[0].substr(reports[0].find("LOG=") + 4), "report");
    const std::string lines = record["context"].asText();
    EXPECT_TRUE(lines.starts_with("[...]"));
    // The mark of the cut counts towards the 10,000, the part from InitCount on doesn't.
    EXPECT_EQ(characterCount(lines.substr(0, lines.find("\nInitCount: "))), 10'000u);
}
