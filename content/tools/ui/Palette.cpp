/*
 * Reads named colours out of a style sheet once, when a palette is made, and afterwards swaps
 * braced names in texts for their values. Filling changes nothing in the palette.
 */
#include "Palette.h"

#include "../Files.h"

namespace brinvale::tools {

Palette::Palette(const std::filesystem::path& file) : _styleSheet(readFile(file)) {
    // Every rule reads ".name { color: #rrggbb }".
    constexpr std::string_view RULE = " { color: #";
    constexpr std::size_t DIGITS = 6;
    for (std::size_t at = 0; (at = _styleSheet.find(RULE, at)) != std::string::npos; ++at) {
        const std::size_t name = _styleSheet.rfind('.', at) + 1;
        // From ".coral { color: #f2603c }" this stores "0xf2603c" under "coral".
        _colors[_styleSheet.substr(name, at - name)] = "0x" + _styleSheet.substr(at + RULE.size(), DIGITS);
    }
    if (_colors.empty()) throw SourceError(file.string() + ": no colours of the form .name { color: #rrggbb }");
}

std::string Palette::fill(const std::string& text) const {
    std::string filled;
    std::size_t at = 0;
    for (std::size_t open; (open = text.find('{', at)) != std::string::npos;) {
        const std::size_t close = text.find('}', open);
        if (close == std::string::npos) break;
        // "${" begins the key of a text.
        const bool isKey = open > 0 && text[open - 1] == '$';
        const auto color = _colors.find(text.substr(open + 1, close - open - 1));
        const bool isColor = !isKey && color != _colors.end();
        // Braces that name no colour are copied as they stand, and so is the rest of the text
        // after a brace that never closes.
        filled += text.substr(at, (isColor ? open : close + 1) - at);
        if (isColor) filled += color->second;
        at = close + 1;
    }
    return filled + text.substr(at);
}

}  // namespace brinvale::tools
