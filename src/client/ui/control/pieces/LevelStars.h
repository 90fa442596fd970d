#pragma once

#include <optional>

namespace brinvale {

class Group;
class ShipDefinition;

/// The stars of a ship that is being upgraded: the levels that it has, and the one that comes. They pulse when the
/// level is another than before.
class LevelStars {
public:
    void show(Group& row, int level, int levels, bool showNext);

private:
    std::optional<int> _level;
};

/// The stars of a ship that is for sale: the levels that it comes with, those that only gems buy, and the others.
void showOfferStars(Group& row, const ShipDefinition& ship);

}  // namespace brinvale
