#pragma once

#include "base/Object.h"

// What the rewards' windows are opened with.
namespace brinvale {

class GiftDefinition;
class LostTreasureModel;
class ShipCargoModel;

/// For UIView::SHIPWRECK_CARGO and UIView::SHIPTREASURE_CARGO.
struct CargoChestData {
    Ref<ShipCargoModel> cargo;
    Callback<> onBooked;
};

/// For UIView::LOST_TREASURE.
struct LostTreasureData {
    Ref<LostTreasureModel> treasure;
};

/// For UIView::GIFT.
struct GiftData {
    Ref<GiftDefinition> gift;
};

}  // namespace brinvale
