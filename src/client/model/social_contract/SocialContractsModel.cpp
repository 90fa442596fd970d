/*
 * Holds the places where friends ask for goods and the rewards friends have sent, and tells
 * listeners when either changes. Contract items are sorted into places by "def_id", and each place
 * then picks its own current contract. Updates and confirmations name the place, not the contract,
 * and act on whichever contract is current there. setTrigger() works out two moments on the
 * synchronized clock, whose callbacks just dispatch events; it has to be called again after
 * contracts or the server's next time change, as nothing else here moves the timers.
 */
#include "client/model/social_contract/SocialContractsModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/Reply.h"
#include "client/model/friend/FriendVO.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

namespace {

/// New contracts are asked for so many seconds after the server has them.
constexpr std::int64_t SOCIAL_CONTRACT_GRACE = 300;

}  // namespace

SocialContractRewardModel::SocialContractRewardModel(const XmlNode& item)
    : _objectId(item.textOf("inst_id")),
      _objType(Definition::getValueType(item, "type")),
      _defId(item.textOf("def_id")),
      _amount(reply::count(item, "amount")),
      _friendId(item.textOf("friend_id")),
      _firstname(FriendVO::shownName(item.textOf("friend_first_name"))),
      _fbGameId(item.textOf("friend_fb_game_id")),
      _portalId(item.textOf("friend_portal_id")) {}

void SocialContractsModel::initContractors(const XmlNode& reply) {
    for (const auto& definition :
         context().definitions().listOf<SocialContractorDefinition>(ObjectType::SOCIAL_CONTRACTOR)) {
        const auto contractor = make<SocialContractorModel>(definition);
        contractor->setHidden(!definition->enabled());
        _contractors.add(contractor);
    }
    // The places must exist by now, so that these contracts land in them and don't create second
    // ones.
    for (const XmlNode item : reply.child("social_contract").children("item")) addContractor(item, false);
}

void SocialContractsModel::initRewards(const XmlNode& reply) { addRewards(reply.child("social_contract_reward")); }

void SocialContractsModel::addNextContractors(const XmlNode& contracts) {
    for (const XmlNode item : contracts.children("item")) addContractor(item, true);
}

void SocialContractsModel::addContractor(const XmlNode& item, bool dispatchAdded) {
    const std::string_view defId = item.textOf("def_id");
    Ref<SocialContractorModel> contractor = _contractors.find(defId);
    const bool isNew = !contractor;
    if (isNew) {
        const auto definition =
            context().definitions().getDefinition<SocialContractorDefinition>(ObjectType::SOCIAL_CONTRACTOR, defId);
        // Without a definition no place can be made, so the contract is dropped and the rest of
        // the list goes on.
        if (!definition) {
            log.warn("addContractor: SocialContractor defId {0} doesn't exist", {defId});
            return;
        }
        contractor = make<SocialContractorModel>(definition);
        _contractors.add(contractor);
    }
    // Both states are read before the contract goes in, because adding it runs updateOrder(),
    // which can change them. At most one event follows: a contract that queues behind an open one
    // in a visible place causes none.
    const bool wasHidden = contractor->isHidden();
    const bool wasDone = contractor->done();
    contractor->addContractor(item);

    if (!dispatchAdded) return;
    if (isNew)
        dispatchEvent(SocialContractsModelEvent(SocialContractsModelEvent::CONTRACTOR_CREATED, contractor));
    else if (wasHidden && !contractor->isHidden())
        dispatchEvent(SocialContractsModelEvent(SocialContractsModelEvent::CONTRACTOR_UNHIDED, contractor));
    else if (wasDone && !contractor->done())
        dispatchEvent(SocialContractsModelEvent(SocialContractsModelEvent::CONTRACTOR_ADDED, contractor));
}

// Takes the id of a contract, unlike updateContract() and confirmContract(), which take the id of
// a place. Done contracts are found too.
Ref<SocialContractorModel> SocialContractsModel::getContractor(std::string_view objectId) const {
    for (const auto& contractor : getContractors())
        if (contractor->contractorExist(objectId)) return contractor;
    return nullptr;
}

