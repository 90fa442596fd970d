/*
 * Registers the phone for remote notifications, reads its token and queues a task that saves it
 * under the device's id. The token is kept in state of the process, so a service made after a
 * restart finds it and saves it again without asking the phone.
 */
#include "client/service/app/MobilePushNotificationService.h"

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/command/player/AppCommands.h"
#include "client/config/GameContext.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/login/DeviceToken.h"
#include "platform/Platform.h"
#include "zcommon/ZCommon.h"

namespace brinvale {

namespace {

/// It outlives restarts.
struct KnownPushToken {
    std::string text;
};

}  // namespace

void MobilePushNotificationService::initialize() {
    if (!ZCommon::getInstance().isSupported()) return log.info("Push notification - not supported");
    ZCommon::getInstance().registerForRemoteNotifications();
    readToken();
}

void MobilePushNotificationService::readToken() {
    platform().timers().cancel(_retry);
    // A reference, so the assignment below stores the token for later services too.
    std::string& token = ProcessState::of<KnownPushToken>().text;
    const bool wasKnown = !token.empty();
    if (!wasKnown) token = ZCommon::getInstance().getFCMToken();

    if (!token.empty()) {
        log.info(wasKnown ? "Push notification - already have FCM token" : "Push notification - received FCM token");
        context().communicationStack().addTask(
            SaveTokenTask(KorvaneURLLoader::platform(), DeviceToken::getDeviceId(), token));
    } else if (++_reads > MAX_TRY_COUNT) {
        log.warn("Push notification - couldnt get FCM token");
    } else {
        // The first read and three more make four: the fourth failure raises _reads to 4, above
        // MAX_TRY_COUNT, and ends the attempts about 15 seconds after the first.
        _retry = platform().timers().after(TRY_DELAY, on<&MobilePushNotificationService::readToken>(this));
    }
}

void MobilePushNotificationService::onDispose() { platform().timers().cancel(_retry); }

}  // namespace brinvale
