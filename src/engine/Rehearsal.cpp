/*
 * Turns a text script into a queue of steps and plays them against the running program. The script
 * is parsed on construction, so actions and authors must be registered by then; lines that an
 * author makes up are parsed as they arrive. On each draw, playOn calls the handler of the front
 * step: DONE moves on to the next step within the same frame, GOES_ON gives the frame back to the
 * loop. Handlers share _frames and _began, which restart with every finished step and tell them
 * when to send input. A step fails by throwing, which playOn turns into a report, a picture and
 * exit code 1.
 */
#include "engine/Rehearsal.h"

#include <cstdio>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "engine/Engine.h"
#include "engine/display/Stage.h"
#include "engine/display/TextField.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr double PATIENCE = 30;  // seconds that `until` waits when the script doesn't say

std::string joined(std::span<const std::string> words) {
    std::string text;
    for (const auto& word : words) text += (text.empty() ? "" : " ") + word;
    return text;
}

template <class T>
std::string namesOf(const OrderedMap<std::string, T>& known) {
    std::string names;
    for (const auto& [name, what] : known) names += (names.empty() ? "" : ", ") + name;
    return names;
}

/// A question, and what its answer is held against. Without an operator the answer itself says yes or no.
struct Condition {
    // The spans point into the caller's words, so a condition must not outlive the step it was
    // made from. In `not stock wood = 5` the question becomes `stock wood`, the comparison `=` and
    // the expected part `5`.
    explicit Condition(std::span<const std::string> words) {
        if (!words.empty() && words[0] == "not") {
            negated = true;
            words = words.subspan(1);
        }
        // Starts at 1 because the first word names the answer, even if it looks like an operator.
        // Cutting words down to i ends the loop, so the first operator counts and later ones
        // belong to the expected text.
        for (std::size_t i = 1; i < words.size(); ++i) {
            if (std::ranges::find(OPERATORS, words[i]) == std::end(OPERATORS)) continue;
            comparison = words[i];
            expected = words.subspan(i + 1);
            words = words.first(i);
        }
        question = words;
    }

    /// Empty when the condition holds, else what was found.
    std::string problem() const {
        const Value answer = RehearsalWords::instance().ask(question);
        // Equal flags mean failure: the condition either doesn't hold, or holds although `not` was
        // written.
        if (holds(answer) != negated) return "";
        return "found " + (answer.isNone() ? "nothing" : answer.asText().empty() ? "an empty text" : answer.asText());
    }

    bool holds(const Value& answer) const {
        if (comparison.empty()) return answer.asBool();
        const std::string found = answer.asText(), text = joined(expected);
        if (comparison == "contains") return found.find(text) != std::string::npos;
        // Numbers are compared by value, so 5 equals 5.0. When the difference is NaN, each
        // comparison with it is false: then identical text alone makes the two equal, and neither
        // is less or greater.
        const double difference = parseReal(found) - parseReal(text);
        const bool equal = found == text || difference == 0;
        if (comparison == "=") return equal;
        if (comparison == "!=") return !equal;
        // Two characters can only be <= or >= here, since != has returned above; these accept
        // equality too. The first character then gives the direction.
        return (equal && comparison.size() == 2) || (comparison[0] == '<' ? difference < 0 : difference > 0);
    }

    // True for a `text` question whose expected part has a letter. One that expects just `12`
    // isn't about wording, so it is still checked in a translated run.
    bool isAboutWording() const {
        const auto isLetter = [](unsigned char c) { return std::isalpha(c); };
        return !question.empty() && question[0] == "text" && std::ranges::any_of(joined(expected), isLetter);
    }

    static constexpr std::string_view OPERATORS[] = {"=", "!=", "<", "<=", ">", ">=", "contains"};
    bool negated = false;
    std::span<const std::string> question, expected;
    std::string comparison;
};

struct Key {
    int code = 0;
    Modifiers modifiers;

