#pragma once

#include <string_view>

namespace brinvale {

/// Names a window, and says where it sits on the rectangle that it is shown for. The ids below are never shown
/// themselves: every open window has a copy of its own, and is known by being that very object.
class UIView {
public:
    constexpr explicit UIView(std::string_view modelName) : _modelName(modelName) {}

    /// The one shared id of a model name.
    static const UIView& withId(std::string_view modelName);

    /// The name of the view in the UI package.
    constexpr std::string_view modelName() const { return _modelName; }
    /// Whether both name the same kind of window.
    constexpr bool is(const UIView& other) const { return _modelName == other._modelName; }

    /// For other anchors at one opening: `UIView::TEXT_HINT.clone().viewRelative(0, 1)`.
    constexpr UIView clone() const {
        UIView copy = *this;
        copy.onStage = false;
        return copy;
    }

    constexpr UIView& targetRelative(double x, double y, bool percent = true) {
        targetRelativeX = x, targetRelativeY = y, _targetRelativePercent = percent;
        return *this;
    }
    constexpr UIView& viewRelative(double x, double y) {
        viewRelativeX = x, viewRelativeY = y;
        return *this;
    }
    constexpr UIView& setFailHitTest() {
        _failHitTest = true;
        return *this;
    }

    /// Whether the target anchor is in fractions of the bounds, or in their units from the top left corner.
    constexpr bool targetRelativePercent() const { return _targetRelativePercent; }
    /// Whether taps pass through the window to the world.
    constexpr bool failHitTest() const { return _failHitTest; }

    double targetRelativeX = 0.5, targetRelativeY = 0.5;  ///< the anchor in the bounds
    double viewRelativeX = 0.5, viewRelativeY = 0.5;      ///< the point of the window that lies on it, in fractions
    bool autoResize = false;
    bool autoPosition = true;  ///< off, the window stays where its view puts it
    bool onStage = false;      ///< of an open window: placed on the stage, not over the world

#define VIEW(NAME, ...) static const UIView NAME;
#include "client/service/screens/AllViews.h"
    /// The id of a controller that has no window.
    static const UIView NULL_VIEW;

private:
    std::string_view _modelName;
    bool _targetRelativePercent = true;
    bool _failHitTest = false;
};

}  // namespace brinvale
