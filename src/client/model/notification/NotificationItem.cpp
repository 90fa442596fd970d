/*
 * Turns a badge into text for the log and into the fields of a server task.
 */
#include "client/model/notification/NotificationItem.h"

#include <fmt/format.h>

namespace brinvale {

std::string NotificationItem::toString() const {
    return fmt::format("{}_{}_{}_{}_{}_{}", NotificationType(key.notificationType).toString(),
                       ObjectType(key.objectType).toString(), key.id, versionId, eventId, state);
}

NotificationTask::NotificationTask(const char* action, const NotificationItem& item) : Task(action) {
    set("notif_type", NotificationType(item.key.notificationType).toString());
    set("object_type", ObjectType(item.key.objectType).toString());
    set("object_id", item.key.id);
    set("version", item.versionId);
    set("event", item.eventId);
    set("state", item.state);
    // The id is the one badge field that mergeKey leaves out, so joined tasks can differ in it.
    joinBy("object_id");
}

// The action isn't part of the key: the queue sorted by it holds only removals.
std::string NotificationTask::mergeKey() const {
    return fmt::format("{}_{}_{}_{}_{}", field("notif_type"), field("object_type"), field("version"), field("event"),
                       field("state"));
}

}  // namespace brinvale
