#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/EventDispatcher.h"

namespace brinvale {

/// What the native side says by itself. Codes that aren't named here are told, too.
struct ZCommonEvent : Event {
    static constexpr std::string_view MEMORY_WARNING = "ZCommonEvent.MEMORY_WARNING";
    static constexpr std::string_view FCM_TOKEN = "ZCommonEvent.FCM_TOKEN";
    /// Its data is JSON with "type", "id" and "trackingEnabled".
    static constexpr std::string_view AD_IDENTIFIER = "ZCommonEvent.AD_IDENTIFIER";

    ZCommonEvent(std::string_view type, std::string data) : Event(type), data(std::move(data)) {}

    std::string data;
};

/// The advertising identifier of iOS, and that of Android.
struct ZCommonIDFA {
    std::string advertisingIdentifier;
    bool isAdvertisingTrackingEnabled = false;
};
struct ZCommonAAID {
    std::string id;
    bool isLimitAdTrackingEnabled = false;
};

struct ZCommonErrorObject {
    std::string error, message;

    std::string toString() const { return "ZCommonErrorObject{error=" + error + ",message=" + message + "}"; }
};

/// The advertising identifier once more, already read.
struct ZCommonAAIDEvent : Event {
    static constexpr std::string_view AAID_COMPLETED = "ZCommonEvent.AAID_COMPLETED";
    static constexpr std::string_view AAID_FAILED = "ZCommonEvent.AAID_FAILED";

    explicit ZCommonAAIDEvent(ZCommonAAID aaid) : Event(AAID_COMPLETED), aaid(std::move(aaid)) {}
    explicit ZCommonAAIDEvent(ZCommonErrorObject error) : Event(AAID_FAILED), error(std::move(error)) {}

    ZCommonAAID aaid;
    ZCommonErrorObject error;
};

/// A push notification that the player has tapped.
struct NotificationData {
    std::optional<std::string> messageId, ref, action, actionTime;

    /// None for what isn't a JSON object.
    static std::optional<NotificationData> initByJson(std::string_view json);
    std::string toJson() const;
    std::string toString() const;
};

}  // namespace brinvale
