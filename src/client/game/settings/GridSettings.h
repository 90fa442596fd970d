#pragma once

#include <cstdint>

#include "base/Object.h"
#include "client/game/utils/Vector2D.h"

namespace brinvale {

class DefinitionsDatabase;

/// The tiles of the city, from the definition "1".
class GridSettings : public Object {
public:
    /// Throws when the definition is missing: there is no city without tiles.
    explicit GridSettings(const DefinitionsDatabase& definitions);

    std::int32_t tileWidth() const { return _tileWidth; }
    std::int32_t tileHeight() const { return _tileHeight; }
    std::int32_t tileWidthHalf() const { return _tileWidth / 2; }
    std::int32_t tileHeightHalf() const { return _tileHeight / 2; }
    /// The place of tile (0, 0) in the world.
    std::int32_t offsetX() const { return _offsetX; }
    std::int32_t offsetY() const { return _offsetY; }

    /// The place of a tile in the world.
    Vector2D toIso(std::int32_t column, std::int32_t row) const;

private:
    std::int32_t _tileWidth;
    std::int32_t _tileHeight;
    std::int32_t _offsetX;
    std::int32_t _offsetY;
};

}  // namespace brinvale
