#pragma once

#include <limits>
#include <optional>

#include "client/model/global_contractor/GlobalContractorModel.h"
#include "client/model/map/LocationRegistry.h"

namespace brinvale {

struct GlobalContractorsModelEvent : Event {
    static constexpr std::string_view OBJECTIVE_CONFIRMED = "GlobalContractorModelEvent.OBJECTIVE_CONFIRMED";
    static constexpr std::string_view OBJECTIVE_UPDATED = "GlobalContractorModelEvent.OBJECTIVE_UPDATED";
    static constexpr std::string_view MILESTONE_UPDATED = "GlobalContractorModelEvent.MILESTONE_UPDATED";
    static constexpr std::string_view MILESTONE_CONFIRMED = "GlobalContractorModelEvent.MILESTONE_CONFIRMED";
    static constexpr std::string_view CONTRACTORS_ADDED = "GlobalContractorModelEvent.CONTRACTORS_ADDED";
    static constexpr std::string_view CONTRACTORS_HIDED = "GlobalContractorModelEvent.CONTRACTORS_HIDED";
    static constexpr std::string_view CONTRACTORS_UNHIDDEN = "GlobalContractorModelEvent.CONTRACTORS_UNHIDDEN";

    GlobalContractorsModelEvent(std::string_view type, std::vector<Ref<GlobalContractorModel>> contractors)
        : Event(type), contractors(std::move(contractors)) {}
    std::vector<Ref<GlobalContractorModel>> contractors;
};

/// All global contractors; one is hidden while its event doesn't run or a place that it requires isn't finished. An
/// operation on one that isn't here does nothing. One that requires a contractor is an Error.
class GlobalContractorsModel : public ContextEventDispatcher {
public:
    /// Takes from the reply to the game login those for whom the player has worked. Nobody is told.
    void initContractors(const XmlNode& reply);
    /// Adds those of the contractors (without ids: of all) that aren't here yet.
    void addContractors(const std::optional<DefIds>& defIds = std::nullopt, bool dispatchAdded = true);

    Ref<GlobalContractorModel> getContractor(std::string_view uniqueId) const { return _contractors.find(uniqueId); }
    std::vector<Ref<GlobalContractorModel>> getContractors() const { return _contractors.all(); }
    /// The player's score among friends: the confirmed objectives of the contractor that came into sight last.
    std::int32_t getObjectivesCount() const;

    /// So much has been delivered.
    void updateObjective(std::string_view uniqueId, std::int32_t value);
    void confirmObjective(std::string_view uniqueId);
    /// The progress never falls.
    void updateMilestone(std::string_view defId, std::int32_t progress);
    /// The last one hides the contractor.
    void confirmMilestone(std::string_view uniqueId);
    void updateContractorLevel(std::string_view uniqueId, std::int32_t playerLevel);
    void hideContractors(const DefIds& defIds);
    /// Shows those whose event and requirements allow it.
    void unhideContractors(const DefIds& defIds);

    void showPathsForSailorsCount(std::int32_t sailorsCount = std::numeric_limits<std::int32_t>::max()) {
        _contractors.showPathsForSailorsCount(sailorsCount);
    }
    /// An empty id shows all.
    void showPathForLocation(std::string_view uniqueId, ObjectType objectType) {
        _contractors.showPathForLocation(uniqueId, objectType);
    }

private:
    void add(const Ref<GlobalContractorModel>& contractor);
    void tell(std::string_view type, std::vector<Ref<GlobalContractorModel>> contractors);

    LocationRegistry<GlobalContractorModel> _contractors;
    std::string _currentContractorId = "0";
};

}  // namespace brinvale
