#include "client/ui/control/pieces/Motions.h"

#include "tween/Tweens.h"
#include "ui/base/UIControl.h"

namespace brinvale {

void spin(const Ref<IBaseControl>& control, double seconds) {
    control->setRotation(0);
    tweens().to(tweened(dynamic_cast<UIControl*>(control.get()), "rotation"), 360, seconds, easing::linear,
                {.repeats = TweenOptions::FOREVER});
}

void bump(const Ref<IBaseControl>& control) {
    auto* const target = dynamic_cast<UIControl*>(control.get());
    const TweenProperty scaleX = tweened(target, "scaleX"), scaleY = tweened(target, "scaleY");
    tweens().sequence({{{{scaleX, 1.3}, {scaleY, 1.3}}, 0.15}, {{{scaleX, 1}, {scaleY, 1}}, 0.35, easing::backOut}});
}

}  // namespace brinvale