    /// "escape", "ctrl+shift+1"
    explicit Key(std::string_view name) {
        const std::pair<std::string_view, bool*> held[] = {
            {"ctrl+", &modifiers.control}, {"shift+", &modifiers.shift}, {"alt+", &modifiers.alt}};
        // Goes round again as long as a prefix was taken off, so the order doesn't matter:
        // `shift+ctrl+1` loses `shift+` in the first pass and `ctrl+` in the second.
        for (bool found = true; found;) {
            found = false;
            for (const auto& [prefix, flag] : held) {
                if (!name.starts_with(prefix)) continue;
                name.remove_prefix(prefix.size());
                *flag = found = true;
            }
        }
        // A code of 0 stands for an unknown name; read refuses the line then.
        code = keys::named(name);
    }
};

// Changing this makes every stored picture differ, since match compares sizes first.
constexpr int SHRINKING = 3;    // pictures to match are that much smaller than the window
// At 400 x 225 pixels, 9 differing ones make 100 and still pass, while 10 make 111 and fail.
constexpr int TOLERATED = 100;  // pixels in a million that may differ
constexpr int SAME_SHADE = 16;  // of 255

/// Each pixel is the mean of the square that it stands for.
Pixels shrunk(const Pixels& large) {
    // The division drops what doesn't fill a whole square: a width of 1280 gives 426, and the last
    // two columns are left out.
    Pixels small{large.width / SHRINKING, large.height / SHRINKING, {}};
    small.rgba.reserve(std::size_t(4) * small.width * small.height);
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x)
            for (int channel = 0; channel < 4; ++channel) {
                int sum = 0;
                for (int i = 0; i < SHRINKING * SHRINKING; ++i) {
                    // i runs through the square row by row: 5 is the second row and third column.
                    const int row = y * SHRINKING + i / SHRINKING, column = x * SHRINKING + i % SHRINKING;
                    sum += large.rgba[(std::size_t(row) * large.width + column) * 4 + channel];
                }
                small.rgba.push_back(static_cast<std::uint8_t>(sum / (SHRINKING * SHRINKING)));
            }
    return small;
}

/// How many pixels in a million look different.
int difference(const Pixels& one, const Pixels& other) {
    constexpr int ALL = 1'000'000;
    // Pictures of different sizes count as wholly different, which also keeps the loop below from
    // reading past the smaller one.
    if (one.width != other.width || one.height != other.height) return ALL;
    std::int64_t count = 0;
    // Alpha isn't compared, and the break counts a pixel once however many of its channels differ.
    // A channel may be off by 16; 17 is a difference.
    for (std::size_t pixel = 0; pixel < one.rgba.size(); pixel += 4)
        for (std::size_t channel = pixel; channel < pixel + 3; ++channel)
            if (std::abs(one.rgba[channel] - other.rgba[channel]) > SAME_SHADE) {
                ++count;
                break;
            }
    // The product needs 64 bits: from 2148 differing pixels on it would no longer fit into an int.
    return static_cast<int>(count * ALL / (std::int64_t(one.width) * one.height));
}

std::string colorText(std::uint32_t argb) {
    // Room for the #, six digits and the closing zero. The mask below removes alpha, which would
    // otherwise need two digits more.
    char text[8];
    std::snprintf(text, sizeof text, "#%06X", argb & 0xFFFFFF);
    return text;
}

}  // namespace

RehearsalWords& RehearsalWords::instance() { return ProcessState::of<RehearsalWords>(); }

