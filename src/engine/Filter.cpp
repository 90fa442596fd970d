/*
 * Supplies the fragment code of three filters together with the numbers that it reads as p[0] to
 * p[4]. The order in which parameters() packs them has to match the shader() beside it.
 */
#include "engine/Filter.h"

namespace brinvale {

const ColorMatrixFilter::Matrix ColorMatrixFilter::IDENTITY = {1, 0, 0, 0, 0, 0, 1, 0, 0, 0,
                                                               0, 0, 1, 0, 0, 0, 0, 0, 1, 0};

const char* ColorMatrixFilter::shader() const {
    return R"(
        vec4 source = pixel(uv);
        if (source.a > 0.0) source.rgb /= source.a;
        vec4 mixed = clamp(vec4(dot(p[0], source), dot(p[1], source), dot(p[2], source), dot(p[3], source)) + p[4],
                           0.0, 1.0);
        return vec4(mixed.rgb * mixed.a, mixed.a) * tint;)";
}

// The four factors of a row travel together for dot(), so the fifth value goes to p[4]. An offset
// of 51 becomes 51 / 255 = 0.2.
Filter::Parameters ColorMatrixFilter::parameters() const {
    Parameters result{};
    for (std::size_t row = 0; row < 4; ++row) {
        for (std::size_t column = 0; column < 4; ++column) result[row][column] = float(_values[row * 5 + column]);
        result[4][row] = float(_values[row * 5 + 4] / 255);
    }
    return result;
}

// p[0].z moves the place read in the map, not the picture. With a scale of 0.1, red at 1 shifts uv
// by 0.05.
const char* DisplacementFilter::shader() const {
    return R"(
        vec2 shift = (map(uv + p[0].zz).rg - 0.5) * p[0].xy;
        return pixel(uv + shift) * tint;)";
}

Filter::Parameters DisplacementFilter::parameters() const {
    return {{{float(_scaleX), float(_scaleY), float(_offset)}}};
}

// The colour is multiplied by source.a, so transparent pixels stay transparent.
const char* TintFilter::shader() const {
    return R"(
        vec4 source = pixel(uv);
        return vec4(mix(source.rgb, p[0].rgb * source.a, p[0].a), source.a);)";
}

Filter::Parameters TintFilter::parameters() const {
    return {{{float(_values[0]), float(_values[1]), float(_values[2]), float(_values[3])}}};
}

}  // namespace brinvale
