#pragma once

#include "client/game/definition/map/ShiptreasureDefinition.h"
#include "client/model/wreck_and_treasure/WreckAndTreasureModel.h"

namespace brinvale {

/// A treasure. It is done and hidden once a ship has loaded it; its rewards may arrive later than it appears.
class ShiptreasureModel : public WreckAndTreasureModel {
public:
    ShiptreasureModel(const Ref<ShiptreasureDefinition>& definition, std::int32_t sailors)
        : WreckAndTreasureModel(definition, {definition->cargoModel(), 26, 23, 75}) {
        setSailors(sailors);
    }

    const ShiptreasureDefinition& definition() const { return definitionAs<ShiptreasureDefinition>(); }
    std::string uiTexture() const override { return definition().uiTexture(); }
    bool standsAboveFog() const override { return true; }
};

}  // namespace brinvale
