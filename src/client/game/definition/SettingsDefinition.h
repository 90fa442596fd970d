#pragma once

#include "base/OrderedMap.h"
#include "client/game/definition/Definition.h"

namespace brinvale {

/// The game's balance values by name. The game reads the definition "1".
class SettingsDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// The text of a value; the empty text when it isn't there, which reads as 0.
    std::string_view getPair(std::string_view key) const;

private:
    OrderedMap<std::string, std::string> _pairs;
};

/// The tiles of the city. A tile is half as high as it is wide; the offsets are the place of tile (0, 0) in the world.
class GridSettingsDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::int32_t tileWidth() const { return _tileWidth; }
    std::int32_t tileHeight() const { return _tileWidth / 2; }
    std::int32_t offsetX() const { return _offsetX; }
    std::int32_t offsetY() const { return _offsetY; }

private:
    std::int32_t _tileWidth = 0;
    std::int32_t _offsetX = 0;
    std::int32_t _offsetY = 0;
};

/// The light on the 3D models: where it comes from in degrees, and its colours.
class LightSettingsDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::int32_t rotationX() const { return _rotationX; }
    std::int32_t rotationY() const { return _rotationY; }
    std::int32_t rotationZ() const { return _rotationZ; }
    // 0 to 255
    std::int32_t ambientR() const { return _ambientR; }
    std::int32_t ambientG() const { return _ambientG; }
    std::int32_t ambientB() const { return _ambientB; }
    std::int32_t ambientA() const { return _ambientA; }
    // 0 to 1
    double colorR() const { return _colorR; }
    double colorG() const { return _colorG; }
    double colorB() const { return _colorB; }
    double colorA() const { return _colorA; }

private:
    // A warm afternoon, for a game without the definition "1".
    std::int32_t _rotationX = 10, _rotationY = 0, _rotationZ = 140;
    std::int32_t _ambientR = 127, _ambientG = 187, _ambientB = 253, _ambientA = 255;
    double _colorR = 1, _colorG = 0.75, _colorB = 0.5, _colorA = 1;
};

/// Which content counts as new.
class ContentSettingsDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::int32_t contentVersion() const { return _contentVersion; }
    bool newInShop() const { return _newInShop; }

private:
    std::int32_t _contentVersion = 0;
    bool _newInShop = false;
};

}  // namespace brinvale
