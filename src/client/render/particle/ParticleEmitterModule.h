#pragma once

#include <algorithm>
#include <vector>

#include "engine/particles/Emitter.h"

namespace brinvale {

/// How the particles of one kind of effect are born and live. One module serves all emitters of its kind, which are of
/// the class Source. For each particle it keeps a Record: what was rolled at its birth.
template <class Source, class Record>
class ParticleEmitterModule : public EmitterModule {
public:
    void onBirth(Emitter& emitter, Particle& particle) final {
        if (std::ssize(_records) <= particle.number) _records.resize(std::size_t(particle.number) + 1);
        _records[std::size_t(particle.number)] = bear(static_cast<Source&>(emitter), particle);
        onFrame(emitter, particle, 0);
    }

    void onFrame(Emitter& emitter, Particle& particle, double ms) final {
        auto& source = static_cast<Source&>(emitter);
        particle.age += ms * 0.001 * pace(source);
        const double lifespan = std::min(1.0, particle.age / source.duration());
        live(source, particle, _records[std::size_t(particle.number)], lifespan);
        particle.isOver = lifespan >= 1;
    }

protected:
    virtual Record bear(Source& emitter, Particle& particle) = 0;
    /// Once a frame, with the share of its life that has passed. What moves, moves by the frame, however long that is.
    virtual void live(Source& emitter, Particle& particle, const Record& record, double lifespan) = 0;
    /// How fast the particles age.
    virtual double pace(const Source&) const { return 1; }

private:
    std::vector<Record> _records;  // by the particles' numbers
};

}  // namespace brinvale
