/*
 * Tries the tools that a tester's session has and a player's lacks: the console, statistics, ship
 * overview, settings and draw call inspection. The fixture enters the game as "tester" before each
 * of its tests, and a test that changes the configuration enters again for it to take effect.
 * Console lines go either straight to eval, with answerTo turning the log into one string, or
 * through the window's keyboard, which also exercises focus, history and suggestions. LineMaker
 * feeds the same console with random lines, before and after a restart and while a login hangs.
 */
#include <gtest/gtest.h>

#include <random>

#include "base/Numbers.h"
#include "client/config/FrameworkChoice.h"
#include "client/config/SessionData.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/logging/CustomTraceTarget.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/render/actor/ShipView.h"
#include "client/render/city/CityScreen.h"
#include "client/render/map/MapScreen.h"
#include "client/ui/control/tester/ShipOverviewScreen.h"
#include "client/ui/debug/DebugLayer.h"
#include "client/ui/debug/LayerManager.h"
#include "client/ui/debug/console/ConsoleClass.h"
#include "client/ui/debug/console/ConsoleLog.h"
#include "client/ui/debug/console/ConsoleTraces.h"
#include "client/ui/debug/console/DeveloperConsole.h"
#include "client/utils/KeyCode.h"
#include "engine/display/Statistics.h"
#include "game/PlayedGame.h"
#include "ui/controls/Button.h"

namespace brinvale::tester_tools_test {

struct TesterTools : testing::Test, PlayedGame {
    TesterTools() : PlayedGame("tester") {}
    void SetUp() override { ASSERT_TRUE(enter()); }

