#pragma once

#include <limits>
#include <optional>

#include "client/model/contractors/ContractorModel.h"
#include "client/model/map/LocationRegistry.h"

namespace brinvale {

struct ContractorsModelEvent : Event {
    static constexpr std::string_view CONTRACT_UPDATED = "ContractorsModelEvent.CONTRACT_UPDATED";
    static constexpr std::string_view CONTRACT_CONFIRMED = "ContractorsModelEvent.CONTRACT_CONFIRMED";
    static constexpr std::string_view CONTRACTORS_ADDED = "ContractorsModelEvent.CONTRACTORS_ADDED";
    static constexpr std::string_view CONTRACTORS_HIDED = "ContractorsModelEvent.CONTRACTORS_HIDED";
    static constexpr std::string_view CONTRACTORS_UNHIDDEN = "ContractorsModelEvent.CONTRACTORS_UNHIDDEN";
    static constexpr std::string_view CONTRACTORS_UNLOCKED = "ContractorsModelEvent.CONTRACTORS_UNLOCKED";

    ContractorsModelEvent(std::string_view type, std::vector<Ref<ContractorModel>> contractors)
        : Event(type), contractors(std::move(contractors)) {}
    std::vector<Ref<ContractorModel>> contractors;
};

/// The contractors whom the player has met. None ever leaves.
class ContractorsModel : public ContextEventDispatcher {
public:
    /// Takes from the reply to the game login those for whom the player has worked. Nobody is told.
    void initContractors(const XmlNode& reply);
    /// Adds those of the contractors (without ids: of all) whose required places are finished.
    void addContractors(const std::optional<DefIds>& defIds = std::nullopt, bool dispatchAdded = true);

    Ref<ContractorModel> getContractor(std::string_view uniqueId) const { return _allContractors.find(uniqueId); }
    std::vector<Ref<ContractorModel>> getContractors() const { return _allContractors.all(); }

    /// So much has been delivered.
    void updateContract(std::string_view uniqueId, std::int32_t value);
    /// Begins the next quest, at the player's level; the last one finishes the contractor.
    void confirmContract(std::string_view uniqueId);
    void hideContractors(const DefIds& defIds);
    void unhideContractors(const DefIds& defIds);

    void showPathsForSailorsCount(std::int32_t sailorsCount = std::numeric_limits<std::int32_t>::max()) {
        _allContractors.showPathsForSailorsCount(sailorsCount);
    }
    /// An empty id shows all.
    void showPathForLocation(std::string_view uniqueId, ObjectType objectType) {
        _allContractors.showPathForLocation(uniqueId, objectType);
    }

private:
    void tell(std::string_view type, std::vector<Ref<ContractorModel>> contractors);
    void awaitUnlock();
    void onUnlock();

    LocationRegistry<ContractorModel> _allContractors;
};

}  // namespace brinvale
