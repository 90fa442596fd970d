/*
 * Keeps the state of one global contractor: a growing list of objectives, the player's milestone
 * progress and two optional seeds. The last entry of _objectives is the current one, and progress
 * and confirmation change only that entry. generateObjective() appends the next, while milestones
 * are counted apart in _milestoneProgress and _milestoneConfirmedLevel. Rewards of a milestone are
 * drawn with the confirmed level as it stands, so generateMilestoneRewards() has to run before
 * confirmMilestone().
 */
#include "client/model/global_contractor/GlobalContractorModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/Reply.h"

namespace brinvale {

// Objectives are appended to those already held, so this expects a newly made model, which is what
// initContractors() gives it.
void GlobalContractorModel::updateFromServer(const XmlNode& item) {
    _playerLevel = reply::count(item, "player_level");
    _instId = reply::count(item, "used_slots");
    setDone(reply::flag(item, "done"));
    _milestoneProgress = reply::count(item, "progress");
    const std::int32_t confirmed = reply::count(item, "milestone_level");
    // Keeps the level within the list: with 5 milestones, a confirmed level of 7 becomes 5 and is
    // logged.
    _milestoneConfirmedLevel = std::min(confirmed, static_cast<std::int32_t>(milestones().size()));
    if (_milestoneConfirmedLevel != confirmed)
        log.warn("Global contractor {0} has no milestone {1}", {defId(), confirmed});
    // A seed that isn't sent stays unset, so that the first draw derives it from the definition
    // and the player's pid.
    if (item.child("seed")) _seed = reply::real(item, "seed");
    if (item.child("milestone_seed")) _milestoneSeed = reply::real(item, "milestone_seed");

    const XmlNode objectives = item.child("objectives");
    for (const XmlNode objective : objectives.children("item")) _objectives.emplace_back(objective);
    // GlobalContractorsModel::add() runs later and sets the flag anew for a contractor with an
    // event.
    if (objectives && done()) setHidden(true);
}

std::int32_t GlobalContractorModel::seed() const { return toInt32(_seed.value_or(0)); }

void GlobalContractorModel::generateObjective(std::string_view pid, std::int32_t xpNext, std::int32_t playerLevel) {
    if (!_seed) _seed = GlobalContractRules::firstSeed(definition(), pid);
    auto next = GlobalContractRules::drawObjective(definition(), *_seed, currentObjective(),
                                                   playerLevel > 0 ? playerLevel : _playerLevel, xpNext);
    // When nothing is drawn, neither the list nor _instId changes, so no number is skipped.
    if (!next) return;
    // Numbers go on from used_slots: after 4 the next objective is "5". The sum is made in double
    // so that it can't overflow a 32-bit integer.
    _instId = saturated(_instId + 1.0);
    next->instId = toText(_instId);
    _objectives.push_back(std::move(*next));
}

const GlobalContractorObjective* GlobalContractorModel::currentObjective() const {
    // The pointer leads into the vector, so don't keep it across generateObjective(), which may
    // move the elements.
    return _objectives.empty() ? nullptr : &_objectives.back();
}

const GlobalContractorObjective& GlobalContractorModel::objective() const {
    // Stands in before the first objective, so that the getters in the header can read fields
    // without a check for null.
    static const GlobalContractorObjective NO_OBJECTIVE = [] {
        GlobalContractorObjective none("0", ObjectType::NULL_TYPE);
        none.instId = "0";
        none.materialKoef = 1;
        return none;
    }();
    return _objectives.empty() ? NO_OBJECTIVE : _objectives.back();
}

const GlobalContractorObjective* GlobalContractorModel::findObjective(std::string_view instId) const {
    const auto found = std::ranges::find(_objectives, instId, &GlobalContractorObjective::instId);
    return found == _objectives.end() ? nullptr : &*found;
}

std::int32_t GlobalContractorModel::confirmedObjectives() const {
    // Every objective before the last counts as confirmed. With 3 objectives this gives 2 while
    // the last is open and 3 once it is done.
    return totalObjectives() - (currentObjective() && !objectiveDone() ? 1 : 0);
}

std::int32_t GlobalContractorModel::getSailorsForObjective(std::string_view instId) const {
    const GlobalContractorObjective* found = findObjective(instId);
    return found ? found->sailors : 0;
}

ObjectType GlobalContractorModel::getObjectiveType(std::string_view instId) const {
    const GlobalContractorObjective* found = findObjective(instId);
    return found ? found->type() : ObjectType();
}

bool GlobalContractorModel::objectiveConfirmationPending() const {
    return currentObjective() && !objectiveDone() && objectiveProgress() >= objectiveGoalProgress();
}

void GlobalContractorModel::confirmObjective() {
    if (currentObjective()) _objectives.back().done = true;
}

void GlobalContractorModel::updateProgress(std::int32_t value) {
    // The value is an amount to add, whereas updateMilestone() takes the new total.
    if (currentObjective()) _objectives.back().progress = saturated(static_cast<double>(objectiveProgress()) + value);
}

bool GlobalContractorModel::givesCommodity() const {
    return objectiveType() == ObjectType::MATERIAL && Material::isCommodity(context().definitions(), objectiveDefId());
}

Errand GlobalContractorModel::errandFor(std::int32_t position) const {
    // Positions count from 1, so 2 reads _objectives[1]. Before the first objective errand() asks
    // for position 0 and gets an empty errand.
    if (position < 1 || position > totalObjectives()) return {};
    const GlobalContractorObjective& asked = _objectives[position - 1];
    return Errand::delivery(asked.type(), sailors(), asked.materialKoef);
}

PlaceRewards GlobalContractorModel::generateMilestoneRewards(std::string_view pid, std::int32_t currentPlayerLevel,
                                                             std::int32_t xpNext) {
    if (!_milestoneSeed) _milestoneSeed = GlobalContractRules::firstSeed(definition(), pid);
    return GlobalContractRules::drawMilestoneRewards(definition(), *_milestoneSeed, _milestoneConfirmedLevel,
                                                     confirmedObjectives(), currentPlayerLevel, xpNext);
}

void GlobalContractorModel::confirmMilestone() {
    ++_milestoneConfirmedLevel;
    // With 5 milestones, confirming the fourth makes the current level 5, which isn't past the
    // end; confirming the fifth makes it 6, and the contractor is done.
    setDone(milestoneCurrentLevel() > std::ssize(milestones()));
}

}  // namespace brinvale
