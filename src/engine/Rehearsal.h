#pragma once

#include <deque>
#include <filesystem>
#include <fstream>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "base/Value.h"
#include "engine/Geometry.h"
#include "platform/Bitmap.h"
#include "platform/Window.h"

namespace brinvale {

/// What rehearsals may ask about and touch. Every room adds what it knows, by names of its own.
class RehearsalWords {
public:
    using Words = std::span<const std::string>;
    using Answer = std::function<Value(Words)>;
    /// Where the thing with this id is, in stage pixels; none when it isn't there to be touched.
    using Finder = std::function<std::optional<Point>(const std::string& id)>;
    using Setter = std::function<void(const std::string& value)>;

    /// What is wrong with the picture of this name that is being taken, a line each.
    using Critic = std::function<std::vector<std::string>(const std::string& picture)>;

    /// Called once a frame, with the rest of its line and the number of calls before, until it says that it is done.
    using Action = std::function<bool(const std::string& rest, int frames)>;
    /// Makes up the lines that are played in place of its own. It is asked, with the rest of its line and the number of
    /// times before, whenever they have been played, until it gives none. Asking must not change the game.
    using Author = std::function<std::string(const std::string& rest, int times)>;

    RehearsalWords();
    static RehearsalWords& instance();

    /// Answers `print stock wood`, and so `expect stock wood = 5` and `until stock wood`. The answer gets the words
    /// after its name. It may throw an Error that says what it misses.
    void add(const std::string& name, Answer answer) { _answers.set(name, std::move(answer)); }
    /// Finds what `tap btnBuy` means. The finder that came last is asked first.
    void addFinder(Finder finder) { _finders.push_back(std::move(finder)); }
    /// Hears `set language DE`, with the rest of the line as the value. It may throw an Error that says what is wrong.
    void addSetter(const std::string& name, Setter setter) { _setters.set(name, std::move(setter)); }

    /// A line of its own, such as `skip 3600`; before the script is read. It may throw an Error that says what is
    /// wrong.
    void addAction(const std::string& name, Action action) { _actions.set(name, std::move(action)); }
    /// Is asked at every `shot`.
    void setCritic(Critic critic) { _critic = std::move(critic); }
    void addAuthor(const std::string& name, Author author) { _authors.set(name, std::move(author)); }
    /// Something has gone wrong that no line has asked about. It fails the rehearsal unless an `allow` has announced
    /// it.
    void complain(std::string what) { _complaints.push_back(std::move(what)); }

    const Action* action(std::string_view name) const { return _actions.find(name); }
    const Author* author(std::string_view name) const { return _authors.find(name); }
    std::vector<std::string> takeComplaints() { return std::exchange(_complaints, {}); }
    std::vector<std::string> flaws(const std::string& picture) const {
        return _critic ? _critic(picture) : std::vector<std::string>();
    }
    Value ask(Words question) const;
    std::optional<Point> find(const std::string& id) const;
    void set(const std::string& name, const std::string& value) const;

private:
    OrderedMap<std::string, Answer> _answers;
    OrderedMap<std::string, Setter> _setters;
    OrderedMap<std::string, Action> _actions;
    OrderedMap<std::string, Author> _authors;
    std::vector<Finder> _finders;
    Critic _critic;
    std::vector<std::string> _complaints;
};

/// Plays the whole program from a text file of taps, keys, waits and expectations; see docs/rehearsals.md. Input takes
/// the player's road. The first line that fails ends the run, with a picture of what was there. On the stepped clock
/// two runs print the same bytes. When lines are made up, all that is played is written to NAME-steps.txt beforehand,
/// so that even a crash can be played again; the file goes when all has passed.
class Rehearsal : public Object {
public:
    /// Reads the script; an Error names the line that can't be understood. Pictures are written to the folder.
    Rehearsal(std::string name, std::string_view script, Ref<Window> window, std::filesystem::path pictures = ".");
    ~Rehearsal() override;

    /// Runs the platform's loop until the script has ended, and gives the program's exit code: 0, or 1 for a failure.
    int play();

    /// Writes a line that the script prints; to the standard output without this.
    void setPrinter(std::function<void(const std::string&)> printer) { _print = std::move(printer); }

    /// For playing in a window of another size than the script was written for: its places keep their distance from
    /// the middle, measured in the window's height.
    void setWrittenSize(int width, int height);
    /// For playing in another language: what the script expects of the words of a `text` is passed over.
    void setTranslated() { _isTranslated = true; }

private:
    struct Command;
    struct Step {
        int line;
        std::string text;
        const Command* command;          ///< none for an author's line
        std::vector<std::string> words;  ///< without the command's name
        std::string rest;                ///< the same, as it was written
        std::vector<double> numbers;
        bool isMadeUp = false;
        int timesAsked = 0;  ///< of an author's line
    };
    enum class Progress { DONE, GOES_ON };
    static const std::vector<Command>& commands();

    /// Made-up lines have the number of the line that they stand for.
    std::deque<Step> readAll(std::string_view script, std::optional<int> standFor = {}) const;
    Step read(int line, std::string_view text) const;
    [[noreturn]] void refuse(int line, const std::string& why) const;
    void playOn();
    void askAuthor();
    std::filesystem::path trailFile() const;
    void hearComplaints() const;
    void fail(const Step& step, const std::string& found);
    void savePicture(const std::string& name, const Pixels& pixels);
    double seconds() const;
    Progress lasts(int frames) const;
    Point placeOf(const Step& step) const;
    static Point placeNamed(const std::string& id);
    Point writtenPlace(const Step& step, std::size_t first = 0) const;

    // A step is called once a frame until it is done.
    Progress wait(const Step& step);
    Progress until(const Step& step);
    Progress tap(const Step& step);
    Progress move(const Step& step);
    Progress press(const Step& step);
    Progress release(const Step& step);
    Progress drag(const Step& step);
    Progress wheel(const Step& step);
    Progress key(const Step& step);
    Progress typeText(const Step& step);
    Progress resize(const Step& step);
    Progress set(const Step& step);
    Progress expect(const Step& step);
    Progress print(const Step& step);
    Progress shot(const Step& step);
    Progress match(const Step& step);
    Progress allow(const Step& step);
    Progress forbid(const Step& step);
    Progress act(const Step& step);

    std::string _name;
    std::deque<Step> _steps;  ///< yet to be played, the present one first
    std::string _unwritten;   ///< what the trail lacks: the first remark, and the script's lines that have been played
    std::ofstream _trail;
    Ref<Window> _window;
    std::filesystem::path _pictures;
    std::function<void(const std::string&)> _print;
    std::vector<std::string> _allowed;
    int _frames = 0;          ///< of the present step
    std::int64_t _began = 0;  ///< the present step, in milliseconds
    int _exitCode = 0;
    Transform _fromWritten;
    Point _dragFrom, _dragTo;
    bool _isTranslated = false;
    bool _hasFlaws = false;
};

}  // namespace brinvale
