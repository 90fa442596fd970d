/*
 * Shows a product with its price and turns the player's reaction into one yes or no. The buttons
 * and Escape all end in answer(), which closes the sheet and then calls back.
 */
#include "client/outer_ui/stand_in/PlayMoneySheet.h"

#include "client/game/definition/live/StoreDefinition.h"
#include "client/service/localization/Localization.h"
#include "client/service/payment/StoreCatalogue.h"
#include "platform/Platform.h"
#include "platform/Window.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

PlayMoneySheet::PlayMoneySheet(StoreProduct product, Callback<bool> onAnswer)
    : OuterUIScreen("playMoneyStore"), _product(std::move(product)), _onAnswer(std::move(onAnswer)) {
    bind("lblProduct", _lblProduct);
    bind("lblPrice", _lblPrice);
    bind("btnPay", _btnPay);
    bind("btnCancel", _btnCancel);
}

void PlayMoneySheet::start() {
    const auto sold = StoreCatalogue::soldAs(_product.id);
    // The bare product id stands in when the catalogue has nothing sold under it, or the first
    // entry has no name.
    _lblProduct->setText(sold.empty() || sold[0]->nameLoc().empty() ? _product.id : localized(sold[0]->nameLoc()));
    _lblPrice->setText(_product.displayPrice);
    mapButton(_btnPay, on(this, "pay", [this] { answer(true); }));
    mapButton(_btnCancel, on(this, "cancel", [this] { answer(false); }));
    platform().window()->onKeyUp.add(on<&PlayMoneySheet::onKeyUp>(this));
}

void PlayMoneySheet::onKeyUp(KeyEvent& key) {
    if (key.code != keys::ESCAPE) return;
    // Escape counts as cancelling here, and its default action is held back.
    key.preventDefault();
    answer(false);
}

void PlayMoneySheet::answer(bool pays) {
    dispose();
    _onAnswer(pays);
}

}  // namespace brinvale
