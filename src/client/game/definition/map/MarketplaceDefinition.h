#pragma once

#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// What a marketplace pays for one material: another material, or experience.
struct MarketplaceOutputDefinition {
    explicit MarketplaceOutputDefinition(const Item& material);

    bool hasEvent() const { return eventId != MapLocationDefinition::NONE; }

    std::string defId;
    std::string descLoc;
    std::string inputId;
    std::int32_t inputKoef = 0;  ///< load for one unit of a ship's capacity
    std::string outputId;
    ObjectType outputType;
    std::int32_t ratio = 0;    ///< paid for one unit of the input
    std::string contractorId;  ///< must be finished before a player who has none of the input can choose it
    std::string eventId;
};

/// A place that buys whole loads.
class MarketplaceDefinition : public MapLocationDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::int32_t totalMaterials() const { return static_cast<std::int32_t>(_materials.size()); }
    /// From 0 to below totalMaterials().
    const MarketplaceOutputDefinition& getMaterialByIndex(std::int32_t index) const { return _materials.at(index); }
    /// The first one with that id; nullptr when there is none.
    const MarketplaceOutputDefinition* getOutputByDefId(std::string_view outputDefId) const;

private:
    std::vector<MarketplaceOutputDefinition> _materials;
};

}  // namespace brinvale
