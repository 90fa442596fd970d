#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/particles/Emitter.h"

namespace brinvale {

class AssetHandle;
class ParticleDefinition;

/// One effect of one owner. Released, it lets its particles fade and then waits for the next owner; picture,
/// alignment and layer stay those of the definition that it was made for.
class ParticleEmitter : public Emitter {
public:
    using Data = std::optional<std::string>;
    static constexpr std::string_view PARTICLE_ATLAS = "particles_new";

    explicit ParticleEmitter(Ref<ParticleDefinition> definition) : _definition(std::move(definition)) {}

    /// One of the effects of ParticleDefinition.
    const std::string& getType() const;
    /// Whether it is drawn above the things of its layer.
    bool isOnTop() const;
    /// nullptr while it is released.
    const Object* owner() const { return _isReleased ? nullptr : _owner.get(); }
    /// Nothing more will come of it, and nothing is left.
    bool isOver() const { return !isEmitting() && particles().empty(); }

    /// An owner of another kind than the effect is made for gets nothing, and a warning.
    void start(const Data& data, Object& owner);
    void disableEmit(bool disposeParticles);

    /// Moves and draws the particles. Far outside the view an effect that stays in its place stands still, once it has
    /// grown to its full size.
    void play(int deltaTime, Batcher& batcher, const Rect& view);

protected:
    /// Fills in the effect's settings; false for the wrong kind of owner. The owner is held until the next one comes,
    /// since the last particles still read it.
    virtual bool setUp(const Data& data, const Object& owner) = 0;
    /// Of an effect that stays in its place: all that its particles can reach.
    virtual std::optional<Rect> reach() const { return std::nullopt; }

    void onDispose() override;

private:
    void takeTexture();
    void setTexturePivot();

    const Ref<ParticleDefinition> _definition;
    Ref<AssetHandle> _assetHandle;
    Ref<Object> _owner;
    bool _isReleased = true;
    double _secondsPlayed = 0;
};

/// An effect for owners of one class.
template <class Owner>
class EmitterOf : public ParticleEmitter {
public:
    using ParticleEmitter::ParticleEmitter;

    /// The owner, or the last one.
    const Owner& source() const { return *_source; }

protected:
    virtual void configure(const Data& data) = 0;

    /// Seconds: both the cycle and the life of a particle.
    void loop(double duration) {
        setDuration(duration);
        setLooping(true);
    }

private:
    bool setUp(const Data& data, const Object& owner) final {
        _source = dynamic_cast<const Owner*>(&owner);
        if (_source) configure(data);
        return _source;
    }

    const Owner* _source = nullptr;
};

}  // namespace brinvale
