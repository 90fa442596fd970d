#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/building/BuildingData.h"

namespace brinvale {

class BuildingThumbnail;
class ListControl;

/// Lists what the refinery makes now and later, and starts the product that the player chooses.
class Refinery : public ViewController<BuildingWindowData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const BuildingWindowData& data) override;
    void produce(const Value& productId);

    Component<IHaveText> _lblTitle;
    Component<Image> _imgBuilding;
    Component<ListControl> _lstProducts;
    Ref<BuildingThumbnail> _thumbnail;
};

}  // namespace brinvale
