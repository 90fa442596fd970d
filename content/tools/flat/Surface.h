/*
 * Wraps cairo's surfaces and contexts in smart pointers that release them: surfaces are shared, a
 * pen has one owner.
 */
#pragma once

#include <cairo.h>

#include <memory>
#include <string>
#include <string_view>

namespace brinvale::tools {

using Surface = std::shared_ptr<cairo_surface_t>;
using Pen = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

// Cairo clears a new image, so the picture starts out fully transparent and only drawn places
// become visible.
inline Surface makeSurface(int width, int height) {
    return {cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy};
}
inline Pen penOn(const Surface& surface) { return {cairo_create(surface.get()), cairo_destroy}; }
inline int widthOf(const Surface& surface) { return cairo_image_surface_get_width(surface.get()); }
inline int heightOf(const Surface& surface) { return cairo_image_surface_get_height(surface.get()); }

std::string toPng(const Surface& surface);
Surface fromPng(std::string_view png);

}  // namespace brinvale::tools
