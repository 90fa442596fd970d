#pragma once

#include "client/game/definition/ParticleDefinition.h"
#include "client/render/actor/ActorView.h"

namespace brinvale {

/// The spot where the player has tapped the water. All that is seen of it is its splash.
class WaterClickView : public ActorView {
public:
    explicit WaterClickView(const Point& iso) : _iso(iso) {}

    double isoX() const override { return _iso.x; }
    double isoY() const override { return _iso.y; }
    static std::vector<ParticleData> particles() { return {ParticleData("7")}; }

private:
    Point _iso;
};

}  // namespace brinvale
