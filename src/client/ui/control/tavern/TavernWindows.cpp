/*
 * Ties the two tavern windows to the ids they are opened by.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/tavern/Tavern.h"

namespace brinvale {

void addTavernWindows(WindowTable& table) {
    table.map<Tavern>(UIView::TAVERN);
    table.map<SellCaptain>(UIView::SELL_CAPTAIN);
}

}  // namespace brinvale
