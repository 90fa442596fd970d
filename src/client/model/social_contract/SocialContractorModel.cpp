/*
 * Keeps the contracts of one place and answers for the current one. Items from the server's reply
 * are stored in _contracts, and updateOrder() points _current at the open contract with the lowest
 * activation time. Getters, updateProgress() and setDone() go through _current, so updateOrder()
 * has to follow whenever a contract is added or closed. Ships look up their contract by id
 * instead, because theirs need not be the current one.
 */
#include "client/model/social_contract/SocialContractorModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/rules/map/PlaceRules.h"
#include "client/model/Reply.h"
#include "client/model/friend/FriendVO.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

SocialContractorData::SocialContractorData(const XmlNode& item)
    : objectId(item.textOf("inst_id")),
      done(reply::flag(item, "done")),
      progress(reply::count(item, "progress")),
      goalProgress(reply::count(item, "amount")),
      materialId(item.textOf("material_id")),
      materialKoef(reply::count(item, "material_koef")),
      rewardAmount(reply::count(item, "reward_amount")),
      rewardType(Definition::getValueType(item, "reward_type")),
      rewardId(item.textOf("reward_id")),
      activate(reply::time(item, "activate")),
      friendId(item.textOf("friend_id")),
      firstname(FriendVO::shownName(item.textOf("friend_first_name"))),
      lastname(item.textOf("friend_last_name")),
      sailors(reply::count(item, "sailors")),
      friendFbGameId(item.textOf("friend_fb_game_id")),
      friendPortalId(item.textOf("friend_portal_id")) {}

void SocialContractorModel::addContractor(const XmlNode& item) {
    SocialContractorData contract(item);
    // A repeated id keeps the stored contract and its progress; the new copy is dropped.
    if (contractorExist(contract.objectId)) {
        const Error cause("The social contract " + contract.objectId + " came twice");
        log.warnVerbose("Double contractor info received.", {}, {}, &cause);
    } else {
        _contracts.push_back(std::move(contract));
    }
    updateOrder();
}

void SocialContractorModel::updateOrder() {
    // done() and activate() follow _current as it moves. With a done current contract and open
    // ones at 500 and 300, the loop takes 500, then 300. Equal times keep the earlier choice, and
    // with nothing open _current stays on a done contract.
    for (std::size_t i = 0; i < _contracts.size(); ++i)
        if (!_contracts[i].done && (done() || _contracts[i].activate < activate())) _current = i;
    setHidden(!enabled() && done());
}

const SocialContractorData& SocialContractorModel::current() const {
    static const SocialContractorData NO_CONTRACT;
    // The stand-alone NO_CONTRACT has done set, so an empty place counts as done and updateOrder()
    // hides it unless it is enabled.
    return _contracts.empty() ? NO_CONTRACT : _contracts[_current];
}

const SocialContractorData* SocialContractorModel::findContract(std::string_view objectId) const {
    const auto found = std::ranges::find(_contracts, objectId, &SocialContractorData::objectId);
    return found == _contracts.end() ? nullptr : &*found;
}

std::int32_t SocialContractorModel::countUnconfirmed() const {
    return static_cast<std::int32_t>(std::ranges::count(_contracts, false, &SocialContractorData::done));
}

std::int32_t SocialContractorModel::getSailorsForContractor(std::string_view objectId) const {
    const SocialContractorData* contract = findContract(objectId);
    return contract ? contract->sailors : 0;
}

std::int32_t SocialContractorModel::notifId() const { return toInt32(parseReal(objectId())); }

std::string SocialContractorModel::avatarUrl() const {
    return context().sessionData().getAvatarURL(current().friendFbGameId);
}

void SocialContractorModel::updateProgress(std::int32_t value) {
    // Adding as double keeps the sum from overflowing std::int32_t before saturated() converts it
    // back.
    if (!_contracts.empty()) _contracts[_current].progress = saturated(static_cast<double>(progress()) + value);
}

void SocialContractorModel::setDone(bool done) {
    if (!_contracts.empty()) _contracts[_current].done = done;
}

// Goes by the contract the ship sails for, which may differ from the current one. An unknown id
// gives 0 sailors and a factor of 0.
Errand SocialContractorModel::errandOf(const ShipModel& ship, std::int32_t) const {
    const SocialContractorData* contract = findContract(ship.socialContractorId());
    return {Errand::DELIVER, contract ? contract->sailors : 0, contract ? contract->materialKoef : 0};
}

}  // namespace brinvale
