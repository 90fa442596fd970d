/*
 * Keeps the registry of contractors filled from the login reply and from the game data, and tells
 * listeners which contractors each later change touched. The login part is silent; the other
 * changes go through tell. Contractors added before their time are locked, and a trigger on the
 * synchronized clock unlocks them and then sets itself for the next. initContractors empties the
 * registry, so it has to run before addContractors, whose additions it would otherwise wipe out.
 */
#include "client/model/contractors/ContractorsModel.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/Reply.h"
#include "client/model/map/Admission.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

void ContractorsModel::initContractors(const XmlNode& reply) {
    constexpr std::string_view TAG = "ContractorsModel.initContractors";
    _allContractors.clear();
    for (const XmlNode item : reply.child("contractor").children("item")) {
        const std::string_view defId = item.textOf("def_id");
        const auto definition =
            context().definitions().getDefinition<ContractorDefinition>(ObjectType::CONTRACTOR, defId);
        // A definition without a contract is treated like an unknown one, because everything below
        // needs a quest to set. The rest of the reply is still read.
        if (!definition || !definition->getContract()) {
            log.warnVerbose("initContractors: Contractor defId {0} doesn't exist", {defId}, {TAG});
            continue;
        }
        // Only a generated contractor is scaled, and by the level that its item names; a quest
        // begun later takes the scale from Admission::playerScale() instead. For the others the
        // scale stays as constructed.
        LevelData scale;
        if (definition->contractorType() == ContractorDefinition::GENERATED)
            scale = Admission::scaleOf(reply::integer(item, "player_level"), "initContractors", TAG);
        const auto contractor = make<ContractorModel>(definition);
        contractor->setContract(reply::integer(item, "quest_id"), reply::count(item, "progress"),
                                reply::flag(item, "done"), scale);
        contractor->setHidden(Admission::isOutOfSeason(*definition));
        _allContractors.add(contractor);
    }
}

void ContractorsModel::addContractors(const std::optional<DefIds>& defIds, bool dispatchAdded) {
    std::vector<Ref<ContractorModel>> added;
    for (const auto& definition : Admission::candidates<ContractorDefinition>(ObjectType::CONTRACTOR, defIds)) {
        // Contractors already in the registry are skipped, so a repeated call can't reset their
        // quest or progress.
        if (!definition->getContract() || getContractor(definition->defId()) || !Admission().admits(*definition))
            continue;
        const auto contractor = added.emplace_back(make<ContractorModel>(definition));
        contractor->setLocked(Admission::isTooEarly(*definition));
        // Begins at quest 1 with nothing delivered; confirmContract counts up from there.
        contractor->setContract(1, 0, false, Admission::playerScale());
        contractor->setHidden(Admission::isOutOfSeason(*definition));
        _allContractors.add(contractor);
    }
    // dispatchAdded silences only the event. The unlock timer is looked after either way, even
    // when nobody was added.
    if (dispatchAdded) tell(ContractorsModelEvent::CONTRACTORS_ADDED, added);
    awaitUnlock();
}

void ContractorsModel::awaitUnlock() {
    const auto earliest = _allContractors.earliestUnlock();
    if (!earliest) return;
    // A timer that is running stays: a contractor who came later waits for it, even past an earlier time.
    SynchronizedTime& clock = context().synchronizedTime();
    // The trigger takes a delay, not a moment: with the earliest unlock at 1000 and the clock at
    // 940 it is set to 60.
    clock.addTrigger(on<&ContractorsModel::onUnlock>(this), static_cast<double>(*earliest - clock.timestamp()));
}

void ContractorsModel::onUnlock() {
    // Takes the present time rather than the one the timer was set for, so that contractors who
    // came due meanwhile can be unlocked together.
    const auto unlocked = _allContractors.unlock(context().synchronizedTime().timestamp());
    awaitUnlock();
    tell(ContractorsModelEvent::CONTRACTORS_UNLOCKED, unlocked);
}

void ContractorsModel::updateContract(std::string_view uniqueId, std::int32_t value) {
    const auto contractor = _allContractors.expect(uniqueId, ObjectType::CONTRACTOR);
    if (!contractor) return;
    contractor->updateProgress(value);
    tell(ContractorsModelEvent::CONTRACT_UPDATED, {contractor});
}

void ContractorsModel::confirmContract(std::string_view uniqueId) {
    const auto contractor = _allContractors.expect(uniqueId, ObjectType::CONTRACTOR);
    if (!contractor) return;
    // If quest 3 is the last, confirming 2 gives quest 3 with progress 0, while confirming 3 sets
    // done and leaves the id at 3.
    if (contractor->definition().isLastContract(contractor->contractId()))
        contractor->setDone(true);
    else
        contractor->setContract(contractor->contractId() + 1, 0, false, Admission::playerScale());
    tell(ContractorsModelEvent::CONTRACT_CONFIRMED, {contractor});
}

void ContractorsModel::hideContractors(const DefIds& defIds) {
    tell(ContractorsModelEvent::CONTRACTORS_HIDED, _allContractors.hide(defIds));
}

void ContractorsModel::unhideContractors(const DefIds& defIds) {
    tell(ContractorsModelEvent::CONTRACTORS_UNHIDDEN, _allContractors.unhide(defIds));
}

void ContractorsModel::tell(std::string_view type, std::vector<Ref<ContractorModel>> contractors) {
    // An event therefore carries at least one contractor; hiding or unlocking that touches nobody
    // stays silent.
    if (!contractors.empty()) dispatchEvent(ContractorsModelEvent(type, std::move(contractors)));
}

}  // namespace brinvale
