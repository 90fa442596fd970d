#pragma once

#include "base/Log.h"

namespace brinvale {

/// The framework's remarks to whoever writes views: an unknown state, a missing component. They fail tests and
/// rehearsals, but are no matter for the server's error log.
inline constexpr std::string_view UI_TRACE = "UITrace";
inline constexpr Logger uiTrace(UI_TRACE);

}  // namespace brinvale
