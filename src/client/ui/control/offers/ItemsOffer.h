#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/offers/OffersData.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class Countdown;
class ListControl;
class PageButtons;
class PossibleRewardInfo;
class Thumbnail;

/// An offered chest: what it may hold, how likely that is, and what the next opening costs. It goes with the last
/// opening, and stays when the offer ends.
class ItemsOffer : public ViewController<OfferChestData> {
public:
    void init() override;
    void start() override;
    void stop() override;

protected:
    virtual RowClass rowClass() const;
    /// The windows that it steps aside for.
    virtual std::vector<UIView> coveredBy() const { return {UIView::ITEMS_OFFER_SPOILER, UIView::ITEMS_OFFER_OPENED}; }
    virtual std::string countdownText(const std::string& time) const;

private:
    void setData(const OfferChestData& data) override;
    void refresh();
    void updatePrice();
    void showTime(const std::string& time);

    void showInfo(const Value& reward);
    void onStageClick();
    void hideInfoUnlessNew();

    void onBtnBuy();
    void buy(ItemsOfferCargoModel& chest);

    Component<IHaveText> _lblTitle, _lblSpoiler, _lblCountdown, _lblCostAmount, _lblChance;
    Component<Image> _imgChest;
    Component<IHaveInteraction> _btnBuy;
    Component<ListControl> _lstRewards;
    Component<IBaseControl> _grpInfo;
    Ref<Thumbnail> _picture;
    Ref<Countdown> _countdown;
    Ref<PossibleRewardInfo> _info;
    bool _isInfoNew = false;     // the click that has just filled the panel doesn't hide it
    bool _isClickHeard = false;  // it is looked at in the next frame, when the buttons have had it
};

/// Its layout for phones.
class ItemsOfferMobile : public ItemsOffer {
    RowClass rowClass() const override;
    std::vector<UIView> coveredBy() const override { return {UIView::ITEMS_OFFER_OPENED}; }
    std::string countdownText(const std::string& time) const override { return time; }
};

/// Pages through all that the chest may hold.
class ItemsOfferSpoiler : public ViewController<OfferChestData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const OfferChestData& data) override;

    Component<IHaveText> _lblTitle, _lblSpoiler;
    Component<Image> _imgChest;
    Component<ListControl> _lstRewards;
    Ref<Thumbnail> _picture;
    Ref<PageButtons> _pageButtons;
};

}  // namespace brinvale
