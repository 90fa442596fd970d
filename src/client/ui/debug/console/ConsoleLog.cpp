/*
 * Keeps the console's messages and shows a scrolled window of them. Each message is stored whole
 * and also cut into rows of at most _columns characters, so a change of width can cut all of them
 * again. Adding, resizing, clearing and scrolling only move _firstRow and mark the view stale;
 * refresh() then builds the text once, however many changes came before it.
 */
#include "client/ui/debug/console/ConsoleLog.h"

#include "base/Numbers.h"
#include "base/Text.h"
#include "client/game/utils/Texts.h"
#include "client/ui/debug/console/ConsoleSuggestions.h"

namespace brinvale {

void ConsoleLog::dress(TextField& field, int background, double opacity) {
    field.setDefaultFormat({.font = "Courier New,monospace", .size = 14, .color = 0xFFFFFF});
    field.setBackground(background);
    field.setAlpha(opacity);
}

void ConsoleLog::init() {
    dress(*this, 0x000000, 0.85);
    setMultiline(true);
    setText("0123456789");
    // Ten digits are measured and divided by ten. The lower limit of 1 keeps the later divisions
    // by the letter's size from dividing by zero.
    _letter = {std::max(textWidth() / 10, 1.0), std::max(textHeight(), 1.0)};
    setText("");
    onWheel().add(on(this, "wheel", [this](const MouseInput& input) { scrollBy(-input.wheel); }));
}

void ConsoleLog::add(Line line) {
    wrap(_lines.emplace_back(std::move(line)));
    scrollToEnd();
}

void ConsoleLog::wrap(const Line& line) {
    // With 80 columns, a piece of 200 characters gives rows of 80, 80 and 40. The test comes last
    // so that an empty piece still gives one blank row.
    for (std::string_view rest : split(line.text, '\n')) do {
            const std::string_view row = firstCharacters(rest, _columns);
            _rows.push_back({std::string(row), line.colour});
            rest.remove_prefix(row.size());
        } while (!rest.empty());
}

void ConsoleLog::resize(double newWidth, double newHeight) {
    if (newWidth == width() && newHeight == height()) return;
    if (newWidth != width()) {
        // At least one column, as wrap() must take something off the rest in each round to come to
        // an end.
        _columns = toUint32(std::max((newWidth - 2 * MARGIN) / _letter.x, 1.0));
        _rows.clear();
        for (const Line& line : _lines) wrap(line);
    }
    setWidth(newWidth);
    setHeight(newHeight);
    scrollToEnd();
}

void ConsoleLog::clear() {
    _lines.clear();
    _rows.clear();
    scrollToEnd();
}

int ConsoleLog::rowsInSight() const { return std::max(toInt32((height() - 2 * MARGIN) / _letter.y), 1); }

void ConsoleLog::scrollBy(int rows) {
    // With 30 rows and 8 in sight, _firstRow stays within 0 and 22. scrollToBeginning() and
    // scrollToEnd() overshoot on purpose and rely on this limit.
    _firstRow = std::clamp(_firstRow + rows, 0, std::max(rowCount() - rowsInSight(), 0));
    _isStale = true;
}

void ConsoleLog::refresh() {
    if (!std::exchange(_isStale, false)) return;
    std::string markUp;
    for (int i = _firstRow; i < std::min(_firstRow + rowsInSight(), rowCount()); ++i)
        markUp += (markUp.empty() ? "" : "<br>") + colouredMarkUp(_rows[i].text, _rows[i].colour);
    setHtmlText(markUp);
}

}  // namespace brinvale
