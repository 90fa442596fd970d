/*
 * Holds the list of badges and passes its changes to the server and to listeners. Most changes go
 * to the communication stack at once; removals of redundant badges wait in a queue for the next
 * frame. A change that listeners should hear of raises a flag, which the public methods or the
 * next frame turn into a single update event. BadgeRules works on the same list and uses the
 * private methods here.
 */
#include "client/model/notification/NotificationModel.h"

#include <algorithm>
#include <set>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/settings/ContentSettings.h"
#include "client/model/Reply.h"
#include "client/model/events/EventsModel.h"
#include "client/model/notification/BadgeRules.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

// Has to run before read. With the version still at 0, the rules would take every badge that has a
// version for an old one and delete it.
void NotificationModel::init() { _newContentVersion = context().contentSettings().newContentVersion(); }

// Appends without clearing, so a second call would hold the badges twice.
void NotificationModel::read(const XmlNode& reply) {
    for (const XmlNode item : reply.child("notification").children("item")) {
        const auto notifType = NotificationType::from(item.textOf("notif_type"));
        const auto objectType = ObjectType::from(item.textOf("object_type"));
        // A type that this client doesn't know is skipped, and the server isn't told.
        if (!notifType || !objectType) continue;
        _items.push_back({.key = {*notifType, *objectType, reply::integer(item, "object_id")},
                          .versionId = parseLeadingInt(item.textOf("version")),
                          .eventId = parseLeadingInt(item.textOf("event")),
                          .state = parseLeadingInt(item.textOf("state"))});
    }
    for (const auto type : {EventsModelEvent::EVENTS_ACTIVATED, EventsModelEvent::EVENTS_DEACTIVATED})
        context().eventsModel().addEventListener(type, on<&NotificationModel::recalculate>(this));
    context().playerModel().addEventListener(PlayerModelEvent::LEVEL_CHANGED,
                                             on<&NotificationModel::recalculate>(this));
    // Only now, with the stored badges in place: on an empty list the rules would make those that
    // the player has already seen once more.
    recalculate();
    context().synchronizedTime().addTicker(on<&NotificationModel::onFrame>(this));
}

void NotificationModel::createNotification(const INotification& target, bool force) {
    NotificationItem wanted{.key = NotificationItem::getKeyFrom(target)};
    // A badge gets an event or a version, not both. Event 7 and version 5 give event 7 and version
    // 0; a version other than the new one is left out.
    if (target.notifEventId() > 0)
        wanted.eventId = target.notifEventId();
    else if (target.versionId() > 0 && target.versionId() == _newContentVersion)
        wanted.versionId = _newContentVersion;

    // A badge from before the thing belonged to an event or to the new content gives way to one that says so.
    std::erase_if(_items, [&](const NotificationItem& item) {
        // A seen badge without an event goes when the thing now belongs to event 7, and an unseen
        // one is made below.
        const bool lacksEvent = wanted.eventId > 0 && item.eventId == NotificationItem::NO_EVENT;
        const bool lacksVersion = wanted.versionId > 0 && item.versionId == NotificationItem::NO_VERSION;
        if (item.key != wanted.key || !(lacksEvent || lacksVersion)) return false;
        log.info("Delete redundant: {0}", {item.toString()});
        // The task takes its fields from the item before that is erased. It waits for the frame,
        // while the CREATE below goes out at once.
        _notificationQueue.emplace_back(NotificationTask::REMOVE, item);
        return true;
    });

    // Seen badges are found too, so without force a thing that was seen stays that way.
    const auto found = std::ranges::find(_items.rbegin(), _items.rend(), wanted.key, &NotificationItem::key);
    if (found == _items.rend()) {
        log.info("Create notification: {0}", {wanted.toString()});
        send(NotificationTask::CREATE, _items.emplace_back(wanted));
        _dispatchUpdate = true;
    } else if (force && found->state == NotificationItem::SEEN) {
        setState(*found, NotificationItem::UNSEEN);
    } else {
        return;
    }
    dispatchTimedUpdate();
}

bool NotificationModel::hasNotification(const INotification& target) const {
    const auto key = NotificationItem::getKeyFrom(target);
    return std::ranges::any_of(_items,
                               [&](const NotificationItem& item) { return item.key == key && item.isUnseen(); });
}

void NotificationModel::removeNotification(const INotification& target) {
    const auto key = NotificationItem::getKeyFrom(target);
    // There may be several badges with this key. Backwards, since a removal can erase the item at
    // i.
    for (std::size_t i = _items.size(); i-- > 0;)
        if (_items[i].key == key) removeNotificationInternal(i);
    dispatchTimedUpdate();
}