RehearsalWords::RehearsalWords() {
    add("time", [](Words) { return Value(static_cast<double>(platform().clock().millis()) / 1000); });
    add("size", [](Words) {
        const auto& context = Engine::instance().context();
        return Value(toText(context.width()) + " x " + toText(context.height()));
    });
    add("pixel", [](Words place) {
        if (place.size() != 2) throw Error("pixel needs X Y");
        const auto picture = Engine::instance().capture();
        return Value(colorText(picture->pixel(parseLeadingInt(place[0]), parseLeadingInt(place[1]))));
    });
    add("drawcalls", [](Words) {
        Engine::instance().capture();  // off screen, no other frame is painted
        return Value(Engine::instance().batcher().drawCalls());
    });
    // Every cursor but the hand is reported as an arrow, and so is a missing window.
    add("cursor", [](Words) {
        const auto& window = Engine::instance().context().window();
        return Value(window && window->cursor() == Cursor::HAND ? "hand" : "arrow");
    });
    // None when there is no stage or nothing has the focus, so `until focus` can wait for it.
    add("focus", [](Words) {
        const auto stage = Stage::current();
        return stage && stage->focus() ? Value(stage->focus()->text()) : Value();
    });
}

// The first word picks the answer, which gets the others. An unknown name throws with the list of
// known ones; `expect` and `print` fail on that at once, `until` keeps asking until its patience
// ends.
Value RehearsalWords::ask(Words question) const {
    if (question.empty()) throw Error("nothing is asked");
    if (const Answer* answer = _answers.find(question[0])) return (*answer)(question.subspan(1));
    throw Error("nobody knows \"" + question[0] + "\", only: " + namesOf(_answers));
}

std::optional<Point> RehearsalWords::find(const std::string& id) const {
    for (auto finder = _finders.rbegin(); finder != _finders.rend(); ++finder)
        if (const auto place = (*finder)(id)) return place;
    return std::nullopt;
}

void RehearsalWords::set(const std::string& name, const std::string& value) const {
    if (const Setter* setter = _setters.find(name)) return (*setter)(value);
    throw Error("nobody can set \"" + name + "\", only: " + namesOf(_setters));
}

// The usage is more than a help text: read searches it for ID to accept a single word as a name,
// and turns quoting off when it is exactly TEXT. Rewording one can change how its line is parsed.
// The limits count words after the command's name.
struct Rehearsal::Command {
    std::string_view name, usage;
    std::size_t fewest, most;
    bool takesNumbers;
    Progress (Rehearsal::*play)(const Step&);
};

const std::vector<Rehearsal::Command>& Rehearsal::commands() {
    constexpr std::size_t ANY = 1000;
    // Steps keep pointers to these entries, so the list must stay as it is once built.
    static const std::vector<Command> all = {
        {"wait", "SECONDS", 1, 1, true, &Rehearsal::wait},
        {"until", "CONDITION [SECONDS]", 1, ANY, false, &Rehearsal::until},
        {"tap", "X Y, or ID", 1, 2, true, &Rehearsal::tap},
        {"move", "X Y, or ID", 1, 2, true, &Rehearsal::move},
        {"press", "[X Y, or ID]", 0, 2, true, &Rehearsal::press},
        {"release", "[X Y]", 0, 2, true, &Rehearsal::release},
        {"drag", "X Y X Y SECONDS, or ID ID SECONDS", 3, 5, true, &Rehearsal::drag},
        {"wheel", "X Y STEPS", 3, 3, true, &Rehearsal::wheel},
        {"key", "NAME", 1, 1, false, &Rehearsal::key},
        {"type", "TEXT", 1, ANY, false, &Rehearsal::typeText},
        {"resize", "W H", 2, 2, true, &Rehearsal::resize},
        {"set", "NAME VALUE", 2, ANY, false, &Rehearsal::set},
        {"expect", "CONDITION", 1, ANY, false, &Rehearsal::expect},
        {"print", "WHAT", 1, ANY, false, &Rehearsal::print},
        {"shot", "FILE.png", 1, 1, false, &Rehearsal::shot},
        {"match", "FILE.png", 1, 1, false, &Rehearsal::match},
        {"allow", "TEXT", 1, ANY, false, &Rehearsal::allow},
        {"forbid", "TEXT", 1, ANY, false, &Rehearsal::forbid},
    };
    return all;
}

