#pragma once

#include "client/model/ChangeData.h"

namespace brinvale {

/// The world map on screen, as the game without a screen sees it.
class IMapView {
public:
    virtual ~IMapView() = default;

    // Only one of city and map runs at a time.
    virtual void start() = 0;
    virtual void stop() = 0;

    /// The chosen ship has been sent, at this cost. If it was chosen in the city, the game returns there and shows it.
    virtual void sailShip(const BaseChangeData& cost) = 0;
};

}  // namespace brinvale
