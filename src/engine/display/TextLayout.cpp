/*
 * Lays a formatted text out with Pango and tells where its letters, lines and caret stand. The
 * constructor builds and measures the layout once; the other methods read it. Callers give and get
 * bytes of the original text while Pango counts bytes of what it shows, so places pass through
 * toShown() on the way in and fromShown() on the way out. The two differ for a password.
 */
#include "engine/display/TextLayout.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>

#include "engine/display/Fonts.h"
#include "engine/display/Raster.h"

namespace brinvale {

namespace {

constexpr std::string_view DOT = "\u2022";

/// The formats of a text as Pango attributes.
class Attributes {
public:
    Attributes() : _list(pango_attr_list_new()) {}
    ~Attributes() { pango_attr_list_unref(_list); }
    PangoAttrList* list() const { return _list; }

    void add(const TextFormat& format, int begin, int end) {
        _begin = begin;
        _end = end;
        std::string name = format.font.value_or("Sans");
        // A name's last words may tell a style, unless a comma follows them.
        if (Fonts::instance().isFontEmbedded(name)) name += ',';
        PangoFontDescription* font = pango_font_description_from_string(name.c_str());
        // An absolute size is in units rather than points, so no screen resolution changes it. A
        // size below 1 is raised to 1.
        pango_font_description_set_absolute_size(font, std::max(format.size.value_or(12), 1.0) * PANGO_SCALE);
        if (format.bold.value_or(false)) pango_font_description_set_weight(font, PANGO_WEIGHT_BOLD);
        if (format.italic.value_or(false)) pango_font_description_set_style(font, PANGO_STYLE_ITALIC);
        insert(pango_attr_font_desc_new(font));
        pango_font_description_free(font);
        if (format.underline.value_or(false)) insert(pango_attr_underline_new(PANGO_UNDERLINE_SINGLE));
        const int color = format.color.value_or(0);
        // Pango's channels have 16 bits: times 257 takes 255 to 65535 exactly, and 128 to 32896.
        const auto channel = [&](int shift) { return static_cast<guint16>(((color >> shift) & 255) * 257); };
        insert(pango_attr_foreground_new(channel(16), channel(8), channel(0)));
    }

private:
    // Ranges are bytes of the shown text, with the end left out. The list owns the attribute from
    // here on, so it isn't freed by hand.
    void insert(PangoAttribute* attribute) {
        attribute->start_index = static_cast<guint>(_begin);
        attribute->end_index = static_cast<guint>(_end);
        pango_attr_list_insert(_list, attribute);
    }

