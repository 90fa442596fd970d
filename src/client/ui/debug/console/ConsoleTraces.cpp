/*
 * Shows chosen paths and their current values in two text boxes side by side. Names are kept in
 * the order they were added, and update() looks each one up anew in every frame, building a list
 * of values that matches _traced index by index. The name "fps" is not looked up but answered by a
 * frame counter. The same values can also be printed to the standard error output, even while the
 * boxes are hidden.
 */
#include "client/ui/debug/console/ConsoleTraces.h"

#include <cstdio>

#include "base/Numbers.h"
#include "base/Text.h"
#include "client/game/protocol/Secrets.h"
#include "client/game/utils/Texts.h"
#include "client/ui/debug/console/ConsoleLanguage.h"
#include "client/ui/debug/console/ConsoleLog.h"
#include "client/ui/debug/console/DeveloperConsole.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr std::string_view FRAME_RATE = "fps";
constexpr double GAP_BETWEEN_TRACE_BOXES = 10;
constexpr std::size_t LONGEST_TRACED_TEXT = 80;

/// One line each, so that names and values stay side by side.
void showTraced(TextField& box, const std::vector<std::string>& texts) {
    std::string lines;
    for (const std::string& text : texts) {
        // Long values are cut and their line breaks become spaces, since one extra line would
        // shift all the values below it away from their names.
        std::string line(firstCharacters(text, LONGEST_TRACED_TEXT));
        std::ranges::replace(line, '\n', ' ');
        lines += "\n" + line;
    }
    // The first line break is dropped. The text is set only when it differs, which spares a new
    // layout in frames without a change.
    if (lines.erase(0, 1) != box.text()) box.setText(lines);
}

}  // namespace

void ConsoleTraces::init() {
    for (const auto& box : {_names = make<TextField>(), _values = make<TextField>()}) {
        ConsoleLog::dress(*box, 0x666666, 0.75);
        box->setDefaultFormat({.bold = true, .align = box == _names ? TextAlign::LEFT : TextAlign::RIGHT});
        box->setAutoSize(TextAlign::LEFT);
        addChild(box);
    }
    setVisible(false);
}

void ConsoleTraces::add(std::string_view names) {
    for (const std::string_view name : split(names, ','))
        if (!name.empty() && std::ranges::find(_traced, name) == _traced.end()) _traced.emplace_back(name);
    // A count that is already running is left alone, so adding another name does not restart its
    // second.
    if (std::ranges::find(_traced, FRAME_RATE) == _traced.end() || _countsFrames) return;
    _countsFrames = true;
    _frames = 0;
    _countedSince = platform().clock().millis();
}

void ConsoleTraces::remove(std::string_view names) {
    _countsFrames = false;
    if (names == "all") _traced.clear();
    for (const std::string_view name : split(names, ',')) std::erase(_traced, name);
}

void ConsoleTraces::countFrame() {
    ++_frames;
    const std::int64_t elapsed = platform().clock().millis() - _countedSince;
    if (elapsed < 1000) return;
    // The rate is counted in tenths: 45 frames in 1010 ms give 445.5, rounded to 446 and shown as
    // "44.6".
    const int tenths = toInt32(roundHalfUp(std::exchange(_frames, 0) * 10'000.0 / static_cast<double>(elapsed)));
    _rate = toText(tenths / 10) + "." + toText(tenths % 10);
    // The next period starts at the moment just read, so no time is lost between two periods.
    _countedSince += elapsed;
}

void ConsoleTraces::update(const DeveloperConsole& settings, ConsoleLanguage& language) {
    setVisible(settings.tracerView && !_traced.empty());
    if (_traced.empty()) return;
    if (_countsFrames) countFrame();

    std::vector<std::string> values;
    for (const std::string& name : _traced)
        values.push_back(name == FRAME_RATE ? _rate : Secrets::mask(ConsoleLanguage::describe(language.look(name))));
    if (settings.tracerActualTrace) print(settings, values);
    if (!isVisible()) return;
    showTraced(*_names, _traced);
    showTraced(*_values, values);
    // The origin is the right edge, so places are negative and need the widths of the new texts.
    // With names 60 wide and values 40, the boxes start at -60 and -110.
    _names->setX(-_names->width());
    _values->setX(_names->x() - GAP_BETWEEN_TRACE_BOXES - _values->width());
}

void ConsoleTraces::print(const DeveloperConsole& settings, const std::vector<std::string>& values) const {
    const std::string& layout = settings.tracerActualTraceLayout;
    const std::size_t nameAt = layout.find("name"), valueAt = layout.find("value");
    std::string text;
    for (std::size_t i = 0; i < _traced.size(); ++i) {
        if (_traced[i] == FRAME_RATE && !settings.tracerActualTraceFPS) continue;
        // The separator depends on the text so far rather than on the index, so a skipped frame
        // rate leaves none at the front.
        if (!text.empty()) text += settings.tracerOneCiclePerLine ? settings.tracerOneCiclePerLine_seperator : "\n";
        // The layout is copied letter by letter, with the first "name" and the first "value"
        // replaced. In "name : value" they stand at 0 and 7. A word that is absent has npos as its
        // place, which is never reached.
        for (std::size_t at = 0; at < layout.size();) {
            text += at == nameAt ? _traced[i] : at == valueAt ? values[i] : layout.substr(at, 1);
            at += at == nameAt ? 4 : at == valueAt ? 5 : 1;
        }
    }
    if (!text.empty()) std::fputs((text + "\n").c_str(), stderr);
}

}  // namespace brinvale
