/*
 * Checks when an emitter lets particles out, how long they live, how a shared pool reuses them,
 * and where a particle system draws them. Most tests drive update() by hand with fixed frame
 * lengths, so births and ages can be counted exactly. Behaviour comes from modules: the emitter
 * calls onBirth for a new particle and onFrame for a living one, and a module ends a particle by
 * setting isOver.
 */
#include "doubles/TestEngine.h"
#include "engine/particles/Emitter.h"

using namespace brinvale;

namespace {

/// Particles live for a second and rise.
class Rising : public EmitterModule {
public:
    void onBirth(Emitter&, Particle& particle) override { particle.y = 100; }
    void onFrame(Emitter&, Particle& particle, double ms) override {
        // One step for each call, whatever ms is, so that y tells how many frames a particle has
        // seen: 93 means seven.
        particle.y -= 1;
        particle.age += ms / 1000;
        particle.isOver = particle.age >= 1;
    }
};

/// How many are born in each frame of the given length.
std::vector<int> births(Emitter& emitter, int frames, double ms) {
    std::vector<int> counts;
    for (int i = 0; i < frames; ++i) {
        emitter.update(ms);
        counts.push_back(int(emitter.particles().size()));
        // Emptying the emitter after each frame makes the size a count of that frame's births
        // alone, since particles without a module never get over.
        emitter.killAll();
    }
    return counts;
}

}  // namespace

TEST(Emitter, AModuleMayKillAllParticles) {
    struct Gust : EmitterModule {
        bool blows = true;
        void onFrame(Emitter& emitter, Particle&, double) override {
            // The kill comes from inside the emitter's own walk over its particles, and just once.
            // The particles go back to the pool while that walk is still going on.
            if (std::exchange(blows, false)) emitter.killAll();
        }
    };
    const auto pool = std::make_shared<ParticlePool>();
    const auto emitter = make<Emitter>(pool);
    emitter->addModule(make<Gust>());
    emitter->addModule(make<Rising>());
    emitter->setRate(20);
    emitter->setEmitting(true);
    emitter->update(200);
    EXPECT_TRUE(emitter->particles().empty());
    emitter->update(200);
    // 20 a second for 200 ms gives 4. New particles get the whole frame in which they are born,
    // hence an age of 0.2; more would mean that a freed particle had still been handed to Rising.
    ASSERT_EQ(emitter->particles().size(), 4u);
    for (const Particle* particle : emitter->particles())
        EXPECT_EQ(particle->age, 0.2) << "nobody aged while it was free";
}

TEST(Emitter, LetsParticlesOutInTime) {
    using Counts = std::vector<int>;
    // Each case starts from a fresh, looping, emitting emitter, and its set function changes what
    // it needs. The cycle lasts a second here, so four frames of 250 ms make one round.
    struct {
        const char* what;
        std::function<void(Emitter&)> set;
        int frames;
        double ms;
        Counts expected;
    } cases[] = {
        {"a steady rate keeps its fractions", [](Emitter& e) { e.setRate(5); }, 6, 100, {0, 1, 0, 1, 0, 1}},
        {"a rate follows the cycle",
         [](Emitter& e) { e.setRate([](double cycle) { return 40 * cycle; }); },
         3,
         250,
         {2, 5, 8}},
        {"a burst at 0 skips the first start",
         [](Emitter& e) {
             e.setBursts({{0, 3}});
         },
         9,
         250,
         {0, 0, 0, 0, 3, 0, 0, 0, 3}},
        {"a burst on a frame's edge comes once",
         [](Emitter& e) {
             // The first frame ends at 0.25 and already brings the two; the second, which begins
             // there, must not bring them again.
             e.setBursts({{0.25, 2}, {0.99, 1}});
         },
         9,
         250,
         {2, 0, 0, 1, 2, 0, 0, 1, 2}},
        {"a single cycle ends",
         [](Emitter& e) {
             e.setLooping(false);
             e.setRate(10);
             // The first frame gives 4 by the rate and 1 by the burst. The third would run from
             // 800 to 1200 ms, past the end of the cycle, and gives nothing.
             e.setBursts({{0.1, 1}});
         },
         4,
         400,
         {5, 4, 0, 0}},
        {"a late frame doesn't swallow a splash",
         [](Emitter& e) {
             e.setLooping(false);
             // A burst still comes in the frame that passes the end of the cycle, even if that
             // frame is five times as long.
             e.setBursts({{0.01, 3}});
         },
         2,
         5000,
         {3, 0}},
        {"it can rest", [](Emitter& e) { e.setRate(10), e.setEmitting(false); }, 2, 1000, {0, 0}},
    };
    for (const auto& test : cases) {
        const auto emitter = make<Emitter>();
        emitter->setLooping(true);
        emitter->setEmitting(true);
        test.set(*emitter);
        EXPECT_EQ(births(*emitter, test.frames, test.ms), test.expected) << test.what;
    }
    ProcessState::reset();
}

