/*
 * Fills rectangles by stretching a single white pixel over them, so the tint alone gives the
 * colour.
 */
#include "engine/display/Painter.h"

#include "base/ProcessState.h"

namespace brinvale {

namespace {

struct White {
    Picture picture{make<Bitmap>(1, 1, 0xFFFFFFFF), false, false};
};

}  // namespace

void Painter::fill(const Rect& area, const Transform& place, const Tint& tint) {
    draw(ProcessState::of<White>().picture, area, place, tint);
}

}  // namespace brinvale
