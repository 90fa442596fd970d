/*
 * Fills the window that sells one piece of land and carries out the purchase. The land is looked
 * up by its defId when the window is filled, when the gem button is pressed and again in buy, so a
 * purchase rests on the current offer and not on what was drawn. Both buttons end in buy, the gem
 * one by way of the payment's callback.
 */
#include "client/ui/control/building/BuildAreaBuy.h"

#include "client/command/city/BuildingCommands.h"
#include "client/game/utils/Utils.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/GemPayment.h"

namespace brinvale {

void BuildAreaBuy::init() {
    bind("lblGem", _lblGem);
    bind("lblReward", _lblReward);
    bind("btnBuy", _btnBuy);
    bind("btnBuyDisabled", _btnBuyDisabled);
    bind("btnGemBuy", _btnGemBuy);
    addTrait(KeyboardTrait::closing());
}

void BuildAreaBuy::start() {
    ViewController::start();
    mapButton(_btnBuy, on<&BuildAreaBuy::onBuy>(this));
    mapButton(_btnGemBuy, on<&BuildAreaBuy::onGemBuy>(this));
}

void BuildAreaBuy::setData(const BuildAreaBuyData&) {
    playFx(FxKey::UI_OPEN);
    const auto land = offer();
    const bool canPay = land && mayBuyLand(*land, false);
    // Two controls stand for one button, so exactly one of them shows; land that isn't for sale
    // gets the disabled one.
    _btnBuy->setVisible(canPay);
    _btnBuyDisabled->setVisible(!canPay);
    _btnGemBuy->setEnabled(land && mayBuyLand(*land, true));
    if (!land) return;
    fillText(_lblReward, {Utils::formatNumber(land->xp)});
    _lblGem->setText(Utils::formatNumber(land->gemPrice));
    showPrice(*view(), land->materialPrice);
}

std::optional<BuildareaDTO> BuildAreaBuy::offer() const {
    for (BuildareaDTO& land : DTOUtil::getBuildAreaDTO())
        if (land.defId == data().defId) return std::move(land);
    return std::nullopt;
}

void BuildAreaBuy::onBuy() {
    playFx(FxKey::UI_CLICKED);
    buy(false);
}

void BuildAreaBuy::onGemBuy() {
    playFx(FxKey::UI_CLICKED);
    if (const auto land = offer())
        payWithGems(land->gemPrice, id().modelName(), on(this, "buy", [this] { buy(true); }));
}

void BuildAreaBuy::buy(bool forGems) {
    const auto land = offer();
    // The payment's callback also lands here, and the offer may have gone or changed since the
    // press.
    if (!land || !mayBuyLand(*land, forGems)) return;
    BuyBuildareaCommand(*land, forGems);
    close();
}

}  // namespace brinvale
