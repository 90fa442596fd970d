#pragma once

#include <optional>

#include "engine/Geometry.h"
#include "platform/Bitmap.h"

namespace brinvale {

/// Pixels to draw. Colours of rasterised pictures are multiplied by their opacity already, those of bitmaps aren't.
struct Picture {
    Ref<Bitmap> bitmap;
    bool isPremultiplied = false;
    bool isSmooth = true;
};

/// Where display objects draw themselves: the stage, or the raster on which filters work.
class Painter {
public:
    virtual ~Painter() = default;

    /// Stretches the picture over the area, which the transform then places.
    virtual void draw(const Picture& picture, const Rect& area, const Transform& place, const Tint& tint) = 0;
    /// Fills the area with the tint's colour.
    void fill(const Rect& area, const Transform& place, const Tint& tint);

    /// What comes next dims everything before it.
    virtual void veil() {}

    /// Only what lies inside is drawn, in the painter's own pixels.
    virtual std::optional<Rect> mask() const = 0;
    virtual void setMask(const std::optional<Rect>& mask) = 0;
};

}  // namespace brinvale
