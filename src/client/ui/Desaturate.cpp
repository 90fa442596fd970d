/*
 * Builds one pair of grey filters, a colour matrix for either back-end, and hands out the same
 * list at each call.
 */
#include "client/ui/Desaturate.h"

#include "base/ProcessState.h"
#include "engine/Filter.h"
#include "engine/display/DisplayFilter.h"

namespace brinvale {

namespace {

struct DesaturateFilters {
    DesaturateFilters() {
        // The weights add up to 1, so white stays white, while pure red of 255 becomes 85 in all
        // three channels. The last row leaves alpha alone.
        constexpr double R = 1.0 / 3, G = 1.0 / 2, B = 1.0 / 6;
        constexpr ColorMatrixFilter::Matrix GREY{R, G, B, 0, 0, R, G, B, 0, 0, R, G, B, 0, 0, 0, 0, 0, 1, 0};
        DESATURATE_FILTER_GPU->setValues(GREY);
        DESATURATE_FILTER_DISPLAY->matrix.assign(GREY.begin(), GREY.end());
    }

    const Ref<ColorMatrixFilter> DESATURATE_FILTER_GPU = make<ColorMatrixFilter>();
    const Ref<MatrixFilter> DESATURATE_FILTER_DISPLAY = make<MatrixFilter>();
    const Value::List both{DESATURATE_FILTER_GPU, DESATURATE_FILTER_DISPLAY};
};

}  // namespace

const Value::List& desaturateFilters() { return ProcessState::of<DesaturateFilters>().both; }

}  // namespace brinvale
