#pragma once

#include <optional>
#include <vector>

#include "base/Object.h"
#include "engine/Filter.h"
#include "engine/Geometry.h"

namespace brinvale {

class Batcher;
class Texture;

/// What a GUI element looks like. A skin is a pattern: each element gets a copy of its own, and changing one leaves the
/// others alone.
class Skin : public Object {
public:
    virtual Ref<Skin> copy() const = 0;

    /// The size of an element that prefers none.
    virtual double width() const { return 0; }
    virtual double height() const { return 0; }

    /// Draws itself over the element's rectangle; the tint is the element's, its alpha counts the ancestors' in.
    virtual void draw(Batcher& batcher, const Rect& area, const Tint& tint) = 0;
};

/// A picture: as it is, scaled, stretched, sliced or tiled.
class TextureSkin : public Skin {
public:
    explicit TextureSkin(Ref<Texture> texture) : _texture(std::move(texture)) {}

    const Ref<Texture>& texture() const { return _texture; }
    void setTexture(Ref<Texture> texture) { _texture = std::move(texture); }

    double scaleX() const { return _scaleX; }
    double scaleY() const { return _scaleY; }
    void setScaleX(double scale) { _scaleX = scale; }
    void setScaleY(double scale) { _scaleY = scale; }
    void setRotation(double radians) { _rotation = radians; }

    /// A trimmed picture keeps its place within its untrimmed frame.
    bool usesPivot() const { return _usesPivot; }
    void setUsesPivot(bool uses) { _usesPivot = uses; }

    /// What lies outside the lines keeps its size, and the part between them stretches. The lines are places from the
    /// texture's left and top edge.
    void setSlicesX(double left, double right) { _slicesX = Slices{left, right}; }
    void setSlicesY(double top, double bottom) { _slicesY = Slices{top, bottom}; }

    /// Repeats the picture over the element instead of stretching it.
    void setTiled(bool tiled) { _tiled = tiled; }

    const Tint& tint() const { return _tint; }
    void setTint(const Tint& tint) { _tint = tint; }

    const Ref<Filter>& filter() const { return _filter; }
    void setFilter(Ref<Filter> filter) { _filter = std::move(filter); }

    Ref<Skin> copy() const override;
    double width() const override;
    double height() const override;
    void draw(Batcher& batcher, const Rect& area, const Tint& tint) override;

private:
    struct Slices {
        double first, second;
    };
    struct Piece {
        double from, size;  // in the picture
        double at, length;  // on the element
    };
    using Pieces = std::vector<Piece>;
    static void slice(Pieces& pieces, double picture, double length, const std::optional<Slices>& slices, double scale);
    static void tile(Pieces& pieces, double picture, double length, double scale);

    Ref<Texture> _texture;
    Ref<Filter> _filter;
    Tint _tint;
    double _scaleX = 1, _scaleY = 1, _rotation = 0;
    std::optional<Slices> _slicesX, _slicesY;
    bool _usesPivot = false, _tiled = false;
};

}  // namespace brinvale
