/*
 * Declares the window for a friend's contract, which is either a trip to fill or a countdown. The
 * references kept here belong to what is shown at present and are replaced as the contract
 * changes.
 */
#pragma once

#include "client/ui/control/send/BaseSendShip.h"

namespace brinvale {

class Countdown;
class SocialContractorModel;

/// What a friend asks for, or how long it is until the next one does.
class SocialContractorSendShip : public BaseSendShip {
public:
    SocialContractorSendShip()
        : BaseSendShip({.openSound = FxKey::SOCIAL_CONTRACTOR_OPEN, .isBesidePlace = true, .clicksOnSend = true}) {}
    void init() override;
    void start() override;

private:
    SocialContractorModel& contractor() const;
    void showPlace() override { showTravelTime(); }
    Trip updateView() override;
    void showCountdown(std::int64_t until);
    void showFriend();
    void showTrip(const Trip& trip, const TripMeans& has);
    void castOff(ShipModel& ship, const Trip& trip) override;
    void confirm();

    // Id of the contract whose friend is already pictured; it spares a new photo at each refresh.
    std::string _picturedContract;
    Ref<Thumbnail> _avatar;
    // Null while a contract is shown, and also when the awaited time has already passed.
    Ref<Countdown> _countdown;

    Component<IHaveText> _lblProfit, _lblReward, _lblName, _lblMessage, _lblProgress, _lblTimeCountdown, _lblCapacity;
    Component<Image> _imgProfit, _imgProfit2, _imgReward, _imgFriend;
    Component<IHaveInteraction> _btnConfirm, _btnOk;
};

}  // namespace brinvale
