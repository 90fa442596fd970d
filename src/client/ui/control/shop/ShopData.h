#pragma once

#include <cstdint>
#include <string_view>

#include "base/Object.h"

namespace brinvale {

class ShipModel;

namespace ShopShipsState {
inline constexpr std::string_view SHIPS = "default";
inline constexpr std::string_view MY_SHIPS = "MY_SHIPS";
inline constexpr std::string_view EVENT_SHIPS = "EVENT_SHIPS";
inline constexpr std::string_view NEW_SHIPS = "NEW_SHIPS";
inline constexpr std::string_view MY_SHIP_DETAIL = "MY_SHIP_DETAIL";
}  // namespace ShopShipsState

/// For UIView::SHOP_SHIPS.
struct ShopShipsConfig {
    std::string_view state = ShopShipsState::SHIPS;
    std::int32_t slotUsage = 0;  ///< above 0, only the player's ships of that size are listed
    Ref<ShipModel> details{};    ///< opens on this ship's own page, with no way back to the lists
};

}  // namespace brinvale
