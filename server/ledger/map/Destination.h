#pragma once

#include <cstdint>
#include <string>

#include "client/game/rules/map/Errand.h"

// The places' side of a voyage. A ship's row names its place by "type", "target_id", "target_level" and, for a trade,
// "material_id"; "cargo" is its load or the amount traded, "crew" the sailors who went.

namespace brinvale {

class Entry;
class Ledger;
class Row;

/// Where a ship sails, as the client's model of the place answers.
struct Destination {
    /// What was wanted of this ship: for the captain's charge, and the koef of its cargo.
    Errand errand;
    /// What the voyage's experience is reckoned from.
    std::int32_t sailors = 0;
    std::int32_t travelTime = 0;

    /// What the place wants now; a contract may have moved on since the ship left. A send takes by this, and a cancel
    /// gives back by it.
    Errand current;
    /// The material that is brought; empty when none is.
    std::string inputId;

    /// What comes home; no type when only experience does. A marketplace pays `ratio` for each unit.
    ObjectType outputType;
    std::string outputId;
    std::int32_t ratio = 1;
};

/// Reads where a send task goes, gives the place its row if it has none yet, and writes the four fields that name it
/// into the ship's row. Refuses a place that the player can't sail to.
Destination departTo(Ledger& ledger, const Row& ship, ObjectType type, const Entry& task);

/// Of a ship under way or home with its cargo. A site's figures are those of the ledger's level.
Destination destinationOf(const Ledger& ledger, const Row& ship);

/// Half way, or hurried before: delivers or loads.
void arriveAt(Ledger& ledger, const Row& ship);

/// At the claim, while the ship's row still names the place: grants what a wreck or treasure held, times the
/// multiplier, and lets the wreck go. Does nothing for other places.
void bringHomeFrom(Ledger& ledger, const Row& ship, double rewardMultiplier);

}  // namespace brinvale
