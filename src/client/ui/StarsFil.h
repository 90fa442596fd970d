#pragma once

#include <vector>

#include "base/Object.h"

namespace brinvale {

class Group;
class MultiTextureImage;

/// Fills a row of stars from left to right.
///
///     fillWithMultiTexture(*_grpStars, 1, 4, levels).fill(level, 0).fill(1, 1).fillRest();
class StarsFil {
public:
    explicit StarsFil(std::vector<Ref<MultiTextureImage>> stars) : _stars(std::move(stars)) {}

    /// Gives the next stars that texture.
    StarsFil& fill(int count, int textureIndex);
    /// The same for all that are left; -1 is their last texture.
    StarsFil& fillRest(int textureIndex = -1);
    /// Lets the star pulse that was filled last.
    void flashLastStar();

private:
    std::vector<Ref<MultiTextureImage>> _stars;
    std::size_t _next = 0;
};

/// Makes a row of empty stars out of the group's first child, around the group's middle or from there to the right. The
/// scale counts from the size which that child has now.
StarsFil fillWithMultiTexture(Group& group, double scale, double gap, int count, bool isCentred = true);

}  // namespace brinvale
