/*
 * Computes blurs, glows, shadows and colour matrices on the processor, directly in a raster's
 * pixels, whose colours are multiplied by their opacity. Blurring is the shared step: a glow
 * copies the picture's opacity to a second raster, blurs that and adds it behind the picture, and
 * a shadow is a glow that is shifted. A filter's reach has to cover what its apply() spreads,
 * since the caller sizes the raster by it beforehand. The class tables at the end let filters be
 * made by name and their properties be set from values.
 */
#include "engine/display/DisplayFilter.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/ClassTable.h"
#include "engine/display/Raster.h"

namespace brinvale {

namespace {

// blur() and reachOf() clamp with the same two limits. If only one of them changed, the blur could
// spread past the margin that was reserved for it.
constexpr double LARGEST_BLUR = 255;
constexpr int MOST_PASSES = 15;

/// Replaces every value of a line by the mean of the box around it.
void blurLine(std::uint8_t* first, int count, std::ptrdiff_t stride, int box, std::vector<std::uint8_t>& line) {
    // The line is copied first, because the results overwrite values that the running sum still
    // has to subtract.
    line.resize(static_cast<std::size_t>(count));
    for (int i = 0; i < count; ++i) line[i] = first[i * stride];
    const int half = box / 2;
    int sum = 0;
    for (int i = 0; i < std::min(half, count); ++i) sum += line[i];
    for (int i = 0; i < count; ++i) {
        if (i + half < count) sum += line[i + half];
        if (i - half - 1 >= 0) sum -= line[i - half - 1];
        first[i * stride] = static_cast<std::uint8_t>((sum + half) / box);
    }
}

/// The box has a middle pixel, so its size is odd.
int boxSize(double units, double scale) {
    // Rounds half the size to whole pixels, then adds both halves and the middle: 4 units at scale
    // 1 give 5, and 0 gives 1, which blur() skips.
    return static_cast<int>(std::clamp(units, 0.0, LARGEST_BLUR) * scale / 2 + 0.5) * 2 + 1;
}

// A pass carries colour about half the blur size further, and one unit more covers rounding. A
// blur of 6 reaches 4 units in one pass and 10 in three.
double reachOf(const DisplayFilter& filter) {
    const double size = std::clamp(std::max(filter.blurX, filter.blurY), 0.0, LARGEST_BLUR);
    return size / 2 * std::clamp(filter.quality, 1, MOST_PASSES) + 1;
}

void blur(const DisplayFilter& filter, Raster& raster, double scale) {
    const int boxX = boxSize(filter.blurX, scale), boxY = boxSize(filter.blurY, scale);
    // Bytes from one row to the next. A raster of a single row has no second one to measure by,
    // and 0 will do, since nothing steps down.
    const std::ptrdiff_t stride = raster.height() > 1 ? (raster.row(1) - raster.row(0)) * 4 : 0;
    auto* pixels = reinterpret_cast<std::uint8_t*>(raster.row(0));
    std::vector<std::uint8_t> line;
    for (int pass = std::clamp(filter.quality, 1, MOST_PASSES); pass > 0; --pass) {
        // The four bytes of a pixel are blurred alike, so their order doesn't matter. Averaging
        // them separately is right because the colours are multiplied by opacity; otherwise
        // transparent pixels would bleed their colour in.
        for (int channel = 0; channel < 4; ++channel) {
            for (int y = 0; boxX > 1 && y < raster.height(); ++y)
                blurLine(pixels + y * stride + channel, raster.width(), 4, boxX, line);
            for (int x = 0; boxY > 1 && x < raster.width(); ++x)
                blurLine(pixels + x * 4 + channel, raster.height(), stride, boxY, line);
        }
    }
    // Cairo has to be told when pixels were changed without it.
    cairo_surface_mark_dirty(raster.surface());
}

/// Draws the blurred shape of the picture behind it, in one colour.
void glow(const DisplayFilter& filter, Raster& raster, double scale, double shiftX, double shiftY) {
    Raster light(raster.width(), raster.height());
    const int dx = static_cast<int>(std::lround(shiftX * scale)), dy = static_cast<int>(std::lround(shiftY * scale));
    // The limits keep the source inside the raster: in 10 rows, a shift of 3 fills rows 3 to 9
    // from 0 to 6, and a shift of -3 fills 0 to 6 from 3 to 9. Only the opacity is kept.
    for (int y = std::max(dy, 0); y < std::min(raster.height(), raster.height() + dy); ++y)
        for (int x = std::max(dx, 0); x < std::min(raster.width(), raster.width() + dx); ++x)
            light.row(y)[x] = raster.row(y - dy)[x - dx] & 0xFF000000;
    blur(filter, light, scale);

    for (int y = 0; y < raster.height(); ++y) {
        for (int x = 0; x < raster.width(); ++x) {
            std::uint32_t& pixel = raster.row(y)[x];
            // Strength is capped before alpha applies, so a strong glow turns solid yet still
            // fades with alpha. A light of 51 with strength 2 and alpha 0.5 gives 0.2.
            const double lit = std::min((light.row(y)[x] >> 24) / 255.0 * filter.strength, 1.0) * filter.alpha;
            // Only what the picture leaves uncovered is lit: 0.2 over a pixel of opacity 155 adds
            // 20, and an opaque pixel stays as it is.
            const double behind = std::clamp(lit, 0.0, 1.0) * (255 - (pixel >> 24));
            const auto add = [&](int shift, int color) {
                const auto sum = ((pixel >> shift) & 255) + static_cast<std::uint32_t>(behind * color / 255 + 0.5);
                // The cap stops a rounded sum from carrying into the neighbouring channel.
                return std::min(sum, 255U) << shift;
            };
            pixel = add(24, 255) | add(16, (filter.color >> 16) & 255) | add(8, (filter.color >> 8) & 255) |
                    add(0, filter.color & 255);
        }
    }
    cairo_surface_mark_dirty(raster.surface());
}

// One setter for each field, which converts the value to that field's own type.
template <auto Field>
void set(DisplayFilter& filter, const Value& value) {
    filter.*Field = property::FromValue<std::remove_reference_t<decltype(filter.*Field)>>::get(value);
}

template <class T>
ClassTable kind(std::string name) {
    return ClassTable::of<T>(std::move(name), DisplayFilter::classTable()).creatable();
}

}  // namespace

double BlurFilter::reach() const { return reachOf(*this); }

void BlurFilter::apply(Raster& raster, double scale) const { blur(*this, raster, scale); }

GlowFilter::GlowFilter() {
    // These replace the base class's black, 4 units and strength 1.
    color = 0xFF0000;
    blurX = blurY = 6;
    strength = 2;
}

double GlowFilter::reach() const { return reachOf(*this); }

void GlowFilter::apply(Raster& raster, double scale) const { glow(*this, raster, scale, 0, 0); }

// The distance widens all sides whatever the angle, and may be negative, which throws the shadow
// the opposite way.
double DropShadowFilter::reach() const { return reachOf(*this) + std::abs(distance); }

void DropShadowFilter::apply(Raster& raster, double scale) const {
    const double direction = angle * std::numbers::pi / 180;
    glow(*this, raster, scale, distance * std::cos(direction), distance * std::sin(direction));
}

void MatrixFilter::apply(Raster& raster, double) const {
    // A matrix of any other length leaves the picture unchanged.
    if (matrix.size() != 20) return;
    std::array<double, 20> factors;
    std::ranges::transform(matrix, factors.begin(), [](const Value& value) { return value.asNumber(); });
    for (int y = 0; y < raster.height(); ++y) {
        for (int x = 0; x < raster.width(); ++x) {
            std::uint32_t& pixel = raster.row(y)[x];
            const double alpha = pixel >> 24;
            // The factors apply to plain colours, so the opacity is divided out first: red 64 at
            // opacity 128 becomes 127.5. An empty pixel enters as zeros, though offsets can still
            // make it visible.
            const double straight = alpha > 0 ? 255 / alpha : 0;
            const double in[] = {((pixel >> 16) & 255) * straight, ((pixel >> 8) & 255) * straight,
                                 (pixel & 255) * straight, alpha};
            double out[4];
            for (int row = 0; row < 4; ++row) {
                out[row] = factors[row * 5 + 4];
                for (int i = 0; i < 4; ++i) out[row] += factors[row * 5 + i] * in[i];
                out[row] = std::clamp(out[row], 0.0, 255.0);
            }
            // Multiplies by the new opacity, which is known only after the last row. With both
            // clamped, no colour exceeds its opacity.
            const auto channel = [&](int row) { return static_cast<std::uint32_t>(out[row] * out[3] / 255 + 0.5); };
            pixel = static_cast<std::uint32_t>(out[3] + 0.5) << 24 | channel(0) << 16 | channel(1) << 8 | channel(2);
        }
    }
    cairo_surface_mark_dirty(raster.surface());
}

const ClassTable& DisplayFilter::classTable() {
    using F = DisplayFilter;
    // All properties sit on the base class, so any kind accepts any of them, including those it
    // doesn't read.
    static const ClassTable table = ClassTable::of<F>("DisplayFilter", Object::classTable())
                                        .property("blurX", "Float", &F::blurX, set<&F::blurX>)
                                        .property("blurY", "Float", &F::blurY, set<&F::blurY>)
                                        .property("quality", "Int", &F::quality, set<&F::quality>)
                                        .property("strength", "Float", &F::strength, set<&F::strength>)
                                        .property("color", "Int", &F::color, set<&F::color>)
                                        .property("alpha", "Float", &F::alpha, set<&F::alpha>)
                                        .property("distance", "Float", &F::distance, set<&F::distance>)
                                        .property("angle", "Float", &F::angle, set<&F::angle>)
                                        .property("matrix", "Array<Float>", &F::matrix, set<&F::matrix>)
                                        .property("inner", "Bool", &F::inner, set<&F::inner>)
                                        .property("knockout", "Bool", &F::knockout, set<&F::knockout>)
                                        .property("hideObject", "Bool", &F::hideObject, set<&F::hideObject>);
    return table;
}

const std::vector<const ClassTable*>& DisplayFilter::kinds() {
    // The list below points into this array, so both are static and last equally long.
    static const ClassTable tables[] = {
        kind<BlurFilter>("BlurFilter"),
        kind<GlowFilter>("GlowFilter"),
        kind<DropShadowFilter>("DropShadowFilter"),
        kind<MatrixFilter>("ColorMatrixFilter"),
        kind<DisplayFilter>("BevelFilter"),
        kind<DisplayFilter>("ConvolutionFilter"),
        kind<DisplayFilter>("DisplacementMapFilter"),
        kind<DisplayFilter>("GradientBevelFilter"),
        kind<DisplayFilter>("GradientGlowFilter"),
    };
    static const auto all = [] {
        std::vector<const ClassTable*> kinds;
        for (const auto& table : tables) kinds.push_back(&table);
        return kinds;
    }();
    return all;
}

}  // namespace brinvale
