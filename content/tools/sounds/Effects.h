#pragma once

#include <string>
#include <vector>

#include "content/tools/sounds/Recording.h"

namespace brinvale::tools {

/// A short sound and the names by which the game asks for it.
struct Effect {
    std::vector<std::string> names;
    double seconds;
    void (*play)(Recording&);
    double loudness = 0.12;
};

/// Wood, rope, water and brass.
const std::vector<Effect>& effects();

/// What lies under everything else, over and over: quiet water at a quay, or the open sea.
Recording harbour();
Recording sea();

}  // namespace brinvale::tools
