/*
 * Orders the rewards a chest may hold and fills the rows and the info panel that show them.
 * Definitions are sorted and wrapped by sortByType; the row classes then build on one another,
 * letting the base renderer draw the picture and the name first and then putting their own words
 * into the amount label. The mobile row also swaps the picture of gems for a heap that grows with
 * the amount.
 */
#include "client/ui/control/offers/PossibleRewards.h"

#include <algorithm>
#include <tuple>

#include "base/Numbers.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/ItemsOfferDefinition.h"
#include "client/game/enum/Material.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/Pictures.h"

namespace brinvale {

namespace {

// Must stay in ascending order, because gemHeapFor searches it by halves. Its largest value also
// decides when a mobile row turns to the "Special" state.
constexpr std::int32_t GEM_HEAP_BOUNDS[] = {50, 100, 400, 1000, 4000};

bool areGems(ObjectType type, std::string_view defId) { return type == ObjectType::MATERIAL && defId == Material::GEM; }

// The smaller rank is listed first. Gems are materials too, so they are picked out before the
// types are compared; otherwise they would land among the rest at 3.
int rankInChest(const ItemsOfferRewardDefinition& reward) {
    const ObjectType type = reward.objectType();
    if (areGems(type, reward.defId)) return 0;
    if (type == ObjectType::SHIP) return 1;
    if (type == ObjectType::CAPTAIN) return 2;
    return type == ObjectType::XP ? 4 : 3;
}

std::string wordsForGoods(const IShipWreckAndTreasureReward& reward) {
    if (reward.objectType() == ObjectType::XP) return localized("KTMN073");
    if (reward.objectType() == ObjectType::SAILOR) return localized("KTMN074");
    if (reward.objectType() != ObjectType::MATERIAL) return {};
    // An amount of 0 means that it is not known yet, so the material's name stands in for the
    // number.
    return reward.amount() > 0 ? toText(reward.amount()) : materialName(reward.defId());
}

}  // namespace

PossibleReward::PossibleReward(const ItemsOfferRewardDefinition& definition)
    : GeneratedRewardData(definition.objectType(), definition.defId, definition.amount),
      dropChance(definition.dropChance) {}

std::vector<Ref<PossibleReward>> sortByType(std::vector<ItemsOfferRewardDefinition> definitions) {
    // The tuple compares rank, then orderId, then amount. Negating the amount puts the larger one
    // first, and widening it to 64 bits beforehand keeps the negation from overflowing. Full ties
    // keep the order of the definitions, as the sort is stable.
    std::ranges::stable_sort(definitions, {}, [](const ItemsOfferRewardDefinition& reward) {
        return std::tuple(rankInChest(reward), reward.orderId, -std::int64_t{reward.amount});
    });
    std::vector<Ref<PossibleReward>> rewards;
    for (const auto& definition : definitions) rewards.push_back(make<PossibleReward>(definition));
    return rewards;
}

std::string gemHeapFor(std::int32_t gems) {
    constexpr int SMALLEST = 5;
    // Counts the bounds that are not above the amount and adds that to 5: 49 gems give "5", 50
    // give "6", 399 give "7" and 4000 or more give "10".
    return std::to_string(SMALLEST + (std::ranges::upper_bound(GEM_HEAP_BOUNDS, gems) - GEM_HEAP_BOUNDS));
}

void ItemsOfferSpoilerReward::showGoods(const IShipWreckAndTreasureReward& reward) {
    RewardRenderer::showGoods(reward);
    _lblAmount->setText(wordsForGoods(reward));
}

void ItemsOfferSpoilerReward::showCaptain(const CaptainDefinition& captain) {
    RewardRenderer::showCaptain(captain);
    _lblAmount->setText("");
}

void ItemsOfferSpoilerReward::showShip(const ShipDefinition& ship) {
    RewardRenderer::showShip(ship);
    _lblAmount->setText("");
}

void ItemsOfferRenderer::create() {
    mapButton(_btnInfo, on(this, "info", [this] { tellWindow(data()); }));
}

void ItemsOfferMobileRenderer::setData(const Value& item) {
    // The heap of the former item goes first, since showGoods makes a new one only for gems with a
    // known amount.
    _heap = nullptr;
    ItemsOfferRenderer::setData(item);
}

void ItemsOfferMobileRenderer::destroy() {
    _heap = nullptr;
    ItemsOfferRenderer::destroy();
}

void ItemsOfferMobileRenderer::showGoods(const IShipWreckAndTreasureReward& reward) {
    ItemsOfferRenderer::showGoods(reward);
    if (!areGems(reward.objectType(), reward.defId()) || reward.amount() <= 0) return;
    _heap = make<ProductPicture>(_imgItem, gemHeapFor(reward.amount()));
    if (reward.amount() >= std::ranges::max(GEM_HEAP_BOUNDS)) showKind("Special");
}

void ItemsOfferMobileRenderer::showShip(const ShipDefinition& ship) {
    // Goes straight to RewardRenderer, past the inherited showShip that would blank the label, and
    // then writes the ship's name there.
    RewardRenderer::showShip(ship);
    _lblAmount->setText(localized(ship.nameLoc()));
}

void PossibleRewardInfo::showKind(const std::string& state) {
    // Maps the renderer's states to those of the panel: "default" becomes "INFO", and "Special"
    // becomes "INFO_Special".
    view()->setCurrentState(state == "default" ? "INFO" : "INFO_" + state);
}

void PossibleRewardInfo::showCaptain(const CaptainDefinition& captain) {
    RewardRenderer::showCaptain(captain);
    _lblAmount->setText(localized(captain.nameLoc()));
}

void PossibleRewardInfo::showShip(const ShipDefinition& ship) {
    RewardRenderer::showShip(ship);
    _lblAmount->setText(localized(ship.nameLoc()));
}

}  // namespace brinvale
