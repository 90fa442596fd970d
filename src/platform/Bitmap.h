#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "base/Object.h"
#include "platform/Bytes.h"

namespace brinvale {

struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
};

/// Plain pixels, good on any thread: rows from the top, four bytes each (red, green, blue, alpha), straight alpha.
struct Pixels {
    int width = 0, height = 0;
    Bytes rgba;
};

/// A picture in memory. Disposing it frees its pixels; it keeps its size.
class Bitmap : public Object {
public:
    /// Filled with one colour, 0xAARRGGBB. Throws when a side is below 1 or the picture is larger than the limits.
    Bitmap(int width, int height, std::uint32_t argb = 0);
    explicit Bitmap(Pixels pixels);

    /// Throws an error with the name when a picture of that size is beyond the limits.
    static void checkSize(std::int64_t width, std::int64_t height, std::string_view name);

    int width() const { return _pixels->width; }
    int height() const { return _pixels->height; }

    /// The pixels, row by row; none once disposed.
    const std::uint8_t* data() const { return _pixels->rgba.empty() ? nullptr : _pixels->rgba.data(); }
    std::uint8_t* data() { return _pixels->rgba.empty() ? nullptr : ownPixels().rgba.data(); }
    const Pixels& pixels() const { return *_pixels; }
    /// The pixels as they are now, whatever becomes of the bitmap. They are copied only if it is changed meanwhile.
    std::shared_ptr<const Pixels> snapshot() const { return _pixels; }

    /// Grows with every change made by the calls below, so that whoever keeps a copy notices.
    int revision() const { return _revision; }

    /// One pixel as 0xAARRGGBB; 0 outside.
    std::uint32_t pixel(int x, int y) const;
    void setPixel(int x, int y, std::uint32_t argb);
    std::uint8_t alpha(int x, int y) const { return static_cast<std::uint8_t>(pixel(x, y) >> 24); }

    void fill(std::uint32_t argb);
    void fill(PixelRect area, std::uint32_t argb);

    /// Replaces pixels with a region of another picture; what lies outside of either is left out.
    void copy(const Bitmap& source, PixelRect region, int x, int y);

    struct Placement {
        double x = 0, y = 0;
        double scaleX = 1, scaleY = 1;
        std::optional<PixelRect> clip = {};  ///< nothing outside of it changes
        bool smooth = false;
    };
    /// Draws another picture over this one.
    void draw(const Bitmap& source, const Placement& placement);

    /// A copy of a region, clipped to the picture.
    Ref<Bitmap> region(PixelRect area) const;

protected:
    void onDispose() override;

private:
    Pixels& ownPixels();

    std::shared_ptr<Pixels> _pixels;
    int _revision = 0;
};

}  // namespace brinvale
