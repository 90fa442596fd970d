#pragma once

#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// What a tester puts on the map to try out a position.
class MapEditorLocationModel : public MapLocationModel {
public:
    explicit MapEditorLocationModel(Ref<MapLocationDefinition> definition);

    /// "mapEditorLocation1" and so on, counted through all runs.
    std::string uniqueId() const override { return _uniqueId; }
    bool standsAboveFog() const override { return true; }

protected:
    bool isDestination() const override { return false; }

private:
    std::string _uniqueId;
};

}  // namespace brinvale
