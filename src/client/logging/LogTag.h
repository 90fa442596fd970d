#pragma once

#include <string_view>

/// The tags by which error reports are sorted.
namespace brinvale::LogTag {

inline constexpr std::string_view UNCAUGHT = "UNCAUGHT";
inline constexpr std::string_view APP_INIT = "APP_INIT";
inline constexpr std::string_view MATERIAL = "MATERIAL";
inline constexpr std::string_view FRIEND = "FRIEND";
inline constexpr std::string_view CLIENT = "CLIENT";                ///< the client contradicts itself
inline constexpr std::string_view COMMUNICATION = "COMMUNICATION";  ///< the server refused something
inline constexpr std::string_view UI = "UI";
inline constexpr std::string_view DIFF = "DIFF";              ///< client and server count differently
inline constexpr std::string_view NEED_CHECK = "NEED_CHECK";  ///< what should never happen

}  // namespace brinvale::LogTag
