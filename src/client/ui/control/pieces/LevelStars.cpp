/*
 * Fills a row of stars in order, one texture for each kind: first the levels that are there, then
 * those still to come. Only the upgrade row remembers its level between calls.
 */
#include "client/ui/control/pieces/LevelStars.h"

#include <utility>

#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/ui/StarsFil.h"

namespace brinvale {

void LevelStars::show(Group& row, int level, int levels, bool showNext) {
    StarsFil stars = fillWithMultiTexture(row, 1, 2, levels);
    stars.fill(level, 0).fill(showNext ? 1 : 0, 1);
    // The first call has nothing to compare with and does not flash; after 3, a 4 does.
    if (std::exchange(_level, level).value_or(level) != level) stars.flashLastStar();
}

void showOfferStars(Group& row, const ShipDefinition& ship) {
    enum Star { REACHED, FOR_GEMS, FOR_MATERIALS };
    StarsFil stars = fillWithMultiTexture(row, 1, 2, ship.totalLevels());
    stars.fill(ship.startLevel(), REACHED);
    for (int level = ship.startLevel() + 1; level <= ship.totalLevels(); ++level) {
        // A level without a price counts among those for materials.
        const PriceDefinition* price = ship.getPrice(level, ShipLevelDefinition::BOTH);
        stars.fill(1, price && price->materialPrice.empty() ? FOR_GEMS : FOR_MATERIALS);
    }
}

}  // namespace brinvale
