/*
 * Offers the native device services as typed methods on one shared object. A request goes through
 * call or callIf to the ExtensionWrapper, whose answer is none after a failure. In the other
 * direction, the wrapper's status signal reaches onStatus, which logs it or dispatches it as
 * events. init creates the wrapper, so it must have run before a method uses _extension.
 * Notifications come from the service on Android and from processInvokeEvent elsewhere.
 */
#include "zcommon/ZCommon.h"

#include <cmath>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "platform/Codecs.h"
#include "platform/Json.h"
#include "platform/Platform.h"
#include "zcommon/ExtensionWrapper.h"
#include "zcommon/NativeMethods.h"

namespace brinvale {

namespace {

// Callers can't tell a missing answer from an empty text: both give an empty string.
std::string textOfAnswer(const Value& answer) { return answer.isNone() ? std::string() : answer.asText(); }

/// Bytes cross the bridge without a copy: they are good for the length of the call.
Value lent(std::span<const std::uint8_t> bytes) { return boxed(bytes); }

}  // namespace

ZCommon& ZCommon::getInstance() {
    auto& instance = ProcessState::of<Ref<ZCommon>>();
    // Made at the first call and kept in ProcessState, so later calls get the same object.
    if (!instance) instance = make<ZCommon>();
    return *instance;
}

void ZCommon::init() {
    _extension = make<ExtensionWrapper>(EXTENSION_ID);
    _extension->onStatus.add(on<&ZCommon::onStatus>(this));
}

bool ZCommon::isSupported() const { return _extension->isSupported(); }
bool ZCommon::isIOS() { return platform().device().isIOS(); }
bool ZCommon::isAndroid() { return platform().device().isAndroid(); }

Value ZCommon::call(std::string_view name, const std::vector<Value>& arguments) {
    return _extension->call(name, arguments);
}

// Where the call isn't meant for the platform, the service isn't asked at all, and the caller gets
// none, just as after a failed call.
Value ZCommon::callIf(bool isMeant, std::string_view name, const std::vector<Value>& arguments) {
    return isMeant ? call(name, arguments) : Value();
}

std::string ZCommon::getLanguageCode() { return textOfAnswer(call(NativeMethods::GET_LANGUAGE_CODE)); }
double ZCommon::getMemorySize() { return call(NativeMethods::GET_MEMORY_SIZE).asNumber(); }
void ZCommon::getAdId() { call(NativeMethods::GET_AD_ID); }
void ZCommon::initFirebase() { call(NativeMethods::INIT_FIREBASE); }
std::string ZCommon::getFCMToken() { return textOfAnswer(call(NativeMethods::GET_FCM_TOKEN)); }

// iOS

std::string ZCommon::getIDFV() { return textOfAnswer(callIf(isIOS(), NativeMethods::GET_IDFV)); }
bool ZCommon::canOpenSettings() { return callIf(isIOS(), NativeMethods::CAN_OPEN_SETTINGS).asBool(); }
void ZCommon::openSettings() { callIf(isIOS(), NativeMethods::OPEN_SETTINGS); }
void ZCommon::registerForRemoteNotifications() { callIf(isIOS(), NativeMethods::REGISTER_FOR_REMOTE_NOTIFICATIONS); }

bool ZCommon::isRemoteNotificationsEnabled() {
    return callIf(isIOS(), NativeMethods::IS_REMOTE_NOTIFICATIONS_ENABLED).asBool();
}

std::optional<ZCommonIDFA> ZCommon::getIDFA() {
    // No value means that this isn't iOS. On iOS a failed call still gives a ZCommonIDFA, with an
    // empty identifier.
    if (!isIOS()) return std::nullopt;
    return ZCommonIDFA{textOfAnswer(call(NativeMethods::GET_IDFA)),
                       call(NativeMethods::GET_IDFA_TRACKING_ENABLED).asBool()};
}

// Android

std::string ZCommon::getAndroidId() { return textOfAnswer(callIf(isAndroid(), NativeMethods::GET_ANDROID_ID)); }
std::string ZCommon::getAmazonAdID() { return textOfAnswer(callIf(isAndroid(), NativeMethods::GET_AMAZON_AD_ID)); }
std::string ZCommon::getDeviceInfoJson() { return textOfAnswer(callIf(isAndroid(), NativeMethods::DEVICE_INFO)); }
void ZCommon::getAAID() { callIf(isAndroid(), NativeMethods::GET_AAID); }
void ZCommon::getResourceString(const std::string& id) {
    callIf(isAndroid(), NativeMethods::GET_RESOURCE_STRING, {id});
}
void ZCommon::cancelAllNotifications() { callIf(isAndroid(), NativeMethods::CANCEL_ALL_NOTIFICATIONS); }
void ZCommon::setFlagKeepScreenOn(bool value) { callIf(isAndroid(), NativeMethods::FLAG_KEEP_SCREEN_ON, {value}); }

void ZCommon::getManifestMetadata(const std::string& name) {
    callIf(isAndroid(), NativeMethods::GET_MANIFEST_METADATA, {name});
}

std::string ZCommon::getInstallerPackageName() {
    return textOfAnswer(callIf(isAndroid(), NativeMethods::GET_INSTALLER_PACKAGE_NAME));
}

bool ZCommon::immersiveMode(bool isSticky) {
    return callIf(isAndroid(), NativeMethods::IMMERSIVE_MODE, {isSticky}).asBool();
}

// Notifications

std::optional<NotificationData> ZCommon::getNotificationData() {
    // Stays empty until processInvokeEvent has stored a notification; Android asks the service
    // anew at each call.
    if (!isAndroid()) return _iosNotification;
    return NotificationData::initByJson(textOfAnswer(call(NativeMethods::GET_NOTIFICATION_DATA)));
}

std::string ZCommon::getNotificationDataJson() {
    const auto data = getNotificationData();
    return data ? data->toJson() : "";
}

void ZCommon::processInvokeEvent(const std::string& reason, const std::string& arguments) {
    trace("processInvokeEvent reason: " + reason + ", args: " + arguments);
    const Json list = tryParseJson(arguments);
    if (reason != "notification" || list.items().empty()) return;

    // The first item of the list is the payload; further items are ignored.
    const Json& payload = list[0];
    // emplace starts a fresh record, so no field of an earlier notification is left where the
    // payload lacks one.
    NotificationData& data = _iosNotification.emplace();
    if (payload.has("gcm.message_id")) data.messageId = payload["gcm.message_id"].asText();
    if (payload.has("ref")) data.ref = payload["ref"].asText();
    data.action = NOTIFICATION_ACTION_START;
    // Whole milliseconds as text: 12.3456 seconds give 12345.
    data.actionTime = toText(std::floor(platform().clock().unixSeconds() * 1000));
}

// Check sums

std::uint32_t ZCommon::crc32(std::span<const std::uint8_t> bytes) {
    // The presence of the service decides here, not the success of the call: a call that fails
    // isn't made up for by the local calculation.
    if (!isSupported()) return brinvale::crc32(bytes);
    return toUint32(call(NativeMethods::CRC32, {lent(bytes)}).asNumber());
}

std::uint32_t ZCommon::xcrc32(std::uint32_t crc, std::span<const std::uint8_t> bytes, std::size_t offset,
                              std::size_t length) {
    // A length of 0 stands for the size of all bytes, so it goes with offset 0: for 10 bytes and
    // offset 4 it becomes 10, and the check below refuses it.
    if (length == 0) length = bytes.size();
    // The offset is checked first so that the unsigned subtraction can't wrap, and offset +
    // length, which might overflow, is never formed.
    if (offset > bytes.size() || length > bytes.size() - offset) throw Error("Wrong offset or length!");
    // The length can be 0 here only if there are no bytes, and then the check sum stays as it was.
    if (!isSupported()) return length == 0 ? crc : brinvale::crc32(bytes.subspan(offset, length), crc);
    return toUint32(call(NativeMethods::UPDATE_CRC32, {crc, lent(bytes), offset, length}).asNumber());
}

std::string ZCommon::sha1(std::span<const std::uint8_t> bytes) {
    // Unlike the CRC methods this one has no local calculation to fall back on. A call that fails
    // later gives an empty string instead of an error.
    if (!isSupported()) throw Error("SHA-1 needs the device-services extension");
    return textOfAnswer(call(NativeMethods::SHA1, {lent(bytes)}));
}

// What the native side says

void ZCommon::setLogEnabled(bool wrapperLog, bool nativeLog, bool debugLog) {
    // The first two flags steer trace; debugLog is only handed to the service.
    _wrapperLog = wrapperLog;
    _nativeLog = nativeLog;
    call(NativeMethods::SET_NATIVE_LOG_ENABLED, {nativeLog, debugLog});
}

void ZCommon::trace(const std::string& message) {
    if (_wrapperLog) log.debug(message);
    // isSupported is asked beforehand, because call would add a log line about the missing service
    // to each trace.
    callIf(_nativeLog && isSupported(), NativeMethods::NATIVE_LOG, {message});
}

void ZCommon::onStatus(const std::string& code, const std::string& data) {
    // Log lines from the native side end here and never become events.
    if (code == "LOGGING") return log.debug("NATIVE {0}", {data});
    log.debug("Status {0}", {code});  // the data may be a token
    dispatchEvent(ZCommonEvent(code, data));

    // The AAID events repeat the AD_IDENTIFIER status in another form and are made only while
    // somebody listens for one of them. The check comes after the dispatch above, so a listener
    // added during it counts.
    const bool isAskedFor =
        hasEventListener(ZCommonAAIDEvent::AAID_COMPLETED) || hasEventListener(ZCommonAAIDEvent::AAID_FAILED);
    if (code == ZCommonEvent::AD_IDENTIFIER && isAskedFor) tellOfAAID(data);
}

void ZCommon::tellOfAAID(const std::string& data) {
    trace("Generating backward compatibility AAID events");
    const Json answer = tryParseJson(data);
    // The flag is turned round on the way: a trackingEnabled of true becomes false in ZCommonAAID.
    if (answer.isObject() && !answer.has("error"))
        return dispatchEvent(ZCommonAAIDEvent(ZCommonAAID{answer["id"].asText(), !answer["trackingEnabled"]}));
    // Two cases get here: an object with an error, whose text is passed on, and an answer that is
    // no object, which gets the fixed text.
    const std::string error = answer.isObject() ? answer["error"].asText() : "Empty JSON.";
    dispatchEvent(ZCommonAAIDEvent(ZCommonErrorObject{error, error}));
}

}  // namespace brinvale
