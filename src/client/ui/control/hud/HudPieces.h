#pragma once

#include <string_view>

#include "ui/base/IView.h"

// What the HUD's traits share.

namespace brinvale {

class IBaseControl;

/// One turn of the rays behind a button.
inline constexpr double SHINE_SECONDS = 4;

/// Puts the value into the text of a label of the tooltip, if there is one.
inline void fillTooltip(const Ref<IView>& tooltip, std::string_view label, const Value& value) {
    if (tooltip) tooltip->updateLocalizedProperty(tooltip->componentsMap()->itemFor<Object>(label), "text", {value});
}

/// The place of a button that comes and goes in a column of others. They close up or make room only when the pointer is
/// elsewhere, so that nobody presses what has just slid under it.
class ColumnPlace : public Object {
public:
    explicit ColumnPlace(Ref<IBaseControl> group) : _group(std::move(group)) {}
    void setShown(bool isShown);

private:
    void settle();
    bool isPointedAt() const;

    const Ref<IBaseControl> _group;
    bool _isShown = true;
};

}  // namespace brinvale
