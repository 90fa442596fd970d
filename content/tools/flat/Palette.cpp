/*
 * Reads named colours from a style sheet, one per line, and puts their values into texts that name
 * them in braces.
 */
#include "Palette.h"

#include <cstdio>
#include <sstream>

#include "../Files.h"

namespace brinvale::tools {

Palette::Palette(const std::filesystem::path& file) {
    std::istringstream lines(readFile(file));
    for (std::string line; std::getline(lines, line);) {
        char name[64], digits[7];
        // The widths leave room for the terminating zero: 63 of 64 and 6 of 7. Other lines are
        // skipped.
        if (std::sscanf(line.c_str(), " --%63[a-z-]: #%6[0-9A-Fa-f];", name, digits) == 2)
            _colors[name] = std::string("#") + digits;
    }
    if (_colors.empty()) throw SourceError(file.string() + ": no lines of the form --name: #rrggbb;");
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
        // Unknown names and keys are copied with their braces: "{coral}" is replaced, "${coral}"
        // stays.
        filled += text.substr(at, (isColor ? open : close + 1) - at);
        if (isColor) filled += "0x" + color->second.substr(1);
        at = close + 1;
    }
    return filled + text.substr(at);
}

}  // namespace brinvale::tools
