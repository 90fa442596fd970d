#pragma once

#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class BuildingThumbnail;
class NestedView;
struct UpgradeBuildingDTO;

/// Gives the nested view the model that suits the building, and writes into it what the next level changes.
void showUpgradeSheet(NestedView& view, const UpgradeBuildingDTO& offer);

/// A building that the town hall's next level allows, or allows more of. Its item is a BuildingDTO.
class UpgradeTownHallRenderer : public BaseListController {
public:
    UpgradeTownHallRenderer();
    void setData(const Value& item) override;

private:
    Component<IHaveText> _lblName;
    Component<Image> _imgItem;
    Component<IBaseControl> _grpNotification;
    Ref<BuildingThumbnail> _picture;
};

}  // namespace brinvale
