#pragma once

#include "client/render/BaseScreen.h"
#include "client/service/screens/ICityView.h"

namespace brinvale {

class BuildingLayerRenderer;
class ICityControl;
class StartZoom;
class VesselLayerRenderer;

/// The player's port city on screen. A run has one; it needs the models, the theme loader and the screen input.
class CityScreen : public BaseScreen, public ICityView {
public:
    /// nullptr while there is none.
    static CityScreen* getInstance();

    void onAttach() override;
    /// An object, which isn't held. Until there is one, nothing floats up and nothing is being placed.
    void setControl(ICityControl* control);

    /// Buildings and build areas go before what swims.
    IInteractable* getInteractable(double mouseX, double mouseY) const override;
    std::optional<Point> drawnCenter(const IInteractable& thing) const override;

    /// Splashes where the pointer is, if that is on open water.
    void tryWaterClick();
    void showWaterSplash(int x, int y);
    void setCameraOnDocks();
    /// The camera still comes down to a new player's town.
    bool isArriving() const;
    /// Leaves it where it is.
    void endArrival();

    // nullptr when the theme has no such layer.
    BuildingLayerRenderer* buildingsLayer() const;
    VesselLayerRenderer* vesselsLayer() const;

    void start() override { BaseScreen::start(); }
    void stop() override { BaseScreen::stop(); }
    bool isRendered() const override { return BaseScreen::isRendered(); }
    bool isBuilding() const override;
    void showResourceAndXpChange(IInteractable& over, const BaseChangeData& change) override;
    void handleUp(IInteractable& thing) override;
    using BaseScreen::tweenCameraToPosition;
    void tweenCameraToPosition(double isoX, double isoY, double seconds) override;
    void updateThemes() override;

protected:
    Ref<LayerRenderer> makeLayer(std::string_view type) override;
    void saveZoom(double zoom) override;
    void onStart() override;
    void onStop() override;

private:
    void swapTheme();

    Weak<ICityControl> _control;
    Ref<StartZoom> _startZoom;
};

}  // namespace brinvale
