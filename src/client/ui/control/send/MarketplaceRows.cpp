/*
 * Draws the rows for what a marketplace takes and what it pays. A tapped row doesn't select
 * itself: it reports its index to the window, and the selection comes back as new data through
 * setData().
 */
#include "client/ui/control/send/MarketplaceRows.h"

#include "client/game/definition/map/MarketplaceDefinition.h"
#include "client/game/utils/Utils.h"
#include "client/ui/Desaturate.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

void MarketplaceRow::create() { mapButton(_btnMaterial, on<&MarketplaceRow::onTapped>(this)); }

void MarketplaceRow::onTapped() {
    setSelected(_isSelected);  // a toggle has turned over by itself
    tellWindow(index());
}

// The flag is kept even if the button is no toggle; the cast then gives null and only the look is
// left alone.
void MarketplaceRow::setSelected(bool isSelected) {
    _isSelected = isSelected;
    if (const auto toggle = std::dynamic_pointer_cast<ICanBeSelected>(_btnMaterial.ref()))
        toggle->setSelected(isSelected);
}

// Accepts an empty label, because the number of an output row is optional in the view.
void MarketplaceRow::showAmount(const Ref<IHaveText>& label, double amount) {
    if (label)
        view()->updateLocalizedProperty(std::dynamic_pointer_cast<Object>(label), "text",
                                        {Utils::formatNumber(amount)});
}

MarketplaceInputRenderer::MarketplaceInputRenderer() {
    bind("imgMaterial", _imgMaterial);
    bind("lblMaterialNumber", _lblMaterialNumber);
    bindOptional("lblName", _lblName);
    bindOptional("imgCaptain", _imgCaptain);
}

void MarketplaceInputRenderer::setData(const Value& value) {
    MarketplaceRow::setData(value);
    const Item* item = unboxed<Item>(value);
    // Data of another type leaves the row as it was.
    if (!item) return;
    view()->setCurrentState(item->isLocked ? "LOCKED" : "UNLOCKED");
    setSelected(item->isSelected);
    _imgMaterial->setSkin(materialIcon(item->materialId));
    // The empty list matters: it takes the grey off a row that showed a locked material before.
    _imgMaterial->setFilters(item->isLocked ? desaturateFilters() : Value::List());
    showAmount(_lblMaterialNumber, item->stock);
    if (_lblName) _lblName->setText(materialName(item->materialId));
    if (_imgCaptain) _imgCaptain->setVisible(item->usesCaptain);
}

MarketplaceOutputRenderer::MarketplaceOutputRenderer() {
    bind("imgProfit", _imgProfit);
    bindOptional("lblProfitNumber", _lblProfitNumber);
}

void MarketplaceOutputRenderer::setData(const Value& value) {
    MarketplaceRow::setData(value);
    const Item* item = unboxed<Item>(value);
    if (!item) return;
    setSelected(item->isSelected);
    // An output need not be a material, so the icon is chosen by type and id together.
    _imgProfit->setSkin(rewardIcon(item->exchange->outputType, item->exchange->outputId));
    showAmount(_lblProfitNumber, item->amount);
}

}  // namespace brinvale
