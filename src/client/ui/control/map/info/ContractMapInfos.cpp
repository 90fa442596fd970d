/*
 * Fills the overlays of the three kinds of places that give contracts. Each one listens to its own
 * model and passes the notices on to update, while the base classes handle the states, the badge
 * and the visibility that all overlays share. The global contractor's overlay also depends on the
 * chosen ship, whose load it turns into a yield. The social contractor's switches between a
 * friend's name and a countdown that the synchronized clock keeps current.
 */
#include "client/ui/control/map/info/ContractMapInfos.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/game/utils/Utils.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/map/ShipFit.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/Pictures.h"

namespace brinvale {

// Contractors

void ContractorMapInfo::init() {
    TimedMapInfo::init();
    bind("imgContractor", _imgContractor);
}

void ContractorMapInfo::start() {
    TimedMapInfo::start();
    using Notice = ContractorsModelEvent;
    ContractorsModel& model = context().contractorsModel();
    for (const auto type : {Notice::CONTRACT_UPDATED, Notice::CONTRACT_CONFIRMED})
        onNotice(model, type, &Notice::contractors, on<&ContractorMapInfo::update>(this));
    onNotice(model, Notice::CONTRACTORS_UNLOCKED, &Notice::contractors, on<&ContractorMapInfo::onUnlocked>(this));
}

void ContractorMapInfo::fill() {
    const auto& contractor = location<ContractorModel>();
    _portrait = Thumbnail::into(_imgContractor, Thumbnail::CONTRACTOR, contractor.picture());
    showTravelTime();
    // setData has emptied the progress text just before fill, so this has to be set here each
    // time.
    showProgress(toText(contractor.contractId()) + "/" + toText(contractor.totalContracts()));
    setCountdown(nextEnd());
}

// Compares the amounts themselves, where the other two overlays here go by confirmationPending.
bool ContractorMapInfo::isFinished() const { return location().progress() >= location().goalProgress(); }

// Global contractors

void GlobalContractorMapInfo::start() {
    TimedMapInfo::start();
    using Notice = GlobalContractorsModelEvent;
    GlobalContractorsModel& model = context().globalContractorsModel();
    for (const auto type : {Notice::MILESTONE_UPDATED, Notice::OBJECTIVE_UPDATED})
        onNotice(model, type, &Notice::contractors, on<&GlobalContractorMapInfo::update>(this));
    // A confirmation needs more than the plain update of the notices above, as it can end the
    // contract or change the goal.
    for (const auto type : {Notice::MILESTONE_CONFIRMED, Notice::OBJECTIVE_CONFIRMED})
        onNotice(model, type, &Notice::contractors, on<&GlobalContractorMapInfo::onConfirmed>(this));
}

void GlobalContractorMapInfo::fill() {
    showTravelTime();
    showYield();
    setCountdown(eventEnd());
}

void GlobalContractorMapInfo::setLblText() { showName({location<GlobalContractorModel>().totalObjectives()}); }

bool GlobalContractorMapInfo::isFinished() const { return location().confirmationPending(); }

void GlobalContractorMapInfo::onConfirmed() {
    // A finished contract closes the overlay, and nothing may be refreshed after that.
    if (location().done()) return close();
    showYield();
    update();
}

// Also called by the base class whenever the chosen ship or a captain changes. Without a ship it
// shows the bare factor, such as "x2".
void GlobalContractorMapInfo::showYield() {
    const ShipModel* ship = shipChosenToSend();
    if (!ship) return showProgress("x" + toText(location().materialKoef()));
    // The factor 1.0 makes the product a double, so that large capacities can't overflow an
    // integer.
    const double load = 1.0 * ship->capacity() * location().materialKoef();
    // Cargo already under way counts as delivered. With a goal of 1000, progress of 850 and 90 on
    // the way, 60 are left, so a ship of capacity 50 at factor 2 shows "+60" and not "+100". Once
    // nothing is left, the text is empty.
    const double left = 1.0 * location().goalProgress() - location().progress() - location().progressOnTheWay();
    showProgress(left > 0 ? "+" + toText(std::min(load, left)) : "");
}

// Friends

void SocialContractorMapInfo::init() {
    MapLocationInfo::init();
    bind("imgContractor", _imgContractor);
    addBadge();
}

void SocialContractorMapInfo::start() {
    MapLocationInfo::start();
    using Notice = SocialContractsModelEvent;
    SocialContractsModel& model = context().socialContracts();
    for (const auto type : {Notice::CONTRACTOR_UPDATED, Notice::CONTRACTOR_CONFIRMED, Notice::CONTRACTOR_ADDED})
        onNotice(model, type, &Notice::contractors, on<&SocialContractorMapInfo::update>(this));
    mapListener(model, Notice::ACTIVATE_TRIGGER, on<&SocialContractorMapInfo::update>(this));
}

void SocialContractorMapInfo::stop() {
    // The clock's trigger points at this overlay, so it must be removed before the overlay stops.
    stopCountdown();
    _avatar = nullptr;
    MapLocationInfo::stop();
}

// Picks the countdown or the friend first, then lets the base class put FINISHED or another state
// over it. The avatar comes last because it depends on the state that results.
void SocialContractorMapInfo::update() {
    const auto& place = location<SocialContractorModel>();
    SynchronizedTime& clock = context().synchronizedTime();
    showTravelTime();
    if (place.totalContractors() == 0 || place.done() || place.activate() > clock.timestamp()) {
        setState("COUNTDOWN");
        showCountdown();
        // The trigger only rewrites the text. Leaving the countdown takes another update, such as
        // the one on ACTIVATE_TRIGGER.
        clock.addTrigger(on<&SocialContractorMapInfo::showCountdown>(this), 1, true);
    } else {
        // The base class shows progress on the way or refreshing only from "default", so this
        // state must be set before its update runs.
        setState("default");
        _lblText->setText(place.firstname());
        _lblText->setTextColor(place.contractorType() == SocialContractorType::RANDOM_FRIEND ? PLAIN_NAME
                                                                                             : FLEETING_NAME);
        stopCountdown();
    }
    MapLocationInfo::update();
    showAvatar();
}

bool SocialContractorMapInfo::isFinished() const { return location().confirmationPending(); }

void SocialContractorMapInfo::showCountdown() {
    const SocialContractsModel& model = context().socialContracts();
    const std::int64_t now = context().synchronizedTime().timestamp();
    const bool isAwaited = location<SocialContractorModel>().activate() > now;
    // An activation still to come is counted down to first; otherwise the text runs to the
    // regeneration.
    const std::int64_t end = isAwaited ? model.activateTime() : model.regenerateTime();
    // The end is kept at least 1 past now: with now at 500 and an end of 480, it becomes 501, so
    // the text never counts to a moment that has passed.
    _lblText->setText(Utils::createEventTimeString(now, std::max(end, now + 1)));
}

void SocialContractorMapInfo::stopCountdown() {
    // Asks for the clock as a pointer and does nothing when there is none, as stop also comes
    // through here.
    if (auto* clock = serviceOfRun<SynchronizedTime>())
        clock->removeTrigger(on<&SocialContractorMapInfo::showCountdown>(this));
}

void SocialContractorMapInfo::showAvatar() {
    _avatar = nullptr;
    const std::string state = view()->currentState();
    // While nobody asks, or when the contract is finished, the icon stands in for a photo.
    if (state == "COUNTDOWN" || state == "FINISHED") return _imgContractor->setSkin(uiPicture("60x43-hands-icon"));
    _avatar = showPhoto(_imgContractor, location<SocialContractorModel>().avatarUrl());
}

}  // namespace brinvale
