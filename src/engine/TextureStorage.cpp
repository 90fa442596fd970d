#include "engine/TextureStorage.h"

#include <span>

namespace brinvale {

namespace {

/// Everything is blended with colours that are multiplied by their opacity: no dark edges, and one way to blend.
void premultiply(std::span<std::uint8_t> rgba) {
    for (std::uint8_t *pixel = rgba.data(), *end = pixel + rgba.size(); pixel != end; pixel += 4) {
        const unsigned alpha = pixel[3];
        if (alpha == 255) continue;
        for (int c = 0; c < 3; ++c) pixel[c] = static_cast<std::uint8_t>((pixel[c] * alpha + 127) / 255);
    }
}

/// Adds a row with its outermost pixels repeated beside it, so that smoothing never mixes in a neighbour's. Rows above
/// and below the picture repeat it, too.
void addBorderedRow(Bytes& strip, const Pixels& pixels, int y, int border) {
    const std::size_t length = std::size_t{4} * pixels.width;
    const auto* row = pixels.rgba.data() + std::clamp(y, 0, pixels.height - 1) * length;
    if (border) strip.insert(strip.end(), row, row + 4);
    strip.insert(strip.end(), row, row + length);
    if (border) strip.insert(strip.end(), row + length - 4, row + length);
}

}  // namespace

TextureStorage::TextureStorage(std::shared_ptr<TexturePage> page, const PixelRect& place, const Ref<Bitmap>& bitmap,
                               const TextureOptions& options)
    : width(bitmap->width()),
      height(bitmap->height()),
      repeats(options.repeats),
      isPremultiplied(options.isPremultiplied),
      filtering(options.filtering),
      page(std::move(page)),
      x(place.x + (place.width - width) / 2),
      y(place.y + (place.height - height) / 2),
      _place(place) {
    show(bitmap);
}

void TextureStorage::show(const Ref<Bitmap>& source) {
    if (!page) return;
    bitmap = source;
    _unsent = source->snapshot();
    page->expect(*this);
}

void TextureStorage::send() {
    const auto pixels = std::exchange(_unsent, nullptr);
    _opacity = OpacityMask(*pixels);
    // In strips that stay in the processor's cache, and need no second copy of the whole picture.
    constexpr int STRIP_PIXELS = 64 * 1024;
    const int border = x - _place.x, rowsOfStrip = std::max(STRIP_PIXELS / _place.width, 1);
    Bytes strip;
    for (int top = 0; top < _place.height; top += rowsOfStrip) {
        const int rows = std::min(rowsOfStrip, _place.height - top);
        strip.clear();
        strip.reserve(std::size_t{4} * _place.width * rows);
        for (int row = top; row < top + rows; ++row) addBorderedRow(strip, *pixels, row - border, border);
        if (!isPremultiplied) premultiply(strip);
        page->upload({_place.x, _place.y + top, _place.width, rows}, strip.data());
    }
}

int TextureStorage::alphaAt(int x, int y) const {
    const std::size_t index = std::size_t(y) * width + x;
    return _unsent ? _unsent->rgba[index * 4 + 3] : _opacity.at(index);
}

std::array<float, 4> TextureStorage::area() const {
    const float across = 1.0f / page->width(), down = 1.0f / page->height();
    return {x * across, y * down, width * across, height * down};
}

void TextureStorage::release() {
    if (page) page->forget(*this), page->free(_place);
    _unsent = nullptr;
    page = nullptr;
    bitmap = nullptr;
    _opacity = {};
}

}  // namespace brinvale