void NotificationModel::removeNotificationInternal(std::size_t index) {
    NotificationItem& item = _items[index];
    // With version 5, "alert_ship_12_5_0_0" becomes "alert_ship_12_5_0_1"; with neither version
    // nor event it is deleted. One that is kept and already seen causes no task.
    const bool staysAsSeen =
        item.versionId != NotificationItem::NO_VERSION || item.eventId != NotificationItem::NO_EVENT ||
        item.key.objectType == ObjectType::SHIPWRECK || item.key.objectType == ObjectType::SOCIAL_CONTRACTOR;
    if (!staysAsSeen) {
        // The reference to the item is no longer good after this.
        deleteInternal(index);
        _dispatchUpdate = true;
    } else if (item.isUnseen()) {
        setState(item, NotificationItem::SEEN);
    }
}

// The task is made before the item is erased. Later items move down by one, so callers walk
// backwards. The update flag is left to the caller.
void NotificationModel::deleteInternal(std::size_t index) {
    log.info("Delete notification: {0}", {_items[index].toString()});
    send(NotificationTask::REMOVE, _items[index]);
    _items.erase(_items.begin() + static_cast<std::ptrdiff_t>(index));
}

void NotificationModel::setState(NotificationItem& item, std::int32_t state) {
    // Set before the task is made, which copies the state.
    item.state = state;
    log.info("Update notification: {0}", {item.toString()});
    send(NotificationTask::UPDATE, item);
    _dispatchUpdate = true;
}

void NotificationModel::send(const char* action, const NotificationItem& item) const {
    context().communicationStack().addTask(NotificationTask(action, item));
}

template <class Filter>
std::uint32_t NotificationModel::count(NotificationType notifType, ObjectType objectType, Filter filter) const {
    // A set, because a thing can have several badges of different versions or events and still
    // counts once.
    std::set<std::int32_t> things;
    for (const NotificationItem& item : _items)
        if (item.key.notificationType == notifType && item.key.objectType == objectType && item.isUnseen() &&
            filter(item))
            things.insert(item.key.id);
    return static_cast<std::uint32_t>(things.size());
}

std::uint32_t NotificationModel::countNotifications(NotificationType notifType, ObjectType objectType) const {
    return count(notifType, objectType, [](const NotificationItem&) { return true; });
}

std::uint32_t NotificationModel::countContentNotifications(NotificationType notifType, ObjectType objectType) const {
    return count(notifType, objectType,
                 [this](const NotificationItem& item) { return item.versionId == _newContentVersion; });
}

std::uint32_t NotificationModel::countEventNotifications(NotificationType notifType, ObjectType objectType,
                                                         std::string_view eventId) const {
    const std::int32_t id = toInt32(parseReal(eventId));
    return count(notifType, objectType, [&](const NotificationItem& item) {
        return eventId.empty() ? item.eventId != NotificationItem::NO_EVENT : item.eventId == id;
    });
}

void NotificationModel::recalculate() {
    log.debug("Recalculate notifications.");
    // Removals by index only raise the flag, so the dispatch has to follow the whole pass.
    BadgeRules(*this).apply();
    dispatchTimedUpdate();
}

void NotificationModel::bigWorkshopBuilt() {
    // No force, so ships whose badge was seen stay seen.
    for (const ShipDTO& line : DTOUtil::getShipDTO())
        if (line.isUnlocked()) createNotification(*line.definition);
}

std::string NotificationModel::listAllItems() const {
    // Sorted as text, from high to low, so id 9 comes before id 12. Equal lines are all kept,
    // which shows duplicates.
    std::multiset<std::string, std::greater<>> lines;
    for (const NotificationItem& item : _items) lines.insert(item.toString());
    std::string text;
    for (const std::string& line : lines) text += (text.empty() ? "" : "\n") + line;
    return text;
}

void NotificationModel::onFrame() {
    processTasksQueue();
    dispatchTimedUpdate();
}

void NotificationModel::processTasksQueue() {
    if (_notificationQueue.empty()) return;
    // Only neighbours can travel as one. Removals for ship, captain, ship become captain, ship,
    // ship, and the two ships can join. The sort is stable, so equal keys keep their order.
    std::ranges::stable_sort(_notificationQueue, {}, &NotificationTask::mergeKey);
    // The member is emptied first, so anything queued during the loop waits for the next frame.
    for (NotificationTask& task : std::exchange(_notificationQueue, {}))
        context().communicationStack().addTask(std::move(task));
}

void NotificationModel::dispatchTimedUpdate() {
    // The flag is lowered before the dispatch, so a change that a listener makes raises it again.
    if (std::exchange(_dispatchUpdate, false)) dispatch(NotificationModelEvent::UPDATE);
}

}  // namespace brinvale
