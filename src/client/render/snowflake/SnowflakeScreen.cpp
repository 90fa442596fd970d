/*
 * Scatters flakes over the stage once the texture is there, then moves and draws them in the same
 * pass of each frame. Attaching sets up a camera of its own and asks for the texture; its arrival
 * and each later resize lead to onResize, which makes all flakes anew. As flakes move only in
 * render, they stand still while the snow is stopped or switched off in the settings.
 */
#include "client/render/snowflake/SnowflakeScreen.h"

#include <cmath>
#include <glm/trigonometric.hpp>
#include <ranges>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/render/city/CityScreen.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/utils/CameraGroup.h"
#include "engine/Camera.h"
#include "engine/Engine.h"

namespace brinvale {

namespace {

// The number of flakes grows with the area: 35 at 1024 x 768, 140 at 2048 x 1536.
constexpr double FLAKES_PER_PIXEL = 35.0 / (1024 * 768);
constexpr double FLAKE_SWAY = 80, FLAKE_PARALLAX = 0.5;  // of one at its full size

}  // namespace

void SnowflakeScreen::onAttach() {
    GameContext::setValue(refOf(this));
    const auto eye = make<Node>();
    _camera = eye->setComponent(make<Camera>());
    _camera->setGroup(CameraGroup::SNOWFLAKE);
    node()->addChild(eye);
    node()->setCameraGroup(CameraGroup::SNOWFLAKE);
    node()->setMouseEnabled(false);

    Engine::instance().context().onResize.add(on<&SnowflakeScreen::onResize>(this));
    _handle = context().assetStorage().getTexture("snowflake_ball", TextureLoaderData{});
    _handle->addObserver(this, on<&SnowflakeScreen::onTexture>(this));
}

void SnowflakeScreen::onTexture() {
    _texture = _handle->asset<Texture>();
    onResize();
}

void SnowflakeScreen::onResize() {
    // A resize can come before the texture, whose size the wrap widths need. The texture's arrival
    // calls this again.
    if (!_texture) return;
    const double width = Engine::instance().context().width(), height = Engine::instance().context().height();
    _camera->setPosition(width / 2, height / 2);
    _wrapWidth = width + _texture->width();
    _wrapHeight = height + _texture->height();
    // Render shifts the flakes by the camera's movement since this value, so the first frame must
    // not count the whole camera position.
    _lastCameraY = context().cityScreen().cameraY();

    _flakes.assign(std::size_t(toInt32(roundHalfUp(width * height * FLAKES_PER_PIXEL))), {});
    for (SnowflakeData& flake : _flakes) {
        // Squaring makes small, distant flakes the more frequent: a roll of 50 gives 0.25, one of
        // 80 gives 0.64.
        flake.scale = std::pow(Utils::randomNumber(40, 90) / 100.0, 2);
        // With scale 0.25 and a roll of 105 the speed is 0.075. At a frame time of 15 the step is
        // 5, so such a flake falls 0.375 pixels.
        flake.speedX = flake.scale * Utils::randomNumber(90, 110) / 350;
        flake.speedY = flake.scale * Utils::randomNumber(90, 110) / 350;
        flake.degrees = Utils::randomNumber(0, 360);
        flake.x = flake.defX = Utils::randomNumber(0, toInt32(_wrapWidth));
        flake.y = Utils::randomNumber(0, toInt32(_wrapHeight));
    }
}

void SnowflakeScreen::render(const Camera&, Batcher& batcher) {
    if (!_isStarted || !_texture || !context().gameSettings().snow()) return;
    const CityScreen& city = context().cityScreen();
    const double step = Engine::instance().frameTime() / 3.0;
    const double shiftX = city.cameraX() * FLAKE_PARALLAX;
    // Only y takes the difference between frames, because y is carried on from its last value. The
    // x shift uses the whole camera position, as x is worked out afresh from defX.
    const double shiftY = (city.cameraY() - _lastCameraY) * FLAKE_PARALLAX;
    _lastCameraY = city.cameraY();

    // A flake that is shifted beyond the left or the top edge doesn't come back on the other side.
    for (SnowflakeData& flake : _flakes | std::views::reverse) {
        flake.degrees = std::fmod(flake.degrees + flake.speedX * step, 360);
        const double sway = std::sin(glm::radians(flake.degrees)) * FLAKE_SWAY;
        flake.x = std::fmod(flake.defX + (sway - shiftX) * flake.scale, _wrapWidth);
        flake.y = std::fmod(flake.y + flake.speedY * step - shiftY * flake.scale, _wrapHeight);
        // Alpha falls as the scale rises: a flake of 0.25 is drawn at 0.75, one of 0.64 at 0.36.
        batcher.draw(*_texture, flake.x, flake.y, flake.scale, flake.scale, 0, {.alpha = 1 - flake.scale});
    }
}

}  // namespace brinvale
