#pragma once

#include <functional>
#include <optional>

#include "engine/Geometry.h"
#include "engine/Input.h"

namespace brinvale {

/// Keeps the second press of a double click, and its release, from what has come under the pointer since the first.
class DoubleClick {
public:
    /// Told of all that the pointer does. It asks what would take a press there; the world counts as nothing.
    bool isMeantForAnother(const MouseInput& input, const std::function<Ref<Object>()>& findTaker);

private:
    std::optional<Weak<Object>> _clicked;  // what took the last press, unless that became a drag
    Point _pressedAt;
    bool _isDropped = false;  // the press that is going on
};

}  // namespace brinvale
