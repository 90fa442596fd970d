/*
 * Ties the view ids of the ship shop, the building shop and the boat details to the controllers
 * that run them.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/shop/ShopBoatDetails.h"
#include "client/ui/control/shop/ShopBuildings.h"
#include "client/ui/control/shop/ShopShips.h"

namespace brinvale {

void addShopWindows(WindowTable& table) {
    table.map<ShopShips>(UIView::SHOP_SHIPS);
    table.map<ShopBuildings>(UIView::SHOP_BUILDINGS);
    table.map<ShopBoatDetails>(UIView::SHOP_BOAT_DETAILS);
}

}  // namespace brinvale
