#pragma once

#include "client/game/definition/map/ShipwreckDefinition.h"
#include "client/model/wreck_and_treasure/WreckAndTreasureModel.h"

namespace brinvale {

/// A wreck. It is hidden once a ship has loaded it, and gone when that ship is unloaded.
class ShipwreckModel : public WreckAndTreasureModel {
public:
    static constexpr std::int32_t NO_SPOT = -1;

    ShipwreckModel(std::string objectId, Ref<ShipwreckDefinition> definition);

    const ShipwreckDefinition& definition() const { return definitionAs<ShipwreckDefinition>(); }
    std::string uniqueId() const override { return _objectId; }
    std::string objectId() const override { return _objectId; }
    bool speedupable() const override { return true; }
    bool isShown() const override { return !isHidden() && isSpotValid(); }
    /// A chest that grows with the number of rewards.
    std::string uiTexture() const override;

    /// Without a spot it isn't drawn and has no route.
    bool isSpotValid() const { return _spotIdx != NO_SPOT; }
    std::int32_t spotIdx() const { return _spotIdx; }
    void setSpotIdx(std::int32_t spotIdx);
    const MapLocationPath* getPath() const override { return definition().getPath(_spotIdx); }

private:
    std::string _objectId;
    std::int32_t _spotIdx = NO_SPOT;
};

}  // namespace brinvale
