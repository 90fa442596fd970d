#pragma once

#include <array>

#include "base/Object.h"

namespace brinvale {

class Texture;

/// Changes the pixels of one draw. A filter is a piece of shader text and the numbers that it works with; they are read
/// when the picture is drawn, so a filter may change between two draws of one frame.
class Filter : public Object {
public:
    using Parameters = std::array<std::array<float, 4>, 5>;

    /// The body of `vec4 shade(vec2 uv, vec4 tint)`, where uv runs from 0 to 1 over the bitmap. It may read
    /// `pixel(uv)`, `map(uv)` and the parameters `p[0]` to `p[4]`. All colours, the result's too, are multiplied by
    /// their opacity. Programs are kept by the text's address, so a class always gives the same one.
    virtual const char* shader() const = 0;
    virtual Parameters parameters() const = 0;

    /// A second picture, read by `map(uv)`.
    virtual const Texture* map() const { return nullptr; }
};

/// Mixes the channels: a row each for red, green, blue and alpha, of four factors and an offset on 0 to 255.
class ColorMatrixFilter : public Filter {
public:
    using Matrix = std::array<double, 20>;
    static const Matrix IDENTITY;

    const Matrix& values() const { return _values; }
    void setValues(const Matrix& values) { _values = values; }

    const char* shader() const override;
    Parameters parameters() const override;

private:
    Matrix _values = IDENTITY;
};

/// Shifts every pixel by what a map says: red sideways, green up and down, half meaning not at all. Water moves when
/// the caller moves the offset.
class DisplacementFilter : public Filter {
public:
    DisplacementFilter(Ref<Texture> map, double scaleX, double scaleY)
        : _map(std::move(map)), _scaleX(scaleX), _scaleY(scaleY) {}

    double offset() const { return _offset; }
    void setOffset(double offset) { _offset = offset; }

    const char* shader() const override;
    Parameters parameters() const override;
    const Texture* map() const override { return _map.get(); }

private:
    Ref<Texture> _map;
    double _scaleX, _scaleY, _offset = 0;
};

/// Covers a picture with a colour, which takes the place of the draw's own tint and alpha.
class TintFilter : public Filter {
public:
    /// The amount runs from 0, the picture as it is, to 1, the colour alone.
    void set(double red, double green, double blue, double amount) { _values = {red, green, blue, amount}; }
    double amount() const { return _values[3]; }

    const char* shader() const override;
    Parameters parameters() const override;

private:
    std::array<double, 4> _values{};
};

}  // namespace brinvale
