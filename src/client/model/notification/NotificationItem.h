#pragma once

#include <cstdint>
#include <string>

#include "client/game/definition/INotification.h"
#include "client/service/connection/task/Task.h"

namespace brinvale {

/// One badge.
struct NotificationItem {
    static constexpr std::int32_t NO_VERSION = 0;
    static constexpr std::int32_t NO_EVENT = 0;
    static constexpr std::int32_t UNSEEN = 0;
    static constexpr std::int32_t SEEN = 1;

    /// What a badge is on. A thing has one key whatever its version, event and state.
    struct Key {
        NotificationType::Kind notificationType = NotificationType::NULL_TYPE;
        ObjectType::Kind objectType = ObjectType::NULL_TYPE;
        std::int32_t id = 0;

        auto operator<=>(const Key&) const = default;
    };
    static Key getKeyFrom(const INotification& target) {
        return {target.notifType(), target.objectType(), target.notifId()};
    }

    Key key;
    std::int32_t versionId = NO_VERSION;
    std::int32_t eventId = NO_EVENT;
    std::int32_t state = UNSEEN;

    bool isUnseen() const { return state == UNSEEN; }
    /// "alert_ship_12_5_0_0": the key, version, event and state.
    std::string toString() const;
};

/// A change of a badge. Those that follow each other and differ in nothing but the id travel as one.
struct NotificationTask : Task {
    static constexpr const char* CREATE = "create_notification";
    static constexpr const char* UPDATE = "update_notification";
    static constexpr const char* REMOVE = "remove_notification";

    NotificationTask(const char* action, const NotificationItem& item);

    /// "alert_ship_5_0_0": the same for tasks that can travel as one.
    std::string mergeKey() const;
};

}  // namespace brinvale