    // There is no console in a player's session or with DESKTOP off, so this may be used only
    // where the tester has one.
    static DeveloperConsole& console() { return *LayerManager::console(); }
    static const std::string& written() { return console().commandLine().text(); }
    /// A red line begins with "!", and an entry of the log is told by its end.
    static std::string answerTo(const std::string& line) {
        // Clearing first leaves just what this line writes.
        console().clear();
        console().eval(line);
        std::string answer;
        for (const auto& [text, colour] : console().logView().lines())
            answer +=
                (colour == "#FF0000" ? "|!" : "|") + (colour == "#FFA500" ? text.substr(text.rfind("- ") + 2) : text);
        // Drops the separator before the first entry. Without any output the string is empty,
        // erase does nothing, and the answer is "", as for getShip(999) below.
        return answer.erase(0, 1);
    }
    // The short advance lets the game take in the text before the next check.
    void type(const std::string& text) {
        window->type(text);
        advance(20);
    }
    void run(const std::string& line) { type(line), key(keys::ENTER); }
};

TEST(PlayersSession, HasNoneOfTheTestersTools) {
    PlayedGame played("veteran");
    // A tester with this record gets windows on the display list. For a player it must have no
    // effect, which useGpuFramework shows below.
    played.records("testerSettings").set("ui_framework", "display");
    ASSERT_TRUE(played.enter());
    for (const int code : {KeyCode::BACKQUOTE, int('C'), KeyCode::RIGHT_BRACKET}) played.key(code);
    // Goes to the map, so that the views checked below would have had their chance to open.
    context().sharedDispatcher().goToMap.dispatch(nullptr);

    EXPECT_FALSE(LayerManager::console());
    EXPECT_TRUE(LayerManager::layer().children().empty());
    EXPECT_FALSE(played.stage->isWriting());
    EXPECT_FALSE(context().shipOverview());
    EXPECT_EQ(context().gpu().batcher().inspectedCall(), 0);
    EXPECT_TRUE(context().useGpuFramework());
    for (const UIView* id : {&UIView::TESTER_SETTINGS, &UIView::MAP_EDITOR, &UIView::FOG_INFO})
        EXPECT_FALSE(context().ui().isAnyShown(*id)) << id->modelName();
}

TEST_F(TesterTools, TheStatisticsHideNothingOfTheHud) {
    ASSERT_TRUE(enter());
    advance(1100);
    // The cast to a reference throws if the first child of the layer is something else, so the
    // test can't go on with the wrong box.
    const auto& box = dynamic_cast<const Statistics&>(*LayerManager::layer().children().front());
    EXPECT_TRUE(box.x() + box.width() <= stage->width() && box.y() + box.height() <= stage->height());
    constexpr double REACH = 40;  // of a control around its middle
    // Widening the box by 40 on each side, so 80 in width and height, allows comparing it with the
    // middle of a control alone.
    const Rect near{box.x() - REACH, box.y() - REACH, box.width() + 2 * REACH, box.height() + 2 * REACH};
    for (const char* id : {"lblLevel", "btnSettings", "btnMap"}) EXPECT_FALSE(near.contains(pixelOf(id))) << id;
}

TEST(PlayersSession, WritesNothingToTheTerminalWhileAllIsWell) {
    PlayedGame played("veteran");
    // The target replaces the trace before the game starts, so messages of the start would be
    // captured too.
    LogstashInit::setTrace(std::make_shared<CustomTraceTarget>(LogLevel::WARN));
    testing::internal::CaptureStderr();
    EXPECT_TRUE(played.enter());
    played.advance(1000);
    // This warning proves that the target does write. It must be the one line captured, or the
    // silence before would mean nothing.
    log.warn("A gull has stolen a fish");
    const std::string written = testing::internal::GetCapturedStderr();
    EXPECT_TRUE(written.ends_with("a fish\n") && std::ranges::count(written, '\n') == 1) << written;
}

TEST_F(TesterTools, APhoneHasNoConsole) {
    // The fixture has already entered with a console, so the flag is tried by the new run that
    // follows.
    appConfig().DESKTOP = false;
    ASSERT_TRUE(enter());
    EXPECT_FALSE(LayerManager::console());
    EXPECT_TRUE(context().shipOverview());
}

TEST_F(TesterTools, LinesAskCallAndAssign) {
    // The cases share one console and run in order: "a=a*2=7" gives 12 because the line before
    // left a at 6, and what follows the second equals sign is ignored. Operators of equal rank go
    // from left to right, so -7 % 4 / 2 is -3 / 2 = -1.5. A word that can't be resolved stands for
    // itself as text. "x3" repeats the command before it and does nothing at the start of a line.
    const std::pair<std::string, std::string> cases[] = {
        {"1+2*3", "1+2*3 returned 9"},
        {"-7 % 4 / 2", "-7%4/2 returned -1.5"},
        {"pier+1+\" a-b\"", "pier+1+\" a-b\" returned pier1 a-b"},
        {"gull", "gull returned gull"},
        {"this", "this returned [object DebugLayer]"},
        {"testThrowWarn();x3", "Test Warning|Test Warning|Test Warning"},
        {"x3;testThrowWarn();xy", "Test Warning"},
        // Variables
        {"a=5", "Temporary variable called \"a\" created with the value 5"},
        {"a += 1;a", "a is now 6|a returned 6"},
        {"a=a*2=7", "a is now 12"},
        {"a=;a=true", "a is now 0|a is now true"},
        {"a=[4,b,6];a[1]=9;a;a[a.length-9]", "a is now 4,b,6|a returned 4,9,6|a[a.length-9] returned a[a.length-9]"},
        {"a=[2,0,7];a[a[0]]", "a is now 2,0,7|a[a[0]] returned 7"},
        {"a=new client.utils.Vector2D(1.5,-2);a.y*=3;a.x", "a is now [object Vector2D]|a.y is now -6|a.x returned 1.5"},
        {"console.createVarsThatDontExist=false;b=1",
         "console.createVarsThatDontExist is now false|!There is nothing to set at b"},
        // The game
        {"testMaterialSet(4,2*60);context.materialModel.getPlayerMaterial(4).amount",
         "context.materialModel.getPlayerMaterial(4).amount returned 120"},
        {"client.config.GameContext.playerModel.newsCount=3",
         "client.config.GameContext.playerModel.newsCount is now 3"},
        {"context.gameSettings.fxVolume=500", "context.gameSettings.fxVolume is now 100"},
        {"ui.UIFactory.dpiTolerance=20", "ui.UIFactory.dpiTolerance is now 20"},
        {"a=context.outpostsModel.fog[2];a.visible=0;context.outpostsModel.fog[2].visible",
         "a is now [object FogModel]|a.visible is now false|context.outpostsModel.fog[2].visible returned false"},
        {"context.vesselsModel.getShip(999)", ""},
        // What it can't do
        {"testDPI=5", "!Invalid type"},
        {"context.playerModel.level=99", "!Invalid type"},
        {"context.playerModel.newsCount=many", "!Invalid type"},
        {"context.nobody.level=1", "!There is nothing to set at context.nobody.level"},
        {"sink()", "!There is no command sink|sink() returned sink()"},
        {"testServerError(gull)",
         "!It reads testServerError(Int):Void|testServerError(gull) returned testServerError(gull)"},
        {"new platform.Files()", "!There is no class platform.Files to be made"},
        {std::string(2000, 'a'), "!The line is too long"},
    };
    for (const auto& [line, answer] : cases) EXPECT_EQ(answerTo(line), answer);
    // The amount is read from the model itself, so the command has changed the game and not just
    // the console's answer.
    EXPECT_EQ(context().materialModel().getPlayerMaterial("4")->amount(), 120);

    // From 1, a hundred additions make 101, so the limit counts all runs of the command and cuts
    // 1e99 down.
    EXPECT_TRUE(answerTo("a=1;a+=1;x1e99").ends_with("a is now 101|!A line repeats 100 times at most"));
    // Each run doubles the text, so thirty of them would ask for about 2^30 characters. The limit
    // has to stop this before memory runs out.
    EXPECT_TRUE(answerTo("a=b;a+=a;x30").ends_with("!The value is too large"));
    // Each run wraps the list into a new one, so it gets one level deeper every time.
    EXPECT_NE(answerTo("a=[1];a=[a,a];x30").find("!The list is nested too deeply"), std::string::npos);
    // The session id must not show up in the log, even when it is typed as a line.
    EXPECT_EQ(answerTo(context().sessionData().sessionId()).find(context().sessionData().sessionId()),
              std::string::npos);
}

TEST_F(TesterTools, TheConsoleRemembersSuggestsAndSlides) {
    EXPECT_TRUE(console().logView().lines().at(0).text.starts_with("Brinvale Console"));
    EXPECT_GT(console().logView().lines().size(), 5u) << "the start has been logged";
    // A real key press also sends its character. The backquote that opens the console must not end
    // up in the command line, which is still empty below.
    window->keyDown(KeyCode::BACKQUOTE), window->type("`"), window->keyUp(KeyCode::BACKQUOTE);
    advance(200);
    // With the console open these keys belong to it, so the inspected draw call stays at 0.
    key('C'), key(KeyCode::RIGHT_BRACKET);
    ASSERT_TRUE(console().isOpen());
    EXPECT_EQ(written(), "");
    EXPECT_EQ(context().gpu().batcher().inspectedCall(), 0);
    EXPECT_TRUE(context().ui().hitTest(700, 140)) << "no tap reaches the city through it";

    for (const char* line : {"<b>1", "2", "2"}) run(line);
    // The line appears as it was typed, so its tag isn't read as markup.
    EXPECT_NE(console().logView().text().find("<b>1 returned <b>1"), std::string::npos);
    // The repeated "2" is remembered once, so the second UP already reaches the first line. UP
    // stays at the oldest entry, and DOWN past the newest leaves an empty line.
    const std::pair<int, const char*> steps[] = {
        {keys::UP, "2"}, {keys::UP, "<b>1"}, {keys::UP, "<b>1"}, {keys::DOWN, "2"}, {keys::DOWN, ""}};
    // The EXPECT macro is a statement and can't follow a comma, hence the lambda around it.
    for (const auto& [code, line] : steps) key(code), [&] { EXPECT_EQ(written(), line); }();

    type("a=testComm");
    // Suggestions are made for the part after the equals sign, not for the whole line.
    EXPECT_EQ(console().suggestionBox().text(), "testCommIOError(Int):Void\ntestCommTogglePause():Void");
    // While suggestions are shown, DOWN goes through them and not through the history. A command
    // with parameters is left open at its bracket, one without is closed and ended by a semicolon.
    key(keys::DOWN);
    EXPECT_EQ(written(), "a=testCommIOError(");
    key(keys::DOWN);
    EXPECT_EQ(written(), "a=testCommTogglePause();");
    type("test");
    // The list is cut at 14 lines, the last being the dots.
    EXPECT_EQ(console().suggestionBox().lineCount(), 14);
    EXPECT_TRUE(console().suggestionBox().text().ends_with("..."));
    // Earlier complaints are taken away, so that what comes next can be blamed on the typing
    // alone.
    takeComplaints();
    type("ThrowWarn().");
    EXPECT_EQ(takeComplaints(), "") << "what is only being written isn't run";
    type(";context.materialModel.getPlayerMaterial(4).am");
    // The members of a call's result are found after a semicolon too, as each command of the line
    // is completed by itself.
    EXPECT_EQ(console().suggestionBox().text(), "amount:Float (accessor)");

    // F7 switches between the tall and the low console, and the wait lets it finish sliding.
    key(KeyCode::F7), advance(500);
    EXPECT_EQ(console().logView().height(), 748);
    key(KeyCode::F7), advance(500);
    EXPECT_EQ(console().logView().height(), 125);

    // Traces stay on the screen when the console is closed. The values stand one below the other
    // in the order given here, the frame rate first and then "true".
    console().eval("trace:fps,context.sessionData.isTester");
    key(KeyCode::BACKQUOTE), advance(1200);
    EXPECT_FALSE(stage->isWriting());
    EXPECT_FALSE(LayerManager::covers(700, 100));
    EXPECT_EQ(console().traces().y(), 5);
    // The cast isn't checked at run time, so it relies on the second child being the text field
    // with the values.
    const std::string traced = std::static_pointer_cast<TextField>(console().traces().children().at(1))->text();
    EXPECT_NEAR(parseLeadingReal(traced), 60, 3);
    EXPECT_TRUE(traced.ends_with("\ntrue"));
    // With this switch the traces also go to the error stream, which is why it is captured just
    // around these lines.
    testing::internal::CaptureStderr();
    console().eval("console.tracerActualTrace=true"), advance(20);
    EXPECT_TRUE(testing::internal::GetCapturedStderr().starts_with("context.sessionData.isTester : true\n"));
    console().eval("stoptrace:all"), advance(40);
    EXPECT_FALSE(console().traces().isVisible());

    // With the console closed the keys work on the draw calls: two steps on and one back give 1.
    key(KeyCode::RIGHT_BRACKET), key(KeyCode::RIGHT_BRACKET), key(KeyCode::LEFT_BRACKET);
    EXPECT_EQ(context().gpu().batcher().inspectedCall(), 1);
}

/// Lines made of all that the console offers, with awkward values; every third is mangled.
class LineMaker {
public:
    std::string line() {
        std::string text = command();
        while (below(4) == 0) text += pick({";", ";x3;", ";;", ";x1e9;"}) + command();
        // Two lines in three stay as they are, the others get one to four edits. An edit removes
        // up to two characters and puts in a piece that may be empty. The position may be the very
        // end, where replace just appends. The byte \xFF can't occur in UTF-8, so broken text is
        // tried as well.
        for (std::size_t left = below(3) ? 0 : 1 + below(4); left > 0; --left)
            text.replace(below(text.size() + 1), below(3),
                         pick({"(", ")", "[", "]", "\"", ".", ",", ";", "=", "+", "-", "%", " ", "", "new", "\xFF",
                               "[[[[a[", "<&"}));
        return text;
    }

private:
    // The count must not be 0, since it is the divisor.
    std::size_t below(std::size_t count) { return _dice() % count; }
    std::string pick(std::initializer_list<const char*> texts) { return texts.begin()[below(texts.size())]; }

