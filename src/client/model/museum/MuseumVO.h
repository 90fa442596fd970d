#pragma once

#include <cstdint>
#include <string>

#include "base/Object.h"

namespace brinvale {

/// A ship as the museum shows it.
class IMuseumShip {
public:
    virtual ~IMuseumShip() = default;
    virtual const std::string& objectId() const = 0;
    virtual const std::string& defId() const = 0;
    virtual const std::string& nameLoc() const = 0;
    virtual std::int32_t level() const = 0;
    virtual std::uint32_t totalLevels() const = 0;
    /// The content version that brought the ship.
    virtual std::int32_t versionId() const = 0;
    virtual const std::string& textureShop() const = 0;
    /// Where the player has it from.
    virtual const std::string& sourceType() const = 0;
};

/// One place of the museum. The windows show an empty one while no ship is chosen.
struct MuseumVO {
    std::string instId = "0";
    Ref<IMuseumShip> ship;             ///< none in an empty place
    std::int32_t storedTimestamp = 0;  ///< server second; 0 for a ship of this run
};

}  // namespace brinvale
