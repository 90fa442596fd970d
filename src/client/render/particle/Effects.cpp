/*
 * Makes the effects of vessels, barrels, taps and buildings. makeEffect picks an emitter and a
 * module by the definition's type. The emitter holds the settings for one owner, while the module
 * places a new particle in bear and changes it in live. Modules are shared between emitters, so
 * what belongs to a single particle is returned by bear and handed back to live. Rates and
 * positions are read from the owner while the effect plays, so wakes and smoke follow a moving
 * vessel.
 */
#include "client/render/particle/Effects.h"

#include <cmath>
#include <numbers>
#include <variant>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/game/utils/Texts.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/render/Chance.h"
#include "client/render/Equation.h"
#include "client/render/actor/VesselView.h"
#include "client/render/particle/ParticleEmitter.h"
#include "client/render/particle/ParticleEmitterModule.h"
#include "engine/scene3d/Scene3D.h"

namespace brinvale {

namespace {

constexpr double QUARTER_TURN = std::numbers::pi / 2;

void scaleEvenly(Particle& particle, double scale) { particle.scaleX = particle.scaleY = scale; }

/// So many hundredths, give or take.
double hundredths(double middle, int variance) { return (middle + Utils::randomNumber(-variance, variance)) * 0.01; }

/// What sets the rate of wakes and smoke. A vessel that isn't drawn leaves neither.
double seenStepOf(const VesselView& vessel) { return vessel.isPlaced() ? vessel.distanceTraveled() : 0; }

/// What a fast ship leaves behind is gone sooner, so that it doesn't grow ever longer.
double paceBehind(const VesselView& ship) { return ship.distanceTraveled() > 1 ? ship.distanceTraveled() / 1.2 : 1; }

/// Lays a patch of wake so far ahead of a vessel's middle, along its way.
void layAhead(Particle& particle, const VesselView& vessel, double distance) {
    particle.x = vessel.isoX() + vessel.direction().x * distance;
    particle.y = vessel.isoY() + vessel.direction().y * distance;
    particle.rotation = vessel.particleRotation();
}

// The wakes of ships

class ShipTrailParticleEmitter : public EmitterOf<VesselView> {
public:
    using EmitterOf::EmitterOf;

    // The opacity of a patch at its strongest, before that of the ship is applied.
    double initialAlpha = 1;
    Point initialScale, endScale;  ///< along the ship and across it
    // How far ahead of the ship's middle a patch is laid. At 0 it lies under the middle.
    double particleDistance = 0;

protected:
    /// The scales are those for a hull of 230 by 90.
    void layWake(double duration, double particlesPerStep, Point from, Point to) {
        // The bounds reach to both sides of the model's origin, so their sizes add up to the whole
        // hull. A hull of 345 has a length factor of 1.5, which turns a scale of 0.4 along the
        // ship into 0.6.
        const glm::vec3 size = glm::abs(source().minBounds()) + source().maxBounds();
        const double length = size.y / 230, beam = size.x / 90;
        initialScale = {from.x * length, from.y * beam};
        endScale = {to.x * length, to.y * beam};
        loop(duration);
        setInWorld(true);
        // The step is read at each call, so a ship that lies still leaves no wake. With 2
        // particles per step, a step of 1.5 gives 3, and a step of 4 is held at 7 instead of 8.
        setRate([this, particlesPerStep](double) { return std::min(particlesPerStep * seenStepOf(source()), 7.0); });
    }
};

// Its patches start at less than half the beam and spread to the full hull. They are laid towards
// the bow: with an upper bound of 115, 92 units ahead of the middle.
class WindshipTrailParticleEmitter : public ShipTrailParticleEmitter {
    using ShipTrailParticleEmitter::ShipTrailParticleEmitter;

    void configure(const Data&) override {
        layWake(2, 2, {0.8, 0.4}, {1, 1});
        particleDistance = std::trunc(0.8 * source().maxBounds().y);
    }
};

// Its patches are as broad as the hull from the start and grow beyond it, but stay short and
// faint. They last 3 seconds instead of 2, and particleDistance stays 0.
class SteamshipTrailParticleEmitter : public ShipTrailParticleEmitter {
    using ShipTrailParticleEmitter::ShipTrailParticleEmitter;

