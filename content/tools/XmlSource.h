#pragma once

#include <algorithm>
#include <pugixml.hpp>
#include <string>

#include "Files.h"

namespace brinvale::tools {

/// Throws a SourceError with the line at which the file stops being XML.
inline pugi::xml_document readXml(const std::filesystem::path& file) {
    const std::string text = readFile(file);
    pugi::xml_document document;
    if (const auto result = document.load_buffer(text.data(), text.size()); !result) {
        const auto line = 1 + std::count(text.begin(), text.begin() + result.offset, '\n');
        throw SourceError(file.string() + ":" + std::to_string(line) + ": " + result.description());
    }
    return document;
}

}  // namespace brinvale::tools
