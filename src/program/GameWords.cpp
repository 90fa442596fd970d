/*
 * Teaches RehearsalWords the questions, setters and actions with which a script drives the running
 * game and looks into it. An action is called frame after frame with a count that starts at 0:
 * frame 0 does the deed or sets a deadline, a return of true ends the line, and a thrown Error
 * fails it. Questions read the open windows and the models behind context() at the moment they are
 * asked. Lines that last share _until, and reload also keeps _gameBefore and _runsBefore between
 * frames, which works because one line plays at a time.
 */
#include "GameWords.h"

#include <algorithm>
#include <cmath>

#include "ControlFinder.h"
#include "GameLines.h"
#include "GuideWords.h"
#include "OwnHarbour.h"
#include "Proofreader.h"
#include "Roamer.h"
#include "WorldWords.h"
#include "base/ClassTable.h"
#include "base/Numbers.h"
#include "client/command/HeartbeatCommand.h"
#include "client/config/GameContext.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/outer_ui/OuterUIScreen.h"
#include "client/render/map/MapScreen.h"
#include "client/service/app/Languages.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/screens/IWorldScreen.h"
#include "client/service/sounds/SoundService.h"
#include "client/start/Game.h"
#include "client/ui/WindowTable.h"
#include "client/ui/control/hud/MainHUDControl.h"
#include "client/ui/debug/LayerManager.h"
#include "client/ui/debug/console/DeveloperConsole.h"
#include "engine/Engine.h"
#include "engine/Rehearsal.h"
#include "platform/Memory.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"
#include "ui/base/Behaviours.h"
#include "ui/base/IView.h"

