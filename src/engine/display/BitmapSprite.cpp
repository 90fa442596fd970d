/*
 * Draws one shared bitmap at its own pixel size through the painter, and draws nothing when it is
 * missing or disposed.
 */
#include "engine/display/BitmapSprite.h"

namespace brinvale {

BitmapSprite::BitmapSprite(Ref<Bitmap> bitmap) : _picture{std::move(bitmap)} { setMouseEnabled(false); }

void BitmapSprite::setBitmap(Ref<Bitmap> bitmap) {
    _picture.bitmap = std::move(bitmap);
    // Called even for the same bitmap, whose pixels may have changed since filters used them.
    changed();
}

Rect BitmapSprite::bounds() const {
    const auto& bitmap = _picture.bitmap;
    if (!bitmap) return {};
    return {0, 0, static_cast<double>(bitmap->width()), static_cast<double>(bitmap->height())};
}

void BitmapSprite::draw(Painter& painter, const Transform& place, const Tint& tint) {
    if (_picture.bitmap && !_picture.bitmap->isDisposed()) painter.draw(_picture, bounds(), place, tint * _tint);
}

}  // namespace brinvale
