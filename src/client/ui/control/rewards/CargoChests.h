#pragma once

#include "client/model/wreck_and_treasure/WreckAndTreasureModel.h"
#include "client/ui/BaseViewController.h"
#include "client/ui/control/rewards/RewardsData.h"

namespace brinvale {

class OpenChest;

/// The chest that a ship has brought from a wreck. Closing it unloads the ship and books the voyage's experience:
/// not before, since the server counts that only with the unloading.
class ShipwreckCargo : public ViewController<CargoChestData> {
public:
    void init() override;

private:
    void setData(const CargoChestData& data) override;
    void unload(bool isWatched, double multiplier);

    Ref<OpenChest> _chest;
};

/// The same from a treasure.
class ShiptreasureCargo : public ViewController<CargoChestData>, public IWreckAndTreasureModel {
public:
    void init() override;
    /// Without what a video adds.
    const PlaceRewards& rewards() const override { return _rewards; }

private:
    void setData(const CargoChestData& data) override;
    void unload(bool isWatched, double multiplier);

    Ref<OpenChest> _chest;
    PlaceRewards _rewards;
};

}  // namespace brinvale
