/*
 * Reads a BMFont description into two tables, glyphs by character and kernings by pair, which are
 * then only looked up. The constructor checks as it reads and throws on bad input, so a finished
 * font has a positive size and line height, and its glyphs lie inside the texture.
 */
#include "engine/BitmapFont.h"

#include "base/Error.h"
#include "base/Numbers.h"
#include "engine/Texture.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

int whole(const XmlNode& node, const char* attribute) { return parseLeadingInt(node.attribute(attribute)); }

double real(const XmlNode& node, const char* attribute) {
    const double value = parseReal(node.attribute(attribute));
    // Infinity and NaN become 0, so they can't spread through sums of offsets and advances.
    return std::isfinite(value) ? value : 0;
}

// The first character takes the upper 32 bits, so the order counts: 65 and 86 give another key
// than 86 and 65.
std::uint64_t pair(char32_t first, char32_t second) { return std::uint64_t(first) << 32 | second; }

}  // namespace

BitmapFont::BitmapFont(const std::string& name, Ref<Texture> texture, std::string_view xml, int offsetX, int offsetY)
    : _texture(std::move(texture)) {
    const XmlDocument file = XmlDocument::parse(xml, name);
    const XmlNode info = file.child("info"), common = file.child("common"), letters = file.child("chars");
    if (!info || !common || !letters)
        throw Error("The font \"" + name + "\" has no \"" + (!info ? "info" : !common ? "common" : "chars") + "\"");

    _face = info.attribute("face");
    _size = whole(info, "size");
    _isBold = info.attribute("bold") == "1";
    _isItalic = info.attribute("italic") == "1";
    _lineHeight = whole(common, "lineHeight");
    _base = whole(common, "base");
    if (_size <= 0 || _lineHeight <= 0) throw Error("The font \"" + name + "\" has no size");

    const Rect picture{0, 0, _texture->nativeWidth(), _texture->nativeHeight()};
    for (const XmlNode letter : letters.children()) {
        const Glyph glyph{{double(whole(letter, "x")) + offsetX, double(whole(letter, "y")) + offsetY,
                           double(whole(letter, "width")), double(whole(letter, "height"))},
                          real(letter, "xoffset"),
                          real(letter, "yoffset"),
                          real(letter, "xadvance")};
        const int id = whole(letter, "id");
        // Testing the far edges alone isn't enough: a letter at -5 with a width of 10 ends at 5
        // and would pass.
        if (glyph.area.x < 0 || glyph.area.y < 0 || glyph.area.width < 0 || glyph.area.height < 0 ||
            glyph.area.right() > picture.width || glyph.area.bottom() > picture.height)
            throw Error("The font \"" + name + "\" has letter " + toText(id) + " outside of its picture");
        // If an id comes twice, the later letter replaces the earlier one.
        _glyphs[char32_t(id)] = glyph;
    }
    for (const XmlNode kerning : file.child("kernings").children())
        _kernings[pair(char32_t(whole(kerning, "first")), char32_t(whole(kerning, "second")))] =
            whole(kerning, "amount");
}

// Null if the font lacks the character. The table doesn't change after construction, so the
// pointer holds as long as the font.
const BitmapFont::Glyph* BitmapFont::glyph(char32_t character) const {
    const auto found = _glyphs.find(character);
    return found == _glyphs.end() ? nullptr : &found->second;
}

double BitmapFont::kerning(char32_t first, char32_t second) const {
    if (_kernings.empty()) return 0;
    const auto found = _kernings.find(pair(first, second));
    return found == _kernings.end() ? 0 : found->second;
}

}  // namespace brinvale
