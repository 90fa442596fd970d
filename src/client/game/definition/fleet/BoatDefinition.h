#pragma once

#include <algorithm>

#include "client/game/definition/Definition.h"
#include "client/game/definition/IShopDefinition.h"
#include "client/game/definition/ParticleDefinition.h"
#include "client/game/definition/PriceDefinition.h"

namespace brinvale {

/// What a boat of one level catches: so many turns to the fishing spot, each with the same portion.
struct BoatLevelDefinition {
    static constexpr std::int32_t ONE_WAY_TIME = 4;  // seconds

    BoatLevelDefinition() = default;
    explicit BoatLevelDefinition(const Item& level);

    /// Seconds that a turn takes while the player watches: no less than the two ways.
    std::int32_t turnLength() const { return std::max(turnTime, 2 * ONE_WAY_TIME); }

    std::int32_t levelId = 1;  ///< as written; levels are found by their place in the list
    std::int32_t turnsCount = 0;
    std::int32_t turnTime = 1;  ///< seconds, at least one
    std::string outputId;
    std::int32_t outputAmount = 0;
    std::string modelName;
    std::int32_t mass = 0;
};

/// What boats require, and what each further one costs.
class BoatPriceDefinition {
public:
    ObjectType requirementTypeId;
    std::string requirementDefId;
    std::int32_t requirementLevel = 0;

    /// Reads the "prices" of a boat's item.
    void updateMaterialPrice(const Item& item);
    /// The price for a player who has so many boats; nullptr when no more are sold.
    const std::vector<PriceData>* getMaterialPrice(std::int32_t index) const;

private:
    std::vector<std::vector<PriceData>> _prices;
};

/// A kind of fishing boat.
class BoatDefinition : public Definition, public IShopDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    bool hide() const override { return _hide; }
    std::int32_t shopOrderId() const override { return 0; }
    const BoatPriceDefinition& price() const { return _price; }
    ObjectType requirementTypeId() const { return _price.requirementTypeId; }
    const std::string& requirementDefId() const { return _price.requirementDefId; }
    std::int32_t requirementLevel() const { return _price.requirementLevel; }

    const std::string& texture() const { return _texture; }
    const glm::vec3& minBounds() const { return _minBounds; }
    const glm::vec3& maxBounds() const { return _maxBounds; }
    /// The wake, the same for all boats.
    const std::vector<ParticleData>& particles() const;

    /// The level, counted from 1; nullptr for one that the boat doesn't reach.
    const BoatLevelDefinition* getLevelDefinition(std::int32_t levelId = 1) const;
    /// The same, or the nearest that it does reach. A boat without any level catches nothing.
    const BoatLevelDefinition& nearestLevel(std::int32_t levelId) const;

private:
    bool _hide = false;
    std::string _texture;
    glm::vec3 _minBounds{0}, _maxBounds{0};
    BoatPriceDefinition _price;
    std::vector<BoatLevelDefinition> _levels;
};

}  // namespace brinvale
