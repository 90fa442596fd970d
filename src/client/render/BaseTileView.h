#pragma once

#include <string_view>
#include <vector>

#include "base/Object.h"
#include "engine/Geometry.h"

namespace brinvale {

class Batcher;
class Filter;
class Texture;
class XmlNode;

/// A piece of an atlas that has loaded; none, and a warning, when it isn't there.
Ref<Texture> atlasPiece(std::string_view atlas, std::string_view piece);

/// Where what is left of a trimmed picture lies when the whole has its top left corner at a point.
Rect trimmedArea(const Texture& texture, double left, double top);

/// Whether nothing is seen of a part of a repeating picture, in its pixels, even where it is blended with its
/// neighbours.
bool isClear(const Texture& texture, const Rect& part);

/// Stretches a picture over an area of the world. Its pivot, which others share, plays no part.
void drawOver(Batcher& batcher, const Texture& texture, const Rect& area, const Tint& tint = {},
              const Filter* filter = nullptr);

/// Something flat in the city or on the map. Until it has its picture it is neither seen nor hit.
class BaseTileView : public Object {
public:
    const Ref<Texture>& texture() const { return _texture; }
    // The size of the picture.
    double isoWidth() const;
    double isoHeight() const;

    /// Where it lies in the world.
    virtual Rect bounds() const = 0;
    virtual void render(Batcher& batcher) const;

    /// The picture's opacity at a point of the world, 0 to 255, as if it filled the bounds. Edges belong to it; beyond
    /// them it is -1.
    int alphaAt(const Point& iso) const;
    /// Whether a tap at this point of the world is meant for it.
    virtual bool isPixelCollision(const Point& iso) const { return alphaAt(iso) >= 125; }

protected:
    Ref<Texture> _texture;
};

/// A piece of ground or water.
class TileView : public BaseTileView {
public:
    /// At its top left corner.
    TileView(Ref<Texture> texture, double isoX, double isoY, double scaleX = 1, double scaleY = 1);

    /// The pieces of a layer's batches: a name, left and top each, and two scales where the layer has those.
    static std::vector<Ref<TileView>> listedIn(const XmlNode& layer, bool hasScales);

    Rect bounds() const final { return _bounds; }

private:
    Rect _bounds;
};

}  // namespace brinvale
