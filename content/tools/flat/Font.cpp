/*
 * Turns a font style into one sheet with all its glyphs and an XML text that tells where each of
 * them lies. The glyphs are first measured, then placed in rows, and only then is the sheet made,
 * because its height comes from the placing. Drawing and description both read the positions that
 * the placing wrote into the glyphs, so neither may run before it. Cairo draws and HarfBuzz
 * measures pairs through one shared FreeType face, which has to outlive both.
 */
#include "Font.h"

#include <cairo-ft.h>
#include <fontconfig/fontconfig.h>
#include <hb-ft.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <vector>

#include "../Files.h"

namespace brinvale::tools {

namespace {

constexpr int SHEET_WIDTH = 1018;
constexpr int GAP = 1;

// Both ends belong to the range, so {0x20ac, 0x20ac} is a single character.
struct Range {
    unsigned first, last;
};
/// Latin with the letters of all languages that use it in Europe, and the signs that texts need.
constexpr Range CHARACTERS[] = {{0x20, 0x7e},     {0xa0, 0x17f},    {0x218, 0x21b},   {0x2010, 0x2015},
                                {0x2018, 0x201e}, {0x2020, 0x2022}, {0x2026, 0x2026}, {0x2039, 0x203a},
                                {0x20ac, 0x20ac}, {0x2122, 0x2122}, {0x2212, 0x2212}, {0x221e, 0x221e}};
constexpr std::string_view NUMBER_CHARACTERS = "0123456789 +-/.,:%?xkKM";
/// Only pairs of these are moved together; others hardly ever meet.
constexpr Range KERNED = {0x21, 0x7e};

// The limit of 0x80 guards the cast: 0x130 cut down to a char would be 0x30 and pass for the digit
// 0.
bool isIn(const FontStyle& style, unsigned code) {
    return !style.isForNumbers || (code < 0x80 && NUMBER_CHARACTERS.find(static_cast<char>(code)) != std::string::npos);
}

/// Everything that is opened to draw one font.
class Typeface {
public:
    explicit Typeface(const FontStyle& style) {
        const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> wanted(
            FcNameParse(reinterpret_cast<const FcChar8*>(style.pattern.c_str())), FcPatternDestroy);
        // FcFontMatch expects a pattern that has been through both substitutions, first the
        // configured rules and then the defaults for what is still unset.
        FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
        FcDefaultSubstitute(wanted.get());
        FcResult result;
        const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> found(FcFontMatch(nullptr, wanted.get(), &result),
                                                                            FcPatternDestroy);
        // Both pointers lead into the memory of `found`, so they can be used only within this
        // constructor.
        FcChar8* file = nullptr;
        FcChar8* family = nullptr;
        // Fontconfig answers the nearest typeface when the wanted one is absent, so success alone
        // proves nothing. The pattern must begin with the family found: "Quicksand:bold" accepts
        // "Quicksand" but refuses "DejaVu Sans".
        if (!found || FcPatternGetString(found.get(), FC_FILE, 0, &file) != FcResultMatch ||
            FcPatternGetString(found.get(), FC_FAMILY, 0, &family) != FcResultMatch ||
            style.pattern.rfind(reinterpret_cast<const char*>(family), 0) != 0)
            throw SourceError("The typeface " + style.pattern + " isn't installed");

        FT_Init_FreeType(&_library);
        if (FT_New_Face(_library, reinterpret_cast<const char*>(file), 0, &face) != 0)
            throw SourceError(std::string(reinterpret_cast<const char*>(file)) + ": can't be read");
        // This must precede the creation of the shaper, which takes its scale from the face as it
        // is then; its advances therefore come in 64ths of a pixel at this size.
        FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(style.size));
        // The null means that the shaper doesn't own the face; the destructor frees that
        // separately.
        shaper = hb_ft_font_create(face, nullptr);
        _drawn = cairo_ft_font_face_create_for_ft_face(face, FT_LOAD_NO_HINTING);
        cairo_matrix_t size, plain;
        cairo_matrix_init_scale(&size, style.size, style.size);
        cairo_matrix_init_identity(&plain);
        cairo_font_options_t* options = cairo_font_options_create();
        // Without hinting and rounded metrics the extents keep their fractions, and findGlyphs and
        // describe do their own rounding.
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        scaled = cairo_scaled_font_create(_drawn, &size, &plain, options);
        cairo_font_options_destroy(options);
    }
    // The order counts: the fonts of cairo and HarfBuzz refer to the face, and the face belongs to
    // the library.
    ~Typeface() {
        cairo_scaled_font_destroy(scaled);
        cairo_font_face_destroy(_drawn);
        hb_font_destroy(shaper);
        FT_Done_Face(face);
        FT_Done_FreeType(_library);
    }
    // A copy would release the same handles a second time.
    Typeface(const Typeface&) = delete;
    Typeface& operator=(const Typeface&) = delete;

    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    cairo_scaled_font_t* scaled = nullptr;

private:
    FT_Library _library = nullptr;
    cairo_font_face_t* _drawn = nullptr;
};

// findGlyphs fills in everything but the place on the sheet, which arrange sets. The rectangle
// includes the empty edge and the outline on all sides. As y grows downwards, `top` is negative
// for a glyph that rises above the base line.
struct Glyph {
    unsigned code;
    unsigned long index;
    cairo_text_extents_t extents;
    int left, top;  ///< of its rectangle, from the pen on the base line
    int width, height;
    int x = 0, y = 0;  ///< on the sheet
};

std::vector<Glyph> findGlyphs(const Typeface& typeface, const FontStyle& style) {
    // A letter that is drawn smaller loses its edges unless there is something empty around them.
    const int edge = style.outline + 1;
    std::vector<Glyph> glyphs;
    for (const auto [first, last] : CHARACTERS) {
        for (unsigned code = first; code <= last; ++code) {
            const unsigned long index = FT_Get_Char_Index(typeface.face, code);
            // FreeType answers 0 for a character that the typeface lacks; such a character is left
            // out without an error.
            if (index == 0 || !isIn(style, code)) continue;
            Glyph glyph{code, index, {}, 0, 0, 0, 0};
            const cairo_glyph_t drawn{index, 0, 0};
            cairo_scaled_font_glyph_extents(typeface.scaled, &drawn, 1, &glyph.extents);
            const auto& extents = glyph.extents;
            // A space has nothing to draw and keeps an empty rectangle, but it stays in the list
            // because its advance is needed in the description.
            if (extents.width > 0 && extents.height > 0) {
                glyph.left = static_cast<int>(std::floor(extents.x_bearing)) - edge;
                glyph.top = static_cast<int>(std::floor(extents.y_bearing)) - edge;
                // Rounding outwards keeps partly covered pixels. With outline 3 the edge is 4: a
                // bearing of 1.3 and a width of 20.5 give left = 1 - 4 = -3 and width = 22 + 4 + 3
                // = 29.
                glyph.width = static_cast<int>(std::ceil(extents.x_bearing + extents.width)) + edge - glyph.left;
                glyph.height = static_cast<int>(std::ceil(extents.y_bearing + extents.height)) + edge - glyph.top;
            }
            glyphs.push_back(glyph);
        }
    }
    return glyphs;
}

/// Puts the glyphs in rows; answers the height of them all.
int arrange(std::vector<Glyph>& glyphs) {
    // Only pointers are sorted, so the glyphs themselves stay in the order of their codes for the
    // description. The vector must not grow while these pointers are in use.
    std::vector<Glyph*> order;
    for (Glyph& glyph : glyphs) order.push_back(&glyph);
    // Glyphs of like height share a row, which wastes little space; equal ones keep their order,
    // so the same font gives the same sheet.
    std::stable_sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->height > b->height; });
    int x = 0, y = 0, rowHeight = 0;
    for (Glyph* glyph : order) {
        // A glyph may end exactly at the border: at x = 1000 a width of 18 still fits, while 19
        // begins a new row.
        if (x + glyph->width > SHEET_WIDTH) {
            y += rowHeight + GAP;
            x = rowHeight = 0;
        }
        glyph->x = x;
        glyph->y = y;
        x += glyph->width + GAP;
        rowHeight = std::max(rowHeight, glyph->height);
    }
    return y + rowHeight;
}

