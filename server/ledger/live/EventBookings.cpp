/*
 * Decides which events count for the player and writes them into the books at login. isInSeason is
 * the rule that the rest builds on: it joins the event's time with the player's level or the list
 * "active_event". The snow's look hangs on that rule too, and gives the head of the list, the
 * snowflake setting and the town's theme.
 */
#include "client/game/definition/live/EventDefinition.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/live/LiveBookings.h"

namespace brinvale {

namespace {

/// The event that only lends its look, in which the snow's event is spent.
const EventDefinition* lookOfTheSnow(const Ledger& ledger) {
    const Row snow = ledger.figures("snow");
    if (!snow || !isInSeason(ledger, snow.text("event_id"))) return nullptr;
    return ledger.findDefinition<EventDefinition>(ObjectType::EVENT, snow.text("look_id"));
}

/// The game takes its look from the first.
void listActiveEvents(Ledger& ledger) {
    const EventDefinition* const look = lookOfTheSnow(ledger);
    std::string active = look ? look->defId() : "";
    // isInSeason still reads the list of the last login here, so the new one is gathered apart and
    // written only after the loop. Otherwise an event that the player joined below its level would
    // fall out. With the look "9" and the events "3" and "5" the result is "9,3,5".
    for (const auto& event : ledger.definitions().listOf<EventDefinition>(ObjectType::EVENT))
        if (isInSeason(ledger, event->defId())) active += (active.empty() ? "" : ",") + event->defId();
    if (active.empty())
        ledger.state().erase("active_event");
    else
        ledger.state().set("active_event", active);
}

void letItSnow(Ledger& ledger) { ledger.state().block("settings").set("snowflake", lookOfTheSnow(ledger) != nullptr); }

// Being on the list lets a player take part whose level is below the event's.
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
    // The start belongs to the season and the end doesn't: from 100 to 200, the moment 100 counts
    // and 200 no longer.
    return takesPart && event.startTime() <= ledger.now() && ledger.now() < event.endTime();
}

std::string themeAtLogin(const Ledger& ledger) {
    const EventDefinition* const look = lookOfTheSnow(ledger);
    return look ? look->city() : "";
}

void addEventBookings(Bookings& bookings) {
    bookings.actions["activate_event"] = activateEvent;
    bookings.atLogin.push_back(listActiveEvents);
    bookings.atLogin.push_back(letItSnow);
}

}  // namespace brinvale
