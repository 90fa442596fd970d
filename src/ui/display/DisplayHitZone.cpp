#include "ui/display/DisplayHitZone.h"

#include "engine/display/Sprite.h"
#include "ui/base/UIControl.h"

namespace brinvale {

void DisplayHitZone::init() { _object = std::dynamic_pointer_cast<DisplayObject>(target()->nativePart()); }

void DisplayHitZone::listen(SignalKind kind) {
    _object->setMouseEnabled(true);
    if (auto* sprite = dynamic_cast<Sprite*>(_object.get()); sprite && (kind == DOWN || kind == TRIGGERED))
        sprite->setButton(true);
    switch (kind) {
        case OVER:
            return _object->onRollOver().add(on<&DisplayHitZone::nativeOver>(this));
        case OUT:
            return _object->onRollOut().add(on<&DisplayHitZone::nativeOut>(this));
        case UP:
            return _object->onUp().add(on<&DisplayHitZone::nativeUp>(this));
        case DOWN:
            return _object->onDown().add(on<&DisplayHitZone::nativeDown>(this));
        case TRIGGERED:
            return _object->onClick().add(on<&DisplayHitZone::nativeClick>(this));
        case WHEEL:
            return _object->onWheel().add(
                on(this, "wheel", [this](const MouseInput& input) { nativeWheel(input.wheel); }));
    }
}

void DisplayHitZone::onDispose() {
    _object->onRollOver().remove(on<&DisplayHitZone::nativeOver>(this));
    _object->onRollOut().remove(on<&DisplayHitZone::nativeOut>(this));
    _object->onUp().remove(on<&DisplayHitZone::nativeUp>(this));
    _object->onDown().remove(on<&DisplayHitZone::nativeDown>(this));
    _object->onClick().remove(on<&DisplayHitZone::nativeClick>(this));
    _object->onWheel().remove(on(this, "wheel", [](const MouseInput&) {}));
    UIHitZone::onDispose();
}

}  // namespace brinvale
