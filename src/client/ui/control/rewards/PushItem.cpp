/*
 * Shows pushed items one after another in a single window. setData adds them to a queue and starts
 * only if nothing is on show; handleClose pops the front and goes on until the queue is empty,
 * which closes the window. The renderer is made in start on the window's own view, so start must
 * run before an item is shown.
 */
#include "client/ui/control/rewards/PushItem.h"

#include "client/command/player/PlayerCommands.h"
#include "client/game/rules/GeneratedReward.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/rewards/RewardRenderer.h"

namespace brinvale {

namespace {

class PushedReward : public NamedRewardRenderer {
    void showGoods(const IShipWreckAndTreasureReward& reward) override {
        const auto icon = rewardIcon(reward.objectType(), reward.defId());
        // Goods without an icon leave the view in the state that showNextItem gave it.
        if (!icon) return;
        view()->setCurrentState("MATERIAL");
        _imgItem->setSkin(icon);
        _imgBonus->setSkin(icon);
        _lblBonusAmount->setText(toText(reward.amount()));
    }
};

}  // namespace

void PushItem::init() {
    bind("lblTitle", _lblTitle);
    bind("lblSubtitle", _lblSubtitle);
    bind("lblText", _lblText);
    addTrait(KeyboardTrait::closing({"btnOk"})->setCloseMethod(on<&PushItem::handleClose>(this)));
}

void PushItem::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    _reward = make<PushedReward>();
    _reward->setView(view());
}

void PushItem::stop() {
    _reward = nullptr;
    ViewController::stop();
}

void PushItem::setData(const PushItemsData& data) {
    // Asked before the insert, after which the queue can't tell whether an item was on show.
    const bool isShowing = !_queue.empty();
    _queue.insert(_queue.end(), data.items.begin(), data.items.end());
    if (!isShowing) showNextItem();
}

void PushItem::showNextItem() {
    if (_queue.empty()) return close();
    // A copy, which stays valid whatever the calls below do to the queue.
    const PushItemData item = _queue.front();
    // An empty key gives an empty text and isn't looked up.
    const auto words = [](const std::string& key) { return key.empty() ? key : localized(key); };
    _lblTitle->setText(localized(item.titleLoc.empty() ? "REWARDS012" : item.titleLoc));
    fillText(_lblSubtitle, {words(item.subtitleLoc)});
    fillText(_lblText, {words(item.flavourLoc)});

    // Set before the reward is drawn, because the renderer may then change the state of the same
    // view.
    setState(item.objectType == ObjectType::CM_MESSAGE ? "default" : "GIFT");
    _reward->setData(make<GeneratedRewardData>(item.objectType, item.defId, item.amount));
    PushItemClaimCommand{item};
}

void PushItem::handleClose() {
    if (!_queue.empty()) _queue.pop_front();
    playFx(_queue.empty() ? FxKey::UI_CLOSE : FxKey::UI_CLICKED);
    showNextItem();
}

}  // namespace brinvale