    std::string command() {
        // Half of the numbers fall to the default, a bare path, since paths contain the calls. One
        // in eight works on the variables a and b, two in eight assign to a member, and one in
        // eight calculates or sets a trace.
        switch (below(8)) {
            case 0:
                return pick({"a", "b", "a[0]", "b[a][1]", "a.x"}) + pick({"=", "+=", "*=", "%="}) +
                       (below(2) ? value() : path());
            case 1:
            case 2:
                return path() + pick({"=", "-=", "/="}) + value();
            case 3:
                return below(4) ? value() + pick({"+", "-", "/"}) + value() : pick({"trace:", "stoptrace:"}) + path();
            default:
                return path();
        }
    }

    std::string value() {
        // Besides ordinary values there are the ends of the int range, a number far beyond it, a
        // division by zero, format marks and wrong types. The lists hold a and b, so values can
        // nest when they are assigned back.
        return pick({"0",
                     "1",
                     "2",
                     "4",
                     "-1",
                     "2147483647",
                     "-2147483647",
                     "1e300",
                     "0/0",
                     "0.5",
                     "true",
                     "false",
                     "",
                     "a",
                     "b",
                     "xp",
                     "sailor",
                     "this",
                     "[a,b]",
                     "[]",
                     "\"a,b\"",
                     "\"%s {0}\"",
                     "../../home",
                     "\"$(touch x)\"",
                     "ü",
                     "new client.utils.Vector2D(1,2)",
                     "client.config.AppConfig.UI"});
    }

