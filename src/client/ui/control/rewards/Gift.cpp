/*
 * Fills a gift window from the definition that its data points to: the texts first, then one pass
 * over the rewards, which sends materials to the amount label and ships to the ship group. The
 * pictures are held in fields while the window runs and are let go in stop. The button's handler
 * issues the collect command and then closes the window.
 */
#include "client/ui/control/rewards/Gift.h"

#include "client/command/player/PlayerCommands.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/GiftDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/service/localization/Localization.h"
#include "client/ui/StarsFil.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Pictures.h"

namespace brinvale {

void Gift::init() {
    bind("lblTitle", _lblTitle);
    bind("lblHeader", _lblHeader);
    bind("lblFlavour", _lblFlavour);
    bind("lblAmount", _lblAmount);
    bind("lblTax", _lblTax);
    bind("lblCapacity", _lblCapacity);
    bind("lblShipName", _lblShipName);
    bind("imgGems", _imgGems);
    bind("imgShip", _imgShip);
    bind("grpStars", _grpStars);
    bind("grpShip", _grpShip);
    bind("btnCollect", _btnCollect);
    addTrait(KeyboardTrait::closing());
}

void Gift::start() {
    ViewController::start();
    mapButton(_btnCollect, on<&Gift::onBtnCollect>(this));
}

void Gift::stop() {
    _goodsPicture = nullptr;
    _shipPicture = nullptr;
    ViewController::stop();
}

void Gift::setData(const GiftData& data) {
    const GiftDefinition& gift = *data.gift;
    _lblTitle->setText(localized(gift.titleLoc()));
    _lblHeader->setText(localized(gift.headerLoc()));
    _lblFlavour->setText(localized(gift.flavourLoc()));
    // A gift of one ship and nothing else has a state of its own. A ship with gems, or two ships,
    // leaves the state alone.
    if (gift.rewards().size() == 1 && gift.rewards().front().objectType == ObjectType::SHIP) setState("ONLY_SHIP");

    for (const RewardDefinition& reward : gift.rewards()) {
        if (reward.objectType == ObjectType::MATERIAL) showGoods(reward.amount);
        if (reward.objectType != ObjectType::SHIP) continue;
        // A ship id without a definition is passed over, and the other rewards are still shown.
        if (const auto ship = context().definitions().getDefinition<ShipDefinition>(reward.objectType, reward.defId))
            showShip(*ship);
    }
}

void Gift::showGoods(std::int32_t amount) {
    _lblAmount->setText(toText(amount));
    // The picture belongs to the gift and not to the reward, so it is made once, however many
    // materials there are.
    if (!_goodsPicture) _goodsPicture = make<ProductPicture>(_imgGems, data().gift->picture());
}

void Gift::showShip(const ShipDefinition& ship) {
    _imgShip->setVisible(true);
    _grpShip->setVisible(true);
    _shipPicture = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship.textureShop());
    fillWithMultiTexture(*_grpStars, 1, 2, ship.totalLevels()).fill(ship.startLevel(), 0).fillRest();
    _lblShipName->setText(localized(ship.nameLoc()));
    // Capacity and sailors are read at the ship's start level, not at its highest.
    _lblCapacity->setText(toText(ship.getCapacity(ship.startLevel())));
    _lblTax->setText(toText(ship.getSailors(ship.startLevel())));
}

void Gift::onBtnCollect() {
    // Comes before close because it reads the gift from the window's data.
    GiftCollectCommand{*data().gift};
    close();
}

}  // namespace brinvale
