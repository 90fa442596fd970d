/*
 * Plugs dealers into the common voyage logic of MapLocationModel by describing the visit as a
 * barter. Before a ship is involved, errand() gives just the kind and the sailors; for a given
 * ship, errandOf() adds the input amount of its trade.
 */
#pragma once

#include "client/game/definition/map/DealerDefinition.h"
#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// A place where a ship barters one material for another.
class DealerModel : public MapLocationModel {
public:
    explicit DealerModel(Ref<DealerDefinition> definition) : MapLocationModel(std::move(definition)) {}

    // The unchecked cast holds because the constructor accepts only a DealerDefinition.
    const DealerDefinition& definition() const { return definitionAs<DealerDefinition>(); }
    const std::string& dealerTexture() const { return definition().dealerTexture(); }
    const std::vector<DealerTradeDefinition>& getAllTrades() const { return definition().getAllTrades(); }
    const DealerTradeDefinition* getTradeByDefId(std::string_view defId) const {
        return definition().getTradeByDefId(defId);
    }

    bool givesCommodity() const override { return true; }

protected:
    Errand errand() const override { return {Errand::BARTER, sailors()}; }
    Errand errandOf(const ShipModel& ship, std::int32_t targetLevel) const override;
};

}  // namespace brinvale
