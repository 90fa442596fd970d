#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/model/notification/NotificationItem.h"

namespace brinvale {

class XmlNode;

namespace NotificationModelEvent {
inline constexpr std::string_view UPDATE = "NotificationModelEvent.update";
}

/// The badges: small marks on what is new or waiting. The server keeps them, and hears of every change.
///
/// A badge of new content, of an event, on a wreck or on a social contract stays in the store when it is taken away,
/// marked as seen, so that the rules (BadgeRules) don't make it again. Any other is deleted.
class NotificationModel : public ContextEventDispatcher {
public:
    void init() override;

    /// Takes the badges of the login and applies the rules. Needs every other model filled.
    void read(const XmlNode& reply);

    /// Sees to it that the thing has a badge; with `force` one that was seen counts as unseen again.
    void createNotification(const INotification& target, bool force = false);
    /// Whether it has one that is unseen.
    bool hasNotification(const INotification& target) const;
    void removeNotification(const INotification& target);

    // How many things of a kind have an unseen badge: all, those of the new content, those of one event or of any.
    std::uint32_t countNotifications(NotificationType notifType, ObjectType objectType) const;
    std::uint32_t countContentNotifications(NotificationType notifType, ObjectType objectType) const;
    std::uint32_t countEventNotifications(NotificationType notifType, ObjectType objectType,
                                          std::string_view eventId = {}) const;

    /// Makes the badges that are due, and takes away those that no longer are.
    void recalculate();
    /// Badges every ship that can be built now.
    void bigWorkshopBuilt();

    /// For testers: a line a badge.
    std::string listAllItems() const;

private:
    friend class BadgeRules;

    void removeNotificationInternal(std::size_t index);
    void deleteInternal(std::size_t index);
    void setState(NotificationItem& item, std::int32_t state);
    void send(const char* action, const NotificationItem& item) const;
    template <class Filter>
    std::uint32_t count(NotificationType notifType, ObjectType objectType, Filter filter) const;
    void onFrame();
    void processTasksQueue();
    void dispatchTimedUpdate();

    std::vector<NotificationItem> _items;
    std::vector<NotificationTask> _notificationQueue;  // removals that wait for the next frame, to travel together
    bool _dispatchUpdate = false;
    std::int32_t _newContentVersion = 0;
};

}  // namespace brinvale
