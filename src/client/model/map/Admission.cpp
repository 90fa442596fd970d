/*
 * Answers, from the definitions and the live models, whether and how a place may appear on the
 * map. The static methods choose candidates, test event and unlock time, and fetch level figures.
 * The two overrides read the current state of places for the checks inherited from Requirements.
 * Nothing is cached, so each answer reflects the models at the moment of the call.
 */
#include "client/model/map/Admission.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/events/EventsModel.h"
#include "client/model/map/CrossroadModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/Places.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

// Without a list, the whole kind passes; a list that is present but empty yields nothing. The
// result follows the database's order, not that of the ids, so an id named twice doesn't add a
// second entry.
std::vector<Ref<MapLocationDefinition>> Admission::listed(ObjectType kind, const std::optional<DefIds>& defIds) {
    auto definitions = context().definitions().listOf<MapLocationDefinition>(kind);
    if (!defIds) return definitions;
    for (const std::string& id : *defIds)
        if (!context().definitions().hasDefinition(kind, id))
            log.warn("There is no {0} {1} that could appear", {kind.toString(), id});
    std::erase_if(definitions,
                  [&](const auto& place) { return std::ranges::find(*defIds, place->defId()) == defIds->end(); });
    return definitions;
}

bool Admission::isOutOfSeason(const MapLocationDefinition& place) {
    return place.eventId() != MapLocationDefinition::NONE && !context().eventsModel().isActive(place.eventId());
}

bool Admission::isTooEarly(const MapLocationDefinition& place) {
    // At exactly the unlock time it is no longer too early, which agrees with the "<= now" of
    // MapModel::onUnlock.
    return place.unlockTime() > context().synchronizedTime().timestamp();
}

LevelData Admission::playerScale() { return LevelData::of(context().definitions(), context().playerModel().level()); }

LevelData Admission::scaleOf(std::int32_t level, std::string_view caller, std::string_view tag) {
    const LevelData scale = LevelData::of(context().definitions(), level);
    // A missing level shows itself by xpNext being NO_VALUE; the scale is returned all the same,
    // so callers must cope with it.
    if (scale.xpNext == LevelData::NO_VALUE)
        log.warnVerbose("{0}: Level defId {1} doesn't exist", {caller, level}, {tag});
    return scale;
}

bool Admission::isDone(ObjectType kind, std::string_view defId) const {
    const Ref<MapLocationModel> place = findPlace(kind, defId);
    return place && place->done();
}

bool Admission::isChosen(std::string_view crossroadId, std::string_view destDefId) const {
    const auto crossroad = context().mapModel().getLocation<CrossroadModel>(crossroadId, ObjectType::CROSSROAD);
    return crossroad && crossroad->done() && crossroad->selectedOption() == destDefId;
}

}  // namespace brinvale