void draw(const Typeface& typeface, const std::vector<Glyph>& glyphs, const FontStyle& style, const Surface& sheet) {
    const Pen pen = penOn(sheet);
    cairo_set_scaled_font(pen.get(), typeface.scaled);
    cairo_set_line_join(pen.get(), CAIRO_LINE_JOIN_ROUND);
    // A stroke lies half inside the shape, where the white fill covers it later. For outline 3 the
    // line is 6 wide and 3 pixels remain visible outside.
    cairo_set_line_width(pen.get(), 2 * style.outline);
    // Base 16 also takes the "0x" in front: "0xf2603c" gives red 0xf2, green 0x60 and blue 0x3c.
    const unsigned color = static_cast<unsigned>(std::stoul(style.outlineColor, nullptr, 16));
    for (const Glyph& glyph : glyphs) {
        // Cairo wants the pen's position, not the corner of the rectangle. With x = 10 and left =
        // -3 the pen stands at 13, and the rectangle begins at 10.
        const cairo_glyph_t drawn{glyph.index, static_cast<double>(glyph.x - glyph.left),
                                  static_cast<double>(glyph.y - glyph.top)};
        cairo_glyph_path(pen.get(), &drawn, 1);
        if (style.outline > 0) {
            cairo_set_source_rgb(pen.get(), (color >> 16 & 255) / 255.0, (color >> 8 & 255) / 255.0,
                                 (color & 255) / 255.0);
            // The path is kept for the fill below, which then clears it; otherwise the next glyph
            // would be added to this one.
            cairo_stroke_preserve(pen.get());
        }
        cairo_set_source_rgb(pen.get(), 1, 1, 1);
        cairo_fill(pen.get());
    }
}