    PangoAttrList* _list;
    int _begin = 0, _end = 0;
};

Rect toUnits(const PangoRectangle& area) {
    const double scale = PANGO_SCALE;
    return {area.x / scale, area.y / scale, area.width / scale, area.height / scale};
}

int toPango(double units) { return static_cast<int>(std::clamp(units, -1e5, 1e5) * PANGO_SCALE); }

}  // namespace

TextLayout::TextLayout(const FormattedText& content, const TextFormat& defaults, const Options& options)
    : _text(content.text()),
      _pango(pango_layout_new(Fonts::instance().context()), g_object_unref),
      _isPassword(options.isPassword) {
    std::string shown = _text;
    if (_isPassword) {
        shown.clear();
        for (glong i = g_utf8_strlen(_text.c_str(), -1); i > 0; --i) shown += DOT;
    }
    pango_layout_set_text(_pango.get(), shown.c_str(), static_cast<int>(shown.size()));

    // An empty text has the height of a line, for the caret; so has the end of the text.
    Attributes attributes;
    // The defaults go in first, over everything, so that a run which also starts at 0 lies above
    // them.
    attributes.add(defaults, 0, G_MAXINT);
    for (const auto& run : content.runs())
        attributes.add(defaults.with(run.format), toShown(run.begin),
                       run.end == _text.size() ? G_MAXINT : toShown(run.end));
    pango_layout_set_attributes(_pango.get(), attributes.list());

    const auto& first = content.runs().empty() ? defaults : content.runs().front().format;
    _align = first.align.value_or(defaults.align.value_or(TextAlign::LEFT));
    pango_layout_set_alignment(_pango.get(), _align == TextAlign::LEFT     ? PANGO_ALIGN_LEFT
                                             : _align == TextAlign::CENTER ? PANGO_ALIGN_CENTER
                                                                           : PANGO_ALIGN_RIGHT);
    if (options.wrapWidth) {
        pango_layout_set_width(_pango.get(), toPango(std::max(*options.wrapWidth, 1.0)));
        pango_layout_set_wrap(_pango.get(), PANGO_WRAP_WORD_CHAR);
    }

    PangoRectangle logical;
    pango_layout_get_extents(_pango.get(), nullptr, &logical);
    _width = toUnits(logical).width;
    _height = toUnits(logical).height;
}

// Each letter before the place counts as one dot of 3 bytes. In "né" place 3, the end, is 2
// letters on and becomes 6.
int TextLayout::toShown(std::size_t place) const {
    if (!_isPassword) return static_cast<int>(place);
    return static_cast<int>(g_utf8_pointer_to_offset(_text.c_str(), _text.c_str() + place) * DOT.size());
}

std::size_t TextLayout::fromShown(int place) const {
    if (!_isPassword) return static_cast<std::size_t>(place);
    // The division drops a remainder, so an index inside a dot gives the start of its letter: 7 /
    // 3 is letter 2.
    const auto letters = place / static_cast<glong>(DOT.size());
    return static_cast<std::size_t>(g_utf8_offset_to_pointer(_text.c_str(), letters) - _text.c_str());
}

int TextLayout::lineCount() const { return pango_layout_get_line_count(_pango.get()); }

double TextLayout::lineTop(int line) const {
    const auto ends = lineEnds(std::clamp(line, 0, lineCount() - 1));
    return caretArea(ends.first).y;
}

int TextLayout::lineAt(double y) const { return lineOf(placeAt({0, y})); }

int TextLayout::lineOf(std::size_t place) const {
    int line = 0, x = 0;
    pango_layout_index_to_line_x(_pango.get(), toShown(place), FALSE, &line, &x);
    return line;
}

// A line that doesn't exist gives zeros. "hello world" wrapped after the space has a first line
// from 0 to 6, but the caret at 6 stands in the next line, so the end steps back to 5.
std::pair<std::size_t, std::size_t> TextLayout::lineEnds(int line) const {
    const PangoLayoutLine* found = pango_layout_get_line_readonly(_pango.get(), line);
    if (!found) return {0, 0};
    const std::size_t begin = fromShown(found->start_index), end = fromShown(found->start_index + found->length);
    // Where a line is wrapped, its end is a place of the next one.
    return {begin, end > begin && lineOf(end) != line ? step(end, -1, false) : end};
}

Rect TextLayout::caretArea(std::size_t place) const {
    PangoRectangle strong;
    pango_layout_get_cursor_pos(_pango.get(), toShown(place), &strong, nullptr);
    return toUnits(strong);
}

// On the back half of a letter, trailing is the number of characters to go on, so the nearer side
// wins. A point outside the text gives the nearest place, as the result of the call isn't asked.
std::size_t TextLayout::placeAt(const Point& point) const {
    int index = 0, trailing = 0;
    pango_layout_xy_to_index(_pango.get(), toPango(point.x), toPango(point.y), &index, &trailing);
    const char* text = pango_layout_get_text(_pango.get());
    return fromShown(static_cast<int>(g_utf8_offset_to_pointer(text + index, trailing) - text));
}

std::optional<std::size_t> TextLayout::letterAt(const Point& point) const {
    int index = 0, trailing = 0;
    if (!pango_layout_xy_to_index(_pango.get(), toPango(point.x), toPango(point.y), &index, &trailing)) return {};
    return fromShown(index);
}

std::vector<Rect> TextLayout::areasOf(std::size_t begin, std::size_t end) const {
    std::vector<Rect> areas;
    const int from = toShown(begin), to = toShown(end);
    PangoLayoutIter* iter = pango_layout_get_iter(_pango.get());
    do {
        PangoLayoutLine* line = pango_layout_iter_get_line_readonly(iter);
        // In a do loop, continue goes on to the condition, so the iterator still moves to the next
        // line.
        if (line->start_index > to || line->start_index + line->length < from) continue;
        PangoRectangle logical;
        pango_layout_iter_get_line_extents(iter, nullptr, &logical);
        int* ranges = nullptr;
        int count = 0;
        // Pango stretches a range that starts before the line to the layout's edge, hence the max.
        // One that ends after the line does reach the far edge. Text of mixed directions may give
        // several ranges.
        pango_layout_line_get_x_ranges(line, std::max(from, line->start_index), to, &ranges, &count);
        for (int i = 0; i < count; ++i)
            areas.push_back(toUnits({ranges[2 * i], logical.y, ranges[2 * i + 1] - ranges[2 * i], logical.height}));
        g_free(ranges);
    } while (pango_layout_iter_next_line(iter));
    pango_layout_iter_free(iter);
    return areas;
}

// Moves at least one character, then on until a stop or an end of the text. Words are left at
// their start going back and at their end going on: in "two words" 9 goes back to 4, and 0 goes on
// to 3.
std::size_t TextLayout::step(std::size_t place, int direction, bool word) const {
    int count = 0;
    // There is one entry more than there are characters, for the end of the text, so even an empty
    // text has entry 0.
    const PangoLogAttr* attributes = pango_layout_get_log_attrs_readonly(_pango.get(), &count);
    const char* text = pango_layout_get_text(_pango.get());
    glong letter = g_utf8_pointer_to_offset(text, text + toShown(place));
    const auto stops = [&] {
        if (!word || _isPassword) return attributes[letter].is_cursor_position != 0;
        return (direction < 0 ? attributes[letter].is_word_start : attributes[letter].is_word_end) != 0;
    };
    // A word of a password isn't told: the step goes to its end.
    do {
        letter += direction;
    } while (letter > 0 && letter < count - 1 && (!stops() || (word && _isPassword)));
    letter = std::clamp<glong>(letter, 0, count - 1);
    return fromShown(static_cast<int>(g_utf8_offset_to_pointer(text, letter) - text));
}

void TextLayout::draw(Raster& raster, const Point& corner, double scale) const {
    cairo_t* cairo = cairo_create(raster.surface());
    // Moving before scaling keeps the corner in pixels: with corner (10, 20) and scale 2, the
    // layout's point (5, 0) lands at (20, 20).
    cairo_translate(cairo, corner.x, corner.y);
    cairo_scale(cairo, scale, scale);
    pango_cairo_show_layout(cairo, _pango.get());
    cairo_destroy(cairo);
}

}  // namespace brinvale
