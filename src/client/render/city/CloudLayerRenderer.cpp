/*
 * Draws a repeating cloud picture over the city, cut into a grid of cells so that clear ones can
 * be skipped. The texture's observer notes which cells are cloudy; each render then moves the
 * drift on and walks the cells in view. While there is no texture, or clouds are switched off,
 * nothing is drawn and the drift stands still.
 */
#include "client/render/city/CloudLayerRenderer.h"

#include <cmath>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/render/BaseTileView.h"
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

void CloudLayerRenderer::onTexture() {
    _texture = _handle->asset<Texture>();
    // Tested here once, so that render needs just a lookup. Cells count along the rows: index 35
    // is column 3 of row 2.
    for (int i = 0; i < CELLS * CELLS; ++i) _isCloudy[i] = !isClear(*_texture, cell(i % CELLS, i / CELLS));
}

Rect CloudLayerRenderer::cell(int column, int row) const {
    const double width = _texture->width() / CELLS, height = _texture->height() / CELLS;
    return {column * width, row * height, width, height};
}

void CloudLayerRenderer::render(const RenderData& data) {
    if (!_texture || !context().gameSettings().clouds()) return;
    // Wrapping after one whole picture can't be seen, as the picture repeats, and keeps the drift
    // small.
    _drift = {std::fmod(_drift.x + CLOUD_WIND.x, _texture->width() * CLOUD_SCALE),
              std::fmod(_drift.y + CLOUD_WIND.y, _texture->height() * CLOUD_SCALE)};

    const Transform toWorld = Transform::scale(CLOUD_SCALE, CLOUD_SCALE).then(Transform::move(_drift.x, _drift.y));
    const Rect seen = toWorld.inverse().bounds(data.view), size = cell(0, 0);
    // The remainder of a negative number is negative: -1 gives -1, then 15, the last cell; 16
    // gives 0.
    const auto inPicture = [](int index) { return (index % CELLS + CELLS) % CELLS; };
    for (int row = toInt32(std::floor(seen.y / size.height)); row * size.height < seen.bottom(); ++row)
        for (int column = toInt32(std::floor(seen.x / size.width)); column * size.width < seen.right(); ++column)
            if (const Rect part = cell(column, row); _isCloudy[inPicture(row) * CELLS + inPicture(column)])
                data.context.drawPart(*_texture, part, part, toWorld, {.alpha = CLOUD_ALPHA});
}

}  // namespace brinvale
