/*
 * Draws a contract that ships fill with a material or with sailors, and the reward to collect at
 * the end. A derived window calls showObjective() with the kind of objective, and gets back the
 * trip that BaseSendShip then keeps for sending. The same trip sets the main state, the costs, the
 * missing icons and the delivery, so these agree with each other. Collecting, posting and the
 * wording of a material shortage are left to the derived class.
 */
#include "client/ui/control/send/ContractSendShip.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/service/facebook/IFacebookService.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

void ContractSendShip::init() {
    BaseSendShip::init();
    bind("lblTextFirst", _lblTextFirst);
    bind("lblTextSecond", _lblTextSecond);
    bind("imgProgress", _imgProgress);
    bind("lblProgressNumber", _lblProgressNumber);
    bind("grpDeliver", _grpDeliver);
    bind("lblDeliver", _lblDeliver);
    bind("lblDeliverNumber", _lblDeliverNumber);
    bind("grpReward", _grpReward);
    bind("imgReward", _imgReward);
    bind("lblRewardNumber", _lblRewardNumber);
    bind("grpXp", _grpXp);
    bind("lblXp", _lblXp);
    bind("btnCollect", _btnCollect);
    bind("btnOk", _btnOk);
    bindOptional("btnShare", _btnShare);
}

void ContractSendShip::start() {
    BaseSendShip::start();
    mapButton(_btnCollect, on<&ContractSendShip::collect>(this));
    mapButton(_btnShare, on<&ContractSendShip::share>(this));
    mapButton(_btnOk, on<&ContractSendShip::onBtnOk>(this));
    // The share button is optional in the view, and is shown only while wall posts are enabled.
    if (_btnShare) _btnShare->setVisible(context().facebookService().wallpostEnabled());
}

void ContractSendShip::share() {
    post();
    collect();
}

Trip ContractSendShip::showObjective(ObjectType type, const std::string& closedState) {
    const std::string material = location().materialId();
    const bool isForCrew = type == ObjectType::SAILOR;
    const TripMeans has = means(material);
    const TripGoal wanted = goal();
    const Errand errand = Errand::delivery(type, location().sailors(), location().materialKoef());
    // A place closed for its own reason skips the rules and gets a LOCKED trip, and the given
    // state is shown in place of one from stateOf().
    const Trip trip = closedState.empty() ? TripRules::toContract(has, errand, wanted) : Trip{Trip::LOCKED};

    // Set in addition to the main state that follows, which for such a trip is "ALL_EN_ROUTE"
    // unless the place is closed.
    if (trip.state == Trip::ON_THE_WAY) setState("PROGRESS_ON_THE_WAY");
    setState(closedState.empty() ? stateOf(trip) : closedState);
    showFactor(errand.koef);
    _imgProgress->setSkin(isForCrew ? uiPicture("sailor") : materialIcon(material));
    // Shows what is done out of the whole: an amount of 500 with 200 left gives 300 of 500, in the
    // format of Utils::formatNumber().
    _lblProgressNumber->setText(Utils::formatNumber(wanted.amount - wanted.left()) + "/" +
                                Utils::formatNumber(wanted.amount));
    showTravelTime();
    // The crew chip is hidden only for a sailor objective with nothing loaded; a material trip
    // shows its crew even then. The load chip needs a loaded material trip, as sailors who are
    // delivered count as crew.
    showCrew(isForCrew && !trip.isLoaded() ? "" : toText(trip.sailors), trip.lacksSailors());
    showLoad(material, isForCrew || !trip.isLoaded() ? "" : Utils::formatNumber(trip.load()), trip.lacksMaterial());
    showMissing(trip, material);
    showDelivery(trip, isForCrew ? trip.sailors : trip.load());
    showCaptainUsage(isForCrew ? has.sailors : has.stock);
    return trip;
}

std::string ContractSendShip::stateOf(const Trip& trip) const {
    switch (trip.state) {
        case Trip::COMPLETE:
            return "CONTRACT_COMPLETE";
        case Trip::ON_THE_WAY:
            return "ALL_EN_ROUTE";
        case Trip::NO_SHIP:
            return "PROGRESS_INFO";
        case Trip::NO_SAILORS:
            return "BUY_SAILORS";
        default:
            // A trip that can go uses "default". What remains is passed to missingState(),
            // including a shortage of both sailors and material.
            return trip.canSend() ? "default" : missingState(trip);
    }
}

void ContractSendShip::showDelivery(const Trip& trip, std::int32_t amount) {
    // Without a ship there is no delivery of one's own to show, so the given amount is replaced by
    // what is already on the way. That number has no sign, while a ship's own 40 reads "+40". Zero
    // hides the group.
    const bool isOfOthers = trip.state == Trip::NO_SHIP;
    if (isOfOthers) amount = location().progressOnTheWay();
    _grpDeliver->setVisible(amount > 0);
    _lblDeliver->setText(localized(isOfOthers ? "DST024" : "DST011"));
    fillText(_lblDeliverNumber, {(isOfOthers ? "" : "+") + Utils::formatNumber(amount)});
}

void ContractSendShip::showRewards(const PlaceRewards& rewards) {
    // Both labels are emptied first because their text decides below whether the groups are
    // visible; an old text would keep a group on screen for a reward that no longer exists.
    _lblRewardNumber->setText("");
    _lblXp->setText("");
    for (const auto& reward : rewards) {
        const ObjectType type = reward->objectType();
        if (type == ObjectType::XP) fillText(_lblXp, {Utils::formatNumber(reward->amount())});
        // XP has its own label, and other kinds have no tile here. With both a material and
        // sailors in the list, the later one overwrites the icon and number of the earlier.
        if (type != ObjectType::MATERIAL && type != ObjectType::SAILOR) continue;
        _imgReward->setSkin(rewardIcon(type, reward->defId()));
        _lblRewardNumber->setText(Utils::formatNumber(reward->amount()));
    }
    _grpReward->setVisible(!_lblRewardNumber->text().empty());
    _grpXp->setVisible(!_lblXp->text().empty());
}

}  // namespace brinvale
