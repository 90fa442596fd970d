#pragma once

#include <cstdint>

#include "base/Callback.h"

namespace brinvale {

class INotification;
class NotificationModel;
class SynchronizedTime;

/// Takes a thing's badge away once the player has had the chance to see it: at the first hide() after it has been on
/// the screen for a moment. The row that shows the badge keeps it lit until it is filled again.
class RemoveSeenNotification : public Object {
public:
    /// None for a thing without an unseen badge.
    static Ref<RemoveSeenNotification> forTarget(Ref<const INotification> target);

    explicit RemoveSeenNotification(Ref<const INotification> target);

    /// For every seen() from now on.
    void minimumSeen(std::int32_t milliseconds) { _minSeenMS = milliseconds; }
    /// It has come onto the screen.
    void seen();
    /// It has left it.
    void hide();

private:
    void onSeen() { _seen = true; }

    const Ref<const INotification> _target;
    const Weak<NotificationModel> _notificationModel;
    const Weak<SynchronizedTime> _synchronizedTime;
    std::int32_t _minSeenMS = 50;
    bool _seen = false;
};

}  // namespace brinvale
