/*
 * Enters the ship menus in the window table under their UIView keys, and the two ship renderers
 * under one control name.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/ship/ModelRenderers.h"
#include "client/ui/control/ship/ShipContextMenu.h"
#include "client/ui/control/ship/ShipTokenUpgradeMenu.h"
#include "client/ui/control/ship/ShipUpgradeMenu.h"

namespace brinvale {

void addShipWindows(WindowTable& table) {
    table.map<ShipContextMenu>(UIView::SHIP_CONTEXT_MENU);
    table.map<ShipTokenUpgradeMenu>(UIView::SHIP_TOKEN_UPGRADE_MENU);
    table.map<ShipUpgradeMenu>(UIView::SHIP_UPGRADE_MENU);
    // Views refer to the renderer by this string, so the two must match.
    table.mapControl("ModelRenderer", Brinvale3DModelRenderer::classTable(), &Brinvale2DModelRenderer::classTable());
}

}  // namespace brinvale
