/*
 * Turns UTF-8 text into placed glyphs. nextLine() decides where one line ends, arrange() calls it
 * until the text is used up and then aligns the lines, and layout() keeps the result until the
 * room or a setting changes. Drawing, measuring and proof() read such kept layouts, while the
 * caret walks through nextLine() afresh to find the same breaks.
 */
#include "engine/TextRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/Batcher.h"
#include "engine/Texture.h"

namespace brinvale {

namespace {

constexpr double TOLERANCE = 0.001;  // of sums that come out a hair too large

/// Letters, not bytes. Broken UTF-8 reads as replacement characters.
std::u32string decoded(std::string_view text) {
    std::u32string letters;
    for (std::size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i++]);
        // Counts the bytes that follow the first. 0xF8 and above come out as 2 here, but isWhole
        // below turns them down.
        const int more = first < 0x80                    ? 0
                         : first >= 0xF0 && first < 0xF8 ? 3
                         : first >= 0xE0                 ? 2
                         : first >= 0xC0                 ? 1
                                                         : -1;
        // The mask leaves the first byte's payload: 0x1F, 0x0F or 0x07 for one, two or three more
        // bytes. The bytes C3 A9 give 3, then 3 << 6 | 0x29, which is U+00E9.
        char32_t letter = more == 0 ? first : first & (0x3F >> std::max(more, 0));
        bool isWhole = more >= 0 && first < 0xF8;
        for (int k = 0; isWhole && k < more; ++k) {
            // A byte that doesn't continue the letter isn't used up, so it is read as the start of
            // the next one: C3 41 gives a replacement character and an A.
            isWhole = i < text.size() && (text[i] & 0xC0) == 0x80;
            if (isWhole) letter = letter << 6 | (text[i++] & 0x3F);
        }
        letters += isWhole ? letter : U'\uFFFD';
    }
    return letters;
}

constexpr char32_t NO_BREAK_SPACE = U'\u00A0';

bool isSpace(char32_t letter) { return letter == U' ' || letter == U'\t' || letter == NO_BREAK_SPACE; }
bool mayEndLine(char32_t letter) { return letter == U'.' || (isSpace(letter) && letter != NO_BREAK_SPACE); }

}  // namespace

/// The letters from start to end, as far as they fit.
struct TextRenderer::Line {
    std::vector<Letter> letters;
    double width = 0;
    std::size_t next = 0;  // where the next line starts
    // Also set where a line that doesn't wrap is cut, which stops arrange() although text is left.
    bool isLast = false;
    bool endsInWord = false;
};

const BitmapFont::Glyph* TextRenderer::glyph(char32_t character) const {
    const auto* glyph = _font->glyph(character);
    // Tabs and no-break spaces borrow the plain space's glyph if the font has none for them. Other
    // missing letters give null, and take no room in a line.
    return glyph || !isSpace(character) ? glyph : _font->glyph(U' ');
}

// Walks a pen along the letters and remembers the last place to break, to which it returns once a
// letter ends beyond the room. A room of 0 sets no limit; a newline ends the line either way.
TextRenderer::Line TextRenderer::nextLine(const std::u32string& text, std::size_t start, double room) const {
    Line line;
    // The last place to break: how many letters stay, how wide they are, and where the next line starts.
    struct {
        std::size_t letters = 0, next = 0;
        double width = 0;
    } last;
    double pen = 0;
    for (std::size_t i = start; i < text.size(); ++i) {
        line.next = i + 1;
        if (text[i] == U'\n') return line;
        const auto* glyph = this->glyph(text[i]);
        if (!glyph) continue;
        if (i > start) pen += _font->kerning(text[i - 1], text[i]) * _fontScale;

        // The wider of advance and ink counts, so a letter that reaches past its advance isn't
        // cut. Tracking after the last letter stays out of the width.
        const double end = pen + std::max(glyph->advance, glyph->offsetX + glyph->area.width) * _fontScale;
        // Spaces at the end of a wrapped line may stick out, and don't count in its width, so
        // centred and right-aligned lines ignore them.
        const bool hangs = _wraps && isSpace(text[i]);
        if (room > 0 && end > room + TOLERANCE && !hangs) {
            line.isLast = !_wraps;
            // A break's next is at least 1, so 0 means that none was found. With letters 10 wide
            // and a room of 35, "ab cd" overflows at the c and goes back to three letters, a width
            // of 20 and a next line from index 3.
            if (_wraps && _breaksAtWhitespace && last.next) {
                line.letters.resize(last.letters);
                line.width = last.width;
                line.next = last.next;
            } else {
                // A letter too wide for an empty line is skipped; starting the next line with it
                // again would never end.
                line.next = line.letters.empty() ? i + 1 : i;
                line.endsInWord = true;
            }
            return line;
        }
        line.letters.push_back({glyph, pen + glyph->offsetX * _fontScale, glyph->offsetY * _fontScale});
        if (!hangs) line.width = end;
        if (mayEndLine(text[i])) last = {line.letters.size(), i + 1, line.width};
        pen += (glyph->advance + _tracking) * _fontScale;
    }
    line.isLast = true;
    return line;
}

