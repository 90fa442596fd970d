#pragma once

#include <string_view>

#include "base/Object.h"
#include "platform/Xml.h"

namespace brinvale {

/// The sizes in UI units for which the screens of a UI package are designed, as its configuration file tells them.
class UIPackageConfig : public Object {
public:
    UIPackageConfig() = default;
    UIPackageConfig(double width, double height) : _width(width), _height(height) {}
    /// Reads the file; its name is for messages.
    UIPackageConfig(std::string_view text, std::string_view name);

    double width() const { return _width; }
    double height() const { return _height; }
    double minWidth() const { return _minWidth; }
    double minHeight() const { return _minHeight; }

    /// The "config" element with any further settings; absent when the file has none.
    XmlNode data() const { return _data; }

private:
    XmlDocument _document;
    XmlNode _data;
    double _width = 1, _height = 1, _minWidth = 1, _minHeight = 1;
};

}  // namespace brinvale
