#include "client/ui/WindowTable.h"
#include "client/ui/control/city/BuildingBuilder.h"
#include "client/ui/control/city/BuildingMenuMobile.h"
#include "client/ui/control/city/CityTooltips.h"
#include "client/ui/control/city/HarbourBubbles.h"
#include "client/ui/control/city/MenuCompanions.h"
#include "client/ui/control/city/ResourceAndXpChange.h"
#include "client/ui/control/city/WorkBubbles.h"

namespace brinvale {

void addCityWindows(WindowTable& table) {
    table.map<BuildingBuilder>(UIView::BUILDING_BUILDER);
    table.map<BuildingMenuMobile>(UIView::BUILDING_MENU);
    table.map<BuildingOverlay>(UIView::BUILDING_OVERLAY);
    table.map<BuildingHand>(UIView::BUILDING_HAND);
    table.map<ResourceAndXpChange>(UIView::RESOURCE_AND_XP_CHANGE);

    table.map<BuildingIdleInfo>(UIView::BUILDING_IDLE_INFO);
    table.map<BuildingProductionProgress>(UIView::BUILDING_PRODUCTION_PROGRESS);
    table.map<BuildingProductionSpeedUp>(UIView::BUILDING_PRODUCTION_SPEED_UP);
    table.map<BuildingProductionFinished>(UIView::BUILDING_PRODUCTION_FINISHED);
    table.map<BuildingUpgradeProgress>(UIView::BUILDING_UPGRADE_PROGRESS);
    table.map<BuildingUpgradeSpeedUp>(UIView::BUILDING_UPGRADE_SPEED_UP);
    table.map<BuildingUpgradeFinished>(UIView::BUILDING_UPGRADE_FINISHED);
    table.map<BuildingUpgradeNotification>(UIView::BUILDING_UPGRADE_NOTIFICATION);

    table.map<BoatIdleInfo>(UIView::BOAT_IDLE_INFO);
    table.map<BoatDockInfo>(UIView::BOAT_DOCK_INFO);
    table.map<BuildAreaInfo>(UIView::BUILD_AREA_INFO);
    table.map<LighthouseInfo>(UIView::LIGHTHOUSE_INFO);
    table.map<BigWorkshopInfo>(UIView::BIG_WORKSHOP_INFO);
    table.map<BigWorkshopBuy>(UIView::BIG_WORKSHOP_BUY);

    table.map<TooltipBuilding>(UIView::TOOLTIP_BUILDING);
    table.map<TooltipBoatCargo>(UIView::TOOLTIP_BOAT_CARGO);
}

}  // namespace brinvale
