#pragma once

#include "base/Object.h"
#include "platform/Timers.h"

namespace brinvale {

/// Gives the game server the token by which it can send this device push notifications.
class MobilePushNotificationService : public Object {
public:
    /// A phone may not have its token at once: so many further reads, so many milliseconds apart.
    static constexpr int MAX_TRY_COUNT = 3;
    static constexpr int TRY_DELAY = 5000;

    void initialize();

protected:
    void onDispose() override;

private:
    void readToken();

    int _reads = 0;
    TimerId _retry = 0;
};

}  // namespace brinvale
