#pragma once

#include "client/ui/control/city/BuildingBubble.h"
#include "client/ui/control/city/BuildingWork.h"

namespace brinvale {

class BuildingHand;
class BuildingOverlay;
class ProductPicker;
struct BuildingProductionDefinition;

/// What can be done with a building, on a ring around it: look inside, upgrade, produce, hurry, and for a new one
/// confirm its place. The building is selected while it is open, and its placement ends when it closes.
class BuildingMenuMobile : public BuildingBubble {
public:
    /// The window that tells about a building, or that of what is in it.
    static void openWindowOf(BuildingModel& building);
    static bool isOpenDuringUpgrade(const BuildingModel& building);

    void init() override;
    void start() override;

    // It steps aside while the building is carried about.
    void hide();
    void show();

private:
    void fill() override;
    void leave() override;
    void onStateChanged() override;
    void onMoved() override;

    void updateSize();
    void updateView();
    void updateButtons();
    void updateWork();
    BuildingWork work() const;

    void onSelected(const BuildingProductionDefinition& recipe);
    void onDropped(const BuildingProductionDefinition& recipe);
    void onAction();
    void onUpgrade();
    void onConfirm();
    void onCancel();
    void onSpeedup();
    void buySpeedup();
    /// Closes, which ends the placement before the server hears of anything else; the building stays with the caller.
    BuildingModel& closeForAction();

    Component<IBaseControl> _grpRoot, _grpRing, _grpName, _grpNoRoom, _tooltipPermaUpgrade;
    Component<IHaveText> _lblName, _btnLevel, _lblSpeedupCost, _lblTime, _lblMatAmount;
    Component<IHaveInteraction> _btnAction, _btnUpgrade, _btnConfirm, _btnCancel, _btnSpeedup;
    Component<IHaveProgress> _pbTime;
    Component<Image> _imgMat;

    Ref<ProductPicker> _picker;
    Ref<BuildingOverlay> _overlay;
    Ref<BuildingHand> _hand;
};

}  // namespace brinvale
