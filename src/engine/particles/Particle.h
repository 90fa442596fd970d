#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "engine/Texture.h"

namespace brinvale {

/// One puff of smoke or fleck of foam. What it looks like is up to the modules of its emitter.
struct Particle {
    /// For modules that keep something of their own for each particle. It stays when the particle is used again.
    const int number;

    Ref<Texture> texture = nullptr;
    double x = 0, y = 0;  ///< in the world, or from the emitter when that takes its particles along
    double rotation = 0;  ///< radians
    double scaleX = 1, scaleY = 1;
    Tint tint{};
    double age = 0;       ///< for modules to count
    bool isOver = false;  ///< set by a module; the particle goes at the end of the update
};

/// Where particles come from and go back to.
class ParticlePool {
public:
    /// The one that emitters share.
    static const std::shared_ptr<ParticlePool>& shared();

    Particle& take();
    void giveBack(Particle& particle);

    /// All that were ever needed at once.
    std::size_t size() const { return _particles.size(); }

private:
    std::deque<Particle> _particles;
    std::vector<Particle*> _free;
};

}  // namespace brinvale
