/*
 * Turns a control's sprite into a button once DOWN or TRIGGERED is listened for; other parts stay
 * as they are.
 */
#include "ui/display/DisplayHitZone.h"

#include "engine/display/Sprite.h"

namespace brinvale {

void DisplayHitZone::listen(SignalKind kind) {
    NativeHitZone::listen(kind);
    if (auto* sprite = dynamic_cast<Sprite*>(part().get()); sprite && (kind == DOWN || kind == TRIGGERED))
        sprite->setButton(true);
}

}  // namespace brinvale