    /// Follows the types that the members name.
    std::string path() {
        // Two paths in three start at the context. The others start with an empty text among the
        // commands of DebugLayer.
        std::string text = below(3) ? "context" : "", type = text.empty() ? "DebugLayer" : "GameContext";
        for (;;) {
            // Takes the element type out of the brackets: "Array<ShipModel>" has 16 characters,
            // and 16 - 7 = 9 of them from position 6 are "ShipModel". The index is a random value
            // and often fits no element.
            if (type.starts_with("Array<")) text += "[" + value() + "]", type = type.substr(6, type.size() - 7);
            const auto owner =
                std::ranges::find(ConsoleClass::all(), type, [](const auto& known) { return known.table.name(); });
            // The path ends at a type without a known table, such as a number, or by chance at one
            // step in twenty. The chance also ends paths that would otherwise lead round in
            // circles.
            if (owner == ConsoleClass::all().end() || below(20) == 0) return text;
            if (!text.empty()) text += ".";
            const auto& properties = owner->table.properties();
            // One number chooses among the properties and then the methods. With 5 properties,
            // place 7 is the third method.
            const std::size_t place = below(properties.size() + owner->methods.size());
            if (place < properties.size()) {
                const auto& [name, property] = *std::next(properties.begin(), place);
                text += name, type = property.type;
                continue;
            }
            const auto& [name, method] = *std::next(owner->methods.begin(), place - properties.size());
            // These take long, or end the run: the test brings them in by itself.
            const bool isHeavy =
                std::set<std::string>{"testAllModels", "restart", "testThrowError", "testServerError"}.contains(name);
            // testDPI stands in for the heavy command, but the path goes on with the result type
            // of the command that was chosen.
            text += (isHeavy ? "testDPI" : name) + "(", type = method.result;
            // The number of arguments is right but their types are left to chance, so the console
            // has to check them.
            for (std::size_t i = 0; i < method.parameters.size(); ++i) text += (i ? "," : "") + value();
            text += ")";
        }
    }

