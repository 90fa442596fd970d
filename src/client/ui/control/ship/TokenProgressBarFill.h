#pragma once

#include <optional>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class Group;
class MultiTextureImage;

/// A bar with a segment for each level of a track, made of the group's first child.
class TokenProgressBarFill {
public:
    TokenProgressBarFill(Group& group, int count);

    /// So many levels are reached, and so many can be. One that has just been reached pulses.
    void update(int current, int max, bool showNext = true);

private:
    enum Texture { REACHED, NEXT, BACKGROUND, POSSIBLE };

    std::vector<Ref<MultiTextureImage>> _segments;
    std::optional<int> _current;
};

}  // namespace brinvale
