#pragma once

#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// So much of one material for one unit of another.
struct DealerTradeDefinition {
    explicit DealerTradeDefinition(const Item& trade);

    /// The whole units that a delivery buys; none when the trade asks for nothing.
    std::int32_t unitsFor(std::int32_t tradeAmount) const { return inputAmount > 0 ? tradeAmount / inputAmount : 0; }

    std::string defId;
    std::string inputId;
    ObjectType inputType;
    std::int32_t inputAmount = 0;
    std::string outputId;
    ObjectType outputType;
    std::int32_t outputAmount = 0;  ///< only shown
};

/// A place that barters.
class DealerDefinition : public MapLocationDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& dealerTexture() const { return _dealerTexture; }
    const std::vector<DealerTradeDefinition>& getAllTrades() const { return _trades; }
    std::int32_t totalTrades() const { return static_cast<std::int32_t>(_trades.size()); }
    /// The first one with that id; nullptr when there is none.
    const DealerTradeDefinition* getTradeByDefId(std::string_view defId) const;

private:
    std::string _dealerTexture;
    std::vector<DealerTradeDefinition> _trades;
};

}  // namespace brinvale
