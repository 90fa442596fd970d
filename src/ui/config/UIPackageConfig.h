#pragma once

#include "base/Object.h"

namespace brinvale {

/// The sizes in UI units for which the screens of a UI package are designed.
class UIPackageConfig : public Object {
public:
    UIPackageConfig() = default;
    UIPackageConfig(double width, double height) : _width(width), _height(height) {}

    double width() const { return _width; }
    double height() const { return _height; }
    double minWidth() const { return _minWidth; }
    double minHeight() const { return _minHeight; }

private:
    double _width = 1, _height = 1, _minWidth = 1, _minHeight = 1;
};

}  // namespace brinvale
