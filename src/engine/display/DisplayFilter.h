#pragma once

#include <vector>

#include "base/Object.h"
#include "base/Value.h"

namespace brinvale {

class Raster;

/// Changes the picture of a display object and everything in it. View descriptions make filters by name and set their
/// properties; change one only before it is given to an object. This class itself stands for the kinds that draw
/// nothing here.
class DisplayFilter : public Object {
public:
    /// The nine kinds that views may name: bevels, blur, colour matrix, convolution, displacement, shadow and glows.
    static const std::vector<const ClassTable*>& kinds();

    /// How far the filter reaches beyond the picture, in the object's units.
    virtual double reach() const { return 0; }
    /// Filters the picture; the scale is that of the object's units on the raster.
    virtual void apply(Raster&, double) const {}

    static const ClassTable& classTable();
    const ClassTable& type() const override { return classTable(); }
};

class BlurFilter : public DisplayFilter {
public:
    /// The width and height of the blur, in units.
    double blurX() const { return _blurX; }
    double blurY() const { return _blurY; }
    void setBlurX(double size) { _blurX = size; }
    void setBlurY(double size) { _blurY = size; }
    /// How often it is blurred; three times looks round.
    int quality() const { return _quality; }
    void setQuality(int quality) { _quality = quality; }

    double reach() const override;
    void apply(Raster& raster, double scale) const override;

    static const ClassTable& classTable();
    const ClassTable& type() const override { return classTable(); }

protected:
    void blur(Raster& raster, double scale) const;

private:
    double _blurX = 4, _blurY = 4;
    int _quality = 1;
};

/// Light around the picture.
class GlowFilter : public BlurFilter {
public:
    int color() const { return _color; }
    void setColor(int color) { _color = color; }
    double alpha() const { return _alpha; }
    void setAlpha(double alpha) { _alpha = alpha; }
    /// How solid it is: an outline is a small blur with a great strength.
    double strength() const { return _strength; }
    void setStrength(double strength) { _strength = strength; }

    void apply(Raster& raster, double scale) const override;

    static const ClassTable& classTable();
    const ClassTable& type() const override { return classTable(); }

protected:
    void glow(Raster& raster, double scale, double shiftX, double shiftY) const;

private:
    int _color = 0xFF0000;
    double _alpha = 1, _strength = 2;
};

class DropShadowFilter : public GlowFilter {
public:
    DropShadowFilter();

    double distance() const { return _distance; }
    void setDistance(double distance) { _distance = distance; }
    /// Degrees; 0 falls to the right, 90 down.
    double angle() const { return _angle; }
    void setAngle(double angle) { _angle = angle; }

    double reach() const override;
    void apply(Raster& raster, double scale) const override;

    static const ClassTable& classTable();
    const ClassTable& type() const override { return classTable(); }

private:
    double _distance = 4, _angle = 45;
};

/// Mixes the channels: 20 numbers, a row each for red, green, blue and alpha, of four factors and an offset on 0 to
/// 255.
class MatrixFilter : public DisplayFilter {
public:
    const Value::List& matrix() const { return _matrix; }
    void setMatrix(const Value::List& matrix) { _matrix = matrix; }

    void apply(Raster& raster, double scale) const override;

    static const ClassTable& classTable();
    const ClassTable& type() const override { return classTable(); }

private:
    Value::List _matrix;
};

}  // namespace brinvale
