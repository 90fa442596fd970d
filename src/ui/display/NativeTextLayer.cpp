/*
 * Hosts a label in a display framework of its own, whose root sprite is moved along with the owner
 * control. init() hooks follow() to the owner framework's frame listener, so place and scale are
 * copied again and again, and onDispose() unhooks it. The owner is held weakly, so the layer
 * doesn't keep it alive.
 */
#include "ui/display/NativeTextLayer.h"

#include "engine/display/Stage.h"
#include "ui/display/DisplayFramework.h"
#include "ui/display/DisplayLabel.h"

namespace brinvale {

NativeTextLayer::NativeTextLayer(UIControl& owner)
    : _owner(weakOf(&owner)), _framework(make<DisplayFramework>(refOf(&owner.framework().stage()))) {}

void NativeTextLayer::init() {
    const auto root = make<Sprite>();
    if (const auto stage = Stage::current()) stage->addChild(root);
    _framework->setRoot(root);
    root->setMouseEnabled(false);  // a text without links leaves the pointer to what lies beneath it
    _owner.lock()->framework().addFrameListener(on<&NativeTextLayer::follow>(this));
}

void NativeTextLayer::show(const Ref<DisplayLabel>& text) {
    _framework->addChildAt(text, 0);
    follow();
}

void NativeTextLayer::follow() {
    const auto owner = _owner.lock();
    if (!owner) return;
    const double scale = owner->framework().deviceScale();
    const UIPoint corner = owner->localToGlobal({});
    if (_framework->deviceScale() != scale) _framework->setDeviceScale(scale);
    // The corner is in UI units and the sprite in stage pixels: 100 at a scale of 1.5 becomes 150.
    _framework->root()->setX(corner.x * scale);
    _framework->root()->setY(corner.y * scale);
}

void NativeTextLayer::onDispose() {
    if (const auto owner = _owner.lock()) owner->framework().removeFrameListener(on<&NativeTextLayer::follow>(this));
    _framework->root()->dispose();
    _framework->dispose();
}

}  // namespace brinvale
