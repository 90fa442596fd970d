/*
 * Ties the console together: keys and typed text come in from the stage, entered lines go to the
 * language, and their output comes back through echo() into the log. open() and close() only
 * switch the state and the focus; onFrame() does the sliding, lays out the parts and refreshes log
 * and traces. The up and down keys share one position between the history and the suggestions, so
 * whatever changes the suggestions must keep _position in step. After disposal the language is
 * gone, and eval() and echo() do nothing.
 */
#include "client/ui/debug/console/DeveloperConsole.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/game/protocol/Secrets.h"
#include "client/ui/debug/console/ConsoleLanguage.h"
#include "client/ui/debug/console/ConsoleLog.h"
#include "client/ui/debug/console/ConsoleTraces.h"
#include "client/utils/KeyCode.h"
#include "engine/display/Stage.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr double COMMAND_LINE_HEIGHT = 21, ROOM_FOR_COMMAND_LINE = 20, LEAST_SUGGESTION_WIDTH = 150, TRACE_MARGIN = 5;
constexpr int ROWS_OF_A_PAGE = 5;
// This colour also marks entered lines for answer(), so other output must not use it.
constexpr std::string_view ENTERED_COLOUR = "#999999";

constexpr const char* CONSOLE_HELP =
    " - Press ~ to close console\n"
    " - Type 'clear' to clear the console\n"
    " - Use Quotations when you want enter string literal with spaces (\"\")\n"
    " - Use Square Brackets when you want to use an arral literal (e.g:[0][1])\n"
    " - You can do multiple commands at once by seperating them with ';'s\n"
    " - You can also put x# after a ';' to do that command # many times\n"
    " - Calculations are allowed when assigning or in parameters (+,-,*,/,%). BIMDAS is not supported\n"
    " - Type 'trace:something' to start tracing something or 'stoptrace:something' to stop tracing it\n"
    " - You can also use 'trace:fps' to check your fps\n"
    " - Toggle Fullscreen console with the F7 key\n"
    " - Use the Up/Down arrow keys to go through your previous used commands or suggestions\n"
    " - Use PAGE UP/DOWN and HOME/END on your keyboard to scroll up and down";

std::string_view colourOfLevel(LogLevel level) {
    if (level == LogLevel::DEBUG) return "#AAAAAA";
    if (level == LogLevel::INFO) return "#FFFFFF";
    return level == LogLevel::WARN ? "#FFA500" : "#FF5555";
}

}  // namespace

DeveloperConsole::DeveloperConsole(const Ref<Object>& root, Stage& stage)
    : _stage(stage),
      _language(std::make_unique<ConsoleLanguage>(*this, root)),
      _log(make<ConsoleLog>()),
      _line(make<TextField>()),
      _box(make<TextField>()),
      _traces(make<ConsoleTraces>()) {}

// Defined here because the header only declares ConsoleLanguage, and the unique_ptr needs the
// complete type to delete it.
DeveloperConsole::~DeveloperConsole() = default;

void DeveloperConsole::init() {
    _log->resize(_stage.width(), consoleHeight - ROOM_FOR_COMMAND_LINE);
    ConsoleLog::dress(*_line, 0x4B4B4B, 0.85);
    _line->setEditable(true);
    _line->setHeight(COMMAND_LINE_HEIGHT);
    _line->onChange.add(on<&DeveloperConsole::onLineChanged>(this));
    ConsoleLog::dress(*_box, 0x000000, 0.85);
    _box->setSelectable(false);
    _box->setVisible(false);

    _sliding->addChild(_log);
    _sliding->addChild(_line);
    _sliding->addChild(_box);
    // Just above the stage: at the usual height the log is 125 high, so this is -125 - 21 = -146.
    // onFrame() uses the same sum as the place of a closed console.
    _sliding->setY(-_log->height() - COMMAND_LINE_HEIGHT);
    _sliding->setVisible(false);
    addChild(_sliding);
    addChild(_traces);

    echo("Brinvale Console Scroll with: PageUp, PageDown, Home, End; F7 - fullscreen");
    _stage.onKeyDown.add(on<&DeveloperConsole::onKeyDown>(this));
    platform().loop().onUpdate.add(on<&DeveloperConsole::onFrame>(this));
}

void DeveloperConsole::onDispose() {
    _language = nullptr;  // its variables hold objects of the run
    Sprite::onDispose();
}

// Lines

