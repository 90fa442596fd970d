/*
 * Works out an outpost's goal and experience from its fixed scale, or from the player's present
 * one while none is fixed.
 */
#include "client/model/outposts/OutpostModel.h"

#include "client/game/rules/map/PlaceRules.h"
#include "client/model/map/Admission.h"

namespace brinvale {

void OutpostModel::updateGeneratedData() { _scale = Admission::playerScale(); }

std::int32_t OutpostModel::goalProgress() const {
    return OutpostRules::goal(definition(), _scale.orElse(Admission::playerScale()));
}

// Adds in double, so the sum can't overflow before it is narrowed.
void OutpostModel::updateProgress(std::int32_t value) { _crew = saturated(static_cast<double>(_crew) + value); }

std::int32_t OutpostModel::getXp() const {
    return OutpostRules::xp(definition(), _scale.orElse(Admission::playerScale()));
}

}  // namespace brinvale
