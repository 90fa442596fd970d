#pragma once

#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// A treasure that one ship can fetch, once. The server decides what is in it.
class ShiptreasureDefinition : public MapLocationDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// The 3D model of what the ship brings home.
    const std::string& cargoModel() const { return _cargoModel; }
    const std::string& uiTexture() const { return _uiTexture; }

private:
    std::string _cargoModel, _uiTexture;
};

}  // namespace brinvale
