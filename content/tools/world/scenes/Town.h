#pragma once

#include "TownPlan.h"

namespace brinvale::tools {

/// The harbour's water, which the game moves a little.
class TownWater {
public:
    explicit TownWater(const TownPlan& plan);

    /// Soft bands of colour; nothing where land will cover them.
    Coat bands(Season season) const;
    /// Lines too fine for the bands, which are drawn at half size: they go with the ground.
    Coat surf() const;
    const Depth& depth() const { return _depth; }

private:
    const TownPlan& _plan;
    Depth _depth;
};

/// The stream and its falls. The ground is clear there, so that the moving water shows.
Coat runningWater(const TownPlan& plan, Season season);
/// All that lies under the buildings: beach, meadows, hills, woods, quay and piers.
Coat townGround(const TownPlan& plan, const TownWater& water, Season season);
/// The quay, the piers and what stands on them and in the water.
Coat waterfront(const TownPlan& plan, Season season);
/// What grows on a build area until it is bought.
Coat landForSale(const TownPlan& plan, const Definitions::BuildArea& area, Season season);

/// Flowers and tufts of grass.
void weeds(Picture& p, const Outline& land);

}  // namespace brinvale::tools
