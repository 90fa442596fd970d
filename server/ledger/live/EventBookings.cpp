#include "client/game/definition/live/EventDefinition.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/live/LiveBookings.h"

namespace brinvale {

namespace {

void listActiveEvents(Ledger& ledger) {
    std::string active;
    for (const auto& event : ledger.definitions().listOf<EventDefinition>(ObjectType::EVENT))
        if (isInSeason(ledger, event->defId())) active += (active.empty() ? "" : ",") + event->defId();
    if (active.empty())
        ledger.state().erase("active_event");
    else
        ledger.state().set("active_event", active);
}

void letItSnow(Ledger& ledger) {
    const Row snow = ledger.figures("snow");
    ledger.state().block("settings").set("snowflake", snow && isInSeason(ledger, snow.text("event_id")));
}

void activateEvent(Ledger& ledger, const Entry& task) {
    ledger.state().enlist("active_event",
                          ledger.definition<Definition>(ObjectType::EVENT, task.text("def_id")).defId());
}

}  // namespace

bool isInSeason(const Ledger& ledger, std::string_view eventId) {
    if (eventId == EventDefinition::NONE) return true;
    if (!ledger.definitions().hasDefinition(ObjectType::EVENT, eventId)) return false;
    const auto& event = ledger.definition<EventDefinition>(ObjectType::EVENT, eventId);
    const bool takesPart = ledger.level() >= event.playerLevel() || ledger.state().lists("active_event", eventId);
    return takesPart && event.startTime() <= ledger.now() && ledger.now() < event.endTime();
}

void addEventBookings(Bookings& bookings) {
    bookings.actions["activate_event"] = activateEvent;
    bookings.atLogin.push_back(listActiveEvents);
    bookings.atLogin.push_back(letItSnow);
}

}  // namespace brinvale
