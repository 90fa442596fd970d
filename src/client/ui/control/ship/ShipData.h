#pragma once

#include "base/Object.h"

namespace brinvale {

class ShipModel;

/// For UIView::SHIP_CONTEXT_MENU, UIView::SHIP_UPGRADE_MENU and UIView::SHIP_TOKEN_UPGRADE_MENU; only the last makes
/// do without a ship.
struct ShipWindowData {
    Ref<ShipModel> ship;
};

}  // namespace brinvale
