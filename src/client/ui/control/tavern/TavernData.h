#pragma once

#include <string_view>

#include "base/Object.h"

namespace brinvale {

class ShipModel;

namespace TavernState {
inline constexpr std::string_view CAPTAINS = "TavernState.CAPTAINS";
inline constexpr std::string_view EVENT_CAPTAINS = "TavernState.EVENT_CAPTAINS";
inline constexpr std::string_view MY_CAPTAINS = "TavernState.MY_CAPTAINS";
inline constexpr std::string_view CHOOSE_CAPTAIN = "TavernState.CHOOSE";
}  // namespace TavernState

/// For UIView::TAVERN.
struct TavernData {
    std::string_view state = TavernState::CAPTAINS;
    Ref<ShipModel> ship{};  ///< the one that needs a captain
};

}  // namespace brinvale
