/*
 * Splits a vessel's step into length, unit vector and angle, leaving before a zero length would be
 * divided by.
 */
#include "client/render/actor/VesselView.h"

#include <cmath>

namespace brinvale {

void VesselView::takeStep(double x, double y) {
    _distanceTraveled = std::hypot(x, y);
    if (_distanceTraveled == 0) return;
    _direction = {x / _distanceTraveled, y / _distanceTraveled};
    _particleRotation = std::atan2(y, x);
}

}  // namespace brinvale