TEST(Emitter, KeepsItsParticlesUntilTheyAreOver) {
    const auto pool = std::make_shared<ParticlePool>();
    const auto emitter = make<Emitter>(pool), other = make<Emitter>(pool);
    emitter->addModule(make<Rising>());
    emitter->setLooping(true);
    emitter->setEmitting(true);
    emitter->setRate(8);
    for (int i = 0; i < 8; ++i) emitter->update(125);
    // One is born in each frame. The first has reached an age of exactly 1 in the eighth frame,
    // and the second has risen seven times.
    ASSERT_EQ(emitter->particles().size(), 7) << "the oldest is over";
    EXPECT_EQ(emitter->particles().front()->y, 93);
    EXPECT_EQ(emitter->particles().back()->y, 99);

    emitter->setEmitting(false);
    for (int i = 0; i < 5; ++i) emitter->update(125);
    EXPECT_EQ(emitter->particles().size(), 2) << "the last ones live on";

    // The places of those that are over are used again, with nothing left of them.
    other->setEmitting(true);
    other->setRate(6);
    other->update(1000);
    ASSERT_EQ(other->particles().size(), 6);
    // At most 8 lived at once. The 2 survivors and the 6 new ones fit into those places, so the
    // pool hasn't grown.
    EXPECT_EQ(pool->size(), 8);
    // This emitter has no module to set y or age, so anything but 0 would be left over from an
    // earlier life.
    for (const Particle* particle : other->particles()) EXPECT_EQ(particle->y + particle->age, 0);
    emitter->dispose();
    other->dispose();
    ProcessState::reset();
}

TEST(ParticleSystem, DrawsParticlesWhereTheirEmitterSays) {
    TestEngine machine(64, 48);
    Engine& engine = Engine::instance();
    const auto system = make<ParticleSystem>();
    for (const bool inWorld : {true, false}) {
        const auto emitter = make<Emitter>();
        emitter->setInWorld(inWorld);
        emitter->setPosition(10, inWorld ? 10 : 30);
        emitter->setTexture(engine.textures().create(inWorld ? "foam" : "smoke", make<Bitmap>(6, 6, 0xFFFFFFFF)));
        emitter->setEmitting(true);
        emitter->setRate(1);
        system->add(emitter);
    }
    system->update(1000);
    // Both particles are already out when their emitters move from x = 10 to 40. The one in the
    // world stays behind, the other goes along. Their different y keeps them apart in the picture.
    for (const auto& emitter : system->emitters()) emitter->setPosition(40, emitter->position().y);

    class Layer : public Overlay {
    public:
        explicit Layer(Ref<ParticleSystem> system) : _system(std::move(system)) {}
        void render(Batcher& batcher) override { _system->draw(batcher); }

    private:
        Ref<ParticleSystem> _system;
    };
    engine.setOverlay(make<Layer>(system));
    const auto picture = engine.capture();
    EXPECT_EQ(picture->pixel(10, 10), 0xFFFFFFFF) << "foam stays on the water";
    EXPECT_EQ(picture->pixel(10, 30), 0xFF000000);
    EXPECT_EQ(picture->pixel(40, 30), 0xFFFFFFFF) << "smoke goes with its house";

    system->killAll();
    EXPECT_EQ(engine.capture()->pixel(10, 10), 0xFF000000);
}
