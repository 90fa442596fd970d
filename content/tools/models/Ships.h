#pragma once

#include <optional>

#include "content/tools/models/Rigging.h"

namespace brinvale::tools {

/// What tells the ships of the demo apart.
struct ShipPlan {
    std::string name;
    Lines lines;
    Paint paint;
    std::vector<Mast> masts;
    int jibs;  ///< less than none: not even a bowsprit
    /// Adds what only this ship has.
    void (*fitOut)(const Slip& slip);
    /// The mouth of its funnel, where its definition has the smoke rise.
    std::optional<glm::vec3> funnel = {};
    Colour smoke = WHITE;
};

/// The ships that the definitions name.
const std::vector<ShipPlan>& fleet();
const ShipPlan& fishingBoat();

/// The ship in the harbour. "Model::folded" and "Model::unfolded" are its first sail, "Model::folded2" and
/// "Model::unfolded2" the second, "Model::upgrade1" and "Model::upgrade2" what it has gained at the levels 2 and 3,
/// "wheel_left" and "wheel_right" its paddle wheels. Its yards are braced by so many degrees for a portrait; in the
/// harbour the game swings them.
Model cityShip(const ShipPlan& plan, bool hasLevels = true, float brace = 0);

/// The same ship on the world map: small, and always under sail.
Model mapShip(const ShipPlan& plan, const Model& ship);

/// The same ship as it sits for its picture, with the sea washing round it.
Mesh posedShip(const ShipPlan& plan, const Model& ship, bool isUnderWay);

}  // namespace brinvale::tools
