/*
 * Sells openings of an offered chest and lists what it may hold. setData() fills the window from
 * the chest, and refresh() repeats the part that depends on the player's level. A purchase runs
 * from onBtnBuy(), through the gem payment unless it is free, to buy(), which opens the result
 * window and then closes this one or shows the next price. A click on a reward opens the info
 * panel, and the next click anywhere else hides it. The spoiler window pages through the same
 * rewards without selling.
 */
#include "client/ui/control/offers/ItemsOffer.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "client/ui/control/offers/ItemsOfferOpened.h"
#include "client/ui/control/offers/PossibleRewards.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

Ref<ListProvider> possibleRewardsOf(const ItemsOfferCargoModel& chest) {
    // What can drop depends on the player's level, so the list has to be made again when that
    // changes.
    return ListProvider::of(sortByType(chest.generatePossibleRewards(context().playerModel().level())));
}

Ref<Thumbnail> showClosed(const ItemsOfferCargoModel& chest, const Ref<Image>& image) {
    return Thumbnail::into(image, Thumbnail::UI, chest.definition().chest() + "_closed");
}

}  // namespace

void ItemsOffer::init() {
    bind("lblTitle", _lblTitle);
    bind("lblSpoiler", _lblSpoiler);
    bind("lblCountdown", _lblCountdown);
    bind("lblCostAmount", _lblCostAmount);
    bind("lblChance", _lblChance);
    bind("imgChest", _imgChest);
    bind("btnBuy", _btnBuy);
    bind("lstRewards", _lstRewards);
    bind("grpInfo", _grpInfo);
    addTrait(KeyboardTrait::closing());
    addTrait(make<ToggleVisibilityOnUI>(coveredBy()));
}

RowClass ItemsOffer::rowClass() const { return rowOf<ItemsOfferRenderer>; }

RowClass ItemsOfferMobile::rowClass() const { return rowOf<ItemsOfferMobileRenderer>; }

void ItemsOffer::start() {
    ViewController::start();
    playFx(FxKey::CHEST_DESTINATION_OPEN);
    _info = make<PossibleRewardInfo>();
    _info->setView(view());
    // The row class is set before setData() gives the list its items. The phone layout differs
    // here only by overriding rowClass().
    _lstRewards->setControlClass(rowClass());

    mapRows(*_lstRewards, on<&ItemsOffer::showInfo>(this));
    // This hears clicks on the whole stage, also those on the rewards, which is why the two flags
    // are needed.
    mapSignal(context().uiFactory().framework().onMouseClick(), on<&ItemsOffer::onStageClick>(this));
    mapListener(context().playerModel(), PlayerModelEvent::LEVEL_CHANGED, on<&ItemsOffer::refresh>(this));
    mapButton(_btnBuy, on<&ItemsOffer::onBtnBuy>(this));
}

void ItemsOffer::stop() {
    // The countdown calls back into this window, so it is dropped before the base class stops.
    _countdown = nullptr;
    _picture = nullptr;
    _info = nullptr;
    ViewController::stop();
}

void ItemsOffer::setData(const OfferChestData& data) {
    _lblTitle->setText(localized(data.chest->definition().nameLoc()));
    fillText(_lblSpoiler, {localized(data.chest->definition().spoilerLoc())});
    _picture = showClosed(*data.chest, _imgChest);
    _countdown =
        make<Countdown>(on<&ItemsOffer::showTime>(this), data.chest->endTime(), Callback<>(), Countdown::Style::COLONS);
    refresh();
}

void ItemsOffer::refresh() {
    _lstRewards->setDataProvider(possibleRewardsOf(*data().chest));
    updatePrice();
}

void ItemsOffer::updatePrice() {
    // Free or not is asked of the chest each time, as one opening can change it for the next.
    setState(data().chest->isForFree() ? "FOR_FREE" : "default");
    _lblCostAmount->setText(toText(data().chest->gemPrice()));
}

void ItemsOffer::showTime(const std::string& time) { _lblCountdown->setText(countdownText(time)); }

std::string ItemsOffer::countdownText(const std::string& time) const { return localized("KTMO002", {time}); }

void ItemsOffer::showInfo(const Value& reward) {
    _info->setData(reward);
    fillText(_lblChance, {reward.asObject<PossibleReward>()->dropChance});
    _grpInfo->setVisible(true);
    // Tells hideInfoUnlessNew() to spare the panel once.
    _isInfoNew = true;
}

void ItemsOffer::onStageClick() {
    // Only the first click of a frame plans the check; further ones find the flag set already.
    // Waiting for the next frame makes the order in which the stage and the row hear the click
    // unimportant.
    if (!std::exchange(_isClickHeard, true))
        context().synchronizedTime().nextFrame(on<&ItemsOffer::hideInfoUnlessNew>(this));
}

void ItemsOffer::hideInfoUnlessNew() {
    // Cleared even if the window has stopped meanwhile, or no later click would plan a check
    // again.
    _isClickHeard = false;
    // A click on a reward sets _isInfoNew, so the check resets it and leaves the panel open. A
    // later click beside the rewards finds it false and hides the panel.
    if (started() && !std::exchange(_isInfoNew, false)) _grpInfo->setVisible(false);
}

void ItemsOffer::onBtnBuy() {
    // The callback holds its own reference, so the chest that was paid for is the one opened, even
    // if the window has other data or is closed by then.
    const Ref<ItemsOfferCargoModel> chest = data().chest;
    if (chest->isForFree()) return buy(*chest);
    payWithGems(chest->gemPrice(), id().modelName(), on(this, "buy", [this, chest] { buy(*chest); }));
}

void ItemsOffer::buy(ItemsOfferCargoModel& chest) {
    playFx(FxKey::UI_CLICKED);
    // Each purchase makes a new ChestOpening, which rolls its own rewards.
    context().ui().show(UIView::ITEMS_OFFER_OPENED, WindowLayer::WINDOW, ChestOpeningData{make<ChestOpening>(chest)});
    // Showing the other window may have stopped this one, and then its controls are left alone.
    // After the last opening it closes, otherwise the price of the next one is shown.
    if (started()) chest.depleted() ? close() : updatePrice();
}

void ItemsOfferSpoiler::init() {
    bind("lblTitle", _lblTitle);
    bind("lblSpoiler", _lblSpoiler);
    bind("imgChest", _imgChest);
    bind("lstRewards", _lstRewards);
    addTrait(KeyboardTrait::closing()->prevNextButtons());
    _pageButtons = addTrait(make<PageButtons>());
}

void ItemsOfferSpoiler::start() {
    ViewController::start();
    _lstRewards->updateListNew(rowOf<ItemsOfferSpoilerReward>,
                               std::string(UIView::ITEMS_OFFER_SPOILER_REWARD.modelName()));
}

void ItemsOfferSpoiler::stop() {
    _picture = nullptr;
    ViewController::stop();
}

void ItemsOfferSpoiler::setData(const OfferChestData& data) {
    _lblTitle->setText(localized(data.chest->definition().nameLoc()));
    _lblSpoiler->setText(localized(data.chest->definition().spoilerLoc()));
    _picture = showClosed(*data.chest, _imgChest);
    // A new chest starts at page 0, whatever page the last one was on.
    _lstRewards->updateProviderPage(possibleRewardsOf(*data.chest), 0);
    // The buttons follow the list once it has its items.
    _pageButtons->follow(_lstRewards);
}

}  // namespace brinvale
