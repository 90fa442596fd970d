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
    _lstFriends->setDataProvider(
        ListProvider::of(data.rewards | std::views::transform(boxed<SocialContractRewardModel>)));
}

void TradeReport::confirm() {
    playFx(FxKey::SHIP_CARGO_CLICK);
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
    _avatar = nullptr;
    const auto* reward = unboxed<SocialContractRewardModel>(item);
    if (!reward) return;

    const std::string address = context().sessionData().getAvatarURL(reward->fbGameId());
    if (address.empty())
        _imgFriend->setSkin(uiPicture(FriendVO::JOHN_DOE_ICON));
    else
        _avatar = make<Thumbnail>(Thumbnail::AVATAR, address, toInt32(_imgFriend->width()),
                                  toInt32(_imgFriend->height()), _imgFriend);
    _lblName->setText(FriendVO::shownName(reward->firstname()));
    _lblAmount->setText(toText(reward->amount()));
    if (reward->objType() == ObjectType::XP) _imgReward->setSkin(uiPicture("xp"));
    if (reward->objType() == ObjectType::MATERIAL) _imgReward->setSkin(materialIcon(reward->defId()));
}

}  // namespace brinvale
