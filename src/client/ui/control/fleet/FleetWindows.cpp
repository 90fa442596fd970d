/*
 * Enters the two fleet windows in the window table, each under its own UIView key.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/fleet/FleetOverview.h"
#include "client/ui/control/fleet/FleetOverview2.h"

namespace brinvale {

void addFleetWindows(WindowTable& table) {
    table.map<FleetOverview>(UIView::FLEET_OVERVIEW);
    table.map<FleetOverview2>(UIView::FLEET_OVERVIEW2);
}

}  // namespace brinvale
