#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/museum/MuseumRows.h"

namespace brinvale {

class Bitmap;
class BuildingModel;
class ListControl;
class ListSlider;
class PageButtons;
struct BuildingModelStateEvent;

/// The ships on show, a page for each of them, and the ships that may join them.
///
/// Its 3D ship needs the GPU. Beside a display list it is therefore opened on WindowLayer::GPU_WINDOW, and stands in
/// front of a blurred picture of the game while all other windows are hidden.
class Museum : public BaseViewController {
public:
    static constexpr int STORABLE_LEVEL = 5;

    static bool canBeStored(const ShipModel& ship);
    /// The order of the exhibits, and that of the candidates.
    static bool museumShipSort(const MuseumVO& a, const MuseumVO& b);
    static bool museumAddShipSort(const Ref<ShipModel>& a, const Ref<ShipModel>& b);
    static bool needsBlur();

    void init() override;
    void start() override;
    void stop() override;

private:
    void listExhibits();
    void listCandidates();
    void onBuildingChanged(const BuildingModelStateEvent& event);
    /// None when all have their last level.
    static Ref<BuildingModel> buildingToUpgrade();

    void enter(MuseumWindowSignal state);
    void onRequest(const Value& request);
    void store(const Ref<ShipModel>& ship);

    void onScreenshot(const Ref<Bitmap>& picture);
    /// Stays hidden for as long as that window is open.
    void stepAsideFor(const UIView& window);
    void showContent() { view()->root()->setVisible(true); }

    Component<ListControl> _lstMuseumShips, _lstMuseumShipsDetails, _lstAddShips;
    Component<ListSlider> _sldMuseumShips;
    Component<IHaveText> _lblShips, _lblEmptyShips;
    Component<IBaseControl> _grpEmptyShips;
    Component<IHaveInteraction> _btnAddShip, _btnBack;
    Ref<ListControl> _currentList;
    Ref<Bitmap> _screenshot;
    Ref<PageButtons> _pageButtons;
};

struct MuseumConfirmationData {
    Callback<> store;
};

/// Asks before a ship leaves the fleet for good.
class MuseumConfirmation : public ViewController<MuseumConfirmationData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const MuseumConfirmationData&) override {}
    void confirm();

    Component<IHaveInteraction> _btnConfirm;
};

}  // namespace brinvale
