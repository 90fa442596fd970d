#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "engine/Geometry.h"
#include "engine/Input.h"

namespace brinvale {

/// A hand that means one press easily makes two. The second in the same place within a quarter of a second is heard
/// only by what has met the first, and only while that one has done nothing for good. So steppers, arrows and speeches
/// may be pressed as quickly as one likes, and nothing is bought, collected or confirmed twice.
class DoubleClick {
public:
    /// Tells what the pointer does, unless it isn't meant. It asks what would take a press there; the world counts as
    /// nothing.
    void hear(const MouseInput& input, const std::function<Ref<Object>()>& findTaker,
              const std::function<void()>& tell);

    /// The press that is being told has done something for good. Without one this means nothing.
    void conclude() { _isConcluded |= _isTelling; }

private:
    bool isMeant(const MouseInput& press, const Ref<Object>& taker);

    std::optional<Weak<Object>> _taker;  // of the last press that was told, unless that became a drag
    Point _place;
    std::int64_t _time = 0;
    bool _isConcluded = false;
    bool _isDropped = false;  // the press that is going on
    bool _isTelling = false;
};

}  // namespace brinvale
