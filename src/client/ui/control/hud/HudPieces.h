#pragma once

#include <string_view>

#include "ui/base/IView.h"

// What the HUD's traits share.

namespace brinvale {

/// One turn of the rays behind a button.
inline constexpr double SHINE_SECONDS = 4;

/// Puts the value into the text of a label of the tooltip, if there is one.
inline void fillTooltip(const Ref<IView>& tooltip, std::string_view label, const Value& value) {
    if (tooltip) tooltip->updateLocalizedProperty(tooltip->componentsMap()->itemFor<Object>(label), "text", {value});
}

}  // namespace brinvale
