/*
 * Connects a begun offer with its chest: the counts and rolls stay in the shared offer data, and
 * the chest passes requests on.
 */
#include "client/model/offers/ItemsOfferCargoModel.h"

#include "client/model/Reply.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

void ItemsOfferData::updateCounts(const XmlNode& item) {
    // Cleared first, so a reward missing from the reply keeps no old count.
    _draws.rewardCounts.clear();
    for (const XmlNode drawn : item.children("reward_counts"))
        _draws.rewardCounts[reply::text(drawn, "def_id")] = reply::integer(drawn, "count");
}

std::vector<ItemsOfferRewardDefinition> ItemsOfferData::getPossibleRewards(std::int32_t playerLevel) const {
    // A copy, so that filtering leaves the definition whole.
    std::vector<ItemsOfferRewardDefinition> rewards = _offer->rewards();
    std::erase_if(rewards, [&](const ItemsOfferRewardDefinition& reward) { return !reward.fits(playerLevel); });
    return rewards;
}

ItemsOfferCargoModel::ItemsOfferCargoModel(ShipModel& ship, Ref<ItemsOfferData> offer)
    : CargoModel(ship), _offer(std::move(offer)) {
    // Taken once: the chest doesn't follow the ship afterwards.
    _isoX = ship.isoX();
    _isoY = ship.isoY();
}

std::vector<ItemsOfferRewardData> ItemsOfferCargoModel::generateRewards(std::int32_t playerLevel, double xpNext) {
    return _offer->generateRewards(playerLevel, toInt32(xpNext));
}

}  // namespace brinvale
