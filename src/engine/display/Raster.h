#pragma once

#include <cstdint>

#include "engine/display/Painter.h"

typedef struct _cairo_surface cairo_surface_t;

namespace brinvale {

/// A picture in the making: texts are written on it, and filters change it. Colours are multiplied by their opacity.
class Raster {
public:
    Raster(int width, int height);
    ~Raster();
    Raster(const Raster&) = delete;
    Raster& operator=(const Raster&) = delete;

    int width() const { return _width; }
    int height() const { return _height; }
    /// A row of pixels, 0xAARRGGBB each.
    std::uint32_t* row(int y);
    cairo_surface_t* surface() { return _surface; }

    Picture picture();

private:
    int _width, _height;
    cairo_surface_t* _surface;
};

/// Draws display objects on a raster.
class RasterPainter : public Painter {
public:
    explicit RasterPainter(Raster& raster) : _raster(raster) {}

    void draw(const Picture& picture, const Rect& area, const Transform& place, const Tint& tint) override;
    std::optional<Rect> mask() const override { return _mask; }
    void setMask(const std::optional<Rect>& mask) override { _mask = mask; }

private:
    Raster& _raster;
    std::optional<Rect> _mask;
};

}  // namespace brinvale