std::int32_t SocialContractsModel::countUnconfirmed() const {
    std::int32_t count = 0;
    for (const auto& contractor : getContractors()) count += contractor->countUnconfirmed();
    return count;
}

void SocialContractsModel::updateContract(std::string_view uniqueId, std::int32_t value) {
    const auto contractor = _contractors.expect(uniqueId, ObjectType::SOCIAL_CONTRACTOR);
    if (!contractor) return;
    contractor->updateProgress(value);
    dispatchEvent(SocialContractsModelEvent(SocialContractsModelEvent::CONTRACTOR_UPDATED, contractor));
}

void SocialContractsModel::confirmContract(std::string_view uniqueId) {
    const auto contractor = _contractors.expect(uniqueId, ObjectType::SOCIAL_CONTRACTOR);
    if (!contractor) return;
    // The order matters: setDone() closes the current contract, and updateOrder() then moves on to
    // the next open one. Listeners therefore already see the next contract, if there is one, when
    // the event reaches them.
    contractor->setDone(true);
    contractor->updateOrder();
    dispatchEvent(SocialContractsModelEvent(contractor->isHidden() ? SocialContractsModelEvent::CONTRACTOR_HIDED
                                                                   : SocialContractsModelEvent::CONTRACTOR_CONFIRMED,
                                            contractor));
}

void SocialContractsModel::setTrigger(std::int32_t minDelay) {
    SynchronizedTime& clock = context().synchronizedTime();
    const std::int64_t now = clock.timestamp();
    _nextContractor = nullptr;
    for (const auto& contractor : getContractors()) {
        // Finds the nearest activation still ahead among the places' current contracts. At 1000,
        // with open contracts at 900, 1500 and 1200, it picks 1200; activateTime() reads
        // _nextContractor, so it gives the best time so far.
        if (contractor->done() || contractor->activate() <= now) continue;
        if (!_nextContractor || contractor->activate() < activateTime()) _nextContractor = contractor;
    }

    _regenerateTime = _nextSocialContract + SOCIAL_CONTRACT_GRACE;
    // minDelay keeps an overdue request from firing at once. If the server's time is 1000,
    // _regenerateTime is 1300: at 1200 with a delay of 5 the trigger is set to 1300, at 1400 to
    // 1405. regenerateTime() still returns 1300 in both cases.
    clock.moveTrigger(on<&SocialContractsModel::onRegenerate>(this), std::max(now + minDelay, _regenerateTime));
    if (_nextContractor) clock.moveTrigger(on<&SocialContractsModel::onActivate>(this), activateTime());
}

void SocialContractsModel::onRegenerate() {
    dispatchEvent(SocialContractsModelEvent(SocialContractsModelEvent::REGENERATE_TRIGGER));
}

void SocialContractsModel::onActivate() {
    // Null before setTrigger() has picked a place, and again after a call that finds none waiting.
    if (_nextContractor)
        dispatchEvent(SocialContractsModelEvent(SocialContractsModelEvent::ACTIVATE_TRIGGER, _nextContractor));
    else
        log.warn("Social contractor is null, failed to activate.");
}

void SocialContractsModel::addRewards(const XmlNode& rewards, bool dispatchAdded) {
    SocialContractsModelEvent event(SocialContractsModelEvent::REWARDS_ADDED);
    // Each reward is built inside the event and copied to _rewards, so listeners get just the new
    // ones while getRewards() returns the whole list.
    for (const XmlNode item : rewards.children("item")) _rewards.push_back(event.rewards.emplace_back(item));
    if (dispatchAdded) dispatchEvent(event);
}

void SocialContractsModel::removeAllRewards() {
    _rewards.clear();
    dispatchEvent(SocialContractsModelEvent(SocialContractsModelEvent::ALL_REWARDS_REMOVED));
}

}  // namespace brinvale
