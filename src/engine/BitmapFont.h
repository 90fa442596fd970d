#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "base/Object.h"
#include "engine/Geometry.h"

namespace brinvale {

class Texture;

/// Letters cut out of a texture, as a BMFont file in its XML form describes them.
class BitmapFont : public Object {
public:
    struct Glyph {
        Rect area;  ///< in the texture, pixels
        double offsetX = 0, offsetY = 0, advance = 0;
    };

    /// The offset is the place of the font's picture within the texture. Throws an error that names the font when the
    /// file isn't one or asks for letters outside the texture.
    BitmapFont(const std::string& name, Ref<Texture> texture, std::string_view xml, int offsetX = 0, int offsetY = 0);

    const std::string& face() const { return _face; }
    int size() const { return _size; }
    bool isBold() const { return _isBold; }
    bool isItalic() const { return _isItalic; }
    double lineHeight() const { return _lineHeight; }
    double base() const { return _base; }

    const Ref<Texture>& texture() const { return _texture; }
    const Glyph* glyph(char32_t character) const;
    double kerning(char32_t first, char32_t second) const;

private:
    Ref<Texture> _texture;
    std::unordered_map<char32_t, Glyph> _glyphs;
    std::unordered_map<std::uint64_t, double> _kernings;
    std::string _face;
    int _size = 0;
    bool _isBold = false, _isItalic = false;
    double _lineHeight = 0, _base = 0;
};

}  // namespace brinvale
