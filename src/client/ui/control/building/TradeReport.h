#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/building/BuildingData.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class ListControl;
class Thumbnail;

/// What friends have sent for the player's contracts. One press takes it all.
class TradeReport : public ViewController<TradeReportData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const TradeReportData& data) override;
    void confirm();

    Component<ListControl> _lstFriends;
    Component<IHaveInteraction> _btnConfirm;
};

/// Its item is a SocialContractRewardModel.
class TradeReportRenderer : public BaseListController {
public:
    TradeReportRenderer();
    void setData(const Value& item) override;

private:
    Component<Image> _imgFriend, _imgReward;
    Component<IHaveText> _lblName, _lblAmount;
    Ref<Thumbnail> _avatar;
};

}  // namespace brinvale
