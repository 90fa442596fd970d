/*
 * Packs painted pieces into one atlas picture with a descriptor, or turns a lone nameless piece
 * into a plain picture. Marks are painted with a margin and cut into pieces and tiles, empty edges
 * are trimmed, a width is chosen, the cuttings are arranged, and their pixels are copied and
 * encoded as PNG. The same sheet has to give the same files every time, since the fingerprint
 * stands for the result in a cache. Names of tiles carry their place, which tilesOf reads back
 * from the descriptor.
 */
#include "Sheet.h"

#include <spng.h>

#include <algorithm>
#include <bit>
#include <cstdio>
#include <cstring>
#include <stdexcept>

#include "../canvas/Painter.h"

namespace brinvale::tools {

namespace {

/// Every piece is packed with this much of what lies around it, so that neither scaling nor the water's movement takes
/// in a neighbour, and tiles show no seams.
constexpr int MARGIN = 2;
// With its margins a full tile is 128 wide, the step in which bestWidth tries widths.
constexpr int TILE_SIDE = 128 - 2 * MARGIN;
constexpr int WIDEST = 4096;
constexpr std::string_view TILE_NAME = "tile_";

/// A part of a painted surface on its way into an atlas.
struct Cutting {
    std::string name;
    Surface surface;
    Point origin;  ///< of the surface
    Area area;
    std::optional<Area> frame;
    int x = 0, y = 0;  ///< in the atlas, with the margin

    // Takes coordinates of the picture, not of the surface. The surface starts MARGIN outside the
    // first area, so the margin around any part of that area can be read too.
    const std::uint32_t* pixelAt(double left, double top) const {
        return reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface.get())) +
               int(top - origin.y) * widthOf(surface) + int(left - origin.x);
    }
    int width() const { return int(area.width()) + 2 * MARGIN; }
    int height() const { return int(area.height()) + 2 * MARGIN; }

    // Narrows the area to the rows and columns that hold a pixel, plus one pixel around them where
    // the old area allows it. A row of 0 0 7 7 0 counts from 2 to 4. If nothing is painted the
    // area ends up empty, and callers have to check for that.
    void trim() {
        Area used;
        for (double y = area.top; y < area.bottom; ++y) {
            const std::uint32_t* row = pixelAt(area.left, y);
            int first = 0, last = int(area.width());
            while (first < last && !row[first]) ++first;
            while (first < last && !row[last - 1]) --last;
            if (first < last) used.take({area.left + first, y, area.left + last, y + 1});
        }
        area = used.isEmpty() ? used : used.grown(1).within(area);
    }
};

Cutting paintWithMargin(const std::string& name, const Coat& coat, const Area& area) {
    const Area all = area.grown(MARGIN);
    return {name, paint(coat, all), {all.left, all.top}, area};
}

std::vector<Cutting> cut(const Sheet& sheet) {
    std::vector<Cutting> cuttings;
    for (const Sheet::Piece& piece : sheet.pieces) {
        cuttings.push_back(paintWithMargin(piece.name, piece.coat, piece.frame));
        if (!piece.isTrimmed) continue;
        // The untrimmed frame is noted before trim changes the area, so that the descriptor can
        // tell how much was cut away.
        cuttings.back().frame = piece.frame;
        cuttings.back().trim();
        if (cuttings.back().area.isEmpty()) throw std::runtime_error("The picture " + piece.name + " shows nothing");
    }
    if (sheet.tiled.coat.empty()) return cuttings;
    const Area all = sheet.tiled.area.within(areaOf(sheet.tiled.coat).whole());
    const Cutting whole = paintWithMargin("", sheet.tiled.coat, all);
    // An area 300 wide is cut at 0, 124 and 248, and the last tile is 52 wide. Each tile reads
    // from the one painting of the whole, so its margin holds the true neighbouring pixels.
    for (const double y : steps(all.top, all.bottom, TILE_SIDE)) {
        for (const double x : steps(all.left, all.right, TILE_SIDE)) {
            Cutting tile = whole;
            tile.area = all.within({x, y, x + TILE_SIDE, y + TILE_SIDE});
            tile.trim();
            if (tile.area.isEmpty()) continue;
            // Named after trimming, so the numbers are the corner of what is really kept.
            tile.name =
                std::string(TILE_NAME) + std::to_string(int(tile.area.left)) + "_" + std::to_string(int(tile.area.top));
            cuttings.push_back(tile);
        }
    }
    return cuttings;
}

