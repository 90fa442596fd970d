/*
 * Converts surfaces to PNG bytes in memory and back, through callbacks that cairo calls for each
 * piece.
 */
#include "Surface.h"

#include <cstring>

#include "../Files.h"

namespace brinvale::tools {

std::string toPng(const Surface& surface) {
    std::string png;
    const auto append = [](void* target, const unsigned char* bytes, unsigned length) {
        // Cairo delivers the file in several pieces, so each is added to the end.
        static_cast<std::string*>(target)->append(reinterpret_cast<const char*>(bytes), length);
        return CAIRO_STATUS_SUCCESS;
    };
    if (cairo_surface_write_to_png_stream(surface.get(), append, &png) != CAIRO_STATUS_SUCCESS)
        throw SourceError("A picture can't be written as PNG");
    return png;
}

Surface fromPng(std::string_view png) {
    const auto take = [](void* source, unsigned char* bytes, unsigned length) {
        auto& rest = *static_cast<std::string_view*>(source);
        // The view shrinks with each read; a PNG cut short ends as an error instead of a read
        // beyond its end.
        if (rest.size() < length) return CAIRO_STATUS_READ_ERROR;
        std::memcpy(bytes, rest.data(), length);
        rest.remove_prefix(length);
        return CAIRO_STATUS_SUCCESS;
    };
    const Surface surface(cairo_image_surface_create_from_png_stream(take, &png), cairo_surface_destroy);
    if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS) throw SourceError("A picture is no PNG");
    return surface;
}

}  // namespace brinvale::tools
