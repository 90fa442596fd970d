#pragma once

#include "content/tools/models/Mesh.h"

namespace brinvale::tools {

/// What tells the ships of the demo apart. Lengths are world units at a scale of 1.
struct ShipPlan {
    std::string name;
    float length, beam, height;  ///< height: of the deck's edge above the water, midships
    Colour hull, stripe, bottom;

    struct Mast {
        float y, height;
        bool hasYards;  ///< square sails; otherwise one sail behind the mast
        Colour seam;    ///< every other strip of its sails
    };
    std::vector<Mast> masts;
    bool hasPaddles = false;
};

/// The ships that the definitions name.
const std::vector<ShipPlan>& fleet();

/// The ship in the harbour. "Model::folded" and "Model::unfolded" are its sails, "Model::upgrade1" and
/// "Model::upgrade2" what it has gained at the levels 2 and 3, "wheel_left" and "wheel_right" its paddle wheels.
Model cityShip(const ShipPlan& plan);

/// The same ship on the world map: small, and always under sail.
Model mapShip(const ShipPlan& plan, const Model& ship);

Model fishingBoat();

}  // namespace brinvale::tools