    void configure(const Data&) override {
        layWake(3, 3, {0.4, 1}, {0.5, 1.3});
        initialAlpha = 0.3;
    }
};

// Serves both kinds of ship. What differs between them is read from the emitter, so no setting of
// a ship may be kept here.
class ShipTrailParticleEmitterModule : public ParticleEmitterModule<ShipTrailParticleEmitter, std::monostate> {
    std::monostate bear(ShipTrailParticleEmitter& wake, Particle& particle) override {
        layAhead(particle, wake.source(), wake.particleDistance);
        return {};
    }

    void live(ShipTrailParticleEmitter& wake, Particle& particle, const std::monostate&, double lifespan) override {
        // The patch comes up during the first 0.3 of its life and fades over the other 0.7. It has
        // half its strength at 0.15 and again at 0.65, and both branches give 1 at 0.3, so there
        // is no jump.
        const double strength = lifespan <= 0.3 ? lifespan / 0.3 : (1 - lifespan) / 0.7;
        particle.tint.alpha = strength * wake.initialAlpha * wake.source().alpha();
        // Spreads fast at first and then ever slower. At half its life a patch has done about 0.71
        // of its growth, so a scale from 0.8 to 1 stands at 0.94.
        const double grown = Equation::easeOutSine(lifespan, 0, 1, 1);
        particle.scaleX = std::lerp(wake.initialScale.x, wake.endScale.x, grown);
        particle.scaleY = std::lerp(wake.initialScale.y, wake.endScale.y, grown);
    }

    // For a step of 2.4 the pace is 2; up to a step of 1 it stays 1.
    double pace(const ShipTrailParticleEmitter& wake) const override { return paceBehind(wake.source()); }
};

// The smoke of a funnel

class SteamshipSmokeParticleEmitter : public EmitterOf<VesselView> {
public:
    SteamshipSmokeParticleEmitter(Ref<ParticleDefinition> definition, const glm::mat4& cameraMatrix)
        : EmitterOf(std::move(definition)), _cameraMatrix(cameraMatrix) {}

    // Worked out at each call from the ship's present scene matrix, so that new puffs leave the
    // mouth also after a turn.
    Point funnel() const { return worldPoint(_offset3D, source().sceneMatrix(), _cameraMatrix); }
    const Tint& color() const { return _color; }

private:
    /// The data is the funnel's mouth on the model. Red smoke tells whoever forgot it.
    void configure(const Data& data) override {
        // Only missing data gives red. Data that can't be used has the usual colour, with the
        // mouth at the place set below.
        _color = data ? Tint() : Tint::of(0xB30404);
        _offset3D = {0, 29, 52};
        if (const auto numbers = split(data ? *data : std::string_view(), ','); numbers.size() >= 3) {
            const glm::vec3 mouth(parseReal(numbers[0]), parseReal(numbers[1]), parseReal(numbers[2]));
            // A single NaN or infinity makes the sum not finite, so one test covers all three
            // numbers. A bad one drops the whole point, as a mix with the default would lie
            // somewhere off the funnel.
            if (std::isfinite(mouth.x + mouth.y + mouth.z)) _offset3D = mouth;
        }
        loop(4);
        setInWorld(true);
        // With chance() from 0 to 1, a step of 1 gives 10 to 15. From a step of 3 on, the limit of
        // 30 holds. The chance is drawn anew at each call, so the smoke is uneven.
        setRate([this](double) { return std::min(seenStepOf(source()) * (10 + 5 * chance()), 30.0); });
    }

