/*
 * Turns pictures of the display list into textures and passes them to the batcher with their place
 * and tint. begin() must come first: it sets the batcher that draw(), veil() and the mask calls
 * use without a check, and drops the uploads whose bitmaps are gone. textureOf() keeps one upload
 * for each bitmap.
 */
#include "engine/display/StagePainter.h"

#include "engine/Engine.h"

namespace brinvale {

void StagePainter::clear() {
    for (auto& [key, upload] : _uploads) upload.texture->dispose();
    _uploads.clear();
}

void StagePainter::begin(Batcher& batcher) {
    _batcher = &batcher;
    // The weak reference keeps no bitmap alive; once it can't be locked, or the bitmap is
    // disposed, the texture goes too.
    std::erase_if(_uploads, [](auto& entry) {
        const auto bitmap = entry.second.bitmap.lock();
        if (bitmap && !bitmap->isDisposed()) return false;
        entry.second.texture->dispose();
        return true;
    });
}

Texture& StagePainter::textureOf(const Picture& picture) {
    Upload& upload = _uploads[picture.bitmap.get()];
    // A bitmap seen for the first time has an empty entry here and falls through to the upload.
    if (upload.texture && !upload.texture->isDisposed() && upload.revision == picture.bitmap->revision())
        return *upload.texture;
    if (upload.texture) upload.texture->dispose();
    upload.bitmap = picture.bitmap;
    upload.revision = picture.bitmap->revision();
    upload.texture = Engine::instance().textures().create(
        "display list " + std::to_string(++_lastId), picture.bitmap,
        {.isPremultiplied = picture.isPremultiplied,
         .filtering = picture.isSmooth ? TextureFilter::LINEAR : TextureFilter::NEAREST});
    upload.texture->releaseBitmap();
    return *upload.texture;
}

void StagePainter::draw(const Picture& picture, const Rect& area, const Transform& place, const Tint& tint) {
    const Texture& texture = textureOf(picture);
    _batcher->drawPart(texture, {0, 0, texture.width(), texture.height()}, area, place, tint);
}

void StagePainter::veil() { _batcher->veil(); }

std::optional<Rect> StagePainter::mask() const { return _batcher->mask(); }

void StagePainter::setMask(const std::optional<Rect>& mask) { _batcher->setMask(mask); }

}  // namespace brinvale
