#pragma once

#include <cstdint>
#include <string_view>

#include "client/game/rules/CaptainBonus.h"
#include "server/ledger/Row.h"

// What the fleet's bookings share with each other and with those who give ships and captains away.

namespace brinvale {

class Ledger;

/// A new ship under the next id, in service if its slots are free.
Row addShip(Ledger& ledger, std::string_view defId, std::string_view sourceType);
/// Lets the levels that were bought take effect, unless the ship has a voyage.
void applyBoughtLevels(const Row& ship);

/// A new captain under the next id. Without a bonus they have that of the player's level.
Row addCaptain(Ledger& ledger, std::string_view defId, std::string_view sourceType, std::int32_t bonusAmount = 0);
/// No row when the ship has none.
Row captainOf(const Ledger& ledger, const Row& ship);
/// Empty for no captain.
CaptainBonus bonusOf(const Ledger& ledger, const Row& captain);
void freeCaptainOf(const Ledger& ledger, const Row& ship);

}  // namespace brinvale
