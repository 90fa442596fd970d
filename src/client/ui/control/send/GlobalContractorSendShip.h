#pragma once

#include "client/ui/control/send/ContractSendShip.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class GlobalContractorModel;
class ListControl;
class ProgressBar;

/// A global contractor's current objective, and beside it the track of its milestones.
class GlobalContractorSendShip : public ContractSendShip {
public:
    GlobalContractorSendShip() : ContractSendShip({}) {}
    void init() override;
    void start() override;

private:
    GlobalContractorModel& contractor() const;
    void showPlace() override;
    Trip updateView() override;
    void showPendingMilestone();
    void showTrack();
    std::string missingState(const Trip&) const override { return "MISSING_MATERIALS"; }
    void castOff(ShipModel& ship, const Trip& trip) override;
    void collect() override;
    void post() override;
    void onBtnOk() override;

    Ref<Thumbnail> _chest;

    Component<Image> _imgChest;
    Component<IHaveText> _lblCurrentProgress, _lblTotalProgress, _lblMilestoneKoef;
    Component<ProgressBar> _pbProgress;
    Component<ListControl> _lstGlobal;
};

/// One milestone of the track. Its item is the name of its chest, its context the contractor.
class GlobalContractorRenderer : public BaseListController {
public:
    GlobalContractorRenderer();
    void setData(const Value& item) override;
    void destroy() override { _chest = nullptr; }

private:
    Ref<Thumbnail> _chest;
    Component<Image> _imgChest;
    Component<IHaveText> _lblProgressNumber;
    Component<IBaseControl> _grpProgress;
};

/// Opens the chest of a milestone. What it shows is the player's already.
class GlobalContractorMilestoneReward : public ViewController<PlaceData> {
public:
    void init() override;
    void start() override;
    void close() override;

private:
    GlobalContractorModel& contractor() const;
    void setData(const PlaceData&) override { claimOrClose(); }
    void claimOrClose();
    void showRewards(PlaceRewards rewards);

    Ref<Thumbnail> _chest;

    Component<IHaveText> _lblTitle;
    Component<Image> _imgChest;
    Component<ListControl> _lstItems;
    Component<IHaveInteraction> _btnOk;
};

}  // namespace brinvale
