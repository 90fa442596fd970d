#pragma once

#include "client/game/utils/Utils.h"

namespace brinvale {

/// From 0 to just below 1, for what is only ever seen.
inline double chance() {
    constexpr int STEPS = 1 << 24;
    return double(Utils::randomNumber(0, STEPS - 1)) / STEPS;
}

}  // namespace brinvale
