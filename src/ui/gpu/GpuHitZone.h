#pragma once

#include "ui/base/UIHitZone.h"

namespace brinvale {

class GuiElement;

/// Hears the pointer from the control's element. While the pointer is over something that can be pressed, it is a hand.
class GpuHitZone : public UIHitZone {
public:
    using UIHitZone::UIHitZone;
    void init() override;

    void nativeOver() override;
    void nativeOut() override;
    void setPaused(bool paused) override;
    /// Whether somebody waits for a press.
    bool clickable() const { return hasSignal(TRIGGERED) || hasSignal(DOWN) || hasSignal(UP); }

protected:
    void listen(SignalKind kind) override;
    void onDispose() override;

private:
    void updateCursor();

    Ref<GuiElement> _element;
    bool _showsHand = false;
};

}  // namespace brinvale
