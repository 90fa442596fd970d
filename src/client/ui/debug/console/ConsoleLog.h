#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/display/TextField.h"

namespace brinvale {

/// The console's lines. It keeps them all, but lays out only the rows that are in sight, so a long session costs no
/// time.
class ConsoleLog : public TextField {
public:
    struct Line {
        std::string text, colour;
    };

    void init() override;

    const std::vector<Line>& lines() const { return _lines; }
    /// Scrolls to the end, as the next one does.
    void add(Line line);
    void resize(double width, double height);
    void clear();

    /// Downwards, as far as there are rows.
    void scrollBy(int rows);
    void scrollToBeginning() { scrollBy(-rowCount()); }
    void scrollToEnd() { scrollBy(rowCount()); }

    /// Shows what has changed since the last time.
    void refresh();

    /// White letters of one width on a ground that lets the game shine through.
    static void dress(TextField& field, int background, double opacity);

private:
    int rowCount() const { return static_cast<int>(_rows.size()); }
    int rowsInSight() const;
    void wrap(const Line& line);

    std::vector<Line> _lines, _rows;
    Point _letter;  // its size
    std::size_t _columns = 80;
    int _firstRow = 0;
    bool _isStale = false;
};

}  // namespace brinvale
