#pragma once

#include <cstdint>
#include <initializer_list>

#include "base/Callback.h"

namespace brinvale {

class IBaseControl;
class INotification;
class NotificationModel;
class SynchronizedTime;

/// Takes a thing's badge away once the player has had the chance to see it: at the first hide() after it has been on
/// the screen for a moment. The row that shows the badge keeps it lit until it is filled again.
class RemoveSeenNotification : public Object {
public:
    using Controls = std::initializer_list<Ref<IBaseControl>>;

    /// Shows the controls if the thing has an unseen badge. Else it hides them, and there is nothing to track.
    static Ref<RemoveSeenNotification> forTarget(Ref<const INotification> target, Controls controls = {});

    explicit RemoveSeenNotification(Ref<const INotification> target);

    // These can follow forTarget() in a chain.
    Ref<RemoveSeenNotification> minimumSeen(std::int32_t milliseconds);
    Ref<RemoveSeenNotification> visibleControls(Controls controls);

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
