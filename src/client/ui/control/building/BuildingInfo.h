#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/building/BuildingData.h"

namespace brinvale {

class BuildingThumbnail;
class NestedView;
struct BuildingProductionDefinition;

/// Tells what a building does at its level. A factory can be started from here.
class BuildingInfo : public ViewController<BuildingWindowData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const BuildingWindowData& data) override;
    void describe(const BuildingModel& building);
    void describeFactory(const BuildingProductionDefinition& recipe);
    void showProduction();

    /// What the factory makes; nullptr for any other building.
    const BuildingProductionDefinition* recipe() const;
    bool canProduce() const;
    void produce();

    Component<IHaveText> _lblTitle, _lblLevel;
    Component<Image> _imgBuilding, _imgPlot;
    Component<NestedView> _info;
    Component<IHaveInteraction> _btnProduce;
    Ref<BuildingThumbnail> _picture;
};

}  // namespace brinvale
