#include "client/ui/control/pieces/LevelStars.h"

#include <utility>

#include "client/ui/StarsFil.h"

namespace brinvale {

void LevelStars::show(Group& row, int level, int levels, bool showNext) {
    StarsFil stars = fillWithMultiTexture(row, 1, 2, levels);
    stars.fill(level, 0).fill(showNext ? 1 : 0, 1);
    if (std::exchange(_level, level).value_or(level) != level) stars.flashLastStar();
}

}  // namespace brinvale
