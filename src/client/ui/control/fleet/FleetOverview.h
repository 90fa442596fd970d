#pragma once

#include "client/ui/control/fleet/FleetPieces.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class Thumbnail;
struct VesselsModelEvent;

/// The fleet list: a row for each ship in service, at the left edge of the map. Players without the fleet bar have it.
class FleetOverview : public FleetView {
public:
    void init() override;

private:
    void startOnMap() override;
    void sortList();
    void updateShipsCount();
    void onShipFocused(const VesselsModelEvent& event);

    Component<IBaseControl> _grpCapacity;
    const Ref<ListSignal> _focusChanged = std::make_shared<UISignal1<const Value&>>();
    std::vector<Ref<ShipModel>> _ships;
    double _describedListHeight = 0;
};

/// A row of the fleet list; its item is the ShipModel.
class FleetRenderer : public BaseListController {
public:
    FleetRenderer();
    void create() override;
    void setSignal(const Ref<ListSignal>& signal) override;
    void setData(const Value& item) override;
    void destroy() override { follow(nullptr); }

private:
    void follow(Ref<ShipModel> ship);
    void update();
    void updateCargo();
    void showLoad(const MapLocationModel& place, bool isHalfwayPassed);
    void showMark(const MapLocationModel* place);
    void updateTimes();
    void focus();

    Component<Image> _imgShip, _imgMaterial, _imgInfoIcon;
    Component<Group> _grpStars;
    Component<IHaveText> _lblName, _lblTime, _lblAmount, _lblCancelTime, _lblSpeedUp;
    Component<IBaseControl> _grpSelected, _grpTime, _grpMark, _grpCancel, _grpSpeedUp;
    Component<IHaveInteraction> _btnFocus, _btnCancel, _btnSpeedUp;
    Ref<ShipModel> _ship;
    Ref<Thumbnail> _picture, _portrait;
    bool _hasMark = false;
};

}  // namespace brinvale
