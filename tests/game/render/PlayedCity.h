#pragma once

#include <gtest/gtest.h>

#include <fstream>

#include "client/render/city/CityScreen.h"
#include "client/render/particle/ParticleEmitter.h"
#include "client/render/particle/ParticleSystemsManager.h"
#include "game/PlayedGame.h"
#include "platform/Images.h"

namespace brinvale {

/// The game with the city on screen. A test fails on any warning that it hasn't taken.
class PlayedCity : public PlayedGame {
public:
    explicit PlayedCity(const std::string& start = "veteran") : PlayedGame(start) {}
    ~PlayedCity() override { EXPECT_EQ(takeComplaints(), ""); }

    /// Plays until the city has all its pictures.
    CityScreen& enterCity() {
        if (!enter(5)) throw Error("There is no city: " + takeComplaints());
        advance(200);
        return city();
    }
    static CityScreen& city() { return context().cityScreen(); }

    static void look(const Point& iso, double zoom) {
        BaseScreen& screen = *BaseScreen::currentScreen();
        screen.zoom(zoom / screen.cameraZoom(), 0, 0, 0);
        screen.tweenCameraToPosition(iso.x, iso.y, 0, easing::linear);
    }

    /// Lets time pass until something holds, and tells whether it did within a few minutes.
    bool until(const std::function<bool()>& holds) {
        for (int waited = 0; waited < 2000 && !holds(); ++waited) advance(100);
        return holds();
    }

    /// How many of the effects of a type have an owner, and how many particles they all have.
    struct Effects {
        int running = 0, particles = 0;
    };
    static Effects effectsOf(const ParticleSystemsManager& manager, std::string_view type,
                             const Object* owner = nullptr) {
        Effects effects;
        for (const auto& emitter : manager.emitters()) {
            if (emitter->getType() != type || (owner && emitter->owner() != owner)) continue;
            effects.running += emitter->owner() != nullptr;
            effects.particles += int(emitter->particles().size());
        }
        return effects;
    }

    /// The picture as it is now; it is kept in the build's folder "pictures" to be looked at.
    static Ref<Bitmap> picture(const std::string& name) {
        const Ref<Bitmap> bitmap = Engine::instance().capture();
        std::filesystem::create_directories("pictures");
        const Bytes file = Images::toPng(bitmap->pixels());
        std::ofstream("pictures/city-" + name + ".png", std::ios::binary) << asText(file);
        return bitmap;
    }
};

}  // namespace brinvale
