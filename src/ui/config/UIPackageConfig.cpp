/*
 * Parses a package's configuration and takes the design sizes from its "config" element.
 */
#include "ui/config/UIPackageConfig.h"

#include "base/Numbers.h"

namespace brinvale {

UIPackageConfig::UIPackageConfig(std::string_view text, std::string_view name)
    : _document(XmlDocument::parse(text, name)), _data(_document.document().child("config")) {
    const auto read = [&](const char* setting, double& value) {
        const std::string_view number = _data.textOf(setting);
        // A missing or empty setting keeps the default of 1 from the header.
        if (!number.empty()) value = parseLeadingReal(number);
    };
    read("minWidth", _minWidth);
    read("minHeight", _minHeight);
    read("width", _width);
    read("height", _height);
}

}  // namespace brinvale
