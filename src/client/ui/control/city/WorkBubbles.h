#pragma once

#include "client/ui/control/city/BuildingBubble.h"
#include "client/ui/control/city/BuildingWork.h"

// The bubbles of a building's life: idle, at work, and waiting for the player.
namespace brinvale {

class IInteractable;
class Tween;

/// A sleeping sign; a tap opens the menu.
class BuildingIdleInfo : public BuildingBubble {
public:
    void init() override;
    void start() override;

private:
    void fill() override {}
    void onStateChanged() override;
    void onSelectionChanged() override;
    void openMenu();

    Component<IHaveInteraction> _btnZZZ;
};

/// A bar with the time that is left. It closes when the work is over.
class WorkProgress : public BuildingBubble {
public:
    explicit WorkProgress(BuildingWork::Kind kind) : _kind(kind) {}
    void init() override;

protected:
    void fill() override { everySecond(on<&WorkProgress::update>(this)); }

private:
    void onStateChanged() override { update(); }
    void update();

    BuildingWork::Kind _kind;
    Component<IHaveProgress> _pbTime;
    Component<IHaveText> _lblTime;
};

class BuildingProductionProgress : public WorkProgress {
public:
    BuildingProductionProgress() : WorkProgress(BuildingWork::PRODUCTION) {}
    void init() override;

private:
    void fill() override;
    void onSelectionChanged() override;

    Component<Image> _imgMaterial;
    Component<IHaveText> _lblAmount;
    Component<IBaseControl> _grpProduce;
};

class BuildingUpgradeProgress : public WorkProgress {
public:
    BuildingUpgradeProgress() : WorkProgress(BuildingWork::UPGRADE) {}
    void init() override;

private:
    void fill() override;
    void onSelectionChanged() override;
    Rect anchor() const override;

    Component<IHaveText> _lblName;
};

/// Offers to end the work for gems. Its building is selected while it is open.
class WorkSpeedUp : public BuildingBubble {
public:
    explicit WorkSpeedUp(BuildingWork::Kind kind) : _kind(kind) {}
    void init() override;
    void start() override;

protected:
    void fill() override;

private:
    void leave() override;
    void onStateChanged() override { update(); }
    void update();
    void speedUp();
    void buy();

    BuildingWork::Kind _kind;
    Component<IHaveText> _lblName, _lblAmount;
    Component<IHaveInteraction> _btnSpeedUp;
};

class BuildingProductionSpeedUp : public WorkSpeedUp {
public:
    BuildingProductionSpeedUp() : WorkSpeedUp(BuildingWork::PRODUCTION) {}
};

/// Storage and museum can be looked into meanwhile.
class BuildingUpgradeSpeedUp : public WorkSpeedUp {
public:
    BuildingUpgradeSpeedUp() : WorkSpeedUp(BuildingWork::UPGRADE) {}
    void init() override;
    void start() override;

private:
    void fill() override;
    void lookInside();

    Component<IHaveInteraction> _btnStorage, _btnMuseum;
};

/// The goods bob over their building until the player taps them or it; then they rise and fade.
class BuildingProductionFinished : public BuildingBubble {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void fill() override;
    void onClicked(IInteractable& thing);
    void onApply();
    void collect();

    Component<Group> _grpInner;
    Component<IHaveText> _lblValue;
    Component<Image> _imgMaterial;
    Component<IHaveInteraction> _btnApply;
    Ref<Tween> _bob;
};

/// The next level waits for a tap on it or on its building.
class BuildingUpgradeFinished : public BuildingBubble {
public:
    void init() override;
    void start() override;

private:
    void fill() override;
    void onClicked(IInteractable& thing);
    void complete();

    Component<IHaveText> _lblLevel;
    Component<IHaveInteraction> _btnApply;
};

/// An arrow over a building whose next level the player can pay for.
class BuildingUpgradeNotification : public BuildingBubble {
public:
    void init() override;
    void start() override;

private:
    void fill() override;
    void onStateChanged() override;
    double arrowPosition() const;
    void openUpgrade();

    Component<IHaveInteraction> _btnUpgrade;
};

}  // namespace brinvale
