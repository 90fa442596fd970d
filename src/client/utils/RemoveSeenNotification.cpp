/*
 * Removes a badge after its row has been on the screen long enough. seen() starts a timer on the
 * synchronized clock, the timer sets _seen, and the next hide() removes the notification if _seen
 * is set. Both services are held weakly and checked at each use, so a tracker can outlive them.
 */
#include "client/utils/RemoveSeenNotification.h"

#include "client/config/GameContext.h"
#include "client/model/notification/NotificationModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "ui/base/IBaseControl.h"

namespace brinvale {

Ref<RemoveSeenNotification> RemoveSeenNotification::forTarget(Ref<const INotification> target, Controls controls) {
    const bool hasBadge = context().notificationModel().hasNotification(*target);
    for (const auto& control : controls) control->setVisible(hasBadge);
    // The result is null without a badge, so a caller must check it before chaining or calling
    // anything on it.
    return hasBadge ? make<RemoveSeenNotification>(std::move(target)) : nullptr;
}

RemoveSeenNotification::RemoveSeenNotification(Ref<const INotification> target)
    : _target(std::move(target)),
      _notificationModel(weakOf(&context().notificationModel())),
      _synchronizedTime(weakOf(&context().synchronizedTime())) {}

Ref<RemoveSeenNotification> RemoveSeenNotification::minimumSeen(std::int32_t milliseconds) {
    _minSeenMS = milliseconds;
    return refOf(this);
}

Ref<RemoveSeenNotification> RemoveSeenNotification::visibleControls(Controls controls) {
    for (const auto& control : controls) control->setVisible(true);
    return refOf(this);
}

void RemoveSeenNotification::seen() {
    const auto clock = _synchronizedTime.lock();
    const auto done = on<&RemoveSeenNotification::onSeen>(this);
    // The default of 50 ms is passed as 0.05. Repeated calls while the timer runs do not add a
    // second one.
    if (clock && !_seen && !clock->hasTrigger(done)) clock->addTrigger(done, _minSeenMS / 1000.0);
}

void RemoveSeenNotification::hide() {
    // Leaving too early stops the timer, so _seen stays false and the badge remains for the next
    // time.
    if (const auto clock = _synchronizedTime.lock()) clock->removeTrigger(on<&RemoveSeenNotification::onSeen>(this));
    // Rows are hidden when the whole run ends, too.
    if (const auto badges = _notificationModel.lock(); _seen && badges && !badges->isDisposed())
        badges->removeNotification(*_target);
}

}  // namespace brinvale
