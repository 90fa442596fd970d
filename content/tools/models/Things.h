#pragma once

#include "content/tools/models/Mesh.h"

namespace brinvale::tools {

/// It lies 25 units deep, as barrels float at 25 to 30.
Model barrel();

/// What returning ships leave in the water.
Model crate();
Model shipwreckCrate();
/// The chest of an offer; its lid is closed.
Model itemsOfferCrate();
/// The same chest in plain timber, twice: "Model::CLOSED" and "Model::OPEN".
Model lostTreasure();

/// A crate on the quay, at five times its size; "Model::upgrade1" to "Model::upgrade3" are its fillings.
Model fishCrate();

/// The plane that hides what is under water. Its picture is added to all that the city shows, land and roofs too, so it
/// is clear.
Model water();
Pixels clearWater();

}  // namespace brinvale::tools
