/*
 * Plays the game by chance and writes its deeds as lines of a rehearsal script. The call with
 * times 0 sets up the walk; each later one looks at what is on the screen, chooses a deed and
 * returns its lines. What must last from step to step is kept in _walk, and its dice make all the
 * choices, so a seed leads the same way as long as the game behaves the same. After the last step
 * the walk goes on until a reload has been ordered, and only then is the returned text empty.
 */
#include "Roamer.h"

#include <cmath>
#include <cstdio>

#include "OwnHarbour.h"
#include "WorldWords.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/config/SessionData.h"
#include "client/game/utils/Texts.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/outer_ui/OuterUIScreen.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/payment/PlayMoneyStore.h"
#include "client/service/touch/ScreenInteractionService.h"
#include "client/start/Game.h"
#include "client/ui/control/city/BuildingBuilder.h"
#include "client/ui/debug/LayerManager.h"
#include "client/ui/debug/console/DeveloperConsole.h"
#include "engine/Rehearsal.h"
#include "engine/display/Stage.h"
#include "platform/Platform.h"
#include "ui/base/Controls.h"
#include "ui/lists/Scroller.h"
#include "ui/lists/Slider.h"

namespace brinvale {

namespace {

constexpr int LONGEST_SHUT_IN = 500;    // steps
constexpr int PATIENCE_SHUT_IN = 120;   // steps; then it looks for the door
constexpr int LONGEST_OVERTIME = 1000;  // steps, until a last reload has found the same game
constexpr int LATELY = 20;              // steps; later on, a new start would only hide a dead end

constexpr std::int64_t AFTERMATH_MS = 310'000;  // until the last request that met no server, a ping, has given up
constexpr std::int64_t PAYMENT_MS = 15'000;     // until the game has asked what became of one

/// Nothing but a refused sign-in, or a refusal that the roamer has ordered, makes the game say these.
constexpr const char* OF_REFUSALS =
    "allow Login failed\nallow The server has refused:\nallow As the script of faults wants it\n";
/// These have other causes, too. Two faults in a row the game must bear without a word.
constexpr std::string_view OF_NO_SERVER[] = {"Task collection failed",
                                             "IOError 2032",
                                             "Request succeeded after fails",
                                             "The connection broke",
                                             "Multiple (not same) requests sent in short time",
                                             "Timeout",
                                             "; status 0",
                                             "Unable to load ",
                                             "Unexpected special pack payment cancelled"};

constexpr std::string_view FAULTS[] = {"cut",    "drop",   "mute",    "delay:4000", "late:9000", "late:40000",
                                       "repeat", "garble", "no-time", "status:500", "wrong-id",  "ok"};
constexpr std::string_view REFUSALS[] = {"refuse:1009", "refuse:1004", "refuse-task:2100"};
constexpr std::string_view PAYMENT_WINDOWS[] = {"playMoneyStore", "paymentConfirmation", "specialPaymentConfirmation"};
constexpr std::string_view DOORS[] = {"/btnClose", "/btnBack", "/btnCancel"};
// An entry that is repeated is drawn more often: escape comes in 2 of 9 cases. The same holds for
// the repeated texts, console lines, sizes and skips below.
constexpr std::string_view KEYS[] = {"escape", "escape", "backspace", "enter", "left",
                                     "right",  "tab",    "space",     "ctrl+a"};
constexpr std::string_view TEXTS[] = {"molly@sea.test",
                                      "finn@sea.test",
                                      "herring",
                                      "herring",
                                      "7",
                                      "-1",
                                      "99999999999",
                                      "<b>&amp;%s{0}\"'",
                                      "Käpt'n Ørn ⚓",
                                      "a long yarn that goes on and on and on and on"};
/// None of them gives the player what the server hasn't booked.
constexpr std::string_view CONSOLE_LINES[] = {"testSettings()",
                                              "testSettings()",
                                              "testSettings()",
                                              "testSettings()",
                                              "testSettings()",
                                              "testSessionData(); testDPI(); testListNotifications()",
                                              "testCollectAllFish()",
                                              "testCommIOError(2)",
                                              "testTweenData()",
                                              "trace:fps,context.sailorsModel.sailorsCount",
                                              "stoptrace:all; help; clear",
                                              "context.materialModel.getPlayerMaterial(2).amount",
                                              "context.nothing[-1].(\"<b>"};
constexpr std::string_view SIZES[] = {"1366 768",  "1366 768", "1024 768", "1920 1080",
                                      "2560 1080", "1280 720", "800 600"};
constexpr int SKIPS[] = {10, 30, 60, 120, 300, 300, 900, 1800, 3600, 3 * 3600};

std::string pixelText(const Point& pixel) { return toText(roundHalfUp(pixel.x)) + " " + toText(roundHalfUp(pixel.y)); }

/// A line that fails, when a stock is below nothing.
std::string doubtOfStock() {
    // The line is returned only if it is going to fail, so that the rehearsal itself reports the
    // stock by its id. The test is negated because a NaN is neither below nothing nor above it and
    // has to count as a doubt, too.
    for (const auto& [id, material] : context().materialModel().getPlayerMaterials())
        if (!(material.amount() >= 0)) return "expect stock " + id + " >= 0\n";
    return context().sailorsModel().sailorsCount() >= 0 ? "" : "expect sailors >= 0\n";
}

std::string enterInConsole(std::string_view line) {
    // The same key opens and closes the console, so it is pressed first only if the console is
    // closed. Otherwise the line would be typed into the game.
    const std::string opening = LayerManager::console()->isOpen() ? "" : "key backquote\n";
    return opening + "type " + std::string(line) + "\nkey enter\nkey backquote\nwait 0.2\n";
}

/// The server hears of a moved building when its menu closes, and never of the quest that a tester has leafed to.
bool isTryingSomethingOut() {
    const auto builder = context().ui().controllerFor<BuildingBuilder>(UIView::BUILDING_BUILDER);
    if (builder && builder->wasMoved() && !builder->building()->isNew()) return true;
    return context().sessionData().isTester() && context().ui().isAnyShown(UIView::CONTRACTOR_SEND_SHIP);
}

bool isCollectionUnderWay() {
    const auto* stack = serviceOfRun<CommunicationStack>();
    return stack && stack->waitingForResponse();
}

}  // namespace

std::string Roamer::operator()(const std::string& seedAndSteps, int times) {
    if (times == 0) return begin(seedAndSteps);
    // Comes before the test for the end, so the stocks are looked at once more after the last
    // reload.
    if (const std::string doubt = _game->isPlaying() ? doubtOfStock() : ""; !doubt.empty()) return doubt;
    // With 50 steps, call 50 sets the wish. From 51 on the walk ends at the first call that finds
    // the wish granted, and beyond call 1050 it gives up.
    if (times == _walk.steps) _walk.wantsReload = true;
    if (times > _walk.steps && !_walk.wantsReload) return tellWindows(), "";
    if (times > _walk.steps + LONGEST_OVERTIME) throw Error("the game never comes to rest for a last reload");

    lookAround();
    const std::string lines = nextStep();
    // No control is held from one step to the next, when it may be gone from the screen.
    _controls.clear();
    // excuses is asked after the step, which may have begun or ended bad weather, but its lines go
    // first, so that a message is allowed before the deed can cause it.
    return excuses() + lines;
}

std::string Roamer::begin(const std::string& seedAndSteps) {
    const auto numbers = split(seedAndSteps, ' ');
    if (numbers.size() != 2 || parseLeadingInt(numbers[1]) <= 0) throw Error("it reads roam SEED STEPS");
    // Nothing of an earlier walk may remain, or the same seed would go another way. "7 200" stands
    // for seed 7 and 200 steps.
    _walk = {};
    _walk.dice = RoamDice(parseLeadingInt(numbers[0]), _harbour ? _harbour->start() : "");
    _walk.steps = parseLeadingInt(numbers[1]);
    return OF_REFUSALS;
}

void Roamer::lookAround() {
    bool isPaying = PlayMoneyStore::holdsPurchase();
    for (const auto& open : openViews()) {
        _walk.windowsSeen.emplace(open.modelName);
        isPaying |= std::ranges::count(PAYMENT_WINDOWS, open.modelName) > 0;
    }
    // Renewed at each step while a payment shows, so the time runs from the last sight of it.
    if (isPaying) _walk.paidFor = platform().clock().millis() + PAYMENT_MS;

    _controls = pressableControls();
    std::set<std::string> offered, fresh;
    for (const Pressable& each : _controls) {
        offered.insert(each.name);
        // Fresh is what the step before didn't offer: after a and b, a and c make c fresh.
        if (!_walk.offered.contains(each.name)) fresh.insert(each.name);
    }
    _walk.offered = std::move(offered);
    // If nothing new has come, the former set stays, so a window that has just opened keeps its
    // appeal for several steps.
    if (!fresh.empty()) _walk.fresh = std::move(fresh);

    // Counts the steps in a row without the world in reach. Several deeds go by this number, and a
    // single free view sets it back to 0.
    _walk.stepsShutIn = isWorldInReach() ? 0 : _walk.stepsShutIn + 1;
    if (_walk.stepsShutIn > LONGEST_SHUT_IN)
        throw Error("there is no way on: " + toText(LONGEST_SHUT_IN) +
                    " steps haven't led back to the city or the map");
}

bool Roamer::isWorldInReach() const {
    if (!_game->isPlaying() || !OuterUIScreen::shown().empty()) return false;
    if (!context().find<ScreenInteractionService>()->mainTarget()) return false;
    const auto stage = Stage::current();
    // Tries three points on the diagonal, at 30, 50 and 70 percent. One that no control covers is
    // enough, so a window that leaves one of them free doesn't shut the roamer in.
    return std::ranges::any_of(std::array{0.3, 0.5, 0.7}, [&](double share) {
        return !context().ui().hitTest(stage->width() * share, stage->height() * share);
    });
}

std::string Roamer::nextStep() {
    static constexpr struct {
        std::string_view name;
        double weight;
        std::string (Roamer::*lines)();
    } DEEDS[] = {
        {"control", 120, &Roamer::pressControl},
        {"thing", 60, &Roamer::aimAtThing},
        {"anywhere", 6, &Roamer::pressAnywhere},
        {"drag", 5, &Roamer::drag},
        {"wheel", 3, &Roamer::turnWheel},
        {"key", 4, &Roamer::pressKey},
        {"console", 1.5, &Roamer::useConsole},
        {"wait", 3, &Roamer::wait},
        {"skip", 2, &Roamer::skip},
        {"resize", 0.5, &Roamer::resize},
        {"paint", 0.3, &Roamer::paint},
        {"leave", 0.3, &Roamer::leaveForAWhile},
        {"weather", 1, &Roamer::spoilWeather},
        {"reload", 0.3, &Roamer::planReload},
        {"restart", 0.1, &Roamer::restart},
    };
    // Comes before everything else, so bad weather ends on time even when the roamer is shut in.
    // If 10 was drawn, the server is back with the tenth step after that one.
    if (_walk.stepsOfBadWeather > 0 && --_walk.stepsOfBadWeather == 0) {
        _walk.calmAt = platform().clock().millis() + AFTERMATH_MS;
        return "set server there\n";
    }
    // Happens at 120, 240, 360 and 480 steps, before the walk is given up.
    if (_walk.stepsShutIn > 0 && _walk.stepsShutIn % PATIENCE_SHUT_IN == 0) return "key escape\nwait 0.2\n";
    std::vector<double> weights;
    // Likings go from 0.25 to 4, and their roots from 0.5 to 2. A control's 120 thus becomes
    // something between 60 and 240, and no deed dies out for any seed.
    for (const auto& deed : DEEDS) weights.push_back(deed.weight * std::sqrt(_walk.dice.liking(deed.name)));
    // The thing that the last step aimed at comes first, while the camera still stands there. A
    // reload that is due comes next, and the dice decide only after both. A deed that doesn't fit
    // the moment returns nothing and another is drawn; waiting or pressing a key is always
    // possible, so the loop ends.
    std::string lines = pressThing();
    if (lines.empty()) lines = reload();
    while (lines.empty()) lines = (this->*DEEDS[_walk.dice.weighed(weights)].lines)();
    return lines;
}

/// The lines that allow what an absent server explains, and forbid it again when it no longer does.
std::string Roamer::excuses() {
    // The aftermath only prolongs excuses that are in force. A collection under way in good
    // weather doesn't begin any.
    const bool isAftermath = platform().clock().millis() < _walk.calmAt || isCollectionUnderWay();
    const bool isExplained = _walk.stepsOfBadWeather > 0 || (_walk.isExcusing && isAftermath);
    // Lines are needed only when the state changes; exchange stores the new one and returns the
    // former.
    if (std::exchange(_walk.isExcusing, isExplained) == isExplained) return "";
    std::string lines;
    for (const std::string_view text : OF_NO_SERVER)
        lines += (isExplained ? "allow " : "forbid ") + std::string(text) + "\n";
    return lines;
}

void Roamer::tellWindows() const {
    std::string names;
    for (const std::string& name : _walk.windowsSeen) names += " " + name;
    std::printf("seen:%s\n", names.c_str());
}

// The pointer and the keys

/// What has just appeared draws the eye. Whoever has long been shut in forgets their likings and tries the doors.
double Roamer::appealOf(const std::string& control) const {
    if (_walk.stepsShutIn > PATIENCE_SHUT_IN)
        return std::ranges::any_of(DOORS, [&](auto door) { return control.ends_with(door); }) ? 8 : 1;
    // A fresh control that this seed likes best weighs 20, and a familiar one that it likes least
    // 0.25.
    return _walk.dice.liking(control) * (_walk.fresh.contains(control) ? 5 : 1);
}

/// What has seldom been tried is the likelier.
std::string Roamer::pressControl() {
    // Gives the game time when it offers nothing to press.
    if (_controls.empty()) return "wait 0.5\n";
    RoamDice& dice = _walk.dice;
    std::vector<double> weights;
    for (const Pressable& each : _controls) {
        const double namesakes = double(std::ranges::count(_controls, each.name, &Pressable::name));
        // Nine rows with one name weigh a third each, together three times as much as a single
        // control and not nine times. A control without namesakes that has been pressed three
        // times weighs half.
        weights.push_back(appealOf(each.name) / std::sqrt(namesakes * (1 + _walk.presses[each.name])));
    }
    const auto& [name, pixel, control] = _controls[dice.weighed(weights)];
    ++_walk.presses[name];

    const std::string remark = "# " + name + "\n", place = pixelText(pixel);
    if (dynamic_cast<TextInput*>(control.get())) {
        // In three of four cases the old text is selected first and so replaced; otherwise the new
        // one is typed into what is there.
        const std::string clearing = dice.oneIn(4) ? "" : "key ctrl+a\n";
        return remark + "tap " + place + "\n" + clearing + "type " + std::string(dice.oneOf(TEXTS)) + "\n";
    }
    if (dynamic_cast<Scroller*>(control.get()) || dynamic_cast<Slider*>(control.get())) {
        // Drawn in a statement of its own. C++ doesn't fix which side of a + is evaluated first,
        // and two draws that change places would send the same seed another way.
        const std::string goal = anyPixel();
        return remark + "drag " + place + " " + goal + " 0.15\n" + pause();
    }
    return remark + press(pixel);
}

/// The camera goes there first, as if the player had dragged it.
std::string Roamer::aimAtThing() {
    const auto things = _walk.stepsShutIn == 0 ? namesOfThings() : std::vector<std::string>();
    if (things.empty()) return "";
    // The part before the last colon, so "house:12" is of the kind "house". A name without a colon
    // is its own kind.
    const auto kindOf = [](const std::string& name) { return name.substr(0, name.rfind(':')); };
    std::map<std::string, double> ofKind;
    for (const std::string& name : things) ++ofKind[kindOf(name)];
    std::vector<double> weights;
    for (const std::string& name : things)
        weights.push_back(_walk.dice.liking(kindOf(name)) / std::sqrt(ofKind[kindOf(name)]));
    // The press must wait for the next step, because the place on the screen is known only after
    // the camera has moved.
    _walk.aim = things[_walk.dice.weighed(weights)];
    return "look " + _walk.aim + "\nwait 0.03\n";
}

std::string Roamer::pressThing() {
    // The aim is used up even if the thing can't be found any more; nextStep then goes on to
    // something else.
    const std::string aim = std::exchange(_walk.aim, {});
    const auto pixel = aim.empty() ? std::nullopt : RehearsalWords::instance().find(aim);
    return pixel ? press(*pixel) : "";
}

std::string Roamer::pressAnywhere() {
    const std::string place = anyPixel();
    return "tap " + place + "\n" + pause();
}

std::string Roamer::drag() {
    const std::string from = anyPixel(), to = anyPixel();
    return "drag " + from + " " + to + " 0.2\n" + pause();
}

std::string Roamer::turnWheel() {
    const std::string place = anyPixel();
    return "wheel " + place + " " + toText(_walk.dice.between(-4, 4)) + "\n";
}

std::string Roamer::pressKey() { return "key " + std::string(_walk.dice.oneOf(KEYS)) + "\n"; }

std::string Roamer::useConsole() {
    if (!LayerManager::console() || !_game->isPlaying() || _walk.stepsShutIn > LATELY) return "";
    const std::string_view line = _walk.dice.oneOf(CONSOLE_LINES);
    // A line that disturbs the connection is dropped while a collection is under way, and the
    // empty text makes nextStep draw another deed.
    return line.starts_with("testComm") && isCollectionUnderWay() ? "" : enterInConsole(line);
}

/// Mostly once; now and then twice, or for long.
std::string Roamer::press(const Point& pixel) {
    const std::string place = pixelText(pixel), tap = "tap " + place + "\n";
    // Of 24 cases, two tap twice at once, one taps twice with a gap, one holds the press for long,
    // and the other 20 tap once.
    switch (_walk.dice.between(1, 24)) {
        case 1:
        case 2:
            return tap + tap + pause();
        case 3:
            return tap + "wait 0.15\n" + tap + pause();
        case 4:
            return "press " + place + "\nwait 0.8\nrelease\n" + pause();
        default:
            return tap + pause();
    }
}

std::string Roamer::pause() {
    constexpr std::string_view PAUSES[] = {"", "wait 0.1\n", "wait 0.2\n", "wait 0.2\n", "wait 0.3\n", "wait 0.6\n"};
    return std::string(_walk.dice.oneOf(PAUSES));
}

std::string Roamer::anyPixel() {
    const Window& window = *Stage::current()->window();
    // Ends one short of the window's size, since the pixels count from 0.
    const int x = _walk.dice.between(0, window.width() - 1), y = _walk.dice.between(0, window.height() - 1);
    return toText(x) + " " + toText(y);
}

// Time, the window and the network

std::string Roamer::wait() { return "wait " + toText(_walk.dice.between(1, 4)) + "\n"; }

std::string Roamer::skip() {
    // One skip in a hundred goes beyond a whole day; the others reach three hours at most.
    return "skip " + toText(_walk.dice.oneIn(100) ? 26 * 3600 : _walk.dice.oneOf(SKIPS)) + "\n";
}

std::string Roamer::resize() { return "resize " + std::string(_walk.dice.oneOf(SIZES)) + "\n"; }

std::string Roamer::paint() { return "paint\n"; }

std::string Roamer::leaveForAWhile() {
    if (_walk.stepsShutIn > LATELY) return "";
    return "set foreground no\nskip " + toText(_walk.dice.oneIn(4) ? 400 : 20) + "\nset foreground yes\n";
}

std::string Roamer::spoilWeather() {
    if (!_harbour || !_game->isPlaying() || _walk.stepsShutIn > LATELY) return "";
    RoamDice& dice = _walk.dice;
    // One case in 12 is a refusal. A quarter of the rest takes the server away or makes it silent
    // for 10 to 80 steps, and what remains, 11 cases in 16, orders two faults.
    if (dice.oneIn(12)) return "fault " + std::string(dice.oneOf(REFUSALS)) + "\n";
    if (dice.oneIn(4)) {
        // excuses sees this number in the same step and allows the messages before the server
        // goes.
        _walk.stepsOfBadWeather = dice.between(10, 80);
        return dice.oneIn(2) ? "set server away\n" : "set server silent\n";
    }
    // No faults are ordered while a collection is still waiting for its answer.
    if (isCollectionUnderWay()) return "";
    const std::string first(dice.oneOf(FAULTS)), second(dice.oneOf(FAULTS));
    return "fault " + first + ", " + second + "\n";
}

std::string Roamer::planReload() {
    // Only leaves the wish. The empty text makes nextStep draw another deed at once, and reload
    // grants the wish in a later step, when the game is at rest.
    _walk.wantsReload = true;
    return "";
}

/// Only what the server has confirmed is sure to be found again. And it books a level's rewards before their window
/// hands them over, and a payment before its window does.
std::string Roamer::reload() {
    // A reload takes two steps in a row: one that waits and one that finds the game still at rest.
    // The mark is cleared at each call and set again only at the end, so any condition that fails
    // in between starts the settling anew.
    const bool hasSettled = std::exchange(_walk.isSettling, false);
    if (!_walk.wantsReload || !_game->isPlaying() || _walk.stepsShutIn > LATELY || _walk.stepsOfBadWeather > 0)
        return "";
    const CommunicationStack& stack = context().communicationStack();
    if (stack.isDisposed() || stack.waitingForResponse()) return "";
    // The pause is ended through the console first, and the reload is tried again in a later step.
    if (stack.synchroPaused) return enterInConsole("testCommTogglePause()");
    if (context().playerModel().claimedLevel() < context().playerModel().level()) return "";
    if (platform().clock().millis() < _walk.paidFor) return "";
    if (isTryingSomethingOut()) return "";
    // If something is still on the stack after the wait, the settling goes on for another round,
    // and the wish stays.
    if (hasSettled && stack.stackEmpty()) {
        _walk.wantsReload = false;
        return "reload\n";
    }
    _walk.isSettling = true;
    // The fault line is ordered only in the first round of a settling, and only if the program has
    // its own harbour.
    return std::string(_harbour && !hasSettled ? "fault ok\n" : "") + "wait 1.5\n";
}

std::string Roamer::restart() { return _walk.stepsShutIn > LATELY ? "" : "restart\n"; }

}  // namespace brinvale
