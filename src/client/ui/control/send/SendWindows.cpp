/*
 * Ties the views of the ship-sending windows, and of a few popups that go with them, to the
 * classes that show them. A view is named elsewhere when a window is opened, as
 * MarketplaceSendShip does for its material popup, and the table supplies the class.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/send/BuySailors.h"
#include "client/ui/control/send/ChestSendShip.h"
#include "client/ui/control/send/ContractorSendShip.h"
#include "client/ui/control/send/DealerSendShip.h"
#include "client/ui/control/send/GlobalContractorSendShip.h"
#include "client/ui/control/send/MarketplaceSendShip.h"
#include "client/ui/control/send/OutpostSendShip.h"
#include "client/ui/control/send/SocialContractorSendShip.h"
#include "client/ui/control/send/UpgradeableSendShip.h"

namespace brinvale {

void addSendWindows(WindowTable& table) {
    table.map<BuySailors>(UIView::BUY_SAILORS);
    table.map<ContractorSendShip>(UIView::CONTRACTOR_SEND_SHIP);
    table.map<DealerSendShip>(UIView::DEALER_SEND_SHIP);
    table.map<GlobalContractorMilestoneReward>(UIView::GLOBAL_CONTRACTOR_MILESTONE_REWARD);
    table.map<GlobalContractorSendShip>(UIView::GLOBAL_CONTRACTOR_SEND_SHIP);
    // Opened with a pointer to an exchange, not with a place as the sending windows are.
    table.map<MarketplaceMaterialInfo>(UIView::MARKETPLACE_MATERIAL_INFO);
    table.map<MarketplaceSendShip>(UIView::MARKETPLACE_SEND_SHIP);
    table.map<OutpostSendShip>(UIView::OUTPOST_SEND_SHIP);
    table.map<ShiptreasureSendShip>(UIView::SHIPTREASURE_SEND_SHIP);
    table.map<ShipwreckSendShip>(UIView::SHIPWRECK_SEND_SHIP);
    // Two views share this class, so a change to SocialContractorSendShip shows in both.
    table.map<SocialContractorSendShip>(UIView::SOCIAL_CONTRACTOR_SEND_SHIP);
    table.map<SocialContractorSendShip>(UIView::CM_SOCIAL_CONTRACTOR_SEND_SHIP);
    table.map<UpgradeableSendShip>(UIView::UPGRADEABLE_SEND_SHIP);
}

}  // namespace brinvale
