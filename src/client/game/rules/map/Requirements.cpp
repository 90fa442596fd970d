/*
 * Decides whether a place may appear by putting the conditions in its definition to isDone() and
 * isChosen(), which a subclass answers. admits() joins three checks: all required locations, one
 * of the alternatives, and the parents.
 */
#include "client/game/rules/map/Requirements.h"

#include <algorithm>

#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

namespace {

bool canBeRequired(ObjectType kind) {
    return kind == ObjectType::OUTPOST || kind == ObjectType::CONTRACTOR || kind == ObjectType::GLOBAL_CONTRACTOR ||
           kind == ObjectType::CROSSROAD;
}

}  // namespace

bool Requirements::isMet(ObjectType kind, std::string_view uniqueId, const MapLocationDefinition& place) const {
    // A crossroad is met only if the player chose this very place there, so the answer depends on
    // the place asking and not just on the requirement.
    return kind == ObjectType::CROSSROAD ? isChosen(uniqueId, place.defId()) : isDone(kind, uniqueId);
}

bool Requirements::hasRequiredOne(const MapLocationDefinition& place) const {
    // An empty list asks for nothing and passes, whereas any_of alone would refuse it.
    return place.requiredOne().empty() || std::ranges::any_of(place.requiredOne(), [&](const auto& required) {
               return canBeRequired(required.objectType) && isMet(required.objectType, required.uniqueId, place);
           });
}

bool Requirements::hasRequiredLocations(const MapLocationDefinition& place) const {
    return std::ranges::all_of(place.requiredLocations(), [&](const RequiredLocationDefinition& required) {
        return !canBeRequired(required.objectType) || isMet(required.objectType, required.uniqueId, place);
    });
}

bool Requirements::hasParents(const MapLocationDefinition& place) const {
    const auto isFinished = [&](ObjectType kind, std::string_view id) {
        // NONE stands for no parent and counts as finished, so isDone() isn't asked about it.
        return id == MapLocationDefinition::NONE || isDone(kind, id);
    };
    return isFinished(ObjectType::CONTRACTOR, place.contractorId()) &&
           isFinished(ObjectType::GLOBAL_CONTRACTOR, place.globalContractorId()) &&
           isFinished(ObjectType::OUTPOST, place.outpostId());
}

bool Requirements::admits(const MapLocationDefinition& place) const {
    // A contractor names parents, but doesn't wait for them.
    return hasRequiredLocations(place) && hasRequiredOne(place) &&
           (place.objectType() == ObjectType::CONTRACTOR || hasParents(place));
}

}  // namespace brinvale
