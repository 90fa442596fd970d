/*
 * Holds a picture as rows of red, green, blue and alpha bytes, with colours not multiplied by
 * alpha, and fills, copies and draws on it. Pixels may be shared, so each change goes through
 * ownPixels() first, which makes a copy if anyone else holds them, and then raises the revision.
 * Areas are cut to the picture before a pixel is touched, because at() checks nothing. After
 * disposal the size remains but the bytes are gone, which is why the methods ask data() before
 * they touch pixels.
 */
#include "platform/Bitmap.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <string>

#include "base/Error.h"
#include "platform/Limits.h"

namespace brinvale {

namespace {

constexpr std::size_t BYTES = 4;

// Kept as floats, so that sampling and mixing round only once, when blend() writes the bytes.
struct Colour {
    float red = 0, green = 0, blue = 0, alpha = 0;  // 0 to 255, straight
};

PixelRect overlap(PixelRect a, PixelRect b) {
    // 64 bits: a region from outside may reach beyond all numbers.
    const std::int64_t left = std::max(a.x, b.x), top = std::max(a.y, b.y);
    const std::int64_t right = std::min<std::int64_t>(std::int64_t{a.x} + a.width, std::int64_t{b.x} + b.width);
    const std::int64_t bottom = std::min<std::int64_t>(std::int64_t{a.y} + a.height, std::int64_t{b.y} + b.height);
    if (right <= left || bottom <= top) return {};
    return {static_cast<int>(left), static_cast<int>(top), static_cast<int>(right - left),
            static_cast<int>(bottom - top)};
}

// The caller must keep x and y inside the picture. The row is widened before it is multiplied, so
// the offset isn't worked out in int.
std::uint8_t* at(Pixels& pixels, int x, int y) {
    return pixels.rgba.data() + (static_cast<std::size_t>(y) * pixels.width + x) * BYTES;
}
const std::uint8_t* at(const Pixels& pixels, int x, int y) { return at(const_cast<Pixels&>(pixels), x, y); }

void blend(std::uint8_t* under, const Colour& over) {
    if (over.alpha <= 0) return;
    if (over.alpha >= 255 || under[3] == 0) {
        const float colour[] = {over.red, over.green, over.blue, over.alpha};
        for (int i = 0; i < 4; ++i) under[i] = static_cast<std::uint8_t>(colour[i] + 0.5f);
        return;
    }
    // What lies below shows through by what the upper alpha leaves. Red with alpha 128 over opaque
    // blue: rest is 127 and alpha 255, so red becomes 128, blue 127 and the result stays opaque.
    // The sum can't be 0 here, as over.alpha is above 0.
    const float rest = under[3] * (255 - over.alpha) / 255;
    const float alpha = over.alpha + rest;
    const auto mix = [&](float above, std::uint8_t below) {
        return static_cast<std::uint8_t>((above * over.alpha + below * rest) / alpha + 0.5f);
    };
    under[0] = mix(over.red, under[0]);
    under[1] = mix(over.green, under[1]);
    under[2] = mix(over.blue, under[2]);
    under[3] = static_cast<std::uint8_t>(alpha + 0.5f);
}

// Places outside take the nearest edge pixel, so smoothAt() may ask for neighbours beyond the
// border.
Colour colourAt(const Pixels& pixels, int x, int y) {
    const std::uint8_t* pixel = at(pixels, std::clamp(x, 0, pixels.width - 1), std::clamp(y, 0, pixels.height - 1));
    return {float(pixel[0]), float(pixel[1]), float(pixel[2]), float(pixel[3])};
}

/// Between four pixels, each weighed with its alpha so that see-through ones don't bleed their colour.
Colour smoothAt(const Pixels& pixels, double x, double y) {
    // Pixel centres lie at halves: x = 2.5 gives left 2 and right 0, so column 2 alone counts,
    // while x = 3 mixes columns 2 and 3 equally.
    const double left = std::floor(x - 0.5), top = std::floor(y - 0.5);
    const auto right = static_cast<float>(x - 0.5 - left), down = static_cast<float>(y - 0.5 - top);
    Colour sum;
    for (int i = 0; i < 4; ++i) {
        const float weight = (i & 1 ? right : 1 - right) * (i & 2 ? down : 1 - down);
        const Colour part = colourAt(pixels, static_cast<int>(left) + (i & 1), static_cast<int>(top) + (i >> 1));
        // Half an opaque red pixel and half a see-through one give alpha 127.5, and after the
        // division below the red is still 255.
        const float share = weight * part.alpha;
        sum.red += part.red * share;
        sum.green += part.green * share;
        sum.blue += part.blue * share;
        sum.alpha += share;
    }
    if (sum.alpha <= 0) return {};
    return {sum.red / sum.alpha, sum.green / sum.alpha, sum.blue / sum.alpha, sum.alpha};
}

}  // namespace

Bitmap::Bitmap(int width, int height, std::uint32_t argb) {
    // Comes before the allocation, so that a negative or huge size never gets that far.
    checkSize(width, height, "A picture");
    _pixels = std::make_shared<Pixels>(Pixels{width, height, Bytes(static_cast<std::size_t>(width) * height * BYTES)});
    if (argb) fill(argb);
}

Bitmap::Bitmap(Pixels pixels) : _pixels(std::make_shared<Pixels>(std::move(pixels))) {
    checkSize(width(), height(), "A picture");
    if (_pixels->rgba.size() != static_cast<std::size_t>(width()) * height() * BYTES)
        throw Error("The pixels of a picture don't fit its size");
}

void Bitmap::checkSize(std::int64_t width, std::int64_t height, std::string_view name) {
    // The sides are tested first, so the product is only formed from sides within the limit.
    if (width < 1 || height < 1 || width > limits::PICTURE_SIDE || height > limits::PICTURE_SIDE ||
        width * height > limits::PICTURE_PIXELS)
        throw Error(std::string(name) + " can't have the size " + std::to_string(width) + " x " +
                    std::to_string(height));
}

std::uint32_t Bitmap::pixel(int x, int y) const {
    if (!data() || x < 0 || y < 0 || x >= width() || y >= height()) return 0;
    const std::uint8_t* pixel = at(*_pixels, x, y);
    // The bytes 10 20 30 FF, in hexadecimal, come back as FF102030.
    return std::uint32_t{pixel[3]} << 24 | pixel[0] << 16 | pixel[1] << 8 | pixel[2];
}

void Bitmap::setPixel(int x, int y, std::uint32_t argb) { fill({x, y, 1, 1}, argb); }

void Bitmap::fill(std::uint32_t argb) { fill({0, 0, width(), height()}, argb); }

void Bitmap::fill(PixelRect area, std::uint32_t argb) {
    if (!data()) return;
    Pixels& pixels = ownPixels();
    ++_revision;
    // An area outside the picture is cut away without an error. The colour replaces what was
    // there, alpha included, and isn't blended.
    const PixelRect inside = overlap(area, {0, 0, width(), height()});
    const std::uint8_t colour[BYTES] = {static_cast<std::uint8_t>(argb >> 16), static_cast<std::uint8_t>(argb >> 8),
                                        static_cast<std::uint8_t>(argb), static_cast<std::uint8_t>(argb >> 24)};
    for (int y = inside.y; y < inside.y + inside.height; ++y) {
        std::uint8_t* pixel = at(pixels, inside.x, y);
        for (int x = 0; x < inside.width; ++x, pixel += BYTES) std::memcpy(pixel, colour, BYTES);
    }
}

void Bitmap::copy(const Bitmap& source, PixelRect region, int x, int y) {
    if (!data() || !source.data()) return;
    Pixels& pixels = ownPixels();
    ++_revision;
    // First what the source has, then what fits here.
    const PixelRect from = overlap(region, {0, 0, source.width(), source.height()});
    // The shift comes from the uncut region, so cutting doesn't move the picture. A region from x
    // = -2 with width 5, copied to 10, has shift 12: source columns 0 to 2 land on 12 to 14.
    const std::int64_t shiftX = std::int64_t{x} - region.x, shiftY = std::int64_t{y} - region.y;
    const std::int64_t left = std::max<std::int64_t>(from.x + shiftX, 0);
    const std::int64_t top = std::max<std::int64_t>(from.y + shiftY, 0);
    const std::int64_t right = std::min<std::int64_t>(from.x + shiftX + from.width, width());
    const std::int64_t bottom = std::min<std::int64_t>(from.y + shiftY + from.height, height());
    if (right <= left || bottom <= top) return;
    const std::size_t bytes = static_cast<std::size_t>(right - left) * BYTES;
    const bool upwards = &source == this && shiftY > 0;  // don't overwrite rows that are still to be read
    for (std::int64_t i = 0; i < bottom - top; ++i) {
        const auto row = static_cast<int>(upwards ? bottom - 1 - i : top + i);
        // Within one bitmap, source and target may overlap in the same row, which memmove allows.
        std::memmove(at(pixels, static_cast<int>(left), row),
                     at(*source._pixels, static_cast<int>(left - shiftX), static_cast<int>(row - shiftY)), bytes);
    }
}

void Bitmap::draw(const Bitmap& source, const Placement& placement) {
    const auto& [x, y, scaleX, scaleY, clip, smooth] = placement;
    const auto from = source.snapshot();  // it may be this very bitmap
    if (!data() || !source.data() || !(std::isfinite(x) && std::isfinite(y))) return;
    if (!(std::isfinite(scaleX) && std::isfinite(scaleY)) || scaleX == 0 || scaleY == 0) return;
    Pixels& pixels = ownPixels();
    ++_revision;

    // The pixels whose centres the source covers; a negative scale mirrors it to the other side of its place.
    const auto cover = [](double from, double length, int limit) {
        // A centre on the low edge counts and one on the high edge doesn't, so pictures side by
        // side share no pixel. From 1.5 with length 2, the columns are 1 and 2. Clamping comes
        // before the cast, since a double beyond int can't be converted.
        const double low = std::min(from, from + length), high = std::max(from, from + length);
        const int first = static_cast<int>(std::clamp(std::ceil(low - 0.5), 0.0, double(limit)));
        const int last = static_cast<int>(std::clamp(std::ceil(high - 0.5), 0.0, double(limit)));
        return std::pair(first, last - first);
    };
    const auto [left, columns] = cover(x, source.width() * scaleX, width());
    const auto [top, rows] = cover(y, source.height() * scaleY, height());
    PixelRect area{left, top, columns, rows};
    if (clip) area = overlap(area, *clip);

    for (int row = area.y; row < area.y + area.height; ++row) {
        // Leads the pixel's centre back into the source. With scale -1 at place 10, the centre 9.5
        // gives 0.5, the first pixel, and 8.5 gives the second.
        const double sourceY = (row + 0.5 - y) / scaleY;
        for (int column = area.x; column < area.x + area.width; ++column) {
            const double sourceX = (column + 0.5 - x) / scaleX;
            blend(at(pixels, column, row), smooth ? smoothAt(*from, sourceX, sourceY)
                                                  : colourAt(*from, static_cast<int>(std::floor(sourceX)),
                                                             static_cast<int>(std::floor(sourceY))));
        }
    }
}

// The part has pixels of its own. An area wholly outside leaves no size, which the constructor
// refuses with an Error.
Ref<Bitmap> Bitmap::region(PixelRect area) const {
    const PixelRect inside = overlap(area, {0, 0, width(), height()});
    const auto part = make<Bitmap>(inside.width, inside.height);
    part->copy(*this, inside, 0, 0);
    return part;
}

// Must be called before a pointer into the pixels is taken for writing, as it may replace them.
Pixels& Bitmap::ownPixels() {
    if (_pixels.use_count() > 1) _pixels = std::make_shared<Pixels>(*_pixels);
    return *_pixels;
}

// Puts an empty set in place instead of clearing the old one, so that others who share those
// pixels keep them.
void Bitmap::onDispose() { _pixels = std::make_shared<Pixels>(Pixels{width(), height(), {}}); }

}  // namespace brinvale
