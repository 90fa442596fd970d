#pragma once

#include <limits>

#include "client/model/map/LocationRegistry.h"
#include "client/model/social_contract/SocialContractorModel.h"

namespace brinvale {

/// A trade report: what a friend has sent to the player.
class SocialContractRewardModel {
public:
    explicit SocialContractRewardModel(const XmlNode& item);

    const std::string& objectId() const { return _objectId; }
    ObjectType objType() const { return _objType; }
    const std::string& defId() const { return _defId; }
    std::int32_t amount() const { return _amount; }
    const std::string& friendId() const { return _friendId; }
    const std::string& firstname() const { return _firstname; }
    const std::string& fbGameId() const { return _fbGameId; }
    const std::string& portalId() const { return _portalId; }

private:
    std::string _objectId;
    ObjectType _objType;
    std::string _defId;
    std::int32_t _amount;
    std::string _friendId, _firstname, _fbGameId, _portalId;
};

struct SocialContractsModelEvent : Event {
    static constexpr std::string_view REWARDS_ADDED = "SocialContractsModelEvent.TRADE_REPORT_ADDED";
    static constexpr std::string_view ALL_REWARDS_REMOVED = "SocialContractsModelEvent.ALL_REPORTS_REMOVED";
    static constexpr std::string_view CONTRACTOR_UPDATED = "SocialContractsModelEvent.CONTRACTOR_UPDATED";
    static constexpr std::string_view CONTRACTOR_CONFIRMED = "SocialContractsModelEvent.CONTRACTOR_CONFIRMED";
    static constexpr std::string_view CONTRACTOR_ADDED = "SocialContractsModelEvent.CONTRACTOR_ADDED";
    static constexpr std::string_view CONTRACTOR_HIDED = "SocialContractsModelEvent.CONTRACTOR_HIDED";
    static constexpr std::string_view CONTRACTOR_UNHIDED = "SocialContractsModelEvent.CONTRACTOR_UNHIDED";
    static constexpr std::string_view CONTRACTOR_CREATED = "SocialContractsModelEvent.CONTRACTOR_CREATED";
    static constexpr std::string_view REGENERATE_TRIGGER = "SocialContractsModelEvent.REGENERATE_TRIGGER";
    static constexpr std::string_view ACTIVATE_TRIGGER = "SocialContractsModelEvent.ACTIVATE_TRIGGER";

    explicit SocialContractsModelEvent(std::string_view type) : Event(type) {}
    SocialContractsModelEvent(std::string_view type, Ref<SocialContractorModel> contractor)
        : Event(type), contractors{std::move(contractor)} {}

    std::vector<Ref<SocialContractorModel>> contractors;
    std::vector<SocialContractRewardModel> rewards;
};

/// What friends ask of the player, and what they have sent in return. It stays empty until there is a lighthouse.
class SocialContractsModel : public ContextEventDispatcher {
public:
    /// The least seconds before new contracts are asked for.
    static constexpr std::int32_t REGENERATE_DELAY = 5;

    // From the reply to the game login. Nobody is told.
    void initContractors(const XmlNode& reply);
    void initRewards(const XmlNode& reply);

    /// Adds a contract for every "item".
    void addNextContractors(const XmlNode& contracts);
    /// The place that holds the contract with this id.
    Ref<SocialContractorModel> getContractor(std::string_view objectId) const;
    std::vector<Ref<SocialContractorModel>> getContractors() const { return _contractors.all(); }
    std::int32_t countUnconfirmed() const;

    // For the current contract of a place.
    void updateContract(std::string_view uniqueId, std::int32_t value);
    void confirmContract(std::string_view uniqueId);

    /// The server's second of the next contracts.
    void setNextSocialContract(std::int64_t timestamp) { _nextSocialContract = timestamp; }
    /// Sets both timers: for asking for new contracts, and for the next one that activates.
    void setTrigger(std::int32_t minDelay = REGENERATE_DELAY);
    std::int64_t regenerateTime() const { return _regenerateTime; }
    /// 0 when no contract waits.
    std::int64_t activateTime() const { return _nextContractor ? _nextContractor->activate() : 0; }

    std::vector<SocialContractRewardModel> getRewards() const { return _rewards; }
    /// Adds a report for every "item".
    void addRewards(const XmlNode& rewards, bool dispatchAdded = false);
    void removeAllRewards();

    void showPathsForSailorsCount(std::int32_t sailorsCount = std::numeric_limits<std::int32_t>::max()) {
        _contractors.showPathsForSailorsCount(sailorsCount);
    }
    /// An empty id shows all.
    void showPathForLocation(std::string_view uniqueId, ObjectType objectType) {
        _contractors.showPathForLocation(uniqueId, objectType);
    }

private:
    void addContractor(const XmlNode& item, bool dispatchAdded);
    void onRegenerate();
    void onActivate();

    std::vector<SocialContractRewardModel> _rewards;
    LocationRegistry<SocialContractorModel> _contractors;
    Ref<SocialContractorModel> _nextContractor;
    std::int64_t _regenerateTime = 0;
    std::int64_t _nextSocialContract = 0;
};

}  // namespace brinvale