Rehearsal::Rehearsal(std::string name, std::string_view script, Ref<Window> window, std::filesystem::path pictures)
    : _name(std::move(name)), _window(std::move(window)), _pictures(std::move(pictures)), _print([](const auto& line) {
          std::puts(line.c_str());
          // Flushed line by line, so that what was printed is out even if the program dies right
          // after.
          std::fflush(stdout);
      }) {
    _steps = readAll(script);
    // A remark on the very first line is kept to head the trail file; other remarks are dropped in
    // reading.
    if (script.starts_with('#')) _unwritten = std::string(script.substr(0, script.find('\n'))) + "\n";
}

Rehearsal::~Rehearsal() = default;

void Rehearsal::refuse(int line, const std::string& why) const {
    throw Error(_name + ":" + std::to_string(line) + ": " + why);
}

// Blank lines and remarks give no step but are counted, so messages carry the script's own line
// numbers. With standFor all steps get that one number and are marked as made up.
std::deque<Rehearsal::Step> Rehearsal::readAll(std::string_view script, std::optional<int> standFor) const {
    std::deque<Step> steps;
    for (int line = 1; !script.empty(); ++line) {
        const std::string_view text = script.substr(0, script.find('\n'));
        // The min covers a last line without a line break, where there is nothing to remove after
        // the text.
        script.remove_prefix(std::min(text.size() + 1, script.size()));
        // Trimming \r as well lets scripts with Windows line ends be read.
        const std::size_t begin = text.find_first_not_of(" \t\r");
        if (begin == std::string_view::npos || text[begin] == '#') continue;
        steps.push_back(read(standFor.value_or(line), text.substr(begin, text.find_last_not_of(" \t\r") - begin + 1)));
        steps.back().isMadeUp = standFor.has_value();
    }
    return steps;
}

Rehearsal::Step Rehearsal::read(int line, std::string_view text) const {
    Step step{line, std::string(text), nullptr, {}, "", {}};
    const std::string_view name = text.substr(0, text.find_first_of(" \t"));
    for (const Command& command : commands())
        if (command.name == name) step.command = &command;
    // All taught actions share this entry; act finds the right one by the step's first word.
    // Static, because steps keep its address.
    static constexpr Command TAUGHT{"", "", 0, 0, false, &Rehearsal::act};
    // Comes after the search, so an action replaces a built-in command of the same name. An author
    // doesn't: it is asked just for names that have no command.
    if (RehearsalWords::instance().action(name)) step.command = &TAUGHT;
    if (!step.command && !RehearsalWords::instance().author(name))
        refuse(line, "there is no command \"" + std::string(name) + "\"");

    text.remove_prefix(name.size());
    text.remove_prefix(std::min(text.find_first_not_of(" \t"), text.size()));
    step.rest = text;
    // Here the name itself becomes words[0], unlike with built-in commands, since act and
    // askAuthor look it up again while playing. The remainder stays unsplit in rest, for the
    // action or author to parse.
    if (!step.command || step.command == &TAUGHT) {
        step.words.emplace_back(name);
        return step;
    }
    while (!text.empty()) {
        // A quote counts at the start of a word and keeps blanks together: `expect text title =
        // "New game"` has New game as one word. For TEXT commands it is an ordinary character and
        // needs no partner.
        const bool quoted = text[0] == '"' && step.command->usage != "TEXT";
        const std::size_t end = quoted ? text.find('"', 1) : std::min(text.find_first_of(" \t"), text.size());
        if (end == std::string_view::npos) refuse(line, "a quote isn't closed");
        // quoted serves as 0 or 1 here and below, to step over the opening and the closing quote.
        step.words.emplace_back(text.substr(quoted, end - quoted));
        text.remove_prefix(end + quoted);
        text.remove_prefix(std::min(text.find_first_not_of(" \t"), text.size()));
    }

    const std::string usage = std::string(name) + " " + std::string(step.command->usage);
    const std::size_t count = step.words.size();
    if (count < step.command->fewest || count > step.command->most) refuse(line, "it reads " + usage);
    const bool isDrag = step.command->play == &Rehearsal::drag;
    if (isDrag && count == 4) refuse(line, "it reads " + usage);
    // One word is an ID where the usage allows it, even if it is made of digits, and then numbers
    // stays empty.
    const bool isId = count == 1 && step.command->usage.find("ID") != std::string_view::npos;
    if (step.command->takesNumbers && !isId) {
        // A drag of three words is ID ID SECONDS, so just its last word is parsed; with five words
        // all are numbers.
        for (const auto& word : std::span(step.words).subspan(isDrag && count == 3 ? 2 : 0)) {
            step.numbers.push_back(parseReal(word));
            // Written as a negated < so that NaN is refused as well as numbers that are too large.
            if (!(std::abs(step.numbers.back()) < 1e6)) refuse(line, "\"" + word + "\" isn't a number: " + usage);
        }
        // A lone number is no place. This catches `release 5`, whose usage knows no ID.
        if (count == 1 && step.command->most == 2) refuse(line, "it reads " + usage);
    }
    if (step.command->play == &Rehearsal::key && !Key(step.words[0]).code)
        refuse(line, "there is no key \"" + step.words[0] + "\"");
    return step;
}

