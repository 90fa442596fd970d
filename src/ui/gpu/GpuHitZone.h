#pragma once

#include "engine/GuiElement.h"
#include "ui/base/NativeHitZone.h"

namespace brinvale {

/// While the pointer is over something that can be pressed, it is a hand.
class GpuHitZone : public NativeHitZone<GuiElement, &GuiElement::onOver, &GuiElement::onOut> {
public:
    using NativeHitZone::NativeHitZone;
    void init() override;

    void nativeOver() override;
    void nativeOut() override;
    void setPaused(bool paused) override;
    /// Whether somebody waits for a press.
    bool clickable() const { return hasSignal(TRIGGERED) || hasSignal(DOWN) || hasSignal(UP); }

private:
    void updateCursor();

    bool _showsHand = false;
};

}  // namespace brinvale
