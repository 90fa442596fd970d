#include "engine/DoubleClick.h"

#include <cmath>
#include <utility>

namespace brinvale {

bool DoubleClick::isMeantForAnother(const MouseInput& input, const std::function<Ref<Object>()>& findTaker) {
    constexpr double RADIUS = 8;
    if (std::hypot(input.x - _pressedAt.x, input.y - _pressedAt.y) > RADIUS) _clicked.reset();
    if (input.kind == MouseInput::UP) return std::exchange(_isDropped, false);
    if (input.kind != MouseInput::DOWN) return false;

    const Ref<Object> taker = findTaker();
    // One that is gone is still another than none.
    const bool isSame = !_clicked || (!_clicked->owner_before(taker) && !taker.owner_before(*_clicked));
    _isDropped = input.clicks % 2 == 0 && !isSame;
    if (_isDropped) return true;
    _clicked = taker;
    _pressedAt = {input.x, input.y};
    return false;
}

}  // namespace brinvale
