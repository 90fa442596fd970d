#include "client/utils/RemoveSeenNotification.h"

#include "client/config/GameContext.h"
#include "client/model/notification/NotificationModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

Ref<RemoveSeenNotification> RemoveSeenNotification::forTarget(Ref<const INotification> target) {
    if (!context().notificationModel().hasNotification(*target)) return nullptr;
    return make<RemoveSeenNotification>(std::move(target));
}

RemoveSeenNotification::RemoveSeenNotification(Ref<const INotification> target)
    : _target(std::move(target)),
      _notificationModel(weakOf(&context().notificationModel())),
      _synchronizedTime(weakOf(&context().synchronizedTime())) {}

void RemoveSeenNotification::seen() {
    const auto clock = _synchronizedTime.lock();
    const auto done = on<&RemoveSeenNotification::onSeen>(this);
    if (clock && !_seen && !clock->hasTrigger(done)) clock->addTrigger(done, _minSeenMS / 1000.0);
}

void RemoveSeenNotification::hide() {
    if (const auto clock = _synchronizedTime.lock()) clock->removeTrigger(on<&RemoveSeenNotification::onSeen>(this));
    // Rows are hidden when the whole run ends, too.
    if (const auto badges = _notificationModel.lock(); _seen && badges && !badges->isDisposed())
        badges->removeNotification(*_target);
}

}  // namespace brinvale
