/*
 * Gives access to a region of a bitmap whose pixels and page lie in a storage shared with other
 * textures. Size and place belong to the texture; opacity, repeating and upload state are asked of
 * the storage.
 */
#include "engine/Texture.h"

#include "base/Error.h"
#include "base/Numbers.h"
#include "engine/TextureStorage.h"

namespace brinvale {

Texture::Texture(std::string id, std::shared_ptr<TextureStorage> storage, const Rect& region, double scaleFactor)
    : _id(std::move(id)), _storage(std::move(storage)), _region(region), _scaleFactor(scaleFactor) {}

int Texture::alphaAt(double u, double v) const {
    if (!isUploaded()) return 0;
    const auto pixel = [](double at, double start, double size, int limit) {
        const int last = toInt32(start + size) - 1;
        // A point at 1 would fall just outside: in a region from 10 with a width of 20 it gives
        // 30, and is held at 29.
        return std::clamp(toInt32(start + at * size), toInt32(start), std::clamp(last, 0, limit - 1));
    };
    return _storage->alphaAt(pixel(u, _region.x, _region.width, _storage->width),
                             pixel(v, _region.y, _region.height, _storage->height));
}

bool Texture::isRepeating() const { return _storage->repeats; }
bool Texture::isPremultiplied() const { return _storage->isPremultiplied; }
bool Texture::isUploaded() const { return _storage->page != nullptr; }

Ref<Bitmap> Texture::bitmap() const { return _storage->bitmap; }
void Texture::releaseBitmap() { _storage->bitmap = nullptr; }

void Texture::update(const Ref<Bitmap>& bitmap) {
    // The size is the whole bitmap's, not the region's: an update through a part changes every
    // picture of that bitmap.
    if (bitmap->width() != _storage->width || bitmap->height() != _storage->height)
        throw Error("The texture \"" + _id + "\" takes only bitmaps of its own size");
    _storage->show(bitmap);
}

void Texture::onDispose() {
    // The pointer is cleared before the call. forget() disposes of the parts of a whole picture,
    // and only after that is their common storage released.
    if (_manager) std::exchange(_manager, nullptr)->forget(*this);
    if (!_isPart) _storage->release();
}

}  // namespace brinvale