// Blocks until playOn or fail quits the loop, or the program ends by itself. In that last case
// steps are left over, which counts as a failure. This is checked before the trail is removed, so
// that the trail survives it.
int Rehearsal::play() {
    auto& loop = platform().loop();
    const auto listener = on<&Rehearsal::playOn>(this);
    _began = platform().clock().millis();
    loop.onDraw.add(listener);
    loop.run();
    loop.onDraw.remove(listener);
    if (!_steps.empty() && _exitCode == 0) fail(_steps.front(), "the program has ended before this line");
    if (_trail.is_open() && _exitCode == 0) std::filesystem::remove(trailFile());
    return _hasFlaws ? 1 : _exitCode;
}

// Moves the written middle to the origin, scales, and moves it to the window's middle. From 800 x
// 600 to 1600 x 900 the scale is 1.5, and (100, 300) becomes (350, 450). The window's size is
// taken now, so a later change needs a new transform.
void Rehearsal::setWrittenSize(int width, int height) {
    const double scale = double(_window->height()) / height;
    _fromWritten = Transform::move(-width / 2.0, -height / 2.0)
                       .then(Transform::scale(scale, scale))
                       .then(Transform::move(_window->width() / 2.0, _window->height() / 2.0));
}

// Plays as many steps as finish within this frame. _frames is 0 in a step's first call and grows
// after each call; handlers rely on that to send their input once.
void Rehearsal::playOn() {
    while (!_steps.empty() && _exitCode == 0) {
        const Step& step = _steps.front();
        try {
            // An author's line is replaced by what it makes up, and the loop starts over with the
            // new front step.
            if (!step.command) {
                askAuthor();
                continue;
            }
            const Progress progress = (this->*step.command->play)(step);
            ++_frames;
            // Not before the lines that take no time: those at the top announce what the start has brought.
            if (progress == Progress::GOES_ON || step.isMadeUp || _steps.size() == 1) hearComplaints();
            if (progress == Progress::GOES_ON) return;
        } catch (const std::exception& error) {
            return fail(step, error.what());
        }
        // Made-up lines are already in the trail, as askAuthor writes them before they are played.
        // The script's own lines wait here until the next author is asked.
        if (!step.isMadeUp) _unwritten += step.text + "\n";
        _steps.pop_front();
        _frames = 0;
        _began = platform().clock().millis();
    }
    platform().loop().quit();
}

void Rehearsal::askAuthor() {
    Step& step = _steps.front();
    if (!_trail.is_open()) _trail.open(trailFile());
    // The first call passes 0. The count lives in the step, so two lines with the same author
    // count separately.
    const std::string lines = (*RehearsalWords::instance().author(step.words[0]))(step.rest, step.timesAsked++);
    // Written and flushed before the lines are even parsed, so the trail holds them whatever they
    // cause.
    _trail << std::exchange(_unwritten, {}) << lines << std::flush;
    // An empty answer ends the author's line. Otherwise the line stays in the queue behind its new
    // steps, and comes to the front again once they are done.
    if (lines.empty()) return _steps.pop_front();
    std::deque<Step> madeUp = readAll(lines, step.line);
    _steps.insert(_steps.begin(), std::move_iterator(madeUp.begin()), std::move_iterator(madeUp.end()));
}

