/*
 * Holds a cairo image in memory and draws pictures on it. RasterPainter copies a picture into a
 * temporary Raster with the tint worked in, then lets cairo stretch, place and clip it. Pixels are
 * also read and written directly, so cairo is told with flush before reading and mark_dirty after
 * writing.
 */
#include "engine/display/Raster.h"

#include <cairo.h>

#include "base/Error.h"

namespace brinvale {

namespace {

// Example: alpha 128, red 200, not premultiplied, tint alpha 0.5 and red 1. The opacity is 0.251,
// so alpha becomes 64 and red 50.
std::uint32_t packed(const std::uint8_t* rgba, bool isPremultiplied, const Tint& tint) {
    const double opacity = isPremultiplied ? tint.alpha : tint.alpha * rgba[3] / 255;
    // Rounds, and keeps a strong tint from spilling into the neighbouring channel.
    const auto channel = [](double value) { return static_cast<std::uint32_t>(std::clamp(value + 0.5, 0.0, 255.0)); };
    return channel(rgba[3] * tint.alpha) << 24 | channel(rgba[0] * tint.red * opacity) << 16 |
           channel(rgba[1] * tint.green * opacity) << 8 | channel(rgba[2] * tint.blue * opacity);
}

}  // namespace

Raster::Raster(int width, int height)
    : _width(width), _height(height), _surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)) {
    if (cairo_surface_status(_surface) == CAIRO_STATUS_SUCCESS) return;
    // The destructor doesn't run when a constructor throws.
    cairo_surface_destroy(_surface);
    throw Error("No memory for a picture of " + std::to_string(width) + " x " + std::to_string(height));
}

Raster::~Raster() { cairo_surface_destroy(_surface); }

// Rows lie a stride apart, which may be more than width * 4 bytes.
std::uint32_t* Raster::row(int y) {
    return reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(_surface) +
                                            static_cast<std::ptrdiff_t>(y) * cairo_image_surface_get_stride(_surface));
}

Picture Raster::picture() {
    auto bitmap = make<Bitmap>(_width, _height);
    std::uint8_t* out = bitmap->data();
    cairo_surface_flush(_surface);
    for (int y = 0; y < _height; ++y) {
        const std::uint32_t* in = row(y);
        for (int x = 0; x < _width; ++x, out += 4) {
            out[0] = static_cast<std::uint8_t>(in[x] >> 16);
            out[1] = static_cast<std::uint8_t>(in[x] >> 8);
            out[2] = static_cast<std::uint8_t>(in[x]);
            out[3] = static_cast<std::uint8_t>(in[x] >> 24);
        }
    }
    return {bitmap, true};
}

void RasterPainter::draw(const Picture& picture, const Rect& area, const Transform& place, const Tint& tint) {
    if (!picture.bitmap || picture.bitmap->pixels().rgba.empty() || area.isEmpty()) return;
    const Bitmap& bitmap = *picture.bitmap;
    Raster tinted(bitmap.width(), bitmap.height());
    const std::uint8_t* pixel = bitmap.data();
    for (int y = 0; y < bitmap.height(); ++y)
        for (int x = 0; x < bitmap.width(); ++x, pixel += 4)
            tinted.row(y)[x] = packed(pixel, picture.isPremultiplied, tint);
    cairo_surface_mark_dirty(tinted.surface());

    cairo_t* cairo = cairo_create(_raster.surface());
    // Clips before the transform is set, because the mask is in the raster's own pixels.
    if (_mask) {
        cairo_rectangle(cairo, _mask->x, _mask->y, _mask->width, _mask->height);
        cairo_clip(cairo);
    }
    const cairo_matrix_t matrix = {place.a, place.b, place.c, place.d, place.tx, place.ty};
    cairo_transform(cairo, &matrix);
    // The path keeps its place once it is made. The translation and scaling after it affect the
    // picture alone.
    cairo_rectangle(cairo, area.x, area.y, area.width, area.height);
    cairo_translate(cairo, area.x, area.y);
    cairo_scale(cairo, area.width / bitmap.width(), area.height / bitmap.height());
    cairo_set_source_surface(cairo, tinted.surface(), 0, 0);
    // Smoothing at the border would otherwise mix in transparent pixels from outside the picture.
    cairo_pattern_set_extend(cairo_get_source(cairo), CAIRO_EXTEND_PAD);
    cairo_pattern_set_filter(cairo_get_source(cairo), picture.isSmooth ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
    cairo_fill(cairo);
    cairo_destroy(cairo);
}

}  // namespace brinvale
