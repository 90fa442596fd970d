/*
 * Lists the rewards that friends have sent and confirms them all with one command. The window
 * boxes each reward into a list item, and the row unboxes it as the same type to show the friend's
 * photo and name beside the reward's icon and amount.
 */
#include "client/ui/control/building/TradeReport.h"

#include "base/Numbers.h"
#include "client/command/map/ConfirmCommands.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/model/friend/FriendVO.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/Pictures.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

void TradeReport::init() {
    bind("lstFriends", _lstFriends);
    bind("btnConfirm", _btnConfirm);
    addTrait(KeyboardTrait::closing());
}

void TradeReport::start() {
    ViewController::start();
    mapButton(_btnConfirm, on<&TradeReport::confirm>(this));
    _lstFriends->setControlClass(rowOf<TradeReportRenderer>);
}

void TradeReport::setData(const TradeReportData& data) {
    // The boxed type must match the one that the row unboxes, or its rows stay unfilled.
    _lstFriends->setDataProvider(
        ListProvider::of(data.rewards | std::views::transform(boxed<SocialContractRewardModel>)));
}

void TradeReport::confirm() {
    playFx(FxKey::SHIP_CARGO_CLICK);
    // Takes no list of rewards: the confirmation isn't tied to the rows shown.
    ConfirmSocialContractRewardsCommand();
    close();
}

TradeReportRenderer::TradeReportRenderer() {
    bind("imgFriend", _imgFriend);
    bind("imgReward", _imgReward);
    bind("lblName", _lblName);
    bind("lblAmount", _lblAmount);
}

void TradeReportRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    // Lets go of the former friend's picture first, so a row that is used again without a reward
    // doesn't hold on to it.
    _avatar = nullptr;
    const auto* reward = unboxed<SocialContractRewardModel>(item);
    if (!reward) return;

    _avatar = showPhoto(_imgFriend, context().sessionData().getAvatarURL(reward->fbGameId()));
    _lblName->setText(FriendVO::shownName(reward->firstname()));
    _lblAmount->setText(toText(reward->amount()));
    _imgReward->setSkin(rewardIcon(reward->objType(), reward->defId()));
}

}  // namespace brinvale
