/*
 * Ties a wreck's chest picture to its reward count and its place on the map to its spot.
 */
#include "client/model/wreck_and_treasure/ShipwreckModel.h"

namespace brinvale {

ShipwreckModel::ShipwreckModel(std::string objectId, Ref<ShipwreckDefinition> definition)
    : WreckAndTreasureModel(std::move(definition), {"shipwreckCrate"}), _objectId(std::move(objectId)) {}

std::string ShipwreckModel::uiTexture() const {
    const std::size_t count = rewards().size();
    return count == 1 || count == 2 ? "chest_01" : count == 3 ? "chest_02" : "chest_03";
}

void ShipwreckModel::setSpotIdx(std::int32_t spotIdx) {
    _spotIdx = spotIdx;
    // NO_SPOT is stored too but leaves the last position untouched; isShown() then keeps the wreck
    // off the map.
    if (isSpotValid()) updatePosition(definition().getMapX(spotIdx), definition().getMapY(spotIdx));
}

}  // namespace brinvale
