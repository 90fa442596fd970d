/*
 * Draws SVG files onto surfaces and packs many surfaces into one sheet, given out as a PNG and as
 * an XML list of places. An atlas is filled with add(), then arrange() sets the position of each
 * part and the height of the sheet, and png() and description() both read these. So arrange() has
 * to run after the last add() and before either of them, or the parts have no places yet.
 */
#include "Atlas.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>

#include "../Files.h"

namespace brinvale::tools {

namespace {

constexpr int SIDE = 2048;
/// Every picture is framed by a repetition of its outermost pixels and an empty line, so that scaled drawing never
/// takes in a neighbour.
constexpr int FRAME = 1;
constexpr int GAP = 1;

}  // namespace

Surface renderSvg(const std::filesystem::path& file, const Palette& palette) {
    GError* error = nullptr;
    // Takes the error by reference, so it sees what the latest call has put there. Some calls fail
    // without setting one, such as asking for the size of a picture measured in percent; then the
    // general words are used.
    const auto check = [&](bool done) {
        if (!done) throw SourceError(file.string() + ": " + (error ? error->message : "can't be drawn"));
    };
    const std::string text = readFile(file);
    const auto* bytes = reinterpret_cast<const guint8*>(text.data());
    const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> svg(
        rsvg_handle_new_from_data(bytes, text.size(), &error), g_object_unref);
    check(svg != nullptr);
    const std::string& style = palette.styleSheet();
    check(rsvg_handle_set_stylesheet(svg.get(), reinterpret_cast<const guint8*>(style.data()), style.size(), &error));

    double width = 0, height = 0;
    check(rsvg_handle_get_intrinsic_size_in_pixels(svg.get(), &width, &height));
    // The surface is rounded up to whole pixels while the picture keeps its exact size: one of
    // 23.4 pixels is drawn unscaled on a surface 24 wide.
    const Surface surface = makeSurface(static_cast<int>(std::ceil(width)), static_cast<int>(std::ceil(height)));
    const RsvgRectangle place{0, 0, width, height};
    check(rsvg_handle_render_document(svg.get(), penOn(surface).get(), &place, &error));
    return surface;
}

void Atlas::add(std::string name, Surface picture) {
    // With a frame on both sides 2046 pixels is the widest that fits. Height isn't looked at here;
    // arrange() finds out when it adds up the rows.
    if (widthOf(picture) > SIDE - 2 * FRAME) throw SourceError(name + ": the picture is too wide for an atlas");
    _parts.push_back({std::move(name), std::move(picture)});
}

void Atlas::arrange() {
    // The tallest first, in rows from left to right.
    std::stable_sort(_parts.begin(), _parts.end(),
                     [](const Part& a, const Part& b) { return heightOf(a.picture) > heightOf(b.picture); });
    // Pictures of 1000x50, 1000x40 and 100x30 show the way: the first two get x 1 and 1004 in a
    // row 52 high, the third would end at 2108, so it starts a row at y 53 and is placed at 1, 54.
    // The sheet is then 85 high.
    int x = 0, y = 0, rowHeight = 0;
    for (Part& part : _parts) {
        const int width = widthOf(part.picture) + 2 * FRAME;
        if (x + width > SIDE) {
            y += rowHeight + GAP;
            x = rowHeight = 0;
        }
        part.x = x + FRAME;
        part.y = y + FRAME;
        x += width + GAP;
        rowHeight = std::max(rowHeight, heightOf(part.picture) + 2 * FRAME);
    }
    _height = y + rowHeight;
    if (_height > SIDE) throw SourceError("The pictures of an atlas take more room than it has");
}

std::string Atlas::png() const {
    const Surface sheet = makeSurface(SIDE, _height);
    const Pen pen = penOn(sheet);
    for (const Part& part : _parts) {
        cairo_set_source_surface(pen.get(), part.picture.get(), part.x, part.y);
        // PAD repeats the outermost pixels into the frame, which the rectangle below covers as
        // well, and NEAREST keeps them from being blended. Both belong to the current source, so
        // they have to be set anew for each part.
        cairo_pattern_set_extend(cairo_get_source(pen.get()), CAIRO_EXTEND_PAD);
        cairo_pattern_set_filter(cairo_get_source(pen.get()), CAIRO_FILTER_NEAREST);
        cairo_rectangle(pen.get(), part.x - FRAME, part.y - FRAME, widthOf(part.picture) + 2 * FRAME,
                        heightOf(part.picture) + 2 * FRAME);
        cairo_fill(pen.get());
    }
    std::string png;
    // Cairo hands over the PNG piece by piece. The lambda captures nothing, as it has to serve as
    // a plain C function, so the string comes in through the pointer.
    const auto append = [](void* target, const unsigned char* bytes, unsigned length) {
        static_cast<std::string*>(target)->append(reinterpret_cast<const char*>(bytes), length);
        return CAIRO_STATUS_SUCCESS;
    };
    if (cairo_surface_write_to_png_stream(sheet.get(), append, &png) != CAIRO_STATUS_SUCCESS)
        throw SourceError("the atlas can't be written as PNG");
    return png;
}

// Places and sizes are those of the pictures themselves, without their frames.
std::string Atlas::description() const {
    std::string xml = "<TextureAtlas>\n";
    for (const Part& part : _parts) {
        const auto attribute = [](const char* name, int value) {
            return std::string(" ") + name + "=\"" + std::to_string(value) + "\"";
        };
        xml += "  <SubTexture name=\"" + part.name + "\"" + attribute("x", part.x) + attribute("y", part.y) +
               attribute("width", widthOf(part.picture)) + attribute("height", heightOf(part.picture)) + "/>\n";
    }
    return xml + "</TextureAtlas>\n";
}

}  // namespace brinvale::tools
