#include "client/render/city/CloudLayerRenderer.h"

#include <cmath>

#include "client/config/GameContext.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "engine/Batcher.h"
#include "engine/Texture.h"

namespace brinvale {

namespace {

constexpr double CLOUD_SCALE = 4;  // world units for one of the picture
constexpr double CLOUD_ALPHA = 0.2;
constexpr Point CLOUD_WIND{0.16, 0.04};  // world units a frame

}  // namespace

void CloudLayerRenderer::init() {
    _handle = context().assetStorage().getTexture("cloud", TextureLoaderData{.repeatable = true});
    _handle->addObserver(this, on<&CloudLayerRenderer::onTexture>(this));
}

void CloudLayerRenderer::onTexture() { _texture = _handle->asset<Texture>(); }

void CloudLayerRenderer::render(const RenderData& data) {
    if (!_texture || !context().gameSettings().clouds()) return;
    _drift = {std::fmod(_drift.x + CLOUD_WIND.x / CLOUD_SCALE, _texture->width()),
              std::fmod(_drift.y + CLOUD_WIND.y / CLOUD_SCALE, _texture->height())};
    const Rect& view = data.view;
    const Rect part{view.x / CLOUD_SCALE - _drift.x, view.y / CLOUD_SCALE - _drift.y, view.width / CLOUD_SCALE,
                    view.height / CLOUD_SCALE};
    data.context.drawPart(*_texture, part, view, {}, {.alpha = CLOUD_ALPHA});
}

}  // namespace brinvale
