/*
 * Books the player's badges as rows of the block "notification", each with a kind, an object, a
 * version, an event and a state. Tasks create, update and remove them, and a task picks its rows
 * by first matching everything but the object and then keeping the objects in its list. At login,
 * badges whose event isn't in season are dropped.
 */
#include <algorithm>

#include "client/game/enum/NotificationType.h"
#include "client/game/utils/Texts.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/live/LiveBookings.h"

namespace brinvale {

namespace {

// Bounds the whole block, not what one task brings.
constexpr std::size_t MOST_BADGES = 2000;

/// The things that a task is about: several travel in one.
std::vector<std::int32_t> badgedIds(const Entry& task) {
    // Both kinds must be known before the list of objects is read, so a task with an unknown kind
    // is refused whatever it lists.
    if (!NotificationType::from(task.text("notif_type")) || !ObjectType::from(task.text("object_type")))
        refuseTask("there are no such badges");
    // One text holds all the objects, with commas between them: "12,15" gives 12 and 15.
    const std::string list = task.text("object_id");
    std::vector<std::int32_t> ids;
    for (const std::string_view id : split(list, ',')) ids.push_back(parseLeadingInt(id));
    return ids;
}

/// A badge's successor is made before it is removed, so version and event tell two of one thing apart.
std::vector<Row> badgesLike(const Ledger& ledger, const Entry& task) {
    const std::string notifType = task.text("notif_type"), objectType = task.text("object_type");
    const std::int32_t version = task.integer("version"), event = task.integer("event");
    std::vector<Row> badges = ledger.state().child("notification").items();
    // The object isn't compared here, because a task may name several; badgesOfTask does that
    // next.
    std::erase_if(badges, [&](const Row& badge) {
        return badge.text("notif_type") != notifType || badge.text("object_type") != objectType ||
               badge.integer("version") != version || badge.integer("event") != event;
    });
    return badges;
}

// If badges for the objects 3, 5 and 7 match otherwise and the task lists "3,7", those of 3 and 7
// are left.
std::vector<Row> badgesOfTask(const Ledger& ledger, const Entry& task) {
    const auto ids = badgedIds(task);
    std::vector<Row> badges = badgesLike(ledger, task);
    std::erase_if(badges, [&](const Row& badge) { return std::ranges::count(ids, badge.integer("object_id")) == 0; });
    return badges;
}

// Removes the badges that it is about to make, so that sending the same task twice doesn't double
// them.
void createBadges(Ledger& ledger, const Entry& task) {
    for (const Row& badge : badgesOfTask(ledger, task)) badge.remove();
    const Row store = ledger.state().block("notification");
    const auto ids = badgedIds(task);
    // Counted after the removal, so replaced badges don't weigh twice. With 1997 left, three more
    // just fit; with 1998 they are refused.
    if (store.items().size() + ids.size() > MOST_BADGES) refuseTask("nobody has that many badges");
    for (const std::int32_t id : ids) {
        const Row badge = store.append().set("object_id", id);
        for (const char* field : {"notif_type", "object_type"}) badge.set(field, task.text(field));
        for (const char* field : {"version", "event", "state"}) badge.set(field, task.integer(field));
    }
}

// Changes the state of badges that exist; for an object without one, nothing is made.
void updateBadges(Ledger& ledger, const Entry& task) {
    for (const Row& badge : badgesOfTask(ledger, task)) badge.set("state", task.integer("state"));
}

/// Without a kind it is all badges of a content version.
void removeBadges(Ledger& ledger, const Entry& task) {
    // For a whole version the task needs neither kinds nor objects, and the test in the loop does
    // the choosing. Otherwise badgesOfTask has compared the version already, and the test lets all
    // of its rows pass.
    const bool isWholeVersion = !task.has("notif_type");
    for (const Row& badge : isWholeVersion ? ledger.state().child("notification").items() : badgesOfTask(ledger, task))
        if (badge.integer("version") == task.integer("version")) badge.remove();
}

/// The client drops these without a word; in the next season its things are new again.
void dropBadgesOfPastEvents(Ledger& ledger) {
    // The event is booked as a number, while isInSeason wants its id as text. A badge with event 0
    // belongs to no event and stays; one whose event has no definition goes.
    for (const Row& badge : ledger.state().child("notification").items())
        if (!isInSeason(ledger, toText(badge.integer("event")))) badge.remove();
}

}  // namespace

void addBadgeBookings(Bookings& bookings) {
    bookings.actions.insert({
        {"create_notification", createBadges},
        {"update_notification", updateBadges},
        {"remove_notification", removeBadges},
    });
    bookings.atLogin.push_back(dropBadgesOfPastEvents);
}

}  // namespace brinvale
