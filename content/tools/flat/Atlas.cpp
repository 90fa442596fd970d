/*
 * Packs pictures into one sheet of fixed width and writes the sheet as PNG and its layout as XML.
 * Pictures are collected by add; arrange must run after the last of them and before png and
 * description, which both read the places and the sheet's height that it sets.
 */
#include "Atlas.h"

#include <algorithm>
#include <functional>

#include "../Files.h"

namespace brinvale::tools {

namespace {

constexpr int WIDTH = 2048, GREATEST_HEIGHT = 4096;
/// Every picture is framed by a repetition of its outermost pixels and an empty line, so that scaled drawing never
/// takes in a neighbour.
constexpr int FRAME = 1;
constexpr int GAP = 1;

}  // namespace

void Atlas::add(std::vector<std::string> names, Surface picture) {
    _parts.push_back({std::move(names), std::move(picture)});
}

void Atlas::arrange() {
    struct Room {
        int x, y, width, height;
    };
    // The tallest first, each into the uppermost room that holds it; what it leaves beside and below is room again.
    std::ranges::stable_sort(_parts, std::greater(), [](const Part& part) { return heightOf(part.picture); });
    // Kept sorted by their upper edge, so that the first room that fits is the uppermost.
    std::vector<Room> rooms{{0, 0, WIDTH, GREATEST_HEIGHT}};
    for (Part& part : _parts) {
        const int width = widthOf(part.picture) + 2 * FRAME + GAP, height = heightOf(part.picture) + 2 * FRAME + GAP;
        const auto found =
            std::ranges::find_if(rooms, [&](const Room& room) { return room.width >= width && room.height >= height; });
        if (found == rooms.end()) throw SourceError(part.names.front() + ": the atlas has no room left for it");
        // A copy, because the entry is overwritten below while its old measures are still needed.
        const Room room = *found;
        part.x = room.x + FRAME;
        part.y = room.y + FRAME;
        _height = std::max(_height, room.y + height);
        *found = {room.x + width, room.y, room.width - width, height};
        // After a first picture of 100 by 50, which takes 103 by 53, the room beside it is 1945 by
        // 53 and the one below 2048 by 4043. The pictures that follow are no taller, so the room
        // beside is high enough for them.
        rooms.push_back({room.x, room.y + height, room.width, room.height - height});
        std::ranges::stable_sort(rooms, {}, &Room::y);
    }
}

std::string Atlas::png() const {
    const Surface sheet = makeSurface(WIDTH, _height);
    const Pen pen = penOn(sheet);
    for (const Part& part : _parts) {
        cairo_set_source_surface(pen.get(), part.picture.get(), part.x, part.y);
        // Beyond its edge the picture repeats its outermost pixels, which fills the frame in the
        // same stroke. The gap stays unpainted.
        cairo_pattern_set_extend(cairo_get_source(pen.get()), CAIRO_EXTEND_PAD);
        cairo_pattern_set_filter(cairo_get_source(pen.get()), CAIRO_FILTER_NEAREST);
        cairo_rectangle(pen.get(), part.x - FRAME, part.y - FRAME, widthOf(part.picture) + 2 * FRAME,
                        heightOf(part.picture) + 2 * FRAME);
        cairo_fill(pen.get());
    }
    return toPng(sheet);
}

std::string Atlas::description() const {
    std::string xml = "<TextureAtlas>\n";
    for (const Part& part : _parts) {
        const auto attribute = [](const char* name, int value) {
            return std::string(" ") + name + "=\"" + std::to_string(value) + "\"";
        };
        // Each name gets an entry with the same place. The frame isn't part of it.
        for (const std::string& name : part.names)
            xml += "  <SubTexture name=\"" + name + "\"" + attribute("x", part.x) + attribute("y", part.y) +
                   attribute("width", widthOf(part.picture)) + attribute("height", heightOf(part.picture)) + "/>\n";
    }
    return xml + "</TextureAtlas>\n";
}

}  // namespace brinvale::tools
