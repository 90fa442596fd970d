/*
 * Holds the function names that ZCommon passes to ExtensionWrapper::call. They must match the
 * native side to the letter: the compiler can't check them, and a call that throws is merely
 * logged and answered with none. As inline constants they can be included in several source files
 * without clashing.
 */
#pragma once

#include <string_view>

/// The functions that the native side of the device services offers.
namespace brinvale::NativeMethods {

// Takes two flags: the native log, then the debug log.
inline constexpr std::string_view SET_NATIVE_LOG_ENABLED = "setNativeLogEnabled";
inline constexpr std::string_view NATIVE_LOG = "nativeLog";
inline constexpr std::string_view GET_LANGUAGE_CODE = "getLanguageCode";
inline constexpr std::string_view GET_MEMORY_SIZE = "getMemorySize";
inline constexpr std::string_view GET_AD_ID = "getAdId";
inline constexpr std::string_view INIT_FIREBASE = "initFirebase";
inline constexpr std::string_view GET_FCM_TOKEN = "getFCMToken";
inline constexpr std::string_view CRC32 = "crc32";
// Takes the running check sum, the bytes, the offset and the length, in this order.
inline constexpr std::string_view UPDATE_CRC32 = "updateCrc32";
inline constexpr std::string_view SHA1 = "sha1";

// iOS only.
inline constexpr std::string_view GET_IDFV = "getIDFV";
// ZCommon::getIDFA asks for this and the tracking flag together to fill one ZCommonIDFA.
inline constexpr std::string_view GET_IDFA = "getIDFA";
inline constexpr std::string_view GET_IDFA_TRACKING_ENABLED = "getIDFATrackingEnabled";
inline constexpr std::string_view CAN_OPEN_SETTINGS = "canOpenSettings";
inline constexpr std::string_view OPEN_SETTINGS = "openSettings";
inline constexpr std::string_view IS_REMOTE_NOTIFICATIONS_ENABLED = "isRemoteNotificationsEnabled";
inline constexpr std::string_view REGISTER_FOR_REMOTE_NOTIFICATIONS = "registerForRemoteNotifications";

// Android only.
inline constexpr std::string_view GET_ANDROID_ID = "getAndroidId";
// ZCommon::getAAID drops what this call returns.
inline constexpr std::string_view GET_AAID = "getAAID";
inline constexpr std::string_view GET_AMAZON_AD_ID = "getAmazonAdID";
inline constexpr std::string_view FLAG_KEEP_SCREEN_ON = "flagKeepScreenOn";
inline constexpr std::string_view GET_INSTALLER_PACKAGE_NAME = "getInstallerPackageName";
// Takes the sticky flag; the answer is read as a Bool.
inline constexpr std::string_view IMMERSIVE_MODE = "immersiveMode";
inline constexpr std::string_view GET_MANIFEST_METADATA = "getManifestMetadata";
inline constexpr std::string_view GET_RESOURCE_STRING = "getResourceString";
// The answer is JSON text that NotificationData::initByJson reads.
inline constexpr std::string_view GET_NOTIFICATION_DATA = "getNotificationData";
inline constexpr std::string_view CANCEL_ALL_NOTIFICATIONS = "cancelAllNotifications";
inline constexpr std::string_view DEVICE_INFO = "deviceInfo";

}  // namespace brinvale::NativeMethods