void DeveloperConsole::eval(std::string_view line) {
    if (_language) _language->eval(line);
}

void DeveloperConsole::echo(const std::string& text, std::string_view colour) {
    // Each text for the log comes this way, so the masking here covers typed commands, answers and
    // log entries alike.
    if (!isDisposed()) _log->add({Secrets::mask(text), std::string(colour)});
}

void DeveloperConsole::log(const LogEntry& entry) { echo(entry.line(), colourOfLevel(entry.level)); }

std::string DeveloperConsole::answer() const {
    const auto& lines = _log->lines();
    // Searches backwards for the newest entered line. base() of a reverse iterator points one past
    // the line it found, which is the first line of the answer. If nothing was entered, it is the
    // beginning, and all lines are returned.
    auto line = std::ranges::find(lines.rbegin(), lines.rend(), ENTERED_COLOUR, &ConsoleLog::Line::colour).base();
    std::string text;
    for (; line != lines.end(); ++line) text += "\n" + line->text;
    return text.erase(0, 1);
}

void DeveloperConsole::clear() { _log->clear(); }

void DeveloperConsole::help() { echo(CONSOLE_HELP, "#0099CC"); }

// The names follow the first colon. Without one, npos + 1 is 0 and the whole text is taken as
// names.
void DeveloperConsole::setTrace(std::string_view command) { _traces->add(command.substr(command.find(':') + 1)); }

void DeveloperConsole::stopTrace(std::string_view command) { _traces->remove(command.substr(command.find(':') + 1)); }

// Sliding

void DeveloperConsole::open() {
    if (std::exchange(_isOpen, true)) return;
    // onFrame() moves the console only while it is visible, so this must be set for the slide to
    // start.
    _sliding->setVisible(true);
    _log->scrollToEnd();
    _stage.setFocus(_line);
}

void DeveloperConsole::close() {
    // The console stays visible here; onFrame() hides it once it has slid out.
    if (!std::exchange(_isOpen, false)) return;
    write("");
    suggest("");
    _position = -1;
    if (_line->hasFocus() || _log->hasFocus()) _stage.setFocus(nullptr);
}

bool DeveloperConsole::isFullScreen() const { return consoleHeight >= _stage.height(); }

double DeveloperConsole::stepTowards(double from, double to) const {
    // A speed of zero or less jumps straight to the goal, as the limits below would otherwise
    // leave no movement or be the wrong way round.
    if (!slideAnimation || slideAnimation_speed <= 0) return to;
    // At 30 pixels a frame, the way from -146 to 0 goes over -116, -86, -56 and -26, and the fifth
    // step lands exactly on 0.
    return std::clamp(to, from - slideAnimation_speed, from + slideAnimation_speed);
}

void DeveloperConsole::onFrame() {
    if (_sliding->isVisible()) {
        const double wanted = std::max(std::min<double>(consoleHeight, _stage.height()) - ROOM_FOR_COMMAND_LINE, 0.0);
        // The log's height comes first, since the rows that refresh() shows and the places of the
        // line, the box and the whole console are taken from it.
        _log->resize(_stage.width(), stepTowards(_log->height(), wanted));
        _log->refresh();
        _line->setY(_log->height());
        _line->setWidth(_stage.width());
        // In full screen there is no room below the command line, so the suggestions stand above
        // it.
        _box->setY(isFullScreen() ? _line->y() - _box->height() : _line->y() + COMMAND_LINE_HEIGHT);

        const double above = -_log->height() - COMMAND_LINE_HEIGHT;
        _sliding->setY(stepTowards(_sliding->y(), _isOpen ? 0 : above));
        // Comparing for equality works because stepTowards() returns the goal itself once it is
        // within reach.
        _sliding->setVisible(_isOpen || _sliding->y() != above);
    }
    _traces->setX(_stage.width() - TRACE_MARGIN);
    // The traces hang below the console and slide along with it. When it is closed, the sum leaves
    // just the margin from the top of the stage.
    _traces->setY(_sliding->y() + _log->height() + COMMAND_LINE_HEIGHT + TRACE_MARGIN);
    _traces->update(*this, *_language);
}

// Keys

bool DeveloperConsole::isToggleKey(const KeyEvent& key) const {
    const auto& [shift, control, alt] = key.modifiers;
    if (key.code == KeyCode::NUMBER_1) return control && shift;
    // A plain C toggles only while nothing is being written, so that the letter can still be
    // typed.
    if (key.code == 'C') return !control && !shift && !_stage.isWriting();
    return key.code == KeyCode::BACKQUOTE;
}

