/*
 * Draws the theme's water pieces through a displacement filter and lays two wave patterns over
 * them, at corners that the theme lists. The three textures load as one bulk and are taken over
 * together, so a filter that is set tells render that both patterns are there too. Each render
 * then moves the waver, the drift and the fade on.
 */
#include "client/render/city/WaterLayerRender.h"

#include <cmath>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/game/utils/Texts.h"
#include "client/render/Equation.h"
#include "client/service/asset_storage/AssetBulk.h"
#include "engine/Filter.h"
#include "engine/Texture.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

constexpr double DISPLACEMENT_SCALE = 0.0015;
constexpr double DISPLACEMENT_STEP = 0.0005, WAVE_DRIFT_STEP = 0.15;  // a frame
constexpr double WAVE_ALPHA_TRANSPARENT = 0.06, WAVE_ALPHA_SOLID = 0.24;
constexpr int WAVE_FADE_TIME = 1000;

}  // namespace

void WaterLayerRender::init() {
    _bulk = make<AssetBulk>();
    for (const char* name : {"water", "pattern_1", "pattern_2"})
        _bulk->addAsset(LoadersManager::TEXTURE_LOADER, name, TextureLoaderData{.repeatable = true});
    _bulk->addEventListener(AssetBulk::COMPLETE, on<&WaterLayerRender::onTextures>(this));
    _bulk->start();
}

void WaterLayerRender::onTextures() {
    // Without all three, the filter stays null, and render draws just the still pieces.
    if (!_bulk->success()) return log.warn("The sea has no waves: {0} didn't load", {_bulk->dictKey()});
    _filter = make<DisplacementFilter>(_bulk->getAsset<Texture>("water"), DISPLACEMENT_SCALE, DISPLACEMENT_SCALE);
    _pattern1 = _bulk->getAsset<Texture>("pattern_1");
    _pattern2 = _bulk->getAsset<Texture>("pattern_2");
}

void WaterLayerRender::swapTheme(const XmlNode& element) {
    TileLayerRenderer::swapTheme(element);
    _seaWaves.clear();
    const auto fields = split(element.textOf("seaWaves"), ',');
    const auto whole = [&](std::size_t i) -> double { return toInt32(parseReal(fields[i])); };
    // Takes the numbers in pairs and drops an odd one at the end: "10,20,5" gives the single
    // corner (10, 20).
    for (std::size_t i = 0; i + 2 <= fields.size(); i += 2) _seaWaves.push_back({whole(i), whole(i + 1)});
}

void WaterLayerRender::render(const RenderData& data) {
    drawPieces(data, _filter.get());
    if (!_filter) return;

    // The map repeats, and a small offset keeps its precision on the graphics processor.
    _filter->setOffset(std::fmod(_filter->offset() + DISPLACEMENT_STEP, 1));
    _drift += WAVE_DRIFT_STEP;
    _fadeTime += data.deltaTime;

    const double faded = Equation::easeInOutSine(_fadeTime, 0, 1, WAVE_FADE_TIME);
    // The two strengths add up to 1, so one pattern fades out as the other fades in.
    const double first = _isFirstFadingIn ? faded : 1 - faded;
    drawWaves(data, *_pattern1, first, -1);
    drawWaves(data, *_pattern2, 1 - first, 1);

    if (_fadeTime < WAVE_FADE_TIME) return;
    _fadeTime = 0;
    // The swap makes no jump: the first pattern ends at 1, and starts its way out at 1 - 0.
    _isFirstFadingIn = !_isFirstFadingIn;
}

/// As a pattern gains strength, from 0 to 1, it moves by a unit: to the right, and by its slant down.
void WaterLayerRender::drawWaves(const RenderData& data, Texture& pattern, double strength, double slant) const {
    const double width = pattern.width(), height = pattern.height();
    // The origin is a fraction of the picture. The slants of -1 and 1 send the patterns apart
    // vertically while they fade.
    pattern.setOrigin(std::fmod(strength - _drift, width) / width,
                      std::fmod(_drift + slant * strength, height) / height);
    // At strength 0 a pattern is still faintly there, with 0.06; at 0.5 it has 0.15.
    const Tint tint{.alpha = std::lerp(WAVE_ALPHA_TRANSPARENT, WAVE_ALPHA_SOLID, strength)};
    for (const Point& corner : _seaWaves)
        if (const Rect area{corner.x, corner.y, width, height}; area.overlaps(data.view))
            drawOver(data.context, pattern, area, tint);
}

void WaterLayerRender::onDispose() { _bulk->dispose(); }

}  // namespace brinvale
