/*
 * Chooses one texture, shows it in the inner image and fits that to the control. Each setter that
 * changes the choice goes through showTexture(), which asks skin(), sets the measured size and
 * ends in placeImage(); a resized container calls placeImage() alone.
 */
#include "ui/controls/MultiTextureImage.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "ui/utils/CopyLook.h"

namespace brinvale {

void MultiTextureImage::init() {
    ImageControl::init();
    container()->onResized().add(on<&MultiTextureImage::placeImage>(this));
}

Ref<Image> MultiTextureImage::clone() {
    const auto copy = make<MultiTextureImage>(factory());
    copyLook(*this, *copy);
    copy->setTextures(_textures);
    copy->setTextureIndex(_textureIndex);
    copy->setScaleUp(_scaleUp);
    // Has to follow setTextureIndex(), which drops a texture of its own when the index changes.
    copy->setSkin(_texture);
    return copy;
}

const Ref<UITexture>& MultiTextureImage::skin() const {
    static const Ref<UITexture> none;
    if (_texture) return _texture;
    return _textureIndex >= 0 && _textureIndex < static_cast<int>(_textures.size()) ? _textures[_textureIndex] : none;
}

void MultiTextureImage::setSkin(const Ref<UITexture>& skin) {
    if (skin == _texture) return;
    _texture = skin;
    showTexture();
}

void MultiTextureImage::setTextures(const std::vector<Ref<UITexture>>& textures) {
    _textures = textures;
    showTexture();
}

void MultiTextureImage::setTextureIndex(int index) {
    // The same index again changes nothing, so a texture from setSkin() stays in front of the
    // list.
    if (index == _textureIndex) return;
    _textureIndex = index;
    _texture = nullptr;
    showTexture();
}

void MultiTextureImage::setScaleUp(bool scale) {
    if (scale == _scaleUp) return;
    _scaleUp = scale;
    showTexture();
}

void MultiTextureImage::showTexture() {
    const Ref<UITexture> texture = skin();
    image()->setSkin(texture);
    // Without scaling, a texture leaves the measured size as it was; only the lack of one sets it
    // to 0.
    if (_scaleUp || !texture) {
        setMeasuredWidth(texture ? texture->width() : 0);
        setMeasuredHeight(texture ? texture->height() : 0);
    }
    // Needed besides the resize signal, since a new picture may leave the size as it is.
    placeImage();
}

void MultiTextureImage::placeImage() {
    const Ref<UITexture> texture = skin();
    if (!texture) return;
    if (_scaleUp) {
        // The container's scale grows the image around its centre.
        image()->setX((container()->width() - width()) / 2);
        image()->setY((container()->height() - height()) / 2);
        image()->setWidth(width());
        image()->setHeight(height());
        return;
    }
    // A side of 0 would shrink the picture to nothing, so the image then keeps the size it has.
    // Otherwise a texture of 200 x 100 in a control of 100 x 80 gets the scale 0.5, the smallest
    // of 1, 0.5 and 0.8, and becomes 100 x 50. Its corner is still reckoned from 200 x 100, at -50
    // and -10.
    if (width() != 0 && height() != 0) {
        const double scale = std::min({1.0, width() / texture->width(), height() / texture->height()});
        image()->setWidth(std::floor(texture->width() * scale));
        image()->setHeight(std::floor(texture->height() * scale));
    }
    // Views are drawn for this: a picture that had to shrink keeps the corner of the full one.
    image()->setX(roundHalfUp((width() - texture->width()) / 2));
    image()->setY(roundHalfUp((height() - texture->height()) / 2));
}

const ClassTable& MultiTextureImage::classTable() {
    static const ClassTable table =
        ClassTable::of<MultiTextureImage>("MultiTextureImage", ImageControl::classTable())
            .property("textures", "Array<Dynamic>", &MultiTextureImage::textures, &MultiTextureImage::setTextures)
            .property("textureIndex", "Int", &MultiTextureImage::textureIndex, &MultiTextureImage::setTextureIndex)
            .property("scaleUp", "Bool", &MultiTextureImage::scaleUp, &MultiTextureImage::setScaleUp)
            .creatable(madeWithFactory<MultiTextureImage>);
    return table;
}

}  // namespace brinvale
