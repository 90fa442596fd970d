#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/building/BuildingData.h"

namespace brinvale {

class BuildingThumbnail;
class ListControl;
class NestedView;
class PageButtons;
class Tween;
struct UpgradeBuildingDTO;

/// What the next level of a building costs and brings, and the two ways to pay for it.
class BuildingUpgrade : public ViewController<BuildingWindowData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const BuildingWindowData&) override { refresh(); }
    void refresh();
    void showChanges(const UpgradeBuildingDTO& offer);
    void showPicture(const UpgradeBuildingDTO& offer);
    void showRequirement(const UpgradeBuildingDTO& offer);
    void pointAtGems(bool points);

    /// What the town hall unlocks; none for another building.
    Ref<ListControl> unlocks() const;
    void onPage(int step);

    void onUpgrade();
    void onGemUpgrade();
    void upgrade(bool forGems);

    Component<IHaveText> _lblTitle, _lblBuildingName, _lblBuildingRequirement, _tooltip, _tooltipGem;
    Component<IHaveText> _lblGem, _lblUpgradeTime, _lblUpgradeTimeGem;
    Component<IHaveInteraction> _btnUpgrade, _btnGemUpgrade, _btnPrev, _btnNext;
    Component<NestedView> _infoBuilding;
    Component<Image> _imgBuilding, _imgPlot, _imgHand;
    Ref<BuildingThumbnail> _picture;
    Ref<Tween> _highlight;
    Ref<PageButtons> _pageButtons;
};

}  // namespace brinvale
