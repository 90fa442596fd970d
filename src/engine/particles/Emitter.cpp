/*
 * Lets particles out over time and draws them. Each update() asks emitted() how many are due,
 * takes them from the pool, runs the modules over the living ones and gives back those that are
 * over. The list only borrows from the pool, so a particle that leaves it must be given back, and
 * just once. A ParticleSystem passes its calls on to its emitters in order.
 */
#include "engine/particles/Emitter.h"

#include "engine/Batcher.h"

namespace brinvale {

void Emitter::setEmitting(bool emitting) {
    _isEmitting = emitting;
    if (emitting && _time > _duration) _time = 0;
}

void Emitter::setRate(double perSecond) {
    _rate = [perSecond](double) { return perSecond; };
}

void Emitter::update(double ms) {
    // Fractions wait for later frames: 50 a second at 16 ms is 0.8 a frame, so the first lets out
    // none and the second one, with 0.6 left.
    _due += emitted(ms);
    for (; _due >= 1; --_due) addParticle();

    // A module may kill them all.
    for (std::size_t i = 0; i < _particles.size(); ++i)
        for (std::size_t m = 0; m < _modules.size() && i < _particles.size(); ++m)
            _modules[m]->onFrame(*this, *_particles[i], ms);
    // Comes after the modules, since giving back resets the particle, isOver included. The others
    // keep their order.
    std::erase_if(_particles, [this](Particle* particle) {
        if (!particle->isOver) return false;
        _pool->giveBack(*particle);
        return true;
    });
}

/// Moves the cycle on and counts what it lets out meanwhile.
double Emitter::emitted(double ms) {
    double before = _time, count = 0;
    _time += ms / 1000;
    if (_time > _duration && !_isLooping) {
        if (!std::exchange(_isEmitting, false)) return 0;
        return burst(before, _duration);
    }
    // With a duration of 2, a frame from 1.95 to 2.05 counts the bursts up to 2 here, then goes on
    // at 0.05 in the next cycle.
    if (_time > _duration && _duration > 0) {
        count += burst(before, _duration);
        _time = std::fmod(_time, _duration);
        before = -1;  // a burst at 0 belongs to the new cycle
    }
    if (!_isEmitting) return 0;
    if (_rate) count += _rate(_duration > 0 ? _time / _duration : 0) * ms / 1000;
    return count + burst(before, _time);
}

int Emitter::burst(double after, double until) const {
    int count = 0;
    // Leaving out the start and taking in the end counts a burst on the border of two frames once.
    for (const Burst& burst : _bursts)
        if (burst.time > after && burst.time <= until) count += burst.count;
    return count;
}

void Emitter::addParticle() {
    Particle& particle = _pool->take();
    _particles.push_back(&particle);
    particle.texture = _texture;
    if (_isInWorld) particle.x = _position.x, particle.y = _position.y;
    for (const auto& module : _modules) module->onBirth(*this, particle);
}

void Emitter::draw(Batcher& batcher) const {
    const Point start = _isInWorld ? Point{} : _position;
    for (const Particle* particle : _particles)
        if (particle->texture && particle->tint.alpha > 0)
            batcher.draw(*particle->texture, start.x + particle->x, start.y + particle->y, particle->scaleX,
                         particle->scaleY, particle->rotation, particle->tint);
}

void Emitter::killAll() {
    for (Particle* particle : _particles) _pool->giveBack(*particle);
    _particles.clear();
}

void Emitter::onDispose() {
    _isEmitting = false;
    killAll();
}

void ParticleSystem::update(double ms) {
    for (const auto& emitter : _emitters) emitter->update(ms);
}

void ParticleSystem::draw(Batcher& batcher) const {
    for (const auto& emitter : _emitters) emitter->draw(batcher);
}

void ParticleSystem::killAll() {
    for (const auto& emitter : _emitters) emitter->killAll();
}

void ParticleSystem::onDispose() {
    for (const auto& emitter : _emitters) emitter->dispose();
    _emitters.clear();
}

}  // namespace brinvale