    // The fixed seed gives the same numbers in each run, so a line that fails comes up again.
    std::mt19937 _dice{7};
};

TEST_F(TesterTools, NoLineCrashesTheGameOrEndsTheRun) {
    LineMaker maker;
    const auto throwLines = [&](int count) {
        for (int i = 0; i < count; ++i) {
            const std::string line = maker.line();
            console().tracerActualTrace = false;  // it would flood the test's output
            // Every tenth line goes through the keyboard, which also works out suggestions for it.
            // The others take the quicker way.
            if (i % 10 == 0) {
                console().open();
                type(line);
                window->keyDown(keys::ENTER), window->keyUp(keys::ENTER);
                advance(0);
            } else {
                console().eval(line);
            }
            // Traces and log entries would pile up over thousands of lines and slow down the test.
            if (i % 50 == 0) console().eval("stoptrace:all;clear");
        }
    };
    throwLines(2000);
    // The lines are thrown in the city first and then on the map, as other parts of the game are
    // active there.
    context().sharedDispatcher().goToMap.dispatch(nullptr);
    throwLines(1000);
    EXPECT_EQ(shown().find("errorScreen"), std::string::npos) << takeComplaints();

    console().eval("testServerError(1008)");
    EXPECT_NE(shown().find("errorScreen"), std::string::npos);
    // The lines also have to be harmless while the error window is open.
    throwLines(500);

    const int runs = game->completedRuns();
    // The variable and the trace both point into the run that restart ends, so this tries what
    // becomes of them when its models are gone.
    console().eval("held=context.vesselsModel.ships;trace:held[0].state;restart()");
    advance(10'000);
    // Exactly one more run: the random lines may not have caused a restart of their own.
    ASSERT_EQ(game->completedRuns(), runs + 1);
    // The variable no longer resolves after the restart, so its name is answered like any unknown
    // word.
    EXPECT_EQ(answerTo("held"), "held returned held");

    // Before the run has its models.
    intercept = [](const HttpRequest& request, HttpAnswer) { return request.url.ends_with("client.login"); };
    ASSERT_FALSE(enter());
    EXPECT_EQ(answerTo("context.playerModel"),
              "!This run has no playerModel (yet)|context.playerModel returned context.playerModel");
    throwLines(500);
}

TEST_F(TesterTools, TheOverviewPagesThroughAllShipsAndGivesTheMapBack) {
    context().sharedDispatcher().goToMap.dispatch(nullptr);
    ShipOverviewScreen& overview = *context().shipOverview();
    const auto resize = [&](int width, int height) { window->resize(width, height), advance(40); };
    overview.start();
    const std::size_t all = overview.ships().size();
    // The paging below needs more ships than the nine that fit into the smaller window.
    ASSERT_GT(all, 9u);
    EXPECT_FALSE(context().mapScreen().isRendered());
    EXPECT_TRUE(context().ui().hitTest(700, 400));

    resize(1000, 500);
    EXPECT_EQ(overview.ships().size(), 9u);
    tap(Point{980, 490}), key(keys::RIGHT);
    // The next page shows what is left over; with 12 ships that would be 3.
    EXPECT_EQ(overview.ships().size(), all - 9);
    // The larger window takes all ships on one page, but the page number is kept and now points
    // behind them.
    resize(1366, 768);
    EXPECT_TRUE(overview.ships().empty()) << "the page lies beyond the last";
    key(keys::LEFT), key(keys::LEFT);
    EXPECT_EQ(overview.ships().size(), all);
    // In so narrow a window not even one ship fits, and the overview has to bear a page size of
    // nothing.
    resize(320, 500);
    EXPECT_TRUE(overview.ships().empty());

    tap(Point{310, 10});
    EXPECT_FALSE(overview.isRendered());
    // Closing brings back the screen from which the overview was started, the map and not the
    // city.
    EXPECT_TRUE(context().mapScreen().isRendered());
    EXPECT_FALSE(context().cityScreen().isRendered());
    EXPECT_FALSE(LayerManager::covers(200, 300));
}

TEST_F(TesterTools, TheSettingsOpenOnceAndLogOut) {
    // An unknown name in the record must not break the window, and the button then offers
    // "display".
    records("testerSettings").set("ui_framework", "chalk");
    // The command runs twice, but the window may be there only once.
    console().eval("testSettings();x2");
    advance(40);
    EXPECT_EQ(context().ui().countViews(UIView::TESTER_SETTINGS), 1);
    EXPECT_EQ(control<Button>("btnUIFramework")->text(), "Switch back-end to display");

    const auto restart = control<Button>("btnRestart");
    // The button for logging out is reached by its place, 100 below the lower edge of the restart
    // button.
    const Point logout = restart->localToGlobal({100, restart->height() + 100});
    const int runs = game->completedRuns();
    // The point is in units of the framework, while a tap takes pixels, so both coordinates are
    // scaled.
    tap(Point{logout.x * restart->framework().deviceScale(), logout.y * restart->framework().deviceScale()});
    advance(5000);
    // Logging out leads to a new run, which has to be completed within the five seconds.
    EXPECT_EQ(game->completedRuns(), runs + 1);
}

}  // namespace brinvale::tester_tools_test
