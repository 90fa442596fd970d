#pragma once

#include <optional>

namespace brinvale {

class Group;

/// The stars of a ship that is being upgraded: the levels that it has, and the one that comes. They pulse when the
/// level is another than before.
class LevelStars {
public:
    void show(Group& row, int level, int levels, bool showNext);

private:
    std::optional<int> _level;
};

}  // namespace brinvale
