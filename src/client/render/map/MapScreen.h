#pragma once

#include "client/render/BaseScreen.h"
#include "client/service/screens/IMapView.h"

namespace brinvale {

class IMapControl;
class MapFogLayerRenderer;
class MapLocationLayerRenderer;
class MapLocationModel;
class MapShipsLayerRenderer;
class OutpostModel;
class ShipModel;
struct VesselsModelEvent;

/// The world map on screen. A run has one; it needs the models, the theme loader and the screen input. Its layers
/// follow the models also while the city is shown.
class MapScreen : public BaseScreen, public IMapView {
public:
    /// nullptr while there is none.
    static MapScreen* getInstance();

    void onAttach() override;
    /// An object, which isn't held. Until there is one, the map stays as it is when a ship is sent.
    void setControl(IMapControl* control);

    /// A place (MapLocationModel) goes before a cloud (FogModel), and that before a ship (ShipMapView).
    IInteractable* getInteractable(double mouseX, double mouseY) const override;
    std::optional<Point> drawnCenter(const IInteractable& thing) const override;

    /// Fades the clouds that an outpost will lift, from the opacity that they have, whatever `startAlpha` says.
    /// Seconds.
    void tweenFogAlpha(const OutpostModel& outpostModel, double startAlpha, double endAlpha, double time);
    /// Shows no ship but the one in focus.
    void hideShips(bool hides);
    /// Makes a place for the map editor, which follows the pointer until the next release.
    void startLocationPlacement();
    void touchUp(double x, double y) override;

    // nullptr when the theme has no such layer.
    MapLocationLayerRenderer* locationLayer() const;
    MapFogLayerRenderer* fogLayer() const;
    MapShipsLayerRenderer* shipLayer() const;

    void start() override { BaseScreen::start(); }
    void stop() override { BaseScreen::stop(); }
    void sailShip(const BaseChangeData& cost) override;

protected:
    Ref<LayerRenderer> makeLayer(std::string_view type) override;
    void saveZoom(double zoom) override;
    void onStart() override;

private:
    void swapTheme();
    void onShipFocused(const VesselsModelEvent& event);
    double bringIntoSight(const ShipModel& ship);
    void followPointer();

    Weak<IMapControl> _control;
    Ref<MapLocationModel> _placed;  // follows the pointer
};

}  // namespace brinvale
