#pragma once

#include "ui/base/UIHitZone.h"

namespace brinvale {

class DisplayObject;

/// Hears the pointer from the control's display object. Over one that can be pressed, the display list shows a hand.
class DisplayHitZone : public UIHitZone {
public:
    using UIHitZone::UIHitZone;
    void init() override;

protected:
    void listen(SignalKind kind) override;
    void onDispose() override;

private:
    Ref<DisplayObject> _object;
};

}  // namespace brinvale
