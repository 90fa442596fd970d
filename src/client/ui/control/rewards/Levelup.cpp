/*
 * Shows level-ups one at a time in a single window. setData queues each one and claims it at once,
 * while the front of the queue stays on show until handleLevelup, reached by closing or by
 * sharing, pops it and shows the next or closes the window. Each row of the rewards list is a
 * LevelupReward, which chooses between a plain icon and a ship's picture.
 */
#include "client/ui/control/rewards/Levelup.h"

#include "client/command/player/PlayerCommands.h"
#include "client/config/GameContext.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/utils/Utils.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/facebook/IFacebookService.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/rewards/Tiles.h"
#include "ext/ExtFB.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

void Levelup::init() {
    bind("lblLevel", _lblLevel);
    bind("lstLevelUpRewards", _lstLevelUpRewards);
    bind("btnShare", _btnShare);
    // Closing by key goes through handleLevelup, so that it moves on to the next waiting level
    // instead of ending the window.
    addTrait(KeyboardTrait::closing()->setCloseMethod(on<&Levelup::handleLevelup>(this)));
}

void Levelup::start() {
    ViewController::start();
    playFx(FxKey::LEVELUP);
    _btnShare->setVisible(ExtFB::isSupported());
    mapButton(_btnShare, on<&Levelup::onBtnShare>(this));
    _lstLevelUpRewards->setControlClass(rowOf<LevelupReward>);
}

void Levelup::setData(const LevelupDTO& levelup) {
    _queue.push_back(levelup);
    // A size of 1 means that nothing was on show. If level 8 comes while 7 is shown, the size is 2
    // and 8 waits for handleLevelup.
    if (_queue.size() == 1) showNextLevelup();
    ClaimLevelupCommand{levelup};
}

void Levelup::showNextLevelup() {
    const LevelupDTO& levelup = _queue.front();
    _lblLevel->setText(toText(levelup.currentLevel));
    _lstLevelUpRewards->setDataProvider(
        ListProvider::of(levelup.rewards | std::views::transform(boxed<LevelupRewardDTO>)));
    fitTiles(*view(), {_lstLevelUpRewards});

    // Notifications are made when a level is shown, not when it is queued, and only for ships
    // whose player level is exactly this one.
    for (const ShipDTO& ship : DTOUtil::getShipDTO())
        if (ship.definition->playerLevel() == levelup.currentLevel && !ship.definition->hide())
            context().notificationModel().createNotification(*ship.definition);
}

void Levelup::onBtnShare() {
    playFx(FxKey::UI_CLICKED);
    // The level has to be read before handleLevelup takes it off the queue.
    if (!_queue.empty()) context().facebookService().postLevelUp(_queue.front().currentLevel);
    handleLevelup();
}

void Levelup::handleLevelup() {
    if (!_queue.empty()) _queue.pop_front();
    // Chosen after the pop, so an empty queue here means that the window is about to close.
    playFx(_queue.empty() ? FxKey::UI_CLOSE : FxKey::UI_CLICKED);
    _queue.empty() ? close() : showNextLevelup();
}

LevelupReward::LevelupReward() {
    bind("imgItem", _imgItem);
    bind("lblAmount", _lblAmount);
    bind("lblName", _lblName);
}

void LevelupReward::setData(const Value& item) {
    BaseListController::setData(item);
    // Dropped first, so that the last item's ship picture isn't kept when this item is goods or no
    // reward at all.
    _picture = nullptr;
    const auto* reward = unboxed<LevelupRewardDTO>(item);
    if (!reward) return;

    _lblAmount->setText(Utils::formatNumber(reward->amount));
    if (reward->typeId != ObjectType::SHIP) {
        view()->changeStateToDefault();
        return _imgItem->setSkin(rewardIcon(reward->typeId, reward->defId));
    }
    view()->setCurrentState("SHIP");
    _lblName->setText(reward->name);
    _picture = Thumbnail::into(_imgItem, Thumbnail::SHIP, reward->texture);
}

}  // namespace brinvale