// For `tests/shop.txt` this is shop-steps.txt in the pictures folder.
std::filesystem::path Rehearsal::trailFile() const {
    return _pictures / (std::filesystem::path(_name).stem().string() + "-steps.txt");
}

// Takes all waiting complaints at once, and throws the first that contains none of the allowed
// texts; those after it are dropped with the list.
void Rehearsal::hearComplaints() const {
    for (const std::string& complaint : RehearsalWords::instance().takeComplaints())
        if (std::ranges::none_of(_allowed, [&](const auto& text) { return complaint.find(text) != complaint.npos; }))
            throw Error(complaint);
}

// The picture is named after script and line, such as shop-12.png. A made-up step shows its own
// text but the number of its author's line.
void Rehearsal::fail(const Step& step, const std::string& found) {
    _exitCode = 1;
    _print(_name + ":" + std::to_string(step.line) + ": " + step.text);
    _print("  " + found);
    if (_trail.is_open()) _print("  the way there is " + trailFile().filename().string());
    const std::string picture = std::filesystem::path(_name).stem().string() + "-" + std::to_string(step.line) + ".png";
    // Without an initialized engine there is nothing to capture. guarded keeps a failing picture
    // from hiding the report above, and the file is mentioned only if it succeeds.
    if (Engine::instance().isInitialized() &&
        guarded([&] { savePicture(picture, Engine::instance().capture()->pixels()); }))
        _print("  see " + picture);
    platform().loop().quit();
}

void Rehearsal::savePicture(const std::string& name, const Pixels& pixels) {
    const Bytes png = Images::toPng(pixels);
    const auto path = _pictures / name;
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    // One check is enough: a file that couldn't be opened leaves the stream failed, and so does a
    // write that went wrong.
    if (!file.flush()) throw Error("The picture can't be written: " + path.string());
}

double Rehearsal::seconds() const { return static_cast<double>(platform().clock().millis() - _began) / 1000; }

Rehearsal::Progress Rehearsal::wait(const Step& step) {
    return seconds() >= step.numbers[0] ? Progress::DONE : Progress::GOES_ON;
}

Rehearsal::Progress Rehearsal::until(const Step& step) {
    std::span<const std::string> words = step.words;
    double patience = PATIENCE;
    // A last number is the patience, unless it is what the answer is held against.
    const Condition whole(words);
    const double last = parseReal(words.back());
    // In `until stock wood = 5` the 5 is the sole expected word and stays in the comparison, with
    // the usual patience. In `until stock wood = 5 10` the 10 is the patience, as it is in `until
    // stock wood 10`.
    if (last >= 0 && (whole.comparison.empty() ? whole.question.size() > 1 : whole.expected.size() > 1)) {
        patience = last;
        words = words.first(words.size() - 1);
    }
    std::string problem;
    try {
        problem = Condition(words).problem();
    } catch (const Error& error) {
        problem = error.message();  // it may not be there yet
    }
    if (problem.empty()) return Progress::DONE;
    // Looked at after the condition, so an answer that comes right in the very last frame still
    // counts. The message tells what was found last.
    if (seconds() >= patience) throw Error(problem + " after " + toText(patience) + " seconds");
    return Progress::GOES_ON;
}

/// Input arrives with the next turn, and the frame after it shows what it has done.
Rehearsal::Progress Rehearsal::lasts(int frames) const { return _frames < frames ? Progress::GOES_ON : Progress::DONE; }

Point Rehearsal::placeNamed(const std::string& id) {
    const auto place = RehearsalWords::instance().find(id);
    if (!place) throw Error("found nothing of that name");
    return *place;
}

