#pragma once

#include <string_view>

namespace brinvale {

/// Where a ship or a captain came from. The server keeps the text as it is.
namespace SourceType {
inline constexpr std::string_view UNKNOWN = "";
inline constexpr std::string_view SHOP = "shop";
inline constexpr std::string_view REWARD = "reward";
inline constexpr std::string_view VINTAGE_OFFER = "vintage_offer";
inline constexpr std::string_view MERCHANT_OFFER = "merchant_offer";
inline constexpr std::string_view ITEMS_OFFER = "items_offer";
inline constexpr std::string_view LOST_TREASURE = "lost_treasure";
inline constexpr std::string_view GLOBAL_CONTRACTOR = "global_contractor";
}  // namespace SourceType

}  // namespace brinvale
