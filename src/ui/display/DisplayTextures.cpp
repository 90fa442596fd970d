/*
 * Wraps bitmaps as textures and cuts the stretchable kinds into three or nine pieces when they are
 * made. A cut texture shares the whole bitmap with the texture it came from but owns its pieces,
 * and the two dispose methods follow this split.
 */
#include "ui/display/DisplayTextures.h"

#include <algorithm>

#include "base/ClassTable.h"
#include "base/Numbers.h"

namespace brinvale {

namespace {

Ref<Bitmap> cut(const Bitmap& whole, double x, double y, double width, double height) {
    const PixelRect area{toInt32(x), toInt32(y), toInt32(width), toInt32(height)};
    // Ends that overlap leave a middle of negative length, which gives no piece, just like an
    // empty one.
    return area.width > 0 && area.height > 0 ? whole.region(area) : nullptr;
}

template <std::size_t COUNT>
void disposeAll(std::array<Ref<Bitmap>, COUNT>& pieces) {
    for (auto& piece : pieces) {
        if (piece) piece->dispose();
        piece = nullptr;
    }
}

}  // namespace

void DisplayUITexture::dispose() {
    _bitmap->dispose();
    Object::dispose();
}

Ref<UITexture> DisplayUITexture::setDebugId(const std::string& name) {
    _debugId = "T" + name;
    return refOf<UITexture>(this);
}

const ClassTable& DisplayUITexture::classTable() {
    static const ClassTable table = ClassTable::of<DisplayUITexture>("DisplayUITexture", Object::classTable())
                                        .readOnly("debugId", "String", &DisplayUITexture::debugId);
    return table;
}

DisplayScale3Texture::DisplayScale3Texture(const DisplayUITexture& texture, double firstRegion, double secondRegion,
                                           bool horizontal)
    : DisplayUITexture(texture.bitmap()), _horizontal(horizontal) {
    // Each region is limited to the side by itself. For a width of 100 with regions 30 and 20, the
    // pieces start at 0, 30 and 80 and are 30, 50 and 20 long.
    const double side = horizontal ? width() : height();
    _firstRegion = std::clamp(firstRegion, 0.0, side);
    _secondRegion = std::clamp(secondRegion, 0.0, side);

    const std::array<double, 3> starts{0, _firstRegion, side - _secondRegion};
    const std::array<double, 3> lengths{_firstRegion, side - _firstRegion - _secondRegion, _secondRegion};
    for (std::size_t i = 0; i < _pieces.size(); ++i)
        _pieces[i] = horizontal ? cut(*bitmap(), starts[i], 0, lengths[i], height())
                                : cut(*bitmap(), 0, starts[i], width(), lengths[i]);
}

void DisplayScale3Texture::dispose() {
    disposeAll(_pieces);
    // Passes over DisplayUITexture::dispose, which would free the bitmap that is shared.
    Object::dispose();
}

DisplayScale9Texture::DisplayScale9Texture(const DisplayUITexture& texture, const UIRectangle& slice)
    : DisplayUITexture(texture.bitmap()),
      _slice{std::clamp(slice.x, 0.0, width()), std::clamp(slice.y, 0.0, height()),
             std::clamp(slice.width, 0.0, width()), std::clamp(slice.height, 0.0, height())} {
    const std::array<double, 3> lefts{0, _slice.x, width() - _slice.width};
    const std::array<double, 3> widths{_slice.x, width() - _slice.x - _slice.width, _slice.width};
    const std::array<double, 3> tops{0, _slice.y, height() - _slice.height};
    const std::array<double, 3> heights{_slice.y, height() - _slice.y - _slice.height, _slice.height};
    for (std::size_t i = 0; i < _pieces.size(); ++i)
        _pieces[i] = cut(*bitmap(), lefts[i % 3], tops[i / 3], widths[i % 3], heights[i / 3]);
}

void DisplayScale9Texture::dispose() {
    disposeAll(_pieces);
    Object::dispose();
}

}  // namespace brinvale
