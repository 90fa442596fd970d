#pragma once

#include <optional>
#include <vector>

#include "base/Value.h"
#include "client/render/city/ICityControl.h"
#include "client/ui/control/BaseScreenControl.h"
#include "engine/Geometry.h"

namespace brinvale {

class BaseViewController;
class BoatCargoModel;
class BoatModel;
class BuildingBuilder;
class BuildingMenuMobile;
class BuildingModel;
class CityBubbles;
class CityScreen;
class ShipCargoModel;
class ShipModel;
class UIView;

/// What the player does in the city: it turns presses into taps on things and taps into actions, and keeps the one menu
/// that may be open over a building or a ship. While the city is on screen it has bubbles, and a builder that moves
/// buildings about.
class CityScreenUIControl : public BaseScreenControl, public ICityControl {
public:
    explicit CityScreenUIControl(CityScreen& screen);
    /// nullptr while the run has no city.
    static CityScreenUIControl* current();

    void init() override;
    void start() override;
    void stop() override;

    void handleUp(IInteractable* target) override;
    /// Goes to a ship in the harbour, gently or at once. One that has nothing to unload gets its menu.
    void showShip(ShipModel& ship, bool gently);

    // Each closes the menu that is open. None when it is this very one, or when the city isn't on screen.
    Ref<BaseViewController> showContextMenu(BuildingModel& building);
    Ref<BaseViewController> showContextMenu(ShipModel& ship);
    void hideContextMenu();

    void showTooltipOverBuilding(BuildingModel& building);
    void hideTooltipOverBuilding(const BuildingModel& building);

    /// The line stands on the middle of the thing's upper edge.
    void showResourceAndXpChange(IInteractable& over, const BaseChangeData& change) override;
    /// With anchors of its own, as fractions of the line and of the thing.
    void showResourceAndXpChange(IInteractable& over, const BaseChangeData& change, const Point& viewOffset,
                                 const Point& targetOffset);

    /// nullptr while the city isn't on screen.
    BuildingBuilder* builder() const { return _builder.get(); }
    bool isBuilding() const override { return building() != nullptr; }
    /// The one that is being placed, or nullptr.
    BuildingModel* building() const;
    void startBuildingPlacement(BuildingModel& building);
    // Both close its menu, too.
    void finishBuildingPlacement();
    void cancelBuildingPlacement();

private:
    IInteractable* getInteractableAt(double x, double y) const;
    void onPress(double x, double y);
    void onRelease(double x, double y);
    void endPress();
    Ref<BuildingMenuMobile> buildingMenu() const;

    void tapBuilding(BuildingModel& building);
    void tapShip(ShipModel& ship);
    void tapOfferShip(ShipModel& ship);
    void tapShipCargo(ShipCargoModel& cargo);
    void tapBoat(BoatModel& boat);
    void tapBoatCargo(BoatCargoModel& cargo);
    void openShipMenu(ShipModel& ship);

    Ref<BaseViewController> openMenu(const UIView& id, Object& target, const Rect& bounds, const Value& data);
    void tweenCameraToShowContextMenu(const Ref<BaseViewController>& menu);

    CityScreen& _city;
    Ref<BuildingBuilder> _builder;
    Ref<CityBubbles> _bubbles;
    Weak<BaseViewController> _contextMenu;
    Weak<IInteractable> _pressed;
};

}  // namespace brinvale
