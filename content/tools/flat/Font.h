#pragma once

#include <set>
#include <string>

#include "Surface.h"

namespace brinvale::tools {

/// A typeface as it is installed, at one size, with its glyphs outlined or plain.
struct FontStyle {
    std::string face;     ///< as text formats name it
    std::string pattern;  ///< as fontconfig finds it
    int size = 0;         ///< pixels
    int outline = 0;      ///< pixels around every glyph
    std::string outlineColor = "0x000000";
    bool isForNumbers = false;  ///< only digits and their signs, for sizes at which all letters would fill the atlas

    /// "quicksand48", outlined "quicksand48-3": the game reads the outline from the name.
    std::string fileName() const;
};

/// All glyphs of a font on one sheet, and the description that tells where they are.
struct FontSheet {
    Surface picture;
    std::string description;
};

FontSheet bakeFont(const FontStyle& style);

/// The letters and signs that its sheet holds, each in UTF-8.
std::set<std::string> lettersOf(const FontStyle& style);

}  // namespace brinvale::tools