void DeveloperConsole::onKeyDown(KeyEvent& key) {
    if (isToggleKey(key)) {
        key.preventDefault();
        // Holding the key down would otherwise open and close the console over and over.
        if (!key.isRepeat) toggle();
        return;
    }
    if (!_isOpen) return;
    switch (key.code) {
        case keys::ENTER:
            return enter();
        case keys::UP:
        case keys::DOWN:
            key.preventDefault();
            // Positions count from the end, so going up, to an older entry, is +1.
            return browse(key.code == keys::UP ? 1 : -1);
        case keys::PAGE_UP:
            return _log->scrollBy(-ROWS_OF_A_PAGE);
        case keys::PAGE_DOWN:
            return _log->scrollBy(ROWS_OF_A_PAGE);
        case keys::HOME:
            return _log->scrollToBeginning();
        case keys::END:
            return _log->scrollToEnd();
        case KeyCode::F7:
            // Only the wanted height changes here; onFrame() lets the log grow or shrink towards
            // it. The suggestions are closed because their box changes sides.
            consoleHeight = isFullScreen() ? USUAL_HEIGHT : toInt32(_stage.height());
            return suggest("");
        default:
            return;
    }
}

void DeveloperConsole::enter() {
    const std::string line = _line->text();
    if (line.empty()) return;
    // Echoed before it is evaluated, so that the output comes after it in the log, where answer()
    // looks for it.
    echo(line, ENTERED_COLOUR);
    // A line equal to the newest entry is not stored twice.
    if (_history.empty() || _history.back() != line) {
        _history.push_back(line);
        _position = -1;
    }
    write("");
    suggest("");
    eval(line);
}

void DeveloperConsole::browse(int step) {
    // While suggestions are shown the keys go through them, otherwise through the history.
    const bool isHistory = _suggestions.empty();
    const int count = static_cast<int>(isHistory ? _history.size() : _suggestions.size());
    if (const int next = _position + step; next >= 0 && next < count) {
        _position = next;
        // In a history of 3, the first step up leads from -1 to 0, which is place 2, the newest.
        // With 5 suggestions the position starts at 5, so the first step down leads to 4, which is
        // place 0, the top of the list.
        const auto place = static_cast<std::size_t>(count - 1 - next);
        write(isHistory ? _history[place] : _suggestions[place].complete(_line->text()));
    } else if (step < 0 && isHistory) {
        _position = -1;
        write("");
    }
}

void DeveloperConsole::write(const std::string& line) {
    _line->setText(line);
    // An empty selection at the end puts the caret behind the text.
    _line->select(line.size(), line.size());
}

void DeveloperConsole::onLineChanged() {
    // Where the key that opens the console is a dead one, its sign arrives with the next letter.
    if (_line->text().starts_with('`')) write(_line->text().substr(1));
    // The text is read again, since the line above may have changed it.
    suggest(_line->text());
}

void DeveloperConsole::suggest(std::string_view line) {
    // The position belonged to the old suggestions. Without any it belongs to the history and is
    // kept.
    if (!_suggestions.empty()) _position = -1;
    _suggestions = ConsoleSuggestion::allFor(line, *_language, showTypes);
    const bool isCut = std::cmp_greater(_suggestions.size(), maxSuggestions);
    // One row is left for the dots: of 20 matches with a maximum of 14, 13 stay. The lower limit
    // of 1 keeps the size from going below zero when the maximum is 0 or negative.
    if (isCut) _suggestions.resize(static_cast<std::size_t>(std::max(maxSuggestions, 1) - 1));
    _box->setVisible(!_suggestions.empty());
    if (_suggestions.empty()) return;

    std::string markUp;
    for (const auto& suggestion : _suggestions) markUp += (markUp.empty() ? "" : "<br>") + suggestion.shown;
    _box->setHtmlText(markUp + (isCut ? "<br>..." : ""));
    // Measured after the new text is set, as the size depends on it.
    _box->setWidth(std::max(_box->textWidth() + 2 * TextField::MARGIN, LEAST_SUGGESTION_WIDTH));
    _box->setHeight(_box->textHeight() + 2 * TextField::MARGIN);
    // One past the top suggestion, so nothing is picked yet and the first step down takes the top
    // one.
    _position = static_cast<int>(_suggestions.size());
}

}  // namespace brinvale
