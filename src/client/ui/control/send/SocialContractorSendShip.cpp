/*
 * Shows a friend's contract and sends goods for it, or counts down to the next contract.
 * updateView() chooses between the two at each refresh: the countdown path ends early with an
 * empty trip, the other works out a trip and fills in the friend and the amounts. The friend's
 * part is redrawn only when the contract changes. confirm() closes the window and settles a
 * finished contract.
 */
#include "client/ui/control/send/SocialContractorSendShip.h"

#include "base/Numbers.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/map/ConfirmCommands.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/pieces/Pictures.h"

namespace brinvale {

namespace {

// Without a ship the state depends on the goal: goods already on the way show PROGRESS, otherwise
// MISSING_SHIP. What remains in the default and can't be sent counts as missing cargo.
const char* socialContractState(const Trip& trip, const TripGoal& goal) {
    switch (trip.state) {
        case Trip::COMPLETE:
            return "CONTRACTOR_COMPLETE";
        case Trip::ON_THE_WAY:
            return "PROGRESS_ON_THE_WAY";
        case Trip::NO_SHIP:
            return goal.onTheWay > 0 ? "PROGRESS" : "MISSING_SHIP";
        case Trip::NO_SAILORS:
            return "BUY_SAILORS";
        default:
            return trip.canSend() ? "default" : "MISSING_CARGO";
    }
}

}  // namespace

void SocialContractorSendShip::init() {
    BaseSendShip::init();
    bind("lblProfit", _lblProfit);
    bind("imgProfit", _imgProfit);
    bind("imgProfit2", _imgProfit2);
    bind("imgReward", _imgReward);
    bind("lblReward", _lblReward);
    bind("imgFriend", _imgFriend);
    bind("lblProgress", _lblProgress);
    bind("lblTimeCountdown", _lblTimeCountdown);
    bind("btnConfirm", _btnConfirm);
    bind("btnOk", _btnOk);
    bindOptional("lblName", _lblName);
    bindOptional("lblMessage", _lblMessage);
    bindOptional("lblCapacity", _lblCapacity);
}

void SocialContractorSendShip::start() {
    BaseSendShip::start();
    mapButton(_btnConfirm, on<&SocialContractorSendShip::confirm>(this));
    mapButton(_btnOk, on(this, "ok", [this] { closeWith(FxKey::UI_CLICKED); }));
    using Event = SocialContractsModelEvent;
    // The three events share one handler because refresh() decides afresh between contract and
    // countdown.
    for (const auto type : {Event::ACTIVATE_TRIGGER, Event::CONTRACTOR_UPDATED, Event::CONTRACTOR_ADDED})
        mapListener(context().socialContracts(), type, on<&SocialContractorSendShip::refresh>(this));
}

SocialContractorModel& SocialContractorSendShip::contractor() const { return locationAs<SocialContractorModel>(); }

Trip SocialContractorSendShip::updateView() {
    const SocialContractorModel& contract = contractor();
    const SocialContractsModel& contracts = context().socialContracts();
    // The comparison is strict: a contract that activates at 1000 is coming at 999 and there at
    // 1000.
    const bool isComing = contract.activate() > context().synchronizedTime().timestamp();
    // The old countdown is let go on every refresh, so none is kept once a contract is shown and a
    // new one starts from the present time.
    _countdown = nullptr;
    // The contract's fields are not drawn on this path. A contract still to come counts down to
    // its activation; one that is done, or a lack of contractors, counts down to the regeneration.
    if (contract.totalContractors() == 0 || contract.done() || isComing) {
        showCountdown(isComing ? contracts.activateTime() : contracts.regenerateTime());
        return {};
    }

    const TripMeans has = means(contract.materialId());
    const Trip trip =
        TripRules::toContract(has, {Errand::DELIVER, contract.sailors(), contract.materialKoef()}, goal());
    setState(socialContractState(trip, goal()));
    showFriend();
    showTrip(trip, has);
    return trip;
}

void SocialContractorSendShip::showCountdown(std::int64_t until) {
    // The last second stays until the contract is really there.
    const auto showLastSecond = [this] { _lblTimeCountdown->setText(Utils::createEventTimeString(0, 1)); };
    setState("COUNTDOWN");
    // A time that has already come gets no Countdown; the label is set at once to the text that a
    // running countdown would end on.
    if (until <= context().synchronizedTime().timestamp()) return showLastSecond();
    _countdown = make<Countdown>(_lblTimeCountdown, until, on(this, "due", showLastSecond), Countdown::Style::EVENT);
}

void SocialContractorSendShip::showFriend() {
    const SocialContractorModel& contract = contractor();
    // The exchange stores the new id and returns the old one in a single step. Refreshes come
    // often, so the name, message and photo are left alone while the id stays the same.
    if (std::exchange(_picturedContract, contract.objectId()) == contract.objectId()) return;
    if (_lblName) _lblName->setText(contract.firstname());
    // The last digit of the id's number picks one of ten texts, so a contract keeps its message:
    // 1234 gives KTSC014. abs() keeps a minus sign out of the key, so -7 gives KTSC017.
    if (_lblMessage)
        _lblMessage->setText(localized("KTSC01" + toText(std::abs(parseLeadingInt(contract.objectId()) % 10))));
    _avatar = showPhoto(_imgFriend, contract.avatarUrl());
}

void SocialContractorSendShip::showTrip(const Trip& trip, const TripMeans& has) {
    const SocialContractorModel& contract = contractor();
    const std::string material = contract.materialId();
    const TripGoal wanted = goal();
    _imgProfit->setSkin(materialIcon(material));
    _imgProfit2->setSkin(materialIcon(material));
    showFactor(contract.materialKoef());
    _imgReward->setSkin(rewardIcon(contract.rewardType(), contract.rewardId()));
    _lblReward->setText(Utils::formatNumber(contract.rewardAmount()));
    // With 500 wanted and 200 left, this shows 300 of 500.
    _lblProgress->setText(Utils::formatNumber(wanted.amount - wanted.left()) + "/" +
                          Utils::formatNumber(wanted.amount));
    // A loaded trip shows its own load; without one, the amount already on the way takes its
    // place.
    _lblProfit->setText("+" + Utils::formatNumber(trip.isLoaded() ? trip.load() : wanted.onTheWay));
    // Needs both the optional label and a ship; without a ship the label keeps its last text.
    if (_lblCapacity && has.ship) _lblCapacity->setText(toText(has.ship->capacity));
    showCrew(toText(trip.sailors), trip.lacksSailors());
    showLoad(material, trip.isLoaded() ? toText(trip.load()) : "", trip.lacksMaterial());
    showMissing(trip, material);
    // The captain's part is shown for a trip that can really leave, measured against the stock of
    // the wanted material.
    if (trip.canSend()) showCaptainUsage(has.stock);
}

void SocialContractorSendShip::castOff(ShipModel& ship, const Trip& trip) {
    SendShipSocialContractorCommand(ship, contractor(), trip.load(), trip.sailors);
}

// Closing doesn't depend on the contract, but the command is given only while its confirmation is
// pending.
void SocialContractorSendShip::confirm() {
    closeWith(FxKey::SHIP_CARGO_CLICK);
    if (contractor().confirmationPending()) ConfirmSocialContractCommand{contractor()};
}

}  // namespace brinvale
