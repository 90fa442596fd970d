#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/BitmapFont.h"

namespace brinvale {

class Batcher;

enum class TextAlign { LEFT, CENTER, RIGHT };

/// Lays out a text in a bitmap font and draws it. The layout is made when somebody asks for it after a change.
class TextRenderer {
public:
    explicit TextRenderer(Ref<BitmapFont> font) : _font(std::move(font)) {}

    const Ref<BitmapFont>& font() const { return _font; }
    const std::string& text() const { return _text; }
    void setText(const std::string& text) { change(_text, text); }

    double fontScale() const { return _fontScale; }
    void setFontScale(double scale) { change(_fontScale, scale); }
    /// More or less room after every letter, in the font's pixels.
    double tracking() const { return _tracking; }
    void setTracking(double tracking) { change(_tracking, tracking); }
    TextAlign align() const { return _align; }
    void setAlign(TextAlign align) { change(_align, align); }

    /// Without wrapping, a line ends before the first letter that doesn't fit.
    bool wraps() const { return _wraps; }
    void setWraps(bool wraps) { change(_wraps, wraps); }
    /// Lines break after a space or a full stop; otherwise between any two letters.
    void setBreaksAtWhitespace(bool breaks) { change(_breaksAtWhitespace, breaks); }

    /// The room for a line when the text is measured; 0 for no limit.
    double layoutWidth() const { return _layoutWidth; }
    void setLayoutWidth(double width) { _layoutWidth = width; }

    /// Letters stand on whole units, moved up to the next one.
    void setWholePositions(bool whole) { change(_wholePositions, whole); }

    double textWidth() const { return layout(_measured, _layoutWidth).width; }
    double textHeight() const { return layout(_measured, _layoutWidth).height; }
    /// Whether the layout width cuts no line and breaks no word.
    bool fits() const { return !layout(_measured, _layoutWidth).isTooNarrow; }

    /// What comes of drawing the text into lines of some width.
    struct Proof {
        Rect ink;                  ///< around the letters
        bool isCut = false;        ///< a line ends before its text does
        bool breaksWord = false;   ///< a word is wider than a line
        bool lacksLetter = false;  ///< that the font doesn't have
    };
    Proof proof(double width) const;

    /// Draws the text into lines of this width; 0 for no limit.
    void draw(Batcher& batcher, double width, const Transform& place, const Tint& tint) const;
    /// An upright stroke where the next letter would stand. Its place is a byte of the text.
    void drawCaret(Batcher& batcher, std::size_t caret, double width, const Transform& place, const Tint& tint) const;

private:
    struct Letter {
        const BitmapFont::Glyph* glyph;
        double x, y;
    };
    struct Layout {
        std::vector<Letter> letters;
        double width = 0, height = 0;
        bool isTooNarrow = false;                   // for a line, or, where lines wrap, for a word
        std::optional<double> room = std::nullopt;  // that it was made for; none once something has changed
    };
    struct Line;

    template <class T>
    void change(T& field, const T& value) {
        if (field == value) return;
        field = value;
        _measured.room = _drawn.room = std::nullopt;
    }
    const Layout& layout(Layout& known, double room) const;
    Layout arrange(double room) const;
    Line nextLine(const std::u32string& text, std::size_t start, double room) const;
    Point caretAt(std::size_t caret, double room) const;
    void drawGlyph(Batcher& batcher, const Letter& letter, const Transform& place, const Tint& tint) const;
    const BitmapFont::Glyph* glyph(char32_t character) const;

    Ref<BitmapFont> _font;
    std::string _text;
    double _fontScale = 1, _tracking = 0, _layoutWidth = 0;
    TextAlign _align = TextAlign::LEFT;
    bool _wraps = false, _breaksAtWhitespace = true, _wholePositions = false;
    mutable Layout _measured, _drawn;
};

}  // namespace brinvale