namespace brinvale {

namespace {

using Words = RehearsalWords::Words;

constexpr std::int64_t LINE_PATIENCE_MS = 120'000;
constexpr std::int64_t LONGEST_LEAP_MS = 10'000;  // well below every time-out
constexpr std::int64_t SHORTEST_LEAP_MS = 250;
// As milliseconds this is 1e11, which std::llround and the 64-bit sums in skip() hold with ease.
constexpr double LONGEST_SKIP = 1e8;  // seconds

const std::string& only(Words words, const std::string& what) {
    if (words.size() != 1) throw Error("it needs " + what);
    return words[0];
}

/// A misspelt window would be closed for ever, and prove nothing.
const std::string& windowNamed(Words words) {
    const std::string& name = only(words, "a window's NAME");
    const auto hasView = [&](const UIFactory* factory) {
        return factory && factory->hasItem("model/" + name + ".txt");
    };
    // Until the outer factory exists there is nothing to check a name against, so every name
    // passes. Afterwards a name is good if either factory has its view or the window table lists
    // it; the inner factory is asked only while there is a game context.
    const auto outer = OuterUIScreen::factory();
    const auto* inner = GameContext::exists() ? context().find<UIFactory>() : nullptr;
    if (outer && !hasView(outer.get()) && !hasView(inner) && !WindowTable::ofGame().mapping().contains(name))
        throw Error("there is no window " + name);
    return name;
}

// Throws rather than returning null, so the words below can dereference the result at once.
Ref<IBaseControl> controlNamed(const std::string& path) {
    auto control = findControl(path);
    if (!control) throw Error("no open window has " + path);
    return control;
}

template <class Texts>
Value listed(const Texts& texts) {
    return Value::List(texts.begin(), texts.end());
}

// Each line brings its own line break in front, so the block hangs below whatever message precedes
// it, and an empty list adds nothing.
std::string asLines(const std::vector<std::string>& lines) {
    std::string text;
    for (const auto& line : lines) text += "\n    " + line;
    return text;
}

/// A picture that is named after a window, as "tavern.png" and "tavern-hired.png" are, must show it.
std::vector<std::string> flawsOfPicture(const std::string& picture) {
    const auto views = openViews();
    auto flaws = proofread(views);
    // The name ends at the first dash or dot, so both "tavern.png" and "tavern-hired.png" give
    // "tavern". It is compared with the last part of a window's path; a path without a slash
    // counts whole, since npos + 1 is 0.
    const std::string name = picture.substr(0, picture.find_first_of("-."));
    for (const auto& [window, maker] : WindowTable::ofGame().mapping())
        if (window.substr(window.rfind('/') + 1) == name &&
            !std::ranges::count(views, window, &UIService::Shown::modelName))
            flaws.push_back("its name promises the window " + window + ", which isn't open");
    return flaws;
}

}  // namespace

void GameWords::init() {
    teachWindows();
    teachPlayer();
    teachServer();
    teachWorldWords();
    teachGuideWords();
    auto& words = RehearsalWords::instance();
    // These lambdas hold a bare this, so the object has to live for as long as the words may be
    // played.
    words.addAction("enter", [this](const std::string&, int frames) { return enter(frames); });
    words.addAction("skip", [this](const std::string& seconds, int frames) { return skip(seconds, frames); });
    words.addAction("reload", [this](const std::string&, int frames) { return reload(frames); });
    words.addAuthor("roam", Roamer(_game, _harbour));
    words.addAction("restart", [this](const std::string&, int frames) {
        // Start is handed to the timers instead of being called here, so the game doesn't begin
        // anew in the midst of the rehearsal's own call. The line itself ends one frame later,
        // without waiting for a city; "enter" does that.
        if (frames == 0) platform().timers().after(0, on<&Game::start>(_game.get()));
        return frames > 0;
    });
    words.addAction("logout", [this](const std::string&, int frames) {
        if (frames == 0) _game->logout({}, true);
        return frames > 0;
    });
    words.addSetter("foreground", [](const std::string& answer) {
        if (answer != "yes" && answer != "no") throw Error("the foreground is yes or no");
        platform().window()->setActive(answer == "yes");
    });
    words.addSetter("language", [this](const std::string& code) {
        // Both the language table and the login are told before the start is queued, so the new
        // run finds the same language in each.
        Languages::setCurrent(code);
        KorvaneApp::login().setLanguage(code);
        platform().timers().after(0, on<&Game::start>(_game.get()));
    });
}

void GameWords::teachWindows() {
    auto& words = RehearsalWords::instance();
    words.add("windows", [](Words) {
        std::vector<std::string_view> names;
        for (const auto& open : openViews()) names.push_back(open.modelName);
        return listed(names);
    });
    words.add("window", [](Words name) {
        return Value(std::ranges::count(openViews(), windowNamed(name), &UIService::Shown::modelName) > 0);
    });
    words.add("controls", [](Words) {
        std::vector<std::string> names;
        // Names that end in a slash are left out, and a name that several controls share is listed
        // once.
        for (const Pressable& control : pressableControls())
            if (!control.name.ends_with('/') && !std::ranges::count(names, control.name)) names.push_back(control.name);
        return Value(asLines(names));
    });
    words.add("state", [](Words name) {
        const auto views = openViews();
        // windowNamed() fails first on a misspelt name, so the error below means a real window
        // that just isn't open. It has also made sure that name[0] exists.
        const auto found = std::ranges::find(views, windowNamed(name), &UIService::Shown::modelName);
        if (found == views.end()) throw Error("no window " + name[0] + " is open");
        return listed(found->view->currentStates());
    });
    words.add("text", [](Words id) {
        const auto control = std::dynamic_pointer_cast<IHaveText>(controlNamed(only(id, "an ID")));
        if (!control) throw Error(id[0] + " has no text");
        return Value(control->text());
    });
    words.add("control", [](Words what) {
        if (what.size() != 2) throw Error("it needs an ID and a property");
        auto& control = dynamic_cast<Object&>(*controlNamed(what[0]));
        const auto* property = control.type().property(what[1]);
        // A property that can't be read counts as missing.
        if (!property || !property->get) throw Error(control.type().name() + " has no property " + what[1]);
        return property->get(control);
    });
    words.add("drawcalls", [](Words) { return Value(Engine::instance().batcher().drawCalls()); });
    words.add("console", [](Words) {
        const auto console = LayerManager::console();
        if (!console) throw Error("only a tester has a console");
        return Value(console->answer());
    });
    words.setCritic(flawsOfPicture);
    // The comma drops what capture() returns; the line is over in the frame it began.
    words.addAction("paint", [](const std::string&, int) { return Engine::instance().capture(), true; });
    words.add("memory", [](Words) {
        returnFreedMemory();  // as the game does every few seconds
        // In millions of bytes: 250,000,000 reads as 250.
        return Value(toInt32(double(platform().device().processMemoryBytes()) / 1e6));
    });
    words.addFinder([](const std::string& path) -> std::optional<Point> {
        // A missing control gives an empty answer here instead of an error, unlike controlNamed().
        const auto control = findControl(path);
        return control ? std::optional(placeToPress(*control)) : std::nullopt;
    });
}

void GameWords::teachPlayer() {
    auto& words = RehearsalWords::instance();
    words.add("screen", [this](Words) {
        // This is asked before context() is touched, so "screen" has an answer even before a game
        // is playing. The words below go to context() directly and belong after "enter".
        if (!_game->isPlaying()) return Value("none");
        return Value(context().mapScreen().isRendered() ? "map" : "city");
    });
    words.add("level", [](Words) { return Value(context().playerModel().level()); });
    words.add("xp", [](Words) { return Value(context().playerModel().xp()); });
    words.add("sailors", [](Words) { return Value(context().sailorsModel().sailorsCount()); });
    words.add("stock", [](Words id) {
        const MaterialVO* material = context().materialModel().getPlayerMaterial(only(id, "a material's ID"));
        if (!material) throw Error("there is no material " + id[0]);
        return Value(material->amount());
    });
    words.add("heard",
              [](Words name) { return Value(context().soundService().isPlayingFx(only(name, "an effect's name"))); });
    words.add("unsent", [](Words) { return Value(context().communicationStack().tasksWaitingCount()); });
    words.add("game", [](Words) { return Value(asLines(gameLines())); });
}

void GameWords::teachServer() {
    auto& words = RehearsalWords::instance();
    // Both need a collection to travel with, and bring their own.
    const auto beat = [] { context().communicationStack().addTask(HeartbeatTask(), true); };
    words.addAction("push", [this, beat](const std::string& elements, int frames) {
        // The elements are laid down before the heartbeat sets out, so its answer can bring them.
        if (frames == 0) harbour().server()->push(HarbourServer::LATEST_PLAYER, elements), beat();
        bePatient(frames, "the push hasn't arrived");
        // Waits for an empty stack, but not in frame 0, when the heartbeat has only just been
        // added. "heartbeat" itself doesn't wait for the answer.
        return frames > 0 && context().communicationStack().stackEmpty();
    });
    words.addAction("heartbeat", [beat](const std::string&, int frames) {
        if (frames == 0) beat();
        return frames > 0;
    });
    words.addAction("fault", [this](const std::string& script, int) {
        harbour().server()->setFaults(HarbourServer::LATEST_PLAYER, Fault::parse(script));
        return true;
    });
    words.addSetter("server", [this](const std::string& presence) {
        using enum OwnHarbour::Presence;
        if (presence != "there" && presence != "away" && presence != "silent")
            throw Error("the server is there, away or silent");
        harbour().setPresence(presence == "there" ? THERE : presence == "away" ? AWAY : SILENT);
    });
}

OwnHarbour& GameWords::harbour() const {
    // Checked when a word is played, not when it is taught, so a script for a server elsewhere
    // fails only at the line that needs the harbour.
    if (!_harbour) throw Error("only the built-in server can be told that: leave out --server");
    return *_harbour;
}

void GameWords::bePatient(int frames, const std::string& awaited) {
    const std::int64_t now = platform().clock().millis();
    // The deadline is set in frame 0 alone, so a line must call this from its first frame on, or
    // it would be measured by the deadline of an earlier line. The message is completed below, as
    // in "there is no city after 120 seconds".
    if (frames == 0) _until = now + LINE_PATIENCE_MS;
    if (now > _until) throw Error(awaited + " after " + toText(LINE_PATIENCE_MS / 1000) + " seconds");
}

bool GameWords::enter(int frames) {
    bePatient(frames, "there is no city");
    // The consent window may come up in any frame before the city, so it is looked for each time.
    // While the pointer is down no new tap is begun.
    if (const auto agree = findControl("gdpr/btnYes"); agree && !platform().window()->pointer().isDown)
        tapAt(placeToPress(*agree));
    if (!_game->isPlaying()) return false;
    if (const auto hud = context().ui().controllerFor<MainHUDControl>(UIView::MAIN_HUD)) hud->dismissGreetings();
    return true;
}

bool GameWords::skip(const std::string& seconds, int frames) {
    const double millis = parseReal(seconds) * 1000;
    // Written as a negated range so that NaN, which fails every comparison, is refused too.
    if (!(millis > 0 && millis <= LONGEST_SKIP * 1000)) throw Error("it reads skip SECONDS");
    const std::int64_t now = platform().clock().millis(), whole = std::llround(millis);
    if (frames == 0) _until = now + whole;
    // Anything that rounds to 0 ms, such as 0.0001 seconds, ends here in its first frame.
    if (now >= _until) return true;
    // A leap is a 200th of the whole, within the two bounds, and the last is cut to what remains.
    // Skipping 10 seconds would give 50 ms and so takes 250; 60 seconds gives 300; an hour would
    // give 18,000 and takes 10,000.
    platform().loop().leap(std::min(std::clamp(whole / 200, SHORTEST_LEAP_MS, LONGEST_LEAP_MS), _until - now));
    return false;
}

bool GameWords::reload(int frames) {
    // An empty _gameBefore marks the first half, waiting for a moment fit to be recorded; a filled
    // one marks the second, waiting for the new run. Lines from an earlier reload must go, or the
    // first half would be passed over. gameLines() has to yield at least one line for this to
    // work.
    if (frames == 0) _gameBefore.clear();
    if (_gameBefore.empty()) {
        bePatient(frames, "the server hasn't confirmed everything");
        if (!_game->isPlaying()) return enter(frames), false;  // it has begun anew by itself
        context().notificationModel().recalculate();           // a login does so, too
        // What the server hasn't been told yet would be lost by the login and show up as a
        // difference, so tasks and changed settings must be through first.
        if (!context().communicationStack().stackEmpty() || context().gameSettings().changed()) return false;
        if (isVesselAboutToArrive()) return false;
        // The count is noted before the start is queued, so that any change in it belongs to the
        // new run.
        _runsBefore = _game->completedRuns();
        _gameBefore = gameLines();
        platform().timers().after(0, on<&Game::start>(_game.get()));
    }
    // The old game may still be playing in these frames, so the result of enter() is dropped. It
    // is called for its tap on the consent window and its patience, which still runs from the
    // deadline set in the first half.
    if (_game->completedRuns() == _runsBefore) return enter(frames), false;

    const auto differences = differencesAfterLogin(_gameBefore, gameLines());
    if (!differences.empty()) throw Error("the game has changed:" + asLines(differences));
    return enter(frames);
}

}  // namespace brinvale
