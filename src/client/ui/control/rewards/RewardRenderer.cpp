#include "client/ui/control/rewards/RewardRenderer.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/rules/GeneratedReward.h"
#include "client/game/utils/Utils.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

RewardRenderer::RewardRenderer(std::string pictureId, std::string amountId, std::string sailorsId) {
    bind(std::move(pictureId), _imgItem);
    bind(std::move(amountId), _lblAmount);
    bind(std::move(sailorsId), _lblTax);
    bind("imgBonus", _imgBonus);
    bind("lblBonusAmount", _lblBonusAmount);
    bind("lblCapacity", _lblCapacity);
    bind("lblSlotUsage", _lblSlotUsage);
}

void RewardRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    _picture = nullptr;
    const auto reward = item.asObject<IShipWreckAndTreasureReward>();
    if (!reward) return;
    _lblAmount->setText(Utils::formatNumber(reward->amount()));

    const ObjectType type = reward->objectType();
    if (type != ObjectType::SHIP && type != ObjectType::CAPTAIN) return showGoods(*reward);
    const auto definition = context().definitions().getDefinition(type, reward->defId());
    if (const auto* ship = dynamic_cast<const ShipDefinition*>(definition.get())) showShip(*ship);
    if (const auto* captain = dynamic_cast<const CaptainDefinition*>(definition.get())) showCaptain(*captain);
}

void RewardRenderer::showGoods(const IShipWreckAndTreasureReward& reward) {
    view()->changeStateToDefault();
    _imgItem->setSkin(rewardIcon(reward.objectType(), reward.defId()));
}

void RewardRenderer::showCaptain(const CaptainDefinition& captain) {
    const std::string &bonus = captain.bonusType(), &object = captain.bonusObjectId();
    view()->setCurrentState("CAPTAIN");
    load(Thumbnail::CAPTAIN, captain.texture());
    _imgBonus->setSkin(uiPicture(CaptainModel::getBonusTextureName(bonus, object)));
    _imgBonus->setColor(CaptainModel::getBonusTextureColor(bonus, object));
    _lblBonusAmount->setText(
        CaptainModel::getBonusLoca(bonus, toText(captain.getBonusAmount(context().playerModel().level()))));
}

void RewardRenderer::showShip(const ShipDefinition& ship) { showShipAt(ship, ship.startLevel()); }

void RewardRenderer::showShipAt(const ShipDefinition& ship, int level) {
    view()->setCurrentState("SHIP");
    load(Thumbnail::SHIP, ship.textureShop());
    _lblTax->setText(toText(ship.getSailors(level)));
    _lblCapacity->setText(toText(ship.getCapacity(level)));
    _lblSlotUsage->setText(toText(ship.slotUsage()));
}

void RewardRenderer::load(Thumbnail::Kind kind, const std::string& texture) {
    _picture = make<Thumbnail>(kind, texture, toInt32(_imgItem->width()), toInt32(_imgItem->height()), _imgItem);
}

}  // namespace brinvale
