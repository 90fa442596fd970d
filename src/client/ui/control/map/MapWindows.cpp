/*
 * Ties view ids to the controller classes behind them, for the ship panel and its hint, the
 * destination notices, the crossroad windows and the places' overlays. PlaceViews picks an id for
 * a kind of place, and the table filled here leads from that id to a class, so a new kind of place
 * needs its overlay in both.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/map/Crossroad.h"
#include "client/ui/control/map/DestinationNotices.h"
#include "client/ui/control/map/SendShipInfo.h"
#include "client/ui/control/map/info/ContractMapInfos.h"
#include "client/ui/control/map/info/PlaceMapInfos.h"

namespace brinvale {

void addMapWindows(WindowTable& table) {
    table.map<SendShipInfo>(UIView::SEND_SHIP_INFO);
    table.map<SendShipHint>(UIView::SELECT_DESTINATION_HINT);
    table.map<DestinationUnableToVisit>(UIView::DESTINATION_UNABLE_TO_VISIT);
    table.map<DestinationRefreshing>(UIView::DESTINATION_REFRESHING);
    // This id is also what PlaceViews gives as the window of a tap on a crossroad.
    table.map<Crossroad>(UIView::CROSSROAD);
    table.map<CrossroadConfirmation>(UIView::CROSSROAD_CONFIRMATION);

    // The ids from here on are the twelve overlays that the rows in PlaceViews.cpp name.
    table.map<HometownMapInfo>(UIView::HOMETOWN_MAP_INFO);
    table.map<UpgradeableMapInfo>(UIView::UPGRADEABLE_MAP_INFO);
    table.map<DealerMapInfo>(UIView::DEALER_MAP_INFO);
    table.map<MarketplaceMapInfo>(UIView::MARKETPLACE_MAP_INFO);
    table.map<ShipwreckMapInfo>(UIView::SHIPWRECK_MAP_INFO);
    table.map<ShiptreasureMapInfo>(UIView::SHIPTREASURE_MAP_INFO);
    table.map<OutpostMapInfo>(UIView::OUTPOST_MAP_INFO);
    table.map<CrossroadMapInfo>(UIView::CROSSROAD_MAP_INFO);
    table.map<MapEditorLocationMapInfo>(UIView::MAP_EDITOR_LOCATION_MAP_INFO);
    table.map<ContractorMapInfo>(UIView::CONTRACTOR_MAP_INFO);
    table.map<GlobalContractorMapInfo>(UIView::GLOBAL_CONTRACTOR_MAP_INFO);
    table.map<SocialContractorMapInfo>(UIView::SOCIAL_CONTRACTOR_MAP_INFO);
}

}  // namespace brinvale
