/*
 * Hands out particles and takes them back; those given back are used again before the deque grows,
 * which leaves pointers to the others valid.
 */
#include "engine/particles/Particle.h"

#include "base/ProcessState.h"

namespace brinvale {

namespace {

struct SharedPool {
    std::shared_ptr<ParticlePool> pool = std::make_shared<ParticlePool>();
};

}  // namespace

const std::shared_ptr<ParticlePool>& ParticlePool::shared() { return ProcessState::of<SharedPool>().pool; }

Particle& ParticlePool::take() {
    if (_free.empty()) return _particles.emplace_back(Particle{int(_particles.size())});
    Particle& particle = *_free.back();
    _free.pop_back();
    return particle;
}

void ParticlePool::giveBack(Particle& particle) {
    const int number = particle.number;
    // The number is const, so a particle can't be assigned; it is rebuilt in place with fresh
    // defaults.
    std::destroy_at(&particle);
    _free.push_back(std::construct_at(&particle, Particle{number}));
}

}  // namespace brinvale
