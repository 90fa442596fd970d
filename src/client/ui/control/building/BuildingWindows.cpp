/*
 * Ties kinds of building windows to the controllers that run them.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/building/BuildAreaBuy.h"
#include "client/ui/control/building/BuildingInfo.h"
#include "client/ui/control/building/BuildingUpgrade.h"
#include "client/ui/control/building/Refinery.h"
#include "client/ui/control/building/Storage.h"
#include "client/ui/control/building/TradeReport.h"

namespace brinvale {

// A new window of this group needs its line here. UIView::MUSEUM and UIView::MUSEUM_PRODUCTION,
// though named in BuildingData.h, get no entry from this function.
void addBuildingWindows(WindowTable& table) {
    table.map<BuildAreaBuy>(UIView::BUILD_AREA_BUY);
    table.map<BuildingInfo>(UIView::BUILDING_INFO);
    table.map<BuildingUpgrade>(UIView::BUILDING_UPGRADE);
    table.map<Refinery>(UIView::REFINERY);
    table.map<RemoveFromStorage>(UIView::REMOVE_FROM_STORAGE);
    table.map<Storage>(UIView::STORAGE);
    table.map<TradeReport>(UIView::TRADE_REPORT);
}

}  // namespace brinvale
