#include "client/ui/control/hud/HudPieces.h"

#include "client/config/GameContext.h"
#include "engine/Engine.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

void ColumnPlace::setShown(bool isShown) {
    _isShown = isShown;
    settle();
}

void ColumnPlace::settle() {
    auto& moved = context().uiFactory().framework().stage().moved;
    moved.remove(on<&ColumnPlace::settle>(this));
    const bool waits = _group->visible() != _isShown && isPointedAt();
    if (waits)
        moved.add(on<&ColumnPlace::settle>(this));
    else
        _group->setVisible(_isShown);
    _group->setAlpha(waits ? 0 : 1);
}

bool ColumnPlace::isPointedAt() const {
    const UIFramework& framework = context().uiFactory().framework();
    if (framework.stage().hasTouchScreen()) return false;
    const auto column = _group->parent();
    const UIPoint corner = column->localToGlobal({});
    const PointerEvent& pointer = Engine::instance().context().window()->pointer();
    const double scale = framework.deviceScale();
    return Rect{corner.x, corner.y, column->width(), column->height()}.contains({pointer.x / scale, pointer.y / scale});
}

}  // namespace brinvale