// One word is an ID, two are written coordinates, and none means where the pointer is. The latter
// is a window position already and must not be transformed.
Point Rehearsal::placeOf(const Step& step) const {
    if (step.words.size() == 1) return placeNamed(step.words[0]);
    const auto& pointer = _window->pointer();
    return step.numbers.empty() ? Point{pointer.x, pointer.y} : writtenPlace(step);
}

// first picks the pair of numbers: 0 for the start, 2 for the end of a drag.
Point Rehearsal::writtenPlace(const Step& step, std::size_t first) const {
    const Point written{step.numbers[first], step.numbers[first + 1]};
    // Without a written size, places are used as they stand, even outside the window.
    if (_fromWritten == Transform()) return written;
    const Point place = _fromWritten.apply(written);
    // A narrower window can push places out at the sides: x = 50 written for 800 x 600 becomes -50
    // at 600 x 600, and is held at 1. y needs no limit, as the scale fits the height exactly.
    return {std::clamp(place.x, 1.0, _window->width() - 1.0), place.y};
}

Rehearsal::Progress Rehearsal::tap(const Step& step) {
    // The place is looked up just once: the press may move or remove what the ID names. The
    // release in the next frame therefore uses the pointer's position.
    if (_frames == 0) {
        const Point place = placeOf(step);
        _window->move(place.x, place.y);
        _window->press(place.x, place.y);
    }
    if (_frames == 1) _window->release(_window->pointer().x, _window->pointer().y);
    return lasts(2);
}

Rehearsal::Progress Rehearsal::move(const Step& step) {
    if (_frames == 0) {
        const Point place = placeOf(step);
        _window->move(place.x, place.y);
    }
    return lasts(1);
}

// Leaves the pointer down, so that `move` and `release` lines can follow.
Rehearsal::Progress Rehearsal::press(const Step& step) {
    if (_frames == 0) {
        const Point place = placeOf(step);
        _window->move(place.x, place.y);
        _window->press(place.x, place.y);
    }
    return lasts(1);
}

Rehearsal::Progress Rehearsal::release(const Step& step) {
    const Point place = placeOf(step);
    if (_frames == 0) _window->move(place.x, place.y), _window->release(place.x, place.y);
    return lasts(1);
}

Rehearsal::Progress Rehearsal::drag(const Step& step) {
    if (_frames == 0) {
        const bool hasIds = step.words.size() == 3;
        // Both ends are found before the press, which may change what lies there.
        _dragTo = hasIds ? placeNamed(step.words[1]) : writtenPlace(step, 2);
        _dragFrom = hasIds ? placeNamed(step.words[0]) : writtenPlace(step);
        _window->move(_dragFrom.x, _dragFrom.y);
        _window->press(_dragFrom.x, _dragFrom.y);
        return Progress::GOES_ON;
    }
    // True in the frame after the release below, but also when the pointer was let go by other
    // means; the drag ends then too.
    if (!_window->pointer().isDown) return Progress::DONE;
    // The time is the last number in both forms. Zero seconds jump to the end without a division,
    // and min yields exactly 1, which the release test relies on. A drag of 2 seconds from x = 100
    // to 300 is at 150 after half a second.
    const double share = step.numbers.back() > 0 ? std::min(seconds() / step.numbers.back(), 1.0) : 1;
    const Point at{_dragFrom.x + (_dragTo.x - _dragFrom.x) * share, _dragFrom.y + (_dragTo.y - _dragFrom.y) * share};
    _window->move(at.x, at.y);
    if (share == 1) _window->release(at.x, at.y);
    return Progress::GOES_ON;
}

Rehearsal::Progress Rehearsal::wheel(const Step& step) {
    const Point place = writtenPlace(step);
    if (_frames == 0) _window->wheel(place.x, place.y, step.numbers[2]);
    return lasts(1);
}

Rehearsal::Progress Rehearsal::key(const Step& step) {
    const Key key(step.words[0]);
    // Down and up go out in separate frames, and a third call finishes the step.
    if (_frames == 0) _window->keyDown(key.code, key.modifiers);
    if (_frames == 1) _window->keyUp(key.code, key.modifiers);
    return lasts(2);
}

