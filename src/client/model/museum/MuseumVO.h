#pragma once

#include <cstdint>
#include <string>

#include "base/Object.h"

namespace brinvale {

class ShipModel;

/// One place of the museum. The windows show an empty one while no ship is chosen.
struct MuseumVO {
    std::string instId = "0";
    Ref<ShipModel> ship;               ///< none in an empty place
    std::int64_t storedTimestamp = 0;  ///< server second; 0 for a ship of this run
};

}  // namespace brinvale
