#pragma once

#include "client/game/enum/ObjectType.h"
#include "engine/Geometry.h"

namespace brinvale {

/// Something in the city or on the map that the player can click.
class IInteractable {
public:
    virtual ~IInteractable() = default;
    virtual ObjectType objectType() const = 0;
    /// In world coordinates.
    virtual Rect bounds() const = 0;
};

}  // namespace brinvale
