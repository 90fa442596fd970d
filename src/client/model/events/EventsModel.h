#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/live/EventDefinition.h"

namespace brinvale {

class SynchronizedTime;

/// A seasonal event as this player meets it.
class EventModel : public Object {
public:
    EventModel(Ref<EventDefinition> definition, bool isActive)
        : _definition(std::move(definition)), _isActive(isActive) {}

    const EventDefinition& definition() const { return *_definition; }
    const std::string& defId() const { return _definition->defId(); }
    const std::string& nameLoc() const { return _definition->nameLoc(); }
    const std::string& barrelDefId() const { return _definition->barrel(); }

    bool isActive() const { return _isActive; }
    void setActive(bool isActive) { _isActive = isActive; }

private:
    Ref<EventDefinition> _definition;
    bool _isActive;
};

struct EventsModelEvent : Event {
    static constexpr std::string_view EVENTS_ACTIVATED = "EventsModelEvent.EVENTS_ACTIVATED";
    static constexpr std::string_view EVENTS_DEACTIVATED = "EventsModelEvent.EVENTS_DEACTIVATED";

    EventsModelEvent(std::string_view type, std::vector<Ref<EventModel>> events)
        : Event(type), events(std::move(events)) {}
    std::vector<Ref<EventModel>> events;
};

/// Which seasonal events run for this player. Every ten seconds it looks whether one begins or ends; one that has begun
/// waits until the player has its level. Whatever names an event other than "0" counts only while that one is active.
class EventsModel : public ContextEventDispatcher {
public:
    void init() override;

    /// Takes the events that the server counts as active, and adds those of the game data. Tells nobody.
    void read(std::int32_t playerLevel, const XmlNode& reply);

    /// Nothing for one that is unknown, long over, or waiting for the player's level.
    Ref<EventModel> getEvent(std::string_view defId) const;
    bool isActive(std::string_view eventId) const;
    /// Those of the login first, then in the order of the game data.
    std::vector<Ref<EventModel>> getActiveEvents() const;
    std::vector<std::string> getActiveEventsDefId() const;

    /// Begins those that have waited for this level, and answers them.
    std::vector<Ref<EventModel>> checkLevelLockedEvents(std::int32_t playerLevel);

private:
    void update();
    void tell(std::string_view type, const std::vector<Ref<EventModel>>& events);

    Ref<SynchronizedTime> _clock;
    OrderedMap<std::string, Ref<EventModel>> _allEvents;
    std::vector<Ref<EventModel>> _levelLocked;
};

}  // namespace brinvale
