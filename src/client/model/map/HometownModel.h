/*
 * Puts the home harbour among the map's places without making it a goal for ships.
 */
#pragma once

#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// The player's harbour on the map.
class HometownModel : public MapLocationModel {
public:
    explicit HometownModel(Ref<MapLocationDefinition> definition) : MapLocationModel(std::move(definition)) {}

    const MapLocationDefinition& definition() const { return definitionAs<MapLocationDefinition>(); }
    // The id is fixed, so the map's index has room for one place of this kind.
    std::string uniqueId() const override { return "0"; }
    bool isLasting() const override { return true; }

protected:
    bool isDestination() const override { return false; }
};

}  // namespace brinvale
