#include "engine/TextureStorage.h"

namespace brinvale {

namespace {

/// Opacity on its own; empty when everything is opaque.
std::vector<std::uint8_t> alphaOf(const Pixels& pixels) {
    const std::size_t count = pixels.rgba.size() / 4;
    std::vector<std::uint8_t> alpha(count);
    std::uint8_t all = 255;
    for (std::size_t i = 0; i < count; ++i) all &= alpha[i] = pixels.rgba[i * 4 + 3];
    if (all == 255) alpha.clear();
    return alpha;
}

/// Everything is blended with colours that are multiplied by their opacity: no dark edges, and one way to blend.
void premultiply(Bytes& rgba) {
    for (std::size_t i = 0; i < rgba.size(); i += 4) {
        const unsigned alpha = rgba[i + 3];
        if (alpha == 255) continue;
        for (std::size_t c = i; c < i + 3; ++c) rgba[c] = static_cast<std::uint8_t>((rgba[c] * alpha + 127) / 255);
    }
}

/// The pixels with their outermost ones repeated around them, so that smoothing never mixes in a neighbour's.
Bytes bordered(const Pixels& pixels, int border) {
    const std::size_t width = pixels.width, row = (width + 2 * border) * 4;
    Bytes result;
    result.reserve(row * (pixels.height + 2 * border));
    for (int y = -border; y < pixels.height + border; ++y) {
        const auto* line = pixels.rgba.data() + std::clamp(y, 0, pixels.height - 1) * width * 4;
        if (border) result.insert(result.end(), line, line + 4);
        result.insert(result.end(), line, line + width * 4);
        if (border) result.insert(result.end(), line + (width - 1) * 4, line + width * 4);
    }
    return result;
}

}  // namespace

TextureStorage::TextureStorage(std::shared_ptr<TexturePage> page, const PixelRect& place, const Ref<Bitmap>& bitmap,
                               const TextureOptions& options)
    : width(bitmap->width()),
      height(bitmap->height()),
      repeats(options.repeats),
      isPremultiplied(options.isPremultiplied),
      filtering(options.filtering.value_or(TextureFilter::LINEAR)),
      page(std::move(page)),
      x(place.x + (place.width - width) / 2),
      y(place.y + (place.height - height) / 2),
      _place(place) {
    upload(bitmap);
}

void TextureStorage::upload(const Ref<Bitmap>& source) {
    if (!page) return;
    _alpha = alphaOf(source->pixels());
    Bytes pixels = bordered(source->pixels(), x - _place.x);
    if (!isPremultiplied && !_alpha.empty()) premultiply(pixels);
    page->upload(_place, pixels.data());
    bitmap = source;
}

std::array<float, 4> TextureStorage::area() const {
    const float across = 1.0f / page->width(), down = 1.0f / page->height();
    return {x * across, y * down, width * across, height * down};
}

void TextureStorage::release() {
    if (page) page->free(_place);
    page = nullptr;
    bitmap = nullptr;
    _alpha.clear();
}

}  // namespace brinvale
