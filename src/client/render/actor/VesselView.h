#pragma once

#include "client/render/actor/ActorView.h"

namespace brinvale {

/// A ship or a boat. Its model moves it; wake and smoke follow from the last step that it made.
class VesselView : public ActorView {
public:
    /// Of the last step: as a vector of length 1, and as an angle in radians.
    const Point& direction() const { return _direction; }
    double particleRotation() const { return _particleRotation; }
    /// World units in this frame; 0 while it stands.
    virtual double distanceTraveled() const { return _distanceTraveled; }

protected:
    /// A step of no length keeps the direction.
    void takeStep(double x, double y);

private:
    Point _direction;
    double _particleRotation = 0;
    double _distanceTraveled = 0;
};

}  // namespace brinvale
