#pragma once

#include <string_view>

namespace brinvale {

/// Whether it is one of the few warnings that come in faultless play, too, or that do so while the game starts. No
/// terminal shows them: neither the player's nor that of the server, which hears of every warning.
bool isHarmlessWarning(std::string_view text, bool isStarting);

}  // namespace brinvale
