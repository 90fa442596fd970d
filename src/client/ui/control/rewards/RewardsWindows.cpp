/*
 * Tells the window table which class serves which of the reward ids of UIView. A lost treasure
 * takes two entries, since its opened state is a window of its own with a separate id.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/rewards/CargoChests.h"
#include "client/ui/control/rewards/Gift.h"
#include "client/ui/control/rewards/Levelup.h"
#include "client/ui/control/rewards/LostTreasure.h"
#include "client/ui/control/rewards/PushItem.h"

namespace brinvale {

void addRewardsWindows(WindowTable& table) {
    table.map<Gift>(UIView::GIFT);
    table.map<Levelup>(UIView::LEVEL_UP);
    table.map<LostTreasure>(UIView::LOST_TREASURE);
    table.map<LostTreasureOpened>(UIView::LOST_TREASURE_OPENED);
    table.map<PushItem>(UIView::PUSH_ITEM);
    table.map<ShiptreasureCargo>(UIView::SHIPTREASURE_CARGO);
    table.map<ShipwreckCargo>(UIView::SHIPWRECK_CARGO);
}

}  // namespace brinvale
