#pragma once

#include "client/model/ChangeData.h"

namespace brinvale {

/// The windows over the map, as the screen below them sees them. It passes on to them what the game asks of the
/// IMapView and only they can answer.
class IMapControl {
public:
    virtual ~IMapControl() = default;

    virtual void sailShip(const BaseChangeData& cost) = 0;
};

}  // namespace brinvale
