#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "engine/OpacityMask.h"
#include "engine/TextureManager.h"
#include "engine/TexturePage.h"

namespace brinvale {

/// A bitmap's place in the graphics processor's memory, and its opacity in ours. Textures of one atlas share it.
class TextureStorage {
public:
    /// The place has room for a border of one pixel unless the bitmap has the page for itself.
    TextureStorage(std::shared_ptr<TexturePage> page, const PixelRect& place, const Ref<Bitmap>& bitmap,
                   const TextureOptions& options);
    ~TextureStorage() { release(); }
    TextureStorage(const TextureStorage&) = delete;
    TextureStorage& operator=(const TextureStorage&) = delete;

    void show(const Ref<Bitmap>& bitmap);
    /// For the page: uploads what waits.
    void send();
    /// Gives the graphics processor's memory back; what was made of it is drawn no more.
    void release();

    /// The bitmap's place on its page (left, top, width, height), as shaders count: from 0 to 1.
    std::array<float, 4> area() const;

    /// Until it is released.
    int alphaAt(int x, int y) const;

    const int width, height;
    const bool repeats, isPremultiplied;
    TextureFilter filtering;
    std::shared_ptr<TexturePage> page;  ///< none once released
    const int x, y;                     ///< the bitmap's corner on the page
    Ref<Bitmap> bitmap;                 ///< until it is let go

private:
    const PixelRect _place;
    std::shared_ptr<const Pixels> _unsent;
    OpacityMask _opacity;  // of what was sent
};

}  // namespace brinvale
