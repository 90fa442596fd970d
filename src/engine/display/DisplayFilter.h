#pragma once

#include <vector>

#include "base/Object.h"
#include "base/Value.h"

namespace brinvale {

class Raster;

/// Changes the picture of a display object and everything in it. View descriptions make filters by name and set their
/// properties, which are the same for all kinds; a filter doesn't change any more once an object has it. This class
/// itself stands for the kinds that draw nothing here: bevels, gradients, convolution and displacement.
class DisplayFilter : public Object {
public:
    double blurX = 4, blurY = 4;  ///< size of the blur, in the object's units
    int quality = 1;              ///< how often it is blurred; three times looks round
    double strength = 1;          ///< how solid a glow is: an outline is a small blur with a great strength
    int color = 0;
    double alpha = 1;
    double distance = 4, angle = 45;  ///< of a shadow; 0 degrees fall to the right, 90 down
    /// 20 numbers, a row each for red, green, blue and alpha, of four factors and an offset on 0 to 255.
    Value::List matrix;
    bool inner = false, knockout = false, hideObject = false;  ///< nothing is drawn differently for them

    /// The classes of all nine kinds, by the names that views use.
    static const std::vector<const ClassTable*>& kinds();

    /// How far the filter reaches beyond the picture, in the object's units.
    virtual double reach() const { return 0; }
    /// Filters the picture; the scale is that of the object's units on the raster.
    virtual void apply(Raster&, double) const {}

    static const ClassTable& classTable();
};

class BlurFilter : public DisplayFilter {
public:
    double reach() const override;
    void apply(Raster& raster, double scale) const override;
};

/// Light around the picture.
class GlowFilter : public DisplayFilter {
public:
    GlowFilter();
    double reach() const override;
    void apply(Raster& raster, double scale) const override;
};

class DropShadowFilter : public DisplayFilter {
public:
    double reach() const override;
    void apply(Raster& raster, double scale) const override;
};

/// Mixes the channels, for instance to grey.
class MatrixFilter : public DisplayFilter {
public:
    void apply(Raster& raster, double scale) const override;
};

}  // namespace brinvale
