#pragma once

#include "client/ui/control/city/BuildingBubble.h"

namespace brinvale {

class BoatCargoModel;
class BoatModel;
struct VesselsModelEvent;

/// The name and level of a building, after a moment.
class TooltipBuilding : public BuildingBubble {
public:
    void init() override;
    void start() override;
    void stop() override;
    void showNow();

private:
    void fill() override;

    Component<IHaveText> _lblText, _lblLevel;
    Component<IBaseControl> _grpMain;
};

/// One of the two is enough.
struct BoatCargoData {
    Ref<BoatModel> boat;
    Ref<BoatCargoModel> cargo;
};

/// What a boat has caught, and how long it still fishes.
class TooltipBoatCargo : public ViewController<BoatCargoData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const BoatCargoData& data) override;
    void update();
    void onClaimed(const VesselsModelEvent& event);

    Component<IHaveText> _lblCollect, _lblTime;
    Ref<BoatModel> _boat;
    Ref<BoatCargoModel> _cargo;
};

}  // namespace brinvale