/// How wide a text is, in 64ths of a pixel. Only a text shaper knows which characters move together.
int advance(const Typeface& typeface, std::vector<std::uint32_t> text) {
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_add_codepoints(buffer.get(), text.data(), static_cast<int>(text.size()), 0, -1);
    // Shaping needs a direction and a script, which are derived here from the characters.
    hb_buffer_guess_segment_properties(buffer.get());
    // A ligature such as "fi" has a width of its own, which findKernings would mistake for a
    // kerning between the two letters.
    const hb_feature_t noLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END};
    hb_shape(typeface.shaper, buffer.get(), &noLigatures, 1);
    unsigned count = 0;
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &count);
    return std::accumulate(positions, positions + count, 0, [](int sum, auto& at) { return sum + at.x_advance; });
}

/// Calls `found(first, second, amount)` for every pair that stands closer or wider than its characters alone, in whole
/// pixels.
template <class Found>
void findKernings(const Typeface& typeface, const FontStyle& style, Found found) {
    const auto isFigure = [](unsigned code) { return code >= '0' && code <= '9'; };
    std::map<unsigned, int> alone;
    // Single widths are measured once beforehand, since up to 94 characters make 8836 pairs.
    for (unsigned code = KERNED.first; code <= KERNED.last; ++code)
        if (isIn(style, code)) alone[code] = advance(typeface, {code});
    for (const auto& [first, firstWidth] : alone) {
        for (const auto& [second, secondWidth] : alone) {
            const int closer = advance(typeface, {first, second}) - firstWidth - secondWidth;
            // The typeface leaves so much air around a four that 144 would read as 14 4.
            const int fours = isFigure(first) && isFigure(second) ? (first == '4') + (second == '4') : 0;
            // Every four in a pair of figures takes off a 24th of the size: at size 48, "14" with
            // no kerning of its own gets -2 and "44" gets -4. Amounts that round to 0 are not
            // reported.
            if (const long amount = std::lround(closer / 64.0 - fours * style.size / 24.0))
                found(first, second, amount);
        }
    }
}

std::string describe(const Typeface& typeface, const std::vector<Glyph>& glyphs, const FontStyle& style) {
    cairo_font_extents_t line;
    cairo_scaled_font_extents(typeface.scaled, &line);
    const int base = static_cast<int>(std::ceil(line.ascent));
    std::string xml;
    // The cast lets one lambda take every number type used here, and %g writes whole numbers
    // without a decimal point.
    const auto attribute = [&](const char* name, auto value) {
        char text[64];
        std::snprintf(text, sizeof text, " %s=\"%g\"", name, static_cast<double>(value));
        xml += text;
    };
    xml += "<font>\n  <info face=\"" + style.face + "\"";
    attribute("size", style.size);
    xml += "/>\n  <common";
    attribute("lineHeight", std::ceil(line.height));
    attribute("base", base);
    xml += "/>\n  <chars>\n";
    for (const Glyph& glyph : glyphs) {
        xml += "    <char";
        attribute("id", glyph.code);
        attribute("x", glyph.x);
        attribute("y", glyph.y);
        attribute("width", glyph.width);
        attribute("height", glyph.height);
        attribute("xoffset", glyph.left);
        // Counted from the top of the line instead of the base line: base 40 and top -35 give 5.
        attribute("yoffset", base + glyph.top);
        // Hundredths are kept, as whole pixels would add up to a visible error along a line.
        attribute("xadvance", std::round(glyph.extents.x_advance * 100) / 100);
        xml += "/>\n";
    }
    xml += "  </chars>\n  <kernings>\n";
    findKernings(typeface, style, [&](unsigned first, unsigned second, long amount) {
        xml += "    <kerning";
        attribute("first", first);
        attribute("second", second);
        attribute("amount", amount);
        xml += "/>\n";
    });
    return xml + "  </kernings>\n</font>\n";
}

}  // namespace

// Spaces are dropped and only the first letter is made small: "Open Sans" at 20 with outline 2
// gives "openSans20-2". Colour and `isForNumbers` don't enter the name, so styles that differ only
// in these share it.
std::string FontStyle::fileName() const {
    std::string name;
    for (const char letter : face)
        if (letter != ' ') name += static_cast<char>(name.empty() ? std::tolower(letter) : letter);
    name += std::to_string(size);
    return outline > 0 ? name + "-" + std::to_string(outline) : name;
}

FontSheet bakeFont(const FontStyle& style) {
    const Typeface typeface(style);
    std::vector<Glyph> glyphs = findGlyphs(typeface, style);
    const Surface sheet = makeSurface(SHEET_WIDTH, arrange(glyphs));
    draw(typeface, glyphs, style, sheet);
    return {sheet, describe(typeface, glyphs, style)};
}

std::set<std::string> lettersOf(const FontStyle& style) {
    std::set<std::string> letters;
    // The typeface is gone once the list is made; the glyphs are plain values and don't need it.
    for (const Glyph& glyph : findGlyphs(Typeface(style), style)) {
        FcChar8 bytes[FC_UTF8_MAX_LEN];
        // FcUcs4ToUtf8 answers how many bytes it wrote and adds no terminating zero, so the end
        // must be given.
        letters.emplace(bytes, bytes + FcUcs4ToUtf8(glyph.code, bytes));
    }
    return letters;
}

}  // namespace brinvale::tools
