#pragma once

#include <string>
#include <vector>

#include "base/Callback.h"

// What the map's windows are opened with. Those about one place take a PlaceData.

namespace brinvale {

class CrossroadModel;
class FogModel;
class ShipModel;

struct SendShipInfoData {
    Ref<ShipModel> ship;
};

struct SendShipHintData {
    std::string key;
};

struct CrossroadConfirmationData {
    Ref<CrossroadModel> crossroad;
    int optionIndex = 0;
    Callback<> onChosen;
};

struct FogInfoData {
    std::vector<Ref<FogModel>> cells;
};

}  // namespace brinvale
