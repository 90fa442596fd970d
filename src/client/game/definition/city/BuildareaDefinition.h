#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/definition/PriceDefinition.h"

namespace brinvale {

/// One tile of the city's grid.
struct TileDefinition {
    std::int32_t column = 0;
    std::int32_t row = 0;

    bool operator==(const TileDefinition&) const = default;
};

/// A patch of tiles that the player buys to build on.
class BuildareaDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::int32_t xp() const { return _xp; }
    /// The area that must be bought before this one is offered.
    const std::string& requirementId() const { return _requirementId; }
    // The building that must stand first.
    ObjectType requirementTypeId() const { return _requirementTypeId; }
    const std::string& requirementDefId() const { return _requirementDefId; }
    std::int32_t requirementLevel() const { return _requirementLevel; }
    /// Materials and gems only.
    const PriceDefinition& price() const { return _price; }
    const std::vector<TileDefinition>& tiles() const { return _tiles; }

private:
    std::int32_t _xp = 0;
    std::string _requirementId;
    ObjectType _requirementTypeId;
    std::string _requirementDefId;
    std::int32_t _requirementLevel = 0;
    PriceDefinition _price;
    std::vector<TileDefinition> _tiles;
};

}  // namespace brinvale