    // A copy, so the funnel is found with the camera as it was when the effect was made.
    const glm::mat4 _cameraMatrix;
    glm::vec3 _offset3D{0};
    Tint _color;
};

// What a puff keeps for life. The energy is taken off its position at each step, so positive
// values lead left and up.
struct FunnelPuff {
    Point energy;
    double initialScale = 0, endScale = 0;
};

class SteamerSmokeParticleEmitterModule : public ParticleEmitterModule<SteamshipSmokeParticleEmitter, FunnelPuff> {
    FunnelPuff bear(SteamshipSmokeParticleEmitter& smoke, Particle& particle) override {
        // One draw sets both size and shift, so they go together: 0.1 gives a shift of -2 and a
        // start scale of 0.105, and 0.9 gives 2 and 0.145.
        const double size = chance(), jitter = std::floor(5 * size) - 2;
        const Point funnel = smoke.funnel();
        particle.x = funnel.x + jitter;
        particle.y = funnel.y + jitter;
        particle.rotation = std::floor(chance() * (2 * QUARTER_TURN + 1)) - QUARTER_TURN;
        particle.tint = smoke.color();
        // The sideways part lies between -0.3 and 0.7, so most puffs drift left. The upward part
        // lies between 0 and 0.2, so none sinks.
        return {{hundredths(20, 50), hundredths(10, 10)}, 0.1 + 0.05 * size, 0.4 + 0.3 * size};
    }

    /// A puff shoots up, then drifts.
    void live(SteamshipSmokeParticleEmitter& smoke, Particle& particle, const FunnelPuff& puff,
              double lifespan) override {
        particle.x -= puff.energy.x;
        // The shot is a full unit at birth and only about 0.03 at half the puff's life. From then
        // on the rise is nearly all the puff's own energy.
        particle.y -= Equation::easeOutQuint(lifespan, 1, -1, 1) + puff.energy.y;
        // The ship's opacity counts as well, so that smoke doesn't stay behind in full when the
        // ship fades.
        particle.tint.alpha = Equation::easeOutQuad(lifespan, 1, -1, 1) * smoke.source().alpha();
        scaleEvenly(particle,
                    Equation::easeOutCubic(lifespan, puff.initialScale, puff.endScale - puff.initialScale, 1));
    }

    // The same pace as for the wake, so at speed both trails are shortened alike.
    double pace(const SteamshipSmokeParticleEmitter& smoke) const override { return paceBehind(smoke.source()); }
};

// The wake of a boat

class BoatTrailParticleEmitter : public EmitterOf<VesselView> {
    using EmitterOf::EmitterOf;

    void configure(const Data&) override {
        loop(1.5);
        setInWorld(true);
        // The limit of 10 is reached at a step of 1.25.
        setRate([this](double) { return std::min(8 * seenStepOf(source()), 10.0); });
    }
};

class BoatTrailParticleEmitterModule : public ParticleEmitterModule<BoatTrailParticleEmitter, std::monostate> {
    std::monostate bear(BoatTrailParticleEmitter& wake, Particle& particle) override {
        // A negative distance lies behind the middle, towards the stern.
        layAhead(particle, wake.source(), -5);
        return {};
    }

    void live(BoatTrailParticleEmitter&, Particle& particle, const std::monostate&, double lifespan) override {
        // Falls fast at first: at half its life a patch has a quarter of its opacity left.
        particle.tint.alpha = Equation::easeOutQuad(lifespan, 1, -1, 1);
        scaleEvenly(particle, std::lerp(0.5, 1.1, lifespan));
    }
};

// Rings around a barrel

class BarrelParticleEmitter : public EmitterOf<ActorView> {
    using EmitterOf::EmitterOf;

    void configure(const Data&) override {
        loop(3);
        setInWorld(true);
        // Read once, at the start, so the rings stay where the barrel was then.
        setPosition(source().isoX(), source().isoY());
        setRate(1);
    }
};

class BarrelParticleEmitterModule : public ParticleEmitterModule<BarrelParticleEmitter, double> {
    // The tilt of one ring, up to 0.2 to either side with chance() from 0 to 1. It is drawn here,
    // because a new draw at each step would make the ring shake.
    double bear(BarrelParticleEmitter&, Particle&) override { return -0.2 + 0.4 * chance(); }

