/*
 * Draws a reward in three layers of renderers. The base class writes the amount and then calls the
 * virtual show; RewardRenderer overrides that to choose between goods, a captain and a ship, and
 * NamedRewardRenderer overrides the last two to put a name in the amount's label. That order
 * matters: the name can replace the amount only because it is written later. The list's signal
 * repeats the amount step alone.
 */
#include "client/ui/control/rewards/RewardRenderer.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/rules/GeneratedReward.h"
#include "client/game/utils/Utils.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/CaptainFacts.h"

namespace brinvale {

WreckAndTreasureCargoItem::WreckAndTreasureCargoItem(std::string pictureId, std::string amountId) {
    bind(std::move(pictureId), _imgItem);
    bind(std::move(amountId), _lblAmount);
}

void WreckAndTreasureCargoItem::setSignal(const Ref<ListSignal>& signal) {
    const Callback<const Value&> listener = on<&WreckAndTreasureCargoItem::showAmount>(this);
    // The listener has to leave the old signal before the base class takes the new one, or the old
    // signal would go on calling this row. A null signal only detaches it.
    if (controlSignal()) controlSignal()->remove(listener);
    BaseListController::setSignal(signal);
    if (signal) signal->add(listener);
}

void WreckAndTreasureCargoItem::setData(const Value& item) {
    BaseListController::setData(item);
    showAmount();
    if (const auto reward = item.asObject<IShipWreckAndTreasureReward>()) show(*reward);
}

void WreckAndTreasureCargoItem::showAmount() {
    // An item that isn't a reward leaves the label as it was.
    if (const auto reward = data().asObject<IShipWreckAndTreasureReward>())
        _lblAmount->setText(Utils::formatNumber(reward->amount()));
}

void WreckAndTreasureCargoItem::show(const IShipWreckAndTreasureReward& reward) {
    _imgItem->setSkin(rewardIcon(reward.objectType(), reward.defId()));
}

RewardRenderer::RewardRenderer(std::string pictureId, std::string amountId, std::string sailorsId)
    : WreckAndTreasureCargoItem(std::move(pictureId), std::move(amountId)) {
    bind(std::move(sailorsId), _lblTax);
    bind("imgBonus", _imgBonus);
    bind("lblBonusAmount", _lblBonusAmount);
    bind("lblCapacity", _lblCapacity);
    bind("lblSlotUsage", _lblSlotUsage);
}

void RewardRenderer::setData(const Value& item) {
    // Dropped before the base class runs, since that leads to show, which may set a new picture.
    // Done afterwards, this would throw the new one away.
    _picture = nullptr;
    WreckAndTreasureCargoItem::setData(item);
}

void RewardRenderer::show(const IShipWreckAndTreasureReward& reward) {
    const ObjectType type = reward.objectType();
    // Every type but these two counts as goods and needs no definition.
    if (type != ObjectType::SHIP && type != ObjectType::CAPTAIN) return showGoods(reward);
    const auto definition = context().definitions().getDefinition(type, reward.defId());
    // The definition's class decides what is drawn. If no definition is found, both casts give
    // null and the row has only its amount.
    if (const auto* ship = dynamic_cast<const ShipDefinition*>(definition.get())) showShip(*ship);
    if (const auto* captain = dynamic_cast<const CaptainDefinition*>(definition.get())) showCaptain(*captain);
}

void RewardRenderer::showGoods(const IShipWreckAndTreasureReward& reward) {
    // Brings back a row that last showed a ship or a captain.
    showKind("default");
    WreckAndTreasureCargoItem::show(reward);
}

void RewardRenderer::showCaptain(const CaptainDefinition& captain) {
    showKind("CAPTAIN");
    _picture = Thumbnail::into(_imgItem, Thumbnail::CAPTAIN, captain.texture());
    // The bonus is worked out for the player's level at the time of drawing.
    showCaptainBonus(*_imgBonus, *_lblBonusAmount, captain, captain.getBonusAmount(context().playerModel().level()));
}

void RewardRenderer::showShip(const ShipDefinition& ship) { showShipAt(ship, ship.startLevel()); }

// The level is a parameter so that a subclass can show the same figures at another level than the
// start level.
void RewardRenderer::showShipAt(const ShipDefinition& ship, int level) {
    showKind("SHIP");
    _picture = Thumbnail::into(_imgItem, Thumbnail::SHIP, ship.textureShop());
    _lblTax->setText(toText(ship.getSailors(level)));
    _lblCapacity->setText(toText(ship.getCapacity(level)));
    _lblSlotUsage->setText(toText(ship.slotUsage()));
}

void NamedRewardRenderer::showCaptain(const CaptainDefinition& captain) {
    RewardRenderer::showCaptain(captain);
    // Replaces the amount that setData has already written to this label.
    showCaptainName(*_lblAmount, captain);
}

void NamedRewardRenderer::showShip(const ShipDefinition& ship) {
    // Sailors and capacity are those of level 1 here, where the base class uses the ship's start
    // level.
    showShipAt(ship, 1);
    label(localized(ship.nameLoc()), Utils::MATERIALS_ENOUGH);
}

void NamedRewardRenderer::label(const std::string& text, int color) {
    _lblAmount->setText(text);
    _lblAmount->setTextColor(color);
}

}  // namespace brinvale
