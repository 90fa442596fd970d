/*
 * Finds a button in the rows of a shop's list and leaves the list on the page where it was found.
 * The three public functions name the window, the list, the button and a test for the row;
 * buttonInShop() does the paging and buttonOnPage() looks through the rows of one page. The result
 * is null if the window has no controller or no page has a fitting button on show.
 */
#include "client/ui/control/guide/GuideShops.h"

#include "client/config/GameContext.h"
#include "client/model/shop/ShopDTOs.h"
#include "client/ui/BaseViewController.h"
#include "client/ui/UIService.h"
#include "client/ui/control/shop/ShopBuildings.h"
#include "client/ui/control/shop/ShopMyShipDetail.h"
#include "client/ui/control/shop/ShopShipRenderer.h"
#include "ui/base/OnShow.h"
#include "ui/controls/NestedView.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

/// In the first row on this page that passes the test.
template <class Row, class Test>
Ref<IBaseControl> buttonOnPage(const ListControl& list, std::string_view buttonId, Test isWanted) {
    // The pool may hold slots that are empty or of another row type, and both are passed over
    // before the test sees them. A row that fits but whose button is not on show does not end the
    // search either.
    for (const auto& slot : list.rendererPool()) {
        const auto* row = dynamic_cast<const Row*>(slot->controller().get());
        if (!row || slot->index() == ListRenderer::EMPTY || !isWanted(*row)) continue;
        const auto button = slot->view()->componentsMap()->itemFor<IBaseControl>(buttonId);
        if (button && isOnShow(*button)) return button;
    }
    return nullptr;
}

/// Turns to the page that has it.
template <class Row, class Test>
Ref<IBaseControl> buttonInShop(const UIView& shop, std::string_view listId, std::string_view buttonId, Test isWanted) {
    const auto window = context().ui().controllerFor(shop);
    if (!window) return nullptr;
    // The list is used without a check, so the id must name a list in that window's view.
    ListControl& list = *window->view()->componentsMap()->itemFor<ListControl>(listId);
    const int firstPage = list.page();
    // The page in view is tried first, so a button already there causes no turning. The rows are
    // read straight after each setPage(), which must have filled them by then.
    auto button = buttonOnPage<Row>(list, buttonId, isWanted);
    for (int page = 0; !button && page <= list.lastPage(); ++page) {
        list.setPage(page);
        button = buttonOnPage<Row>(list, buttonId, isWanted);
    }
    // A search without success puts the player's page back.
    if (!button) list.setPage(firstPage);
    return button;
}

}  // namespace

Ref<IBaseControl> buyButtonOfBuilding(std::string_view defId) {
    return buttonInShop<ShopBuildingRenderer>(UIView::SHOP_BUILDINGS, "lstShopBuildings", "btnBuy",
                                              [&](const auto& row) { return row.getDefId() == defId; });
}

Ref<IBaseControl> buyButtonOfShip(std::string_view defId) {
    return buttonInShop<ShopShipRenderer>(UIView::SHOP_SHIPS, "lstShopShips", "btnBuy", [&](const auto& row) {
        // A row without an item is ruled out first, which also guards the comparison after it.
        return row.itemDTO() && (defId.empty() || row.itemDTO()->defId == defId);
    });
}

Ref<IBaseControl> upgradeButtonOfShip(const ShipModel& ship) {
    // Compared by address: it has to be this very ship, not one of the same kind.
    return buttonInShop<ShopMyShipDetail>(UIView::SHOP_SHIPS, "lstShopShipsDetails", "btnUpgrade",
                                          [&](const auto& row) { return row.ship().get() == &ship; });
}

}  // namespace brinvale
