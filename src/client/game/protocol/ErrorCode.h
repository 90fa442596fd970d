/*
 * Gathers the codes by which failures are recognised, in groups by origin and meaning. Most are
 * texts, to be compared as they arrive, while the ids in the last group are mainly numbers. The
 * groups share plain types, so the compiler doesn't notice when a severity is compared with a
 * refusal.
 */
#pragma once

#include <string_view>

#include "platform/Http.h"

namespace brinvale {

/// The codes of failures. They come from the game server, from the client's
/// own connection and start-up, and from the network.
namespace ErrorCode {

// The client's own.
inline constexpr std::string_view TASK_CORRUPTED_XML = "101";
// Compare these texts only for equality: as texts, "1003" sorts before "101".
inline constexpr std::string_view LOGIN = "102";
inline constexpr std::string_view UPDATE = "103";
inline constexpr std::string_view GPU_INIT = "104";
inline constexpr std::string_view UI_INIT = "105";
inline constexpr std::string_view WATCHDOG_TIMEOUT = "106";
inline constexpr std::string_view TASK_IO_ERROR = "107";
inline constexpr std::string_view TASK_SECURITY_ERROR = "108";
inline constexpr std::string_view RENDER_CONTEXT_NOT_AVAILABLE = "109";
inline constexpr std::string_view TASK_WRONG_COLLECTION_ID = "110";

// How severe the server finds something.
inline constexpr std::string_view ERROR = "0";
inline constexpr std::string_view WARNING = "1";
inline constexpr std::string_view NOTICE = "2";
inline constexpr std::string_view INFO = "3";
inline constexpr std::string_view DEBUG = "4";
// The numbers don't rank severity: from "0" to "4" they go down from error to debug, and from here
// on they go up again. A test such as "at least an error" has to name the codes.
inline constexpr std::string_view CRITICAL = "5";
inline constexpr std::string_view ALERT = "6";
inline constexpr std::string_view EMERGENCY = "7";

// The server's refusals.
inline constexpr std::string_view WARNING_CD = "1003";
inline constexpr std::string_view MAINTENANCE = "1004";
inline constexpr std::string_view PLAYER_MAINTENANCE = "1005";
inline constexpr std::string_view PLAYER_BANNED = "1006";
inline constexpr std::string_view PLAYER_NOT_FOUND = "1007";
inline constexpr std::string_view INVALID_SESSION = "1008";
inline constexpr std::string_view WRONG_SESSION = "1009";  ///< the account is logged in elsewhere
inline constexpr std::string_view EXPIRED_SESSION = "1010";
inline constexpr std::string_view INVALID_BUILD_VERSION = "1011";
inline constexpr std::string_view INCOMPATIBLE_CONTENT = "1012";
inline constexpr std::string_view FORBIDDEN_CONTENT = "1013";
inline constexpr std::string_view COLLECTION_IN_FUTURE = "2000";
inline constexpr std::string_view COLLECTION_IN_PAST = "2001";
// The order turns round here: for collections the future comes before the past, for tasks the past
// comes first.
inline constexpr std::string_view TASK_IN_PAST = "2002";
inline constexpr std::string_view TASK_IN_FUTURE = "2003";
inline constexpr std::string_view TASK_NOT_BOOKED = "2100";
inline constexpr std::string_view COLLECTION_OUT_OF_TURN = "2101";

// Ids of errors.
inline constexpr int LOGIN_VALIDATION_ERROR = 1016;
// A number, unlike the refusals above, though it lies close to their range; it needs converting
// before it can be compared with one of them.
inline constexpr int GO_TO_STORE = 1018;
inline constexpr int USER_CANCELLED_ACTION = 1019;
inline constexpr int OPERATION_DISABLED_CANCELLED_IOS = 10999;
inline constexpr int DISPLAY_SCRIPT_LONG_EXEC = 1502;
inline constexpr int MOBILE_LOGIN_TIMEOUT = 1999;
// Taken from HttpCall, so that it follows the network layer's value.
inline constexpr int DISPLAY_NO_NETWORK = HttpCall::NETWORK_ERROR;
// Written out by itself, so it doesn't follow a change of the number above.
inline constexpr std::string_view DISPLAY_NO_NETWORK_STRING = "2032";
// Two ids stand for the same outcome, so a test has to search the array.
inline constexpr int USER_CANCELLED_ACTION_GP[] = {8, 12501};

}  // namespace ErrorCode

}  // namespace brinvale
