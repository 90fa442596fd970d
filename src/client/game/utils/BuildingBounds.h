#pragma once

namespace brinvale {

/// A box in city coordinates, measured from the top-left corner of a building's picture.
struct BuildingBounds {
    int left = 0;
    int right = 0;
    int top = 0;
    int bottom = 0;

    bool operator==(const BuildingBounds&) const = default;
};

}  // namespace brinvale
