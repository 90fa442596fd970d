#pragma once

#include <cstdint>
#include <vector>

#include "client/game/rules/Chests.h"
#include "client/model/vessels/CargoModel.h"

namespace brinvale {

/// An items offer that has begun for this player.
class ItemsOfferData : public Object {
public:
    ItemsOfferData(Ref<ItemsOfferDefinition> offer, double seed, std::int64_t created, std::int32_t boughtCount = 0)
        : boughtCount(boughtCount), _offer(std::move(offer)), _draws{seed}, _created(created) {}

    /// Takes from the offer's item of the login how often each reward was drawn.
    void updateCounts(const XmlNode& item);

    const ItemsOfferDefinition& definition() const { return *_offer; }
    const std::string& defId() const { return _offer->defId(); }
    // Server seconds.
    std::int64_t created() const { return _created; }
    std::int64_t endTime() const { return _created + _offer->duration(); }

    /// Openings so far.
    std::int32_t boughtCount;
    bool depleted() const { return boughtCount >= _offer->maxCount(); }

    /// Rolls the next opening; call it once, and buy.
    std::vector<ItemsOfferRewardData> generateRewards(std::int32_t playerLevel, std::int32_t xpNext) {
        return Chests::rollItemsOffer(*_offer, _draws, playerLevel, xpNext);
    }
    /// All that fits the level, also what has been drawn often enough.
    std::vector<ItemsOfferRewardDefinition> getPossibleRewards(std::int32_t playerLevel) const;

private:
    Ref<ItemsOfferDefinition> _offer;
    Chests::Draws _draws;
    std::int64_t _created;
};

/// The chest that the ship of an items offer has put on the water.
class ItemsOfferCargoModel : public CargoModel {
public:
    ItemsOfferCargoModel(ShipModel& ship, Ref<ItemsOfferData> offer);

    ItemsOfferData& offer() const { return *_offer; }
    const ItemsOfferDefinition& definition() const { return _offer->definition(); }
    const std::string& defId() const { return _offer->defId(); }
    std::int64_t endTime() const { return _offer->endTime(); }

    // The next opening.
    bool isForFree() const { return definition().freeCount() > _offer->boughtCount; }
    std::int32_t gemPrice() const { return definition().gemPrice(); }
    bool depleted() const { return _offer->depleted(); }
    std::vector<ItemsOfferRewardData> generateRewards(std::int32_t playerLevel, double xpNext);
    std::vector<ItemsOfferRewardDefinition> generatePossibleRewards(std::int32_t playerLevel) const {
        return _offer->getPossibleRewards(playerLevel);
    }

    std::string modelName() const override { return "itemsOfferCrate"; }
    glm::vec3 minBounds() const override { return {-34, -14, -28}; }
    glm::vec3 maxBounds() const override { return {34, 14, 28}; }
    ObjectType objectType() const override { return ObjectType::ITEMS_OFFER_CARGO; }

private:
    Ref<ItemsOfferData> _offer;
};

}  // namespace brinvale