Rehearsal::Progress Rehearsal::typeText(const Step& step) {
    // Uses the line as it was written, so quotes and repeated blanks are typed too.
    if (_frames == 0) _window->type(step.rest);
    return lasts(1);
}

Rehearsal::Progress Rehearsal::resize(const Step& step) {
    // Places after this line are meant for the size it asks for, so they are no longer converted.
    _fromWritten = {};
    if (_frames == 0) _window->resize(toInt32(step.numbers[0]), toInt32(step.numbers[1]));
    return lasts(1);
}

Rehearsal::Progress Rehearsal::set(const Step& step) {
    // The words are joined by single blanks, so quotes around the value are gone.
    if (_frames == 0) RehearsalWords::instance().set(step.words[0], joined(std::span(step.words).subspan(1)));
    return lasts(2);  // layouts measure anew in the frame after a change
}

Rehearsal::Progress Rehearsal::expect(const Step& step) {
    const Condition condition(step.words);
    // Passed over before the question is asked, so a missing text can't fail a translated run here
    // either.
    if (_isTranslated && condition.isAboutWording()) return Progress::DONE;
    const std::string problem = condition.problem();
    if (!problem.empty()) throw Error(problem);
    return Progress::DONE;
}

Rehearsal::Progress Rehearsal::print(const Step& step) {
    _print(step.rest + ": " + RehearsalWords::instance().ask(step.words).asText());
    return Progress::DONE;
}

/// A flaw keeps no later line from being played, so one run names them all.
Rehearsal::Progress Rehearsal::shot(const Step& step) {
    savePicture(step.words[0], Engine::instance().capture()->pixels());
    const auto flaws = RehearsalWords::instance().flaws(step.words[0]);
    if (!flaws.empty()) _print(_name + ":" + std::to_string(step.line) + ": " + step.text);
    for (const std::string& flaw : flaws) _print("  " + flaw);
    // Kept apart from _exitCode, which would stop playOn; play turns it into exit code 1 at the
    // end.
    _hasFlaws |= !flaws.empty();
    return Progress::DONE;
}

Rehearsal::Progress Rehearsal::allow(const Step& step) {
    _allowed.push_back(step.rest);
    return Progress::DONE;
}

Rehearsal::Progress Rehearsal::forbid(const Step& step) {
    // Must come before the erase, or complaints from the allowed stretch would fail the run.
    hearComplaints();  // those that came while it was allowed
    // The text must equal that of the `allow` line, and one `forbid` undoes all equal ones.
    if (std::erase(_allowed, step.rest) == 0) throw Error("no line has allowed that");
    return Progress::DONE;
}

Rehearsal::Progress Rehearsal::act(const Step& step) {
    // The action is called once a frame, with 0 at first, until it returns true.
    return (*RehearsalWords::instance().action(step.words[0]))(step.rest, _frames) ? Progress::DONE : Progress::GOES_ON;
}

/// The picture to match lies beside the script.
Rehearsal::Progress Rehearsal::match(const Step& step) {
    const std::string& name = step.words[0];
    const auto path = std::filesystem::path(_name).parent_path() / name;
    // The stored picture is in the shrunken size, so it is compared without being shrunk itself.
    const Pixels seen = shrunk(Engine::instance().capture()->pixels());
    std::string problem = "there is no " + path.string();
    if (std::ifstream file(path, std::ios::binary); file) {
        const int share = difference(seen, Images::decodeNow(Bytes(std::istreambuf_iterator<char>(file), {}), name));
        if (share <= TOLERATED) return Progress::DONE;
        problem = toText(share) + " of a million pixels differ from " + path.string();
    }
    // Saved in the pictures folder both when the stored one is missing and when it differs, in the
    // very form that match expects beside the script.
    savePicture(name, seen);
    throw Error(problem + "; if " + name + " is right, put it there");
}

}  // namespace brinvale
