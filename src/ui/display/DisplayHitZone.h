#pragma once

#include "engine/display/DisplayObject.h"
#include "ui/base/NativeHitZone.h"

namespace brinvale {

/// Over a control that can be pressed, the display list shows a hand.
class DisplayHitZone : public NativeHitZone<DisplayObject, &DisplayObject::onRollOver, &DisplayObject::onRollOut> {
public:
    using NativeHitZone::NativeHitZone;

protected:
    void listen(SignalKind kind) override;
};

}  // namespace brinvale
