/*
 * Finds pictures in the engine's textures by atlas and piece name, and draws and hit-tests them as
 * flat things in the world. A layer's batches become tiles whose bounds are fixed when they are
 * made; drawing and alphaAt() both go by bounds(), so a tap is tested against the area that is
 * drawn.
 */
#include "client/render/BaseTileView.h"

#include <cmath>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/game/utils/Texts.h"
#include "engine/Engine.h"
#include "platform/Xml.h"

namespace brinvale {

Ref<Texture> atlasPiece(std::string_view atlas, std::string_view piece) {
    const std::string name = std::string(atlas) + "_" + std::string(piece);
    Ref<Texture> texture = Engine::instance().textures().find(name);
    if (!texture) log.warn("The picture {0} is missing and won't be drawn", {name});
    return texture;
}

// The frame's offset is scaled before it is subtracted: with left at 100, a frame x of -10 and a
// scale factor of 0.5, the area begins at 105.
Rect trimmedArea(const Texture& texture, double left, double top) {
    const Rect frame = texture.frame().value_or(Rect());
    return {left - frame.x * texture.scaleFactor(), top - frame.y * texture.scaleFactor(), texture.width(),
            texture.height()};
}

bool isClear(const Texture& texture, const Rect& part) {
    // Takes the middle of a pixel. The added size keeps the remainder from being negative: in a
    // width of 64, pixel -1 gives 63.5 / 64 and pixel 64 gives 0.5 / 64.
    const auto wrapped = [](double pixel, double size) { return std::fmod(pixel + 0.5 + size, size) / size; };
    for (double y = part.y - 1; y <= part.bottom(); ++y)
        for (double x = part.x - 1; x <= part.right(); ++x)
            if (texture.alphaAt(wrapped(x, texture.nativeWidth()), wrapped(y, texture.nativeHeight())) > 0)
                return false;
    return true;
}

void drawOver(Batcher& batcher, const Texture& texture, const Rect& area, const Tint& tint, const Filter* filter) {
    batcher.drawPart(texture, {0, 0, texture.width(), texture.height()}, area, {}, tint, filter);
}

double BaseTileView::isoWidth() const { return _texture ? _texture->width() : 0; }

double BaseTileView::isoHeight() const { return _texture ? _texture->height() : 0; }

void BaseTileView::render(Batcher& batcher) const {
    if (_texture) drawOver(batcher, *_texture, bounds());
}

int BaseTileView::alphaAt(const Point& iso) const {
    const Rect area = bounds();
    // An empty area would mean a division by zero below.
    if (!_texture || area.isEmpty()) return -1;
    const double u = (iso.x - area.x) / area.width, v = (iso.y - area.y) / area.height;
    return u >= 0 && u <= 1 && v >= 0 && v <= 1 ? _texture->alphaAt(u, v) : -1;
}

TileView::TileView(Ref<Texture> texture, double isoX, double isoY, double scaleX, double scaleY) {
    _texture = std::move(texture);
    // The texture must be set by now, because isoWidth() and isoHeight() read it.
    _bounds = {isoX, isoY, isoWidth() * scaleX, isoHeight() * scaleY};
}

std::vector<Ref<TileView>> TileView::listedIn(const XmlNode& layer, bool hasScales) {
    const std::size_t group = hasScales ? 5 : 3;
    std::vector<Ref<TileView>> pieces;
    for (const XmlNode batch : layer.children("batch")) {
        const auto fields = split(batch.textOf("pieces"), ',');
        // Fields at the end that don't fill a group are ignored: in groups of three, seven fields
        // make two pieces.
        for (std::size_t i = 0; i + group <= fields.size(); i += group) {
            // A scale that the layer doesn't list counts as 1.
            const auto number = [&](std::size_t field) { return field < group ? parseReal(fields[i + field]) : 1; };
            if (auto texture = atlasPiece(batch.textOf("atlas"), trimmed(fields[i])))
                pieces.push_back(
                    make<TileView>(std::move(texture), toInt32(number(1)), toInt32(number(2)), number(3), number(4)));
        }
    }
    return pieces;
}

}  // namespace brinvale
