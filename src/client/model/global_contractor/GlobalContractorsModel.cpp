/*
 * Holds the global contractors by id, decides which are hidden, and tells listeners of changes.
 * Both the login and addContractors() go through add(), which settles visibility and remembers the
 * last one shown in _currentContractorId, the one whose objectives are counted as the score. The
 * operations look a contractor up, change it and only then dispatch, so listeners see the new
 * state. Confirming an objective also moves the milestone forward, and confirming the last
 * milestone hides the contractor.
 */
#include "client/model/global_contractor/GlobalContractorsModel.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/Reply.h"
#include "client/model/map/Admission.h"

namespace brinvale {

namespace {

/// Global contractors come before contractors and crossroads, and can't ask for either.
class GlobalAdmission : public Admission {
    bool isDone(ObjectType kind, std::string_view defId) const override {
        if (kind == ObjectType::CONTRACTOR)
            throw Error("Contractors are inited after global contractors so this is not going to work!!!");
        return Admission::isDone(kind, defId);
    }
    // Crossroads can't be asked yet, so any choice that a definition requires counts as made.
    bool isChosen(std::string_view, std::string_view) const override { return true; }
};

}  // namespace

void GlobalContractorsModel::initContractors(const XmlNode& reply) {
    _contractors.clear();
    // "0" stands for no current contractor until add() finds one that is shown.
    _currentContractorId = "0";
    for (const XmlNode item : reply.child("global_contractor").children("item")) {
        const std::string_view defId = item.textOf("def_id");
        const auto definition =
            context().definitions().getDefinition<GlobalContractorDefinition>(ObjectType::GLOBAL_CONTRACTOR, defId);
        if (!definition) {
            log.warnVerbose("initContractors: Contractor defId {0} doesn't exist", {defId},
                            {"GlobalContractorsModel.initContractors"});
            continue;
        }
        const auto contractor = make<GlobalContractorModel>(definition);
        // Has to come before add(), which reads the hidden flag that this may set.
        contractor->updateFromServer(item);
        add(contractor);
    }
}

void GlobalContractorsModel::addContractors(const std::optional<DefIds>& defIds, bool dispatchAdded) {
    std::vector<Ref<GlobalContractorModel>> added;
    for (const auto& definition :
         Admission::candidates<GlobalContractorDefinition>(ObjectType::GLOBAL_CONTRACTOR, defIds))
        if (!getContractor(definition->defId())) add(added.emplace_back(make<GlobalContractorModel>(definition)));
    // Sent after the loop, so that a listener finds all the new contractors registered. The list
    // also holds those that add() left hidden.
    if (dispatchAdded) tell(GlobalContractorsModelEvent::CONTRACTORS_ADDED, std::move(added));
}

void GlobalContractorsModel::add(const Ref<GlobalContractorModel>& contractor) {
    // While its event runs, even one that is done counts as shown.
    const GlobalContractorDefinition& definition = contractor->definition();
    if (definition.eventId() != MapLocationDefinition::NONE)
        contractor->setHidden(Admission::isOutOfSeason(definition));
    // Requirements are checked only for one still in sight, so they can hide a contractor but
    // never bring back one that is hidden by its season or, without an event, because it is done.
    if (!contractor->isHidden()) contractor->setHidden(!GlobalAdmission().admits(definition));
    // The last one shown wins: if A, B and C are added in turn and C is hidden, B is current.
    if (!contractor->isHidden()) _currentContractorId = contractor->defId();
    // Hidden ones are kept too, so that unhideContractors() can find them later.
    _contractors.add(contractor);
}

std::int32_t GlobalContractorsModel::getObjectivesCount() const {
    const auto contractor = getContractor(_currentContractorId);
    // A finished contractor is hidden but still counts, so the score doesn't drop to 0 with the
    // last milestone. One hidden before it is done gives 0.
    return contractor && (!contractor->isHidden() || contractor->done()) ? contractor->confirmedObjectives() : 0;
}

void GlobalContractorsModel::updateObjective(std::string_view uniqueId, std::int32_t value) {
    const auto contractor = getContractor(uniqueId);
    if (!contractor) return;
    contractor->updateProgress(value);
    tell(GlobalContractorsModelEvent::OBJECTIVE_UPDATED, {contractor});
}

void GlobalContractorsModel::confirmObjective(std::string_view uniqueId) {
    const auto contractor = getContractor(uniqueId);
    if (!contractor) return;
    contractor->confirmObjective();
    tell(GlobalContractorsModelEvent::OBJECTIVE_CONFIRMED, {contractor});
    // Each call adds a step, so call this once for an objective. With a progress of 10 and a
    // progressKoef of 2, the milestone moves to 12.
    const double step = contractor->currentMilestone().progressKoef;
    updateMilestone(uniqueId, saturated(contractor->milestoneProgress() + step));
}

void GlobalContractorsModel::updateMilestone(std::string_view defId, std::int32_t progress) {
    const auto contractor = getContractor(defId);
    // An equal or lower value is dropped without an event: at 12, neither 10 nor 12 changes
    // anything.
    if (!contractor || contractor->milestoneProgress() >= progress) return;
    contractor->updateMilestone(progress);
    tell(GlobalContractorsModelEvent::MILESTONE_UPDATED, {contractor});
}

void GlobalContractorsModel::confirmMilestone(std::string_view uniqueId) {
    const auto contractor = getContractor(uniqueId);
    if (!contractor) return;
    contractor->confirmMilestone();
    tell(GlobalContractorsModelEvent::MILESTONE_CONFIRMED, {contractor});
    // Comes after MILESTONE_CONFIRMED, so listeners hear of the milestone before they hear that
    // the contractor is hidden.
    if (contractor->done()) hideContractors({contractor->defId()});
}

void GlobalContractorsModel::updateContractorLevel(std::string_view uniqueId, std::int32_t playerLevel) {
    if (const auto contractor = getContractor(uniqueId)) contractor->setPlayerLevel(playerLevel);
}

void GlobalContractorsModel::hideContractors(const DefIds& defIds) {
    tell(GlobalContractorsModelEvent::CONTRACTORS_HIDED, _contractors.hide(defIds));
}

void GlobalContractorsModel::unhideContractors(const DefIds& defIds) {
    DefIds allowed;
    for (const std::string& id : defIds) {
        const auto contractor = getContractor(id);
        // Season and requirements are checked again here, because the registry is only given ids
        // that it may show.
        if (!contractor || Admission::isOutOfSeason(contractor->definition())) continue;
        if (GlobalAdmission().admits(contractor->definition())) allowed.push_back(id);
    }
    auto shown = _contractors.unhide(allowed);
    // Set before the event, so that a listener asking for getObjectivesCount() gets the score of
    // the contractor just shown.
    if (!shown.empty()) _currentContractorId = shown.back()->defId();
    tell(GlobalContractorsModelEvent::CONTRACTORS_UNHIDDEN, std::move(shown));
}

void GlobalContractorsModel::tell(std::string_view type, std::vector<Ref<GlobalContractorModel>> contractors) {
    // Callers pass their lists unchecked; an empty one means that nothing changed, and nobody is
    // told.
    if (!contractors.empty()) dispatchEvent(GlobalContractorsModelEvent(type, std::move(contractors)));
}

}  // namespace brinvale
