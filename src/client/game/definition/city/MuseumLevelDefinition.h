#pragma once

#include "client/game/definition/Definition.h"

namespace brinvale {

/// What a level of the museum earns: in every turn, coins for each ship on show.
class MuseumLevelDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::int32_t levelId() const { return _levelId; }
    std::int32_t turnsCount() const { return _turnsCount; }
    /// Seconds.
    std::int32_t turnTime() const { return _turnTime; }
    /// Coins a ship and turn.
    std::int32_t outputAmount() const { return _outputAmount; }

private:
    std::int32_t _levelId = 0;
    std::int32_t _turnsCount = 0;
    std::int32_t _turnTime = 0;
    std::int32_t _outputAmount = 0;
};

}  // namespace brinvale
