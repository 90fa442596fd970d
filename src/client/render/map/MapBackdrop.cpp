/*
 * Paints the sea, the grid and the ground, each by a layer of its own. Sea and ground take their
 * pictures from the theme and draw nothing before the first one arrives. The grid computes its
 * single tile once in init(), which has to run before render(), and repeats it over the map's
 * area.
 */
#include "client/render/map/MapBackdrop.h"

#include <cmath>

#include "base/Numbers.h"
#include "engine/Engine.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

constexpr int SEA_TINT = 0x1885CA;
constexpr std::uint32_t GRID_COLOR = 0x2A8ECE;
constexpr double GRID_ALPHA = 0.7;

}  // namespace

void MapWaterLayerRenderer::swapTheme(const XmlNode& element) {
    _texture = atlasPiece(element.textOf("atlas"), "water_quad");
}

void MapWaterLayerRenderer::render(const RenderData& data) {
    if (_texture) drawOver(data.context, *_texture, data.view, Tint::of(SEA_TINT));
}

void MapGridLayerRenderer::init() {
    const auto diamond = make<Bitmap>(TILE_WIDTH, TILE_HEIGHT);
    for (int y = 0; y < TILE_HEIGHT; ++y)
        for (int x = 0; x < TILE_WIDTH; ++x) {
            // In pixels, straight up or down to the nearest side.
            const double across = std::abs(x + 0.5 - TILE_WIDTH / 2.0), down = std::abs(y + 0.5 - TILE_HEIGHT / 2.0);
            // The outline is where down + across / 2 equals 16. At x 32, y 0, across is 0.5 and
            // down 15.5, so the distance is 0.25 and the pixel gets three quarters of GRID_ALPHA.
            const double distance = std::abs(down + across * TILE_HEIGHT / TILE_WIDTH - TILE_HEIGHT / 2.0);
            const int alpha = toInt32(255 * GRID_ALPHA * std::max(1 - distance, 0.0));
            diamond->setPixel(x, y, std::uint32_t(alpha) << 24 | GRID_COLOR);
        }
    _texture = Engine::instance().textures().create("", diamond, {.repeats = true});
}

void MapGridLayerRenderer::render(const RenderData& data) {
    const Rect seen = _area.intersection(data.view);
    // Source and target are the same rectangle, so the repeated tile stays fixed to the world
    // while the camera moves.
    if (!seen.isEmpty()) data.context.drawPart(*_texture, seen, seen);
}

void MapGroundLayerRenderer::swapTheme(const XmlNode& element) { _pieces = TileView::listedIn(element, false); }

void MapGroundLayerRenderer::render(const RenderData& data) {
    for (const auto& piece : _pieces)
        if (piece->bounds().overlaps(data.view)) piece->render(data.context);
}

}  // namespace brinvale
