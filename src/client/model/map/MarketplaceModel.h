#pragma once

#include "client/game/definition/map/MarketplaceDefinition.h"
#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// A place where a ship sells its load.
class MarketplaceModel : public MapLocationModel {
public:
    explicit MarketplaceModel(Ref<MarketplaceDefinition> definition) : MapLocationModel(std::move(definition)) {}

    const MarketplaceDefinition& definition() const { return definitionAs<MarketplaceDefinition>(); }

    bool isLasting() const override { return true; }

    // How the player left its window.
    const MarketplaceOutputDefinition* selectedOutput = nullptr;
    std::int32_t materialsScroll = 0;
    std::int32_t profitScroll = 0;

protected:
    Errand errand() const override { return {Errand::SELL, sailors()}; }
    Errand errandOf(const ShipModel& ship, std::int32_t targetLevel) const override;
};

}  // namespace brinvale
