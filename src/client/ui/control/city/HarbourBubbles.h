#pragma once

#include "client/model/shop/ShopDTOs.h"
#include "client/ui/control/city/BuildingBubble.h"

// The bubbles over boats, berths, ground that is for sale, the lighthouse and the shipyard.
namespace brinvale {

class BoatModel;

struct BoatIdleData {
    Ref<BoatModel> boat;
};

/// A sleeping sign; a tap on it is one on the boat.
class BoatIdleInfo : public ViewController<BoatIdleData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const BoatIdleData&) override {}
    void onZZZTriggered();

    Component<IHaveInteraction> _btnZZZ;
};

/// Offers a boat for a free berth.
class BoatDockInfo : public ViewController<BoatDTO> {
public:
    void init() override;
    void start() override;

private:
    void setData(const BoatDTO&) override {}
    void openShop();

    Component<IHaveInteraction> _btnBuy;
};

/// Offers the next piece of ground, or says what it needs.
class BuildAreaInfo : public ViewController<BuildareaDTO> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const BuildareaDTO& offer) override;
    void openPurchase();
    void showGrid(bool show);

    Component<IHaveInteraction> _btnUnlocked;
    Component<IView> _tooltipRequirement;
    bool _showsGrid = false;
};

/// Seen while friends have sent something.
class LighthouseInfo : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void update();
    void openReport();

    Component<IHaveInteraction> _btnOpen;
};

/// Seen while there is room for one more ship; leads to the ships.
class BigWorkshopInfo : public BuildingBubble {
public:
    void init() override;
    void start() override;

private:
    void fill() override { update(); }
    void onSelectionChanged() override { update(); }
    void update();

    Component<IBaseControl> _grpRoot, _grpTooltip, _tooltipPerma;
    Component<IHaveText> _lblShips;
    Component<IHaveInteraction> _btnOpen;
};

/// Stands where the shipyard will, and leads to the buildings.
class BigWorkshopBuy : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void onBuildingsAdded();

    Component<IHaveInteraction> _btnBuildingShop;
};

}  // namespace brinvale