    void live(BarrelParticleEmitter&, Particle& particle, const double& tilt, double lifespan) override {
        // Rises from 0 to 0.5 in the middle of the ring's life and returns to 0, so a ring neither
        // pops up nor breaks off.
        particle.tint.alpha = 0.5 * std::sin(std::numbers::pi * lifespan);
        scaleEvenly(particle, std::lerp(0.6, 1.3, lifespan));
        // The cosine is 0 at half the life, so the turn sets in without a jump. It ends at the
        // full tilt, with its sign reversed.
        if (lifespan > 0.5) particle.rotation = tilt * std::cos(std::numbers::pi * lifespan);
    }
};

// The splash of a tap

class WaterClickParticleEmitter : public EmitterOf<ActorView> {
    using EmitterOf::EmitterOf;

    // Sets a duration without loop, as a tap makes one splash and not a steady stream.
    void configure(const Data&) override {
        setDuration(0.5);
        setInWorld(true);
        setPosition(source().isoX(), source().isoY());
        setBursts({{0.01, 3}});
    }
};

class WaterClickParticleEmitterModule : public ParticleEmitterModule<WaterClickParticleEmitter, Point> {
    // A drift around zero, so the rings of one tap part in different directions.
    Point bear(WaterClickParticleEmitter&, Particle&) override { return {chance() - 0.5, chance() - 0.5}; }

    void live(WaterClickParticleEmitter&, Particle& particle, const Point& drift, double lifespan) override {
        // The drift is weighted with the age, so the rings begin together at the tapped spot and
        // part faster as they grow.
        particle.x += lifespan * drift.x;
        particle.y += lifespan * drift.y;
        particle.tint.alpha = 1 - lifespan;
        scaleEvenly(particle, std::lerp(0.4, 4.8, lifespan));
    }
};

// What rises from a building

struct RoofPuff {
    double dispersion = 0, energy = 0;  // sideways and up, a frame
    double initialScale = 0, endScale = 0;
};

/// Its particles go along when the building is moved.
class BuildingParticleEmitter : public EmitterOf<BuildingModel> {
public:
    using EmitterOf::EmitterOf;

    // This emitter isn't set to be in the world, unlike the wakes. Its particles therefore count
    // from its position, and setting that anew carries them along.
    void followBuilding() { setPosition(source().left() + _offset.x, source().top() + _offset.y); }
    // Draws the values of a new particle and may turn it. It is virtual so that one module can
    // serve smoke and idle effects.
    virtual RoofPuff puff(Particle& particle) const = 0;

protected:
    /// The data is a point from the top left corner of the building's box. Without it: the middle of the top edge.
    void riseFrom(const Data& data, const Point& shift) {
        // The shift counts only together with data: "10,30" with a shift of 55 and -20 gives 65
        // and 10. With fewer than two numbers the middle of the top edge is taken, and whole isn't
        // called, as it would read past the end.
        const auto numbers = split(data ? *data : std::string_view(), ',');
        const auto whole = [&](std::size_t i) { return toInt32(parseReal(numbers[i])); };
        _offset =
            numbers.size() < 2 ? Point{source().bounds().width / 2, 0} : Point{shift.x + whole(0), shift.y + whole(1)};
    }

    double _wind = 0;  // hundredths of a unit a frame

private:
    std::optional<Rect> reach() const override {
        // A box around the point where the particles rise: 200 to each side, 250 above and 100
        // below. play uses it to tell whether the effect is in view, so particles that go farther
        // need a larger box.
        return Rect{source().left() + _offset.x - 200, source().top() + _offset.y - 250, 400, 350};
    }

    Point _offset;
};

class BuildingSmokeParticleEmitter : public BuildingParticleEmitter {
    using BuildingParticleEmitter::BuildingParticleEmitter;

    void configure(const Data& data) override {
        riseFrom(data, {});
        // Drawn once per start, so all the smoke of a building leans one way. Each puff then
        // differs from it by up to 10 hundredths.
        _wind = -20 + 40 * chance();
        loop(3);
        setRate(10);
    }

