/*
 * Reads the ways of ships and boats through the harbour. Each initBy calls its parent's first, so
 * the path and its stop are settled before headings or an offer type are added; those are read
 * even when no path came out.
 */
#include "client/game/definition/fleet/PathDefinitions.h"

#include "base/Log.h"

namespace brinvale {

void HarbourPathDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _dockIndex = getValueInt(item, "dock_index");
    // this-> is needed because the parameter defId hides the method of that name.
    const std::string owner = "The " + std::string(objectType.toString()) + " " + this->defId();
    _path = BezierPath::parse(item.textOf("points"), item.textOf("controls"), owner);
    // A path of four segments takes the stops 0 to 3; with 4 the path is dropped, though
    // _dockIndex keeps its value.
    if (_path && (_dockIndex < 0 || _dockIndex >= _path->segmentCount())) {
        log.warn("{0} has no path: there is no segment {1} for its dock_index", {owner, _dockIndex});
        _path.reset();
    }
}

void ShipPathDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    HarbourPathDefinition::initBy(item, objectType, defId);
    _dockingRotation = getValueInt(item, "docking_rotation");
}

void ShipOfferPathDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    ShipPathDefinition::initBy(item, objectType, defId);
    _offerType = getValueString(item, "offer_type");
}

void BoatPathDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    HarbourPathDefinition::initBy(item, objectType, defId);
    _dockRotation = getValueInt(item, "dock_rotation");
    _spotRotation = getValueInt(item, "spot_rotation");
}

}  // namespace brinvale
