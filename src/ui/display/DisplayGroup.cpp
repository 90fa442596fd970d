/*
 * Shows a group as a sprite that holds the children and, if there is a skin, a picture behind
 * them. The picture takes place 0 in the sprite, so the children's places are shifted by one while
 * it exists. Clipping uses a second sprite as a mask, and updateSkinSize() keeps picture and mask
 * at the group's size. Colour goes to the picture alone, and filters go to it whenever it exists.
 */
#include "ui/display/DisplayGroup.h"

#include "base/Numbers.h"
#include "engine/display/Sprite.h"
#include "ui/base/IUIFactory.h"

namespace brinvale {

namespace {

constexpr double MASK_SIDE = 100;  // clips a group that has no size yet

}  // namespace

DisplayGroup::DisplayGroup(DisplayFramework& framework) : DisplayGroup(framework, make<Sprite>()) {}

DisplayGroup::DisplayGroup(DisplayFramework& framework, Ref<Sprite> sprite)
    : DisplayControl(framework, sprite), _sprite(std::move(sprite)) {
    // The sprite itself takes no mouse input until setBlocking() switches it on; its children
    // aren't affected.
    _sprite->setMouseEnabled(false);
}

void DisplayGroup::setSkin(const Ref<UITexture>& skin) {
    if (skin == this->skin()) return;
    UIGroup::setSkin(skin);
    if (skin && !_picture) {
        _picture = framework().createImage();
        // The colour may have been set before there was a picture, so the stored one is handed on.
        _picture->setColor(_color);
        _sprite->addChildAt(std::dynamic_pointer_cast<DisplayObject>(_picture->nativePart()), 0);
    } else if (!skin && _picture) {
        _picture->dispose();
        _picture = nullptr;
    }
    if (_picture) _picture->setSkin(skin);
    // The picture may just have come or gone, which changes where the filters belong.
    updateFilters();
    updateSkinSize();
}

void DisplayGroup::updateFilters() {
    // With a picture, the sprite gets an empty list, or its filters would also cover the children.
    applyFilters(*_sprite, _picture ? Value::List() : filters());
    if (_picture) _picture->setFilters(filters());
}

void DisplayGroup::setClipContent(bool clip) {
    if (clip == clipContent()) return;
    UIGroup::setClipContent(clip);
    if (_mask) _mask->dispose();
    _mask = nullptr;
    if (clip) {
        _mask = make<Sprite>();
        _mask->setFill({0, 0, MASK_SIDE, MASK_SIDE}, 0, 0.5);
        _sprite->addChild(_mask);
    }
    // Without clipping the mask is null by now, which takes the old one off the sprite.
    _sprite->setMask(_mask);
    updateSkinSize();
}

void DisplayGroup::setVeil(bool veil) { _sprite->setVeil(veil); }

void DisplayGroup::setBlocking(bool blocking) {
    UIGroup::setBlocking(blocking);
    // A group with an interaction needs mouse input even when it doesn't block.
    _sprite->setMouseEnabled(blocking || hasInteraction());
}

void DisplayGroup::addChildNative(IBaseControl& child, int index) {
    if (const auto part = std::dynamic_pointer_cast<DisplayObject>(child.nativePart()))
        _sprite->addChildAt(part, static_cast<std::size_t>(index) + (_picture ? 1 : 0));
}

void DisplayGroup::removeChildNative(IBaseControl& child, int) {
    if (const auto part = std::dynamic_pointer_cast<DisplayObject>(child.nativePart())) _sprite->removeChild(*part);
}

void DisplayGroup::updateSkinSize() {
    if (_picture) {
        _picture->setWidth(nativeWidth());
        _picture->setHeight(nativeHeight());
    }
    // While a side is 0 or less, the mask keeps its last size, at first the one it was made with.
    if (!_mask || nativeWidth() <= 0 || nativeHeight() <= 0) return;
    _mask->setWidth(nativeWidth());
    _mask->setHeight(nativeHeight());
}

void DisplayGroup::setNativeX(double x) { _sprite->setX(roundHalfUp(x)); }
void DisplayGroup::setNativeY(double y) { _sprite->setY(roundHalfUp(y)); }

void DisplayGroup::setNativeColor(int color) {
    _color = color;
    if (_picture) _picture->setColor(color);
}

void DisplayGroup::onDispose() {
    // The picture was made here and isn't among the group's children, so the group has to dispose
    // of it itself.
    if (_picture) _picture->dispose();
    _picture = nullptr;
    DisplayControl::onDispose();
}

const ClassTable& DisplayGroup::classTable() {
    static const ClassTable table = ClassTable::of<DisplayGroup>("Group", UIGroup::classTable())
                                        .creatable(madeWithFramework<DisplayGroup, DisplayFramework>);
    return table;
}

}  // namespace brinvale
