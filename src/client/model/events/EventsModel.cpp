/*
 * Decides by clock and player level which events are active. _allEvents is what the queries see;
 * _levelLocked holds events that have begun but whose level the player lacks. read fills both, the
 * repeating update starts and ends events by time, and checkLevelLockedEvents brings waiting ones
 * back once the level is reached. init has to run before read, which takes the time from the clock
 * stored there.
 */
#include "client/model/events/EventsModel.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/utils/Texts.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

void EventsModel::init() {
    constexpr int INTERVAL = 10;  // seconds
    _clock = refOf(&context().synchronizedTime());
    _clock->addTrigger(on<&EventsModel::update>(this), INTERVAL, true);
}

void EventsModel::read(std::int32_t playerLevel, const XmlNode& reply) {
    _allEvents.clear();
    _levelLocked.clear();
    const DefinitionsDatabase& definitions = context().definitions();

    for (const std::string_view id : split(reply.textOf("active_event"), ',')) {
        // Skips the empty pieces that an empty list or a stray comma can leave.
        if (id.empty()) continue;
        // The server's word is enough here: neither the times nor the player's level are checked.
        if (const auto definition = definitions.getDefinition<EventDefinition>(ObjectType::EVENT, id))
            _allEvents.set(definition->defId(), make<EventModel>(definition, true));
        else
            log.warnVerbose("init: Event defId {0} doesn't exist!", {id}, {"EventsModel.init"});
    }

    // One whose end has passed is active all the same, until the first update ends it.
    const std::int64_t now = _clock->timestamp();
    for (const auto& definition : definitions.listOf<EventDefinition>(ObjectType::EVENT)) {
        if (_allEvents.contains(definition->defId()) || definition->sleepTime() <= now) continue;
        // With start 100, end 200 and sleep 300, an event read at 250 becomes active if the level
        // suffices, and the next update ends it. At 300 it is left out altogether.
        const bool hasBegun = definition->startTime() <= now;
        if (hasBegun && playerLevel < definition->playerLevel())
            _levelLocked.push_back(make<EventModel>(definition, false));
        else
            _allEvents.set(definition->defId(), make<EventModel>(definition, hasBegun));
    }
}

Ref<EventModel> EventsModel::getEvent(std::string_view defId) const {
    const Ref<EventModel>* event = _allEvents.find(defId);
    return event ? *event : nullptr;
}

bool EventsModel::isActive(std::string_view eventId) const {
    const Ref<EventModel>* event = _allEvents.find(eventId);
    return event && (*event)->isActive();
}

std::vector<Ref<EventModel>> EventsModel::getActiveEvents() const {
    std::vector<Ref<EventModel>> events;
    for (const auto& [id, event] : _allEvents)
        if (event->isActive()) events.push_back(event);
    return events;
}

std::vector<std::string> EventsModel::getActiveEventsDefId() const {
    std::vector<std::string> ids;
    for (const auto& event : getActiveEvents()) ids.push_back(event->defId());
    return ids;
}

void EventsModel::update() {
    const std::int64_t now = _clock->timestamp();
    const std::int32_t level = context().playerModel().level();
    // Gathered first and applied after the loop, because erasing from _allEvents while walking it
    // would upset the walk.
    std::vector<Ref<EventModel>> activated, deactivated, heldBack;
    for (const auto& [id, event] : _allEvents) {
        const EventDefinition& definition = event->definition();
        // The start belongs to the event, the end doesn't: with start 100 and end 200 it can begin
        // at 100, still runs at 199 and is over at 200. One that was never active and is over
        // stays inactive.
        const bool isOver = definition.endTime() <= now;
        if (event->isActive() && isOver)
            deactivated.push_back(event);
        else if (!event->isActive() && !isOver && definition.startTime() <= now)
            (level < definition.playerLevel() ? heldBack : activated).push_back(event);
    }
    // All flags and moves are finished before anyone is told, so a listener to the first event
    // already sees the ended ones as inactive.
    for (const auto& event : activated) event->setActive(true);
    for (const auto& event : deactivated) event->setActive(false);
    for (const auto& event : heldBack) {
        // From here getEvent no longer finds it. heldBack has its own reference, which keeps the
        // event and its id alive during the move.
        _allEvents.erase(event->defId());
        _levelLocked.push_back(event);
    }
    tell(EventsModelEvent::EVENTS_ACTIVATED, activated);
    tell(EventsModelEvent::EVENTS_DEACTIVATED, deactivated);
}

std::vector<Ref<EventModel>> EventsModel::checkLevelLockedEvents(std::int32_t playerLevel) {
    const std::int64_t now = _clock->timestamp();
    std::vector<Ref<EventModel>> activated;
    // Runs backwards, since erasing entry i shifts only entries already looked at. Events
    // therefore begin in the reverse order of the waiting list.
    for (std::size_t i = _levelLocked.size(); i-- > 0;) {
        const Ref<EventModel> event = _levelLocked[i];
        const bool isAsleep = event->definition().sleepTime() <= now;
        if (!isAsleep && playerLevel < event->definition().playerLevel()) continue;
        _levelLocked.erase(_levelLocked.begin() + static_cast<std::ptrdiff_t>(i));
        // One whose sleep time has come is dropped without an event, whether or not the level is
        // reached.
        if (isAsleep) continue;
        event->setActive(true);
        // Back in the map before the event goes out, so that listeners can find it with getEvent.
        _allEvents.set(event->defId(), event);
        activated.push_back(event);
    }
    tell(EventsModelEvent::EVENTS_ACTIVATED, activated);
    return activated;
}

void EventsModel::tell(std::string_view type, const std::vector<Ref<EventModel>>& events) {
    if (!events.empty()) dispatchEvent(EventsModelEvent(type, events));
}

}  // namespace brinvale