/// The tallest first, each where the skyline is lowest. Returns the height.
int arrange(std::vector<Cutting>& cuttings, int width) {
    // Only pointers are sorted: the cuttings keep their order for the descriptor. The stable sort
    // gives equal sizes the same places on every run.
    std::vector<Cutting*> order;
    for (Cutting& cutting : cuttings) order.push_back(&cutting);
    std::ranges::stable_sort(order, {}, [](const Cutting* c) { return std::pair(-c->height(), -c->width()); });
    // For each column, the first free row. No cutting may be wider than the given width, or it
    // finds no place.
    std::vector<int> skyline(width);
    for (Cutting* cutting : order) {
        cutting->y = 1 << 30;
        for (int x = 0; x + cutting->width() <= width; ++x) {
            // One step to the right on level ground can't lead to a lower place: the columns it
            // shares with the last try are as high as before, and the new one can only add height.
            if (x > 0 && skyline[x] == skyline[x - 1]) continue;
            const int y = *std::max_element(&skyline[x], &skyline[x] + cutting->width());
            if (y < cutting->y) std::tie(cutting->x, cutting->y) = std::pair(x, y);
        }
        std::fill_n(&skyline[cutting->x], cutting->width(), cutting->y + cutting->height());
    }
    return *std::ranges::max_element(skyline);
}

/// The one that wastes least. Up to 2048 pixels a side, the game lets atlases share a texture: that is worth some
/// waste.
int bestWidth(std::vector<Cutting>& cuttings) {
    // There must be at least one cutting. If the widest is over the limit, the loop is skipped and
    // painted refuses the width.
    const int widest = std::ranges::max(cuttings, {}, &Cutting::width).width();
    std::pair best{1e18, widest};
    // After the widest cutting come the multiples of 128: 300, 384, 512. A sheet of 2048 by 2000
    // costs 4096000 + 40960, while one of 4096 by 1000, with the same area, costs 4915200 + 81920
    // and loses.
    for (int width = widest; width <= WIDEST; width = (width / 128 + 1) * 128) {
        const int height = arrange(cuttings, width), side = std::max(width, height);
        best = std::min(best, {double(width) * height *
                                       (side > WIDEST ? 100
                                        : side > 2048 ? 1.2
                                                      : 1) +
                                   20 * side,
                               width});
    }
    return best.second;
}

/// PNG keeps colours apart from opacity. An empty pixel takes a neighbour's colour, or scaling would darken the edge.
std::vector<std::uint32_t> straightened(const std::vector<std::uint32_t>& pixels, int width) {
    // Cairo stores colours multiplied by opacity. At an alpha of 128 a stored 64 becomes (64 * 255
    // + 64) / 128 = 128. It divides by alpha, so it must not be given an empty pixel. The result
    // has red in the lowest byte, which on a little-endian machine comes first in memory, as PNG
    // wants it.
    const auto straight = [](std::uint32_t pixel) {
        const std::uint32_t alpha = pixel >> 24;
        const auto channel = [&](int shift) {
            const std::uint32_t value = pixel >> shift & 255;
            return alpha == 255 ? value : std::min(255u, (value * 255 + alpha / 2) / alpha);
        };
        return channel(16) | channel(8) << 8 | channel(0) << 16;
    };
    static_assert(std::endian::native == std::endian::little);
    std::vector<std::uint32_t> rgba(pixels.size());
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        // The pixel itself comes first, so only an empty one borrows, and its opacity stays 0.
        // Before the first pixel the subtraction wraps round to a huge number, which the size
        // check turns away.
        for (const std::size_t from : {i, i - 1, i + 1, i - width, i + width}) {
            if (from >= pixels.size() || pixels[from] >> 24 == 0) continue;
            rgba[i] = straight(pixels[from]) | (pixels[i] & 0xFF000000);
            break;
        }
    }
    return rgba;
}

std::string pngOf(const std::vector<std::uint32_t>& pixels, int width) {
    const std::vector<std::uint32_t> rgba = straightened(pixels, width);
    const std::unique_ptr<spng_ctx, decltype(&spng_ctx_free)> png(spng_ctx_new(SPNG_CTX_ENCODER), spng_ctx_free);
    spng_set_option(png.get(), SPNG_ENCODE_TO_BUFFER, 1);
    // Flat colours pack best unfiltered, and that is also the fastest to read.
    spng_set_option(png.get(), SPNG_FILTER_CHOICE, SPNG_DISABLE_FILTERING);
    spng_set_option(png.get(), SPNG_IMG_COMPRESSION_LEVEL, 3);
    spng_ihdr header{std::uint32_t(width), std::uint32_t(rgba.size() / width), 8, SPNG_COLOR_TYPE_TRUECOLOR_ALPHA};
    spng_set_ihdr(png.get(), &header);
    int error = spng_encode_image(png.get(), rgba.data(), rgba.size() * 4, SPNG_FMT_PNG, SPNG_ENCODE_FINALIZE);
    std::size_t size = 0;
    // The buffer belongs to the caller once the encoder hands it over, hence the free; the
    // returned string is a copy.
    const std::unique_ptr<void, decltype(&std::free)> bytes(
        error ? nullptr : spng_get_png_buffer(png.get(), &size, &error), std::free);
    if (error) throw std::runtime_error(std::string("A picture can't be written: ") + spng_strerror(error));
    return {static_cast<const char*>(bytes.get()), size};
}

