#pragma once

#include <functional>

#include "engine/particles/Particle.h"

namespace brinvale {

class Batcher;
class Emitter;

/// Gives particles their looks and motion. Emitters may share one.
class EmitterModule : public Object {
public:
    virtual void onBirth(Emitter&, Particle&) {}
    /// Once a frame for every living particle, from the frame of its birth on.
    virtual void onFrame(Emitter&, Particle&, double /*ms*/) {}
};

/// Lets particles out: steadily, at a rate that may change, or several at a time in bursts. It lives in cycles of its
/// duration, one after another or a single one.
class Emitter : public Object {
public:
    /// Particles a second, from the share of the cycle that has passed.
    using Rate = std::function<double(double)>;
    struct Burst {
        double time;  ///< of the cycle, in seconds; 0 means every start but the first
        int count;
    };

    explicit Emitter(std::shared_ptr<ParticlePool> pool = nullptr)
        : _pool(pool ? std::move(pool) : ParticlePool::shared()) {}

    void addModule(Ref<EmitterModule> module) { _modules.push_back(std::move(module)); }

    const Point& position() const { return _position; }
    void setPosition(double x, double y) { _position = {x, y}; }

    /// Whether particles stay in the world where they were born; otherwise they move with the emitter.
    bool isInWorld() const { return _isInWorld; }
    void setInWorld(bool inWorld) { _isInWorld = inWorld; }

    /// Seconds.
    double duration() const { return _duration; }
    void setDuration(double seconds) { _duration = seconds; }
    void setLooping(bool looping) { _isLooping = looping; }

    /// The last particles live on when it stops. A single cycle that is over starts again.
    bool isEmitting() const { return _isEmitting; }
    void setEmitting(bool emitting);

    void setRate(double perSecond);
    /// Asked every frame.
    void setRate(Rate rate) { _rate = std::move(rate); }
    void setBursts(std::vector<Burst> bursts) { _bursts = std::move(bursts); }

    /// For the particles to come; without one they can't be seen.
    const Ref<Texture>& texture() const { return _texture; }
    void setTexture(Ref<Texture> texture) { _texture = std::move(texture); }

    /// The oldest first.
    const std::vector<Particle*>& particles() const { return _particles; }
    void killAll();

    void update(double ms);
    void draw(Batcher& batcher) const;

protected:
    void onDispose() override;

private:
    double emitted(double ms);
    int burst(double after, double until) const;
    void addParticle();

    const std::shared_ptr<ParticlePool> _pool;
    std::vector<Particle*> _particles;
    std::vector<Ref<EmitterModule>> _modules;
    std::vector<Burst> _bursts;
    Rate _rate;
    Ref<Texture> _texture;
    Point _position;
    double _duration = 1, _time = 0, _due = 0;
    bool _isInWorld = false, _isLooping = false, _isEmitting = false;
};

/// Emitters that are updated and drawn together, in their order.
class ParticleSystem : public Object {
public:
    void add(Ref<Emitter> emitter) { _emitters.push_back(std::move(emitter)); }
    const std::vector<Ref<Emitter>>& emitters() const { return _emitters; }

    void update(double ms);
    void draw(Batcher& batcher) const;
    /// Every particle vanishes; the emitters go on.
    void killAll();

protected:
    /// Disposes the emitters as well.
    void onDispose() override;

private:
    std::vector<Ref<Emitter>> _emitters;
};

}  // namespace brinvale
