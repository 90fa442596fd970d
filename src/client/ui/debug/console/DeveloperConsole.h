#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Log.h"
#include "client/ui/debug/console/ConsoleSuggestions.h"
#include "engine/display/Sprite.h"

namespace brinvale {

class ConsoleLanguage;
class ConsoleLog;
class ConsoleTraces;
class TextField;

/// The testers' console, which slides in from the top of the stage: it shows the whole log, and runs the lines that are
/// typed into it.
class DeveloperConsole : public Sprite, public LogTarget {
public:
    static constexpr int USUAL_HEIGHT = 145;

    /// Paths begin at the root.
    DeveloperConsole(const Ref<Object>& root, Stage& stage);
    ~DeveloperConsole() override;
    void init() override;

    void open();
    void close();
    void toggle() { _isOpen ? close() : open(); }
    bool isOpen() const { return _isOpen; }

    void eval(std::string_view line);
    void echo(const std::string& text, std::string_view colour = "#FFFFFF");
    void error(const std::string& text) { echo(text, "#FF0000"); }
    void warn(const std::string& text) { echo(text, "#00CCFF"); }
    void log(const LogEntry& entry) override;
    void clear();
    void help();
    // Each takes the whole command, "trace:fps".
    void setTrace(std::string_view command);
    void stopTrace(std::string_view command);

    /// The lines that have come since the last one was entered.
    std::string answer() const;
    const ConsoleLog& logView() const { return *_log; }
    const TextField& commandLine() const { return *_line; }
    const TextField& suggestionBox() const { return *_box; }
    const ConsoleTraces& traces() const { return *_traces; }

    // A tester may change these at any time.
    int consoleHeight = USUAL_HEIGHT;
    int maxSuggestions = 14;
    bool showTypes = true;
    bool createVarsThatDontExist = true;
    bool slideAnimation = true;
    int slideAnimation_speed = 30;  ///< pixels a frame
    bool tracerView = true;
    bool tracerActualTrace = false;  ///< traced values go to the standard error output, too
    bool tracerActualTraceFPS = false;
    std::string tracerActualTraceLayout = "name : value";
    bool tracerOneCiclePerLine = true;
    std::string tracerOneCiclePerLine_seperator = "   ";

protected:
    void onDispose() override;

private:
    void onFrame();
    double stepTowards(double from, double to) const;
    bool isFullScreen() const;

    void onKeyDown(KeyEvent& key);
    bool isToggleKey(const KeyEvent& key) const;
    void enter();
    void browse(int step);
    void write(const std::string& line);
    void onLineChanged();
    void suggest(std::string_view line);

    Stage& _stage;  // lives as long as the process
    std::unique_ptr<ConsoleLanguage> _language;
    Ref<Sprite> _sliding = make<Sprite>();
    Ref<ConsoleLog> _log;
    Ref<TextField> _line, _box;
    Ref<ConsoleTraces> _traces;

    std::vector<std::string> _history;
    std::vector<ConsoleSuggestion> _suggestions;
    int _position = -1;  // in the suggestions while there are any, else in the history; counted from the end
    bool _isOpen = false;
};

}  // namespace brinvale
