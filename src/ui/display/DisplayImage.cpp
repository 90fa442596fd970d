/*
 * Draws a skin inside one sprite and keeps it in step with the control's place, size, turn and
 * tint. setSkin picks or reuses an FImage for the kind of texture, and the native setters store
 * their value first and then pass it on. Geometry goes through place(), which reads _area and
 * _rotation together, so the setters may come in any order and before there is a skin.
 */
#include "ui/display/DisplayImage.h"

#include <numbers>

#include "base/Numbers.h"
#include "ui/base/IUIFactory.h"
#include "ui/base/Position.h"
#include "ui/utils/CopyLook.h"

namespace brinvale {

DisplayImage::DisplayImage(DisplayFramework& framework) : DisplayImage(framework, make<Sprite>()) {}

DisplayImage::DisplayImage(DisplayFramework& framework, Ref<Sprite> sprite)
    : DisplayUIControl(framework, sprite), _sprite(std::move(sprite)) {
    _sprite->setMouseEnabled(false);
}

Ref<Image> DisplayImage::clone() { return copyImage(*this, _texture); }

void DisplayImage::setSkin(const Ref<UITexture>& skin) {
    if (skin == _texture) return;
    _texture = skin;
    const auto texture = std::dynamic_pointer_cast<DisplayUITexture>(skin);
    // A picture is reused while it fits the kind of texture. A new one knows neither size nor
    // tint: the tint is given here, the size by place() at the end.
    if (texture && !(_picture && _picture->fits(*texture))) {
        _picture = FImage::make(*_sprite, *texture, framework().deviceScale());
        // A tint costs a little brightness, which an untouched picture keeps.
        if (_color != 0xFFFFFF || _alpha != 1) _picture->setTint(_color, _alpha);
    }
    // Without a usable texture the old picture stays, but hides its pieces, and the measured size
    // falls to 0.
    if (_picture) _picture->setTexture(texture);
    setMeasuredWidth(texture ? texture->width() : 0);
    setMeasuredHeight(texture ? texture->height() : 0);
    place();
}

void DisplayImage::place() {
    if (_picture) _picture->setSize(_area.width, _area.height);
    // Turning about the centre: the middle goes to the origin, turns there and moves back. A 40 by
    // 20 picture at (100, 50) keeps its middle at (120, 60) at every angle.
    if (_rotation != 0 && _picture && _picture->turnsAroundCentre()) {
        const double halfWidth = _area.width / 2, halfHeight = _area.height / 2;
        return _sprite->setTransform(Transform::move(-halfWidth, -halfHeight)
                                         .then(Transform::rotate(_rotation * std::numbers::pi / 180))
                                         .then(Transform::move(_area.x + halfWidth, _area.y + halfHeight)));
    }
    _sprite->setX(_area.x);
    _sprite->setY(_area.y);
    _sprite->setRotation(_rotation);
}

void DisplayImage::setNativeX(double x) {
    _area.x = x;
    place();
}

void DisplayImage::setNativeY(double y) {
    _area.y = y;
    place();
}

void DisplayImage::setNativeWidth(double width) {
    _area.width = roundHalfUp(width);
    place();
}

void DisplayImage::setNativeHeight(double height) {
    _area.height = roundHalfUp(height);
    place();
}

void DisplayImage::setNativeRotation(double degrees) {
    _rotation = degrees;
    place();
}

void DisplayImage::setNativeColor(int color) {
    _color = color;
    if (_picture) _picture->setTint(_color, _alpha);
}

void DisplayImage::setNativeAlpha(double alpha) {
    _alpha = alpha;
    if (_picture) _picture->setTint(_color, _alpha);
}

const ClassTable& DisplayImage::classTable() {
    static const ClassTable table = ClassTable::of<DisplayImage>("Image", UIControl::classTable())
                                        .property("skin", "UITexture", &DisplayImage::skin, &DisplayImage::setSkin)
                                        .property("cutOut", "Position", &DisplayImage::cutOut, &DisplayImage::setCutOut)
                                        .creatable(madeWithFramework<DisplayImage, DisplayFramework>);
    return table;
}

}  // namespace brinvale
