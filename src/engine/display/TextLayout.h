#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "engine/display/FormattedText.h"

typedef struct _PangoLayout PangoLayout;

namespace brinvale {

class Raster;

/// Where every letter of a text stands. Points are units from the text's top left corner, places are bytes of the text.
class TextLayout {
public:
    struct Options {
        std::optional<double> wrapWidth = std::nullopt;
        bool isPassword = false;
    };
    TextLayout(const FormattedText& content, const TextFormat& defaults, const Options& options);

    double width() const { return _width; }
    double height() const { return _height; }
    TextAlign align() const { return _align; }

    int lineCount() const;
    double lineTop(int line) const;
    int lineAt(double y) const;
    int lineOf(std::size_t place) const;
    /// The first and the last place where the caret stands in a line.
    std::pair<std::size_t, std::size_t> lineEnds(int line) const;

    Rect caretArea(std::size_t place) const;
    std::size_t placeAt(const Point& point) const;
    /// The place of the letter under the point; none beside the text.
    std::optional<std::size_t> letterAt(const Point& point) const;
    std::vector<Rect> areasOf(std::size_t begin, std::size_t end) const;

    /// One letter, or one word, further on (1) or back (-1).
    std::size_t step(std::size_t place, int direction, bool word) const;

    /// Writes the text with its corner at a point of the raster, in pixels.
    void draw(Raster& raster, const Point& corner, double scale) const;

private:
    // What is laid out differs from the text when dots stand for its letters.
    int toShown(std::size_t place) const;
    std::size_t fromShown(int place) const;

    std::string _text;
    std::shared_ptr<PangoLayout> _pango;
    double _width = 0, _height = 0;
    TextAlign _align;
    bool _isPassword;
};

}  // namespace brinvale
