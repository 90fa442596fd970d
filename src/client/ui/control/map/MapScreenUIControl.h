#pragma once

#include "base/Signal.h"
#include "client/render/map/IMapControl.h"
#include "client/ui/control/BaseScreenControl.h"

namespace brinvale {

class IInteractable;
class MapLocationModel;
class MapOverlays;
class MapScreen;
class UIView;
struct MouseInput;

/// The windows over the world map: it turns a tap on a place into that place's window, and shows the places' overlays
/// and the ship that is chosen for sending.
class MapScreenUIControl : public BaseScreenControl, public IMapControl {
public:
    /// That of the run; nullptr while there is none.
    static MapScreenUIControl* current();

    explicit MapScreenUIControl(MapScreen& map);
    void init() override;
    void start() override;
    void stop() override;

    /// Does what the player's tap on it does; nullptr is a tap on the open sea.
    void handleClick(IInteractable* tapped);
    /// Whether the window of the place that was tapped last is open.
    bool isPlaceOpen() const;
    /// Whether the chosen ship is too small for the place, or has too small a crew.
    bool locationUnreachable(const MapLocationModel& where) const;
    void sailShip(const BaseChangeData& cost) override;

    /// Of its cards at the lower edge, in UI units; 0 while it is down.
    double fleetBarHeight() const { return _fleetBarHeight; }
    void setFleetBarHeight(double height);
    BrinvaleSignal<> onFleetBar;

    /// Opens the player's kind of fleet view, or brings the fleet bar up.
    void showFleetOverview();
    /// Opens once more the window of the place that was tapped last, for a ship that has been chosen since;
    /// not when that place has left the map.
    void openFastLocationModel();
    void clearFastLocationModel() { _fastSendLocationModel.reset(); }

private:
    void onMouseDown(const MouseInput& pointer);
    void onMouseUp(const MouseInput& pointer);
    void endPress();
    IInteractable* getInteractableAt(const MouseInput& pointer) const;

    void handleLocation(MapLocationModel& place);
    void openFor(MapLocationModel& place, const UIView& id, int layer);
    void closeTapWindow();
    void onPlacesHidden();
    void updateSendShipInfo();

    MapScreen& _map;
    double _fleetBarHeight = 0;
    Ref<MapOverlays> _overlays;
    Weak<IInteractable> _mouseDown;
    const UIView* _lastSendShipUI = nullptr;    // the kind of window that the last tap opened
    Weak<MapLocationModel> _lastLocationModel;  // its place, which is highlighted until a tap goes elsewhere
    Weak<MapLocationModel> _fastSendLocationModel;
};

}  // namespace brinvale
