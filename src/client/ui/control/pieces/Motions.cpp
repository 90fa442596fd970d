/*
 * Starts short tweens on a control's rotation, scale or alpha, and opens or hides the window in
 * which gains rise. The three motions cast to UIControl, so they need a control of that class.
 */
#include "client/ui/control/pieces/Motions.h"

#include "client/config/ServiceOfRun.h"
#include "client/ui/UIService.h"
#include "tween/Tweens.h"
#include "ui/base/UIControl.h"

namespace brinvale {

void spin(const Ref<IBaseControl>& control, double seconds) {
    // Each round runs from 0 to 360, which look alike, so the repeat shows no jump.
    control->setRotation(0);
    tweens().to(tweened(dynamic_cast<UIControl*>(control.get()), "rotation"), 360, seconds, easing::linear,
                {.repeats = TweenOptions::FOREVER});
}

void bump(const Ref<IBaseControl>& control) {
    auto* const target = dynamic_cast<UIControl*>(control.get());
    const TweenProperty scaleX = tweened(target, "scaleX"), scaleY = tweened(target, "scaleY");
    // Half a second in all, and it ends at a scale of 1, whatever the scale was before.
    tweens().sequence({{{{scaleX, 1.3}, {scaleY, 1.3}}, 0.15}, {{{scaleX, 1}, {scaleY, 1}}, 0.35, easing::backOut}});
}

void stamp(const Ref<IBaseControl>& control) {
    auto* const mark = dynamic_cast<UIControl*>(control.get());
    mark->setVisible(true);
    mark->setAlpha(1);
    tweens().to(tweened<&UIControl::alpha, &UIControl::setAlpha>(mark), 0, 1, easing::quadIn,
                {.onComplete = on(mark, "faded", [mark] { mark->setVisible(false); })});
}

void showGainOver(const IBaseControl& button, const BaseChangeData& gain, int layer) {
    const UIPoint corner = button.localToGlobal({});
    // The window's bottom middle is set on the button's top middle. The clone keeps this placement
    // out of the shared entry.
    context().ui().showAt(UIView::RESOURCE_AND_XP_CHANGE.clone().viewRelative(0.5, 1).targetRelative(0.5, 0), layer,
                          {corner.x, corner.y, button.width(), button.height()}, gain);
}

void hideGains() {
    if (auto* ui = serviceOfRun<UIService>()) ui->hideAll(UIView::RESOURCE_AND_XP_CHANGE);
}

}  // namespace brinvale