TextRenderer::Layout TextRenderer::arrange(double room) const {
    Layout layout{.room = room};
    std::string plain = _text;
    // Makes a Windows line end count as one break.
    std::erase(plain, '\r');
    const std::u32string text = decoded(plain);
    std::vector<Line> lines;
    for (std::size_t start = 0; start < text.size() && (lines.empty() || !lines.back().isLast);
         start = lines.back().next) {
        lines.push_back(nextLine(text, start, room));
        layout.width = std::max(layout.width, lines.back().width);
        layout.isTooNarrow |= lines.back().endsInWord;
    }
    const double share = _align == TextAlign::LEFT ? 0 : _align == TextAlign::CENTER ? 0.5 : 1;
    // The tolerance keeps sums a hair too large from moving a whole unit: 3.0005 stays at 3, while
    // 3.2 goes to 4.
    const auto settled = [&](double value) { return _wholePositions ? std::ceil(value - TOLERANCE) : value; };
    for (const Line& line : lines) {
        // Without a limit, lines are aligned within the widest one, which is known only after the
        // loop above. A line of 60 centred in a room of 100 starts at 20.
        const double left = ((room > 0 ? room : layout.width) - line.width) * share;
        for (const Letter& letter : line.letters)
            if (!letter.glyph->area.isEmpty())
                layout.letters.push_back({letter.glyph, settled(letter.x + left), settled(letter.y + layout.height)});
        layout.height += _font->lineHeight() * _fontScale;
    }
    return layout;
}

const TextRenderer::Layout& TextRenderer::layout(Layout& known, double room) const {
    // An empty room equals no number, so change() forces a new layout by resetting it. Measuring
    // and drawing have a layout each, and don't push each other out when their widths differ.
    if (known.room != room) known = arrange(room);
    return known;
}

TextRenderer::Proof TextRenderer::proof(double width) const {
    const Layout& drawn = layout(_drawn, width);
    Point from{INFINITY, INFINITY}, to{-INFINITY, -INFINITY};
    for (const Letter& letter : drawn.letters) {
        from = {std::min(from.x, letter.x), std::min(from.y, letter.y)};
        to = {std::max(to.x, letter.x + letter.glyph->area.width * _fontScale),
              std::max(to.y, letter.y + letter.glyph->area.height * _fontScale)};
    }
    const auto isLacking = [this](char32_t letter) { return letter > U' ' && !glyph(letter); };
    // Without letters the corners are still infinite, hence the empty rectangle.
    return {.ink = drawn.letters.empty() ? Rect{} : Rect{from.x, from.y, to.x - from.x, to.y - from.y},
            .isCut = drawn.isTooNarrow && !_wraps,
            .breaksWord = drawn.isTooNarrow && _wraps,
            .lacksLetter = std::ranges::any_of(decoded(_text), isLacking)};
}

void TextRenderer::draw(Batcher& batcher, double width, const Transform& place, const Tint& tint) const {
    for (const Letter& letter : layout(_drawn, width).letters) drawGlyph(batcher, letter, place, tint);
}

void TextRenderer::drawGlyph(Batcher& batcher, const Letter& letter, const Transform& place, const Tint& tint) const {
    const Texture& texture = *_font->texture();
    const double scale = texture.scaleFactor();
    const Rect& area = letter.glyph->area;
    // The source is in the texture's units, so the glyph's pixels take its scale factor; the
    // target takes the font scale instead.
    batcher.drawPart(texture, {area.x * scale, area.y * scale, area.width * scale, area.height * scale},
                     {letter.x, letter.y, area.width * _fontScale, area.height * _fontScale}, place, tint);
}

Point TextRenderer::caretAt(std::size_t caret, double room) const {
    const std::u32string text = decoded(_text);
    // Turns the byte position into a number of letters. A caret inside a letter's bytes counts
    // that letter as passed, because its broken start decodes to one replacement character.
    const std::size_t end = decoded(std::string_view(_text).substr(0, caret)).size();
    std::size_t start = 0;
    double top = 0, width = 0;
    while (start < text.size()) {
        const Line line = nextLine(text, start, room);
        width = line.width;
        // A caret right at the break belongs to the next line: in "ab\\ncd", position 3 equals the
        // first line's next, and so stands before the c.
        if (line.isLast || end < line.next) break;
        start = line.next;
        // After a final newline the loop ends here, and the caret stands on an empty line of no
        // width.
        width = 0;
        top += _font->lineHeight() * _fontScale;
    }
    const double share = _align == TextAlign::LEFT ? 0 : _align == TextAlign::CENTER ? 0.5 : 1;
    double x = room > 0 ? (room - width) * share : 0;
    // Has to advance as the pen in nextLine() does, or the caret drifts away from the letters.
    for (std::size_t i = start; i < end; ++i)
        if (const auto* glyph = this->glyph(text[i])) {
            if (i > start) x += _font->kerning(text[i - 1], text[i]) * _fontScale;
            x += (glyph->advance + _tracking) * _fontScale;
        }
    return {x, top};
}

void TextRenderer::drawCaret(Batcher& batcher, std::size_t caret, double width, const Transform& place,
                             const Tint& tint) const {
    const auto* stroke = _font->glyph(U'|');
    if (!stroke) return;
    const Point at = caretAt(caret, width);
    // The stroke's own sideways offset is left out, so its ink starts right at the caret.
    drawGlyph(batcher, {stroke, at.x, at.y + stroke->offsetY * _fontScale}, place, tint);
}

}  // namespace brinvale
