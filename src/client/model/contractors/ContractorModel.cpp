/*
 * Moves a contractor to a quest, fixes its goal at that moment, and then counts progress and works
 * out rewards on the same stored scale.
 */
#include "client/model/contractors/ContractorModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/model/map/Admission.h"

namespace brinvale {

void ContractorModel::setContract(std::int32_t contractId, std::int32_t progress, bool done, const LevelData& scale) {
    // With 5 quests, 0 becomes 1 and 9 becomes 5. The goal below reads the quest through this id,
    // so it must be set first.
    _contractId = std::clamp(contractId, 1, definition().totalContractsCounted());
    if (_contractId != contractId)
        log.warn("Contractor {0} has no quest {1}, and stands at {2}", {defId(), contractId, _contractId});
    _progress = progress;
    setDone(done);
    _scale = scale.orElse(Admission::playerScale());
    _goalProgress = ContractRules::goal(definition(), contract(), _scale);
}

PlaceRewards ContractorModel::generateRewards() const {
    // playerLevel() is the level of the stored scale, not the player's present one.
    return done() ? ContractRules::finalRewards(definition(), playerLevel())
                  : ContractRules::rewards(definition(), contract(), _scale);
}

void ContractorModel::updateProgress(std::int32_t value) {
    // The value is added to the progress, not put in its place. Summing as double keeps the
    // addition from overflowing before it is narrowed.
    _progress = saturated(static_cast<double>(_progress) + value);
}

}  // namespace brinvale