std::string descriptionOf(const Cutting& cutting) {
    std::string line = "  <SubTexture name=\"" + cutting.name + '"';
    const auto add = [&](const char* name, double value) {
        line += std::string(" ") + name + "=\"" + std::to_string(int(value)) + '"';
    };
    add("x", cutting.x + MARGIN);
    add("y", cutting.y + MARGIN);
    add("width", cutting.area.width());
    add("height", cutting.area.height());
    if (cutting.frame) {
        // Zero or negative, as the area lies inside the frame: a frame from -50 and an area from
        // -30 give -20.
        add("frameX", cutting.frame->left - cutting.area.left);
        add("frameY", cutting.frame->top - cutting.area.top);
        add("frameWidth", cutting.frame->width());
        add("frameHeight", cutting.frame->height());
    }
    return line + "/>\n";
}

class Fingerprint {
public:
    // The low half goes into the high one, and each number is mixed into what came before, so
    // order counts.
    void add(double number) {
        _low = std::rotl((_low ^ std::bit_cast<std::uint64_t>(number)) * 0x9E3779B97F4A7C15, 29);
        _high = std::rotl((_high + _low) * 0xBF58476D1CE4E5B9, 31);
    }
    void add(std::string_view text) {
        // The length goes first, so that "ab" and "c" differ from "a" and "bc".
        add(double(text.size()));
        for (const char letter : text) add(double(letter));
    }
    void add(const Area& area) {
        for (const double edge : {area.left, area.top, area.right, area.bottom}) add(edge);
    }
    void add(const Coat& coat) {
        add(double(coat.size()));
        // The binding names every field of a mark, so a new field stops the build here until it is
        // dealt with.
        for (const auto& [kind, colour, alpha, width, points, area, inner] : coat) {
            for (const double number : {double(kind), colour.r, colour.g, colour.b, alpha, width}) add(number);
            add(area);
            for (const Point& point : points) {
                add(point.x);
                add(point.y);
            }
            if (inner) add(*inner);
        }
    }
    std::string text() const {
        char digits[33];
        std::snprintf(digits, sizeof digits, "%016lx%016lx", _high, _low);
        return digits;
    }

private:
    std::uint64_t _low = 1, _high = 1;
};

}  // namespace

void Sheet::addCentred(std::string name, Coat coat) {
    const Area area = areaOf(coat).grown(1).whole();
    // The frame reaches equally far on both sides of the origin. An area from -10, -20 to 30, 5
    // gives 60 by 40; that is 2400 against 1000 + 4000, so it isn't trimmed.
    const double x = std::max(-area.left, area.right), y = std::max(-area.top, area.bottom);
    // Only a picture with much to spare is trimmed.
    pieces.push_back(
        {std::move(name), std::move(coat), {-x, -y, x, y}, 4 * x * y > area.width() * area.height() + 4000});
}

std::string Sheet::fingerprint() const {
    // Whatever painted depends on has to be added here, or a cache would hand out an old picture.
    Fingerprint print;
    print.add(PAINTING_CODE);  // a digest of the sources that turn marks into files
    for (const Piece& piece : pieces) {
        print.add(piece.name);
        print.add(piece.coat);
        print.add(piece.frame);
        print.add(double(piece.isTrimmed));
    }
    print.add(tiled.coat);
    print.add(tiled.area);
    return print.text();
}

Sheet::Painted Sheet::painted() const {
    // Such a picture has no margin and leaves the descriptor empty, which tells Press to write no
    // XML.
    if (pieces.size() == 1 && pieces[0].name.empty()) {
        const Surface surface = paint(pieces[0].coat, pieces[0].frame);
        const auto* pixels = reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface.get()));
        return {pngOf({pixels, pixels + widthOf(surface) * heightOf(surface)}, widthOf(surface))};
    }

    std::vector<Cutting> cuttings = cut(*this);
    // bestWidth leaves the cuttings as the last width it tried had them, so they must be arranged
    // again for the chosen one.
    const int width = bestWidth(cuttings), height = arrange(cuttings, width);
    if (std::max(width, height) > WIDEST)
        throw std::runtime_error("The pictures of an atlas take more room than it has");

    std::vector<std::uint32_t> pixels(std::size_t(width) * height);
    std::string descriptor = "<TextureAtlas>\n";
    for (const Cutting& cutting : cuttings) {
        for (int y = 0; y < cutting.height(); ++y)
            std::copy_n(cutting.pixelAt(cutting.area.left - MARGIN, cutting.area.top - MARGIN + y), cutting.width(),
                        &pixels[std::size_t(cutting.y + y) * width + cutting.x]);
        descriptor += descriptionOf(cutting);
    }
    return {pngOf(pixels, width), descriptor + "</TextureAtlas>\n"};
}

std::vector<Tile> tilesOf(const std::string& descriptor) {
    std::vector<Tile> tiles;
    for (auto at = descriptor.find(TILE_NAME); at != descriptor.npos; at = descriptor.find(TILE_NAME, at + 1)) {
        Tile tile{descriptor.substr(at, descriptor.find('"', at) - at)};
        // A name without two numbers after the prefix is passed over.
        if (std::sscanf(tile.name.c_str() + TILE_NAME.size(), "%lf_%lf", &tile.corner.x, &tile.corner.y) == 2)
            tiles.push_back(tile);
    }
    return tiles;
}

}  // namespace brinvale::tools
