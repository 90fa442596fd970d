#pragma once

#include <string>
#include <vector>

namespace brinvale {

/// Teaches rehearsals the camera and the things of city and map; docs/rehearsals.md lists the words.
void teachWorldWords();

/// What `look` and `tap` know by name on the screen that is shown; none before the game has begun.
std::vector<std::string> namesOfThings();

}  // namespace brinvale
