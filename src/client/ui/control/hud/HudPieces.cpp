/*
 * Shows or hides a button's group at once, unless that would shift the column under the pointer.
 * In that case it listens to the stage's moved signal and tries again each time until the pointer
 * is elsewhere.
 */
#include "client/ui/control/hud/HudPieces.h"

#include "client/config/GameContext.h"
#include "engine/Engine.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

void ColumnPlace::setShown(bool isShown) {
    if (std::exchange(_isShown, isShown) != isShown) settle();
}

void ColumnPlace::settle() {
    auto& moved = context().uiFactory().framework().stage().moved;
    // Removed first, so that repeated calls leave at most one listener.
    moved.remove(on<&ColumnPlace::settle>(this));
    const bool waits = _group->visible() != _isShown && isPointedAt();
    if (waits)
        moved.add(on<&ColumnPlace::settle>(this));
    else
        _group->setVisible(_isShown);
    // A group that waits to go keeps its space but can't be seen.
    _group->setAlpha(waits ? 0 : 1);
}

/// Anywhere above or below counts.
bool ColumnPlace::isPointedAt() const {
    const UIFramework& framework = context().uiFactory().framework();
    if (framework.stage().hasTouchScreen()) return false;
    // Brought into UI units: 300 at a scale of 2 is 150.
    const double x = Engine::instance().context().window()->pointer().x / framework.deviceScale();
    const double left = _group->localToGlobal({}).x;
    return x >= left && x < left + _group->width();
}

}  // namespace brinvale
