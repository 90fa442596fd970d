/*
 * Reads the data of a tapped push notification from JSON into four optional texts, writes it back
 * as JSON and describes it for people.
 */
#include "zcommon/ZCommonEvent.h"

#include "base/Log.h"
#include "platform/Json.h"

namespace brinvale {

std::optional<NotificationData> NotificationData::initByJson(std::string_view json) {
    const Json fields = tryParseJson(json);
    if (!fields.isObject()) {
        log.debug("There is no notification data that can be read");
        return std::nullopt;
    }
    // A null field becomes nullopt; anything else is taken as text.
    const auto field = [&](const char* name) {
        return fields[name].isNull() ? std::nullopt : std::optional(fields[name].asText());
    };
    return NotificationData{field("messageId"), field("ref"), field("action"), field("actionTime")};
}

std::string NotificationData::toJson() const {
    // An absent field is written as null, not left out, so all four keys are there.
    const auto field = [](const std::optional<std::string>& text) { return text ? Json(*text) : Json(); };
    return Json(Json::Members{{"messageId", field(messageId)},
                              {"ref", field(ref)},
                              {"action", field(action)},
                              {"actionTime", field(actionTime)}})
        .write();
}

std::string NotificationData::toString() const {
    // An absent field and the text "null" look the same here.
    return "NotificationData{messageId=" + messageId.value_or("null") + ",ref=" + ref.value_or("null") +
           ",action=" + action.value_or("null") + ",actionTime=" + actionTime.value_or("null") + "}";
}

}  // namespace brinvale
