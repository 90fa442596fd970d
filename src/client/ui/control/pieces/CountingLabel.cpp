/*
 * Remembers the last target apart from the number on show, which a tween moves towards it while
 * the label gets it rounded down.
 */
#include "client/ui/control/pieces/CountingLabel.h"

#include <cmath>

#include "client/game/utils/Utils.h"
#include "tween/Tweens.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

bool CountingLabel::countTo(double amount) {
    constexpr double SECONDS = 1;
    // The target starts empty, so the first call returns true even for the amount given at
    // construction.
    if (std::exchange(_target, amount) == amount) return false;
    if (_shown)
        tweens().to(tweened(this, "shown", *_shown), amount, SECONDS, _easing,
                    {.onUpdate = on<&CountingLabel::write>(this)});
    else
        _shown = amount;
    write();
    return true;
}

void CountingLabel::write() const {
    if (!_label->isDisposed()) _label->setText(Utils::formatNumber(std::floor(*_shown)));
}

}  // namespace brinvale