    RoofPuff puff(Particle& particle) const override {
        const double dispersion = hundredths(_wind, 10);
        // The turn goes with the drift: 0.1 sideways gives a quarter turn, and drift to the other
        // side turns the other way.
        particle.rotation = QUARTER_TURN * 10 * dispersion;
        return {dispersion, hundredths(50, 20), 0.05, 0.4 + 0.3 * chance()};
    }
};

class BuildingIdleParticleEmitter : public BuildingParticleEmitter {
    using BuildingParticleEmitter::BuildingParticleEmitter;

    void configure(const Data& data) override {
        riseFrom(data, {55, -20});
        _wind = -15 + 30 * chance();
        // A cycle lasts 3 to 6 seconds, rounded up to tenths, so 3.42 becomes 3.5. The draw for
        // each start keeps neighbouring buildings from puffing in step.
        loop(std::ceil((3 + 3 * chance()) * 10) / 10);
        setBursts({{0, 3}});
    }

    RoofPuff puff(Particle&) const override { return {hundredths(_wind, 15), hundredths(25, 10), 0.4, 0.8}; }
};

// Works for any emitter that rises from a building, as the differences lie in puff. All particles
// move evenly, by the same step each time.
class BuildingEmitterModule : public ParticleEmitterModule<BuildingParticleEmitter, RoofPuff> {
    RoofPuff bear(BuildingParticleEmitter& emitter, Particle& particle) override { return emitter.puff(particle); }

    void live(BuildingParticleEmitter& emitter, Particle& particle, const RoofPuff& puff, double lifespan) override {
        // Done before the particle moves, so that a building that is dragged takes its smoke with
        // it.
        emitter.followBuilding();
        particle.x += puff.dispersion;
        particle.y -= puff.energy;
        // Fades slowly at first: at half its life a particle still has about 0.71 of its opacity.
        particle.tint.alpha = Equation::easeInSine(lifespan, 1, -1, 1);
        scaleEvenly(particle, std::lerp(puff.initialScale, puff.endScale, lifespan));
    }
};

// Gives each class of module a type of its own to be looked up by in ProcessState.
template <class Module>
struct SharedModule {
    Ref<Module> module = make<Module>();
};

template <class Source, class Module, class... Args>
Ref<ParticleEmitter> withModule(const Args&... args) {
    const auto emitter = make<Source>(args...);
    // Emitters of one kind get the same module here, so a module must not remember anything about
    // a single emitter.
    emitter->addModule(ProcessState::of<SharedModule<Module>>().module);
    return emitter;
}

}  // namespace

// The emitter comes without an owner and emits nothing until start is called on it. The caller has
// to check for nullptr.
Ref<ParticleEmitter> makeEffect(const Ref<ParticleDefinition>& definition, const glm::mat4& cameraMatrix) {
    const std::string& type = definition->particleType();
    if (type == ParticleDefinition::WIND_SHIP_TRAIL)
        return withModule<WindshipTrailParticleEmitter, ShipTrailParticleEmitterModule>(definition);
    if (type == ParticleDefinition::STEAM_SHIP_TRAIL)
        return withModule<SteamshipTrailParticleEmitter, ShipTrailParticleEmitterModule>(definition);
    if (type == ParticleDefinition::STEAM_SHIP_SMOKE)
        return withModule<SteamshipSmokeParticleEmitter, SteamerSmokeParticleEmitterModule>(definition, cameraMatrix);
    if (type == ParticleDefinition::BOAT_TRAIL)
        return withModule<BoatTrailParticleEmitter, BoatTrailParticleEmitterModule>(definition);
    if (type == ParticleDefinition::BARREL_WAVE)
        return withModule<BarrelParticleEmitter, BarrelParticleEmitterModule>(definition);
    if (type == ParticleDefinition::WATER_CLICK)
        return withModule<WaterClickParticleEmitter, WaterClickParticleEmitterModule>(definition);
    if (type == ParticleDefinition::BUILDING_SMOKE)
        return withModule<BuildingSmokeParticleEmitter, BuildingEmitterModule>(definition);
    if (type == ParticleDefinition::BUILDING_IDLE)
        return withModule<BuildingIdleParticleEmitter, BuildingEmitterModule>(definition);
    return nullptr;
}

}  // namespace brinvale
