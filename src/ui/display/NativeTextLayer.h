#pragma once

#include "base/Object.h"

namespace brinvale {

class DisplayFramework;
class DisplayLabel;
class UIControl;

/// A small display list over a control of another back-end, for texts that only native fields can show or edit. It
/// follows the control on the stage and measures in the control's units, but it lies above everything that the engine
/// draws and hides only by itself.
class NativeTextLayer : public Object {
public:
    explicit NativeTextLayer(UIControl& owner);
    void init() override;

    const Ref<DisplayFramework>& framework() const { return _framework; }
    void show(const Ref<DisplayLabel>& text);

protected:
    void onDispose() override;

private:
    void follow();

    Weak<UIControl> _owner;
    Ref<DisplayFramework> _framework;
};

}  // namespace brinvale
