/*
 * Passes pointer input on, except for presses that isMeant turns down and the releases that belong
 * to them; moves and the wheel still get through.
 */
#include "engine/DoubleClick.h"

#include <cmath>

#include "base/Uncaught.h"
#include "platform/Platform.h"

namespace brinvale {

void DoubleClick::hear(const MouseInput& input, const std::function<Ref<Object>()>& findTaker,
                       const std::function<void()>& tell) {
    constexpr double RADIUS = 8;
    // Straying further than this forgets the last press, so the next one is heard however soon it
    // comes.
    if (std::hypot(input.x - _place.x, input.y - _place.y) > RADIUS) _taker.reset();
    if (input.kind == MouseInput::DOWN) _isDropped = !isMeant(input, findTaker());
    if (_isDropped && (input.kind == MouseInput::DOWN || input.kind == MouseInput::UP)) return;
    _isTelling = true;
    guarded(tell);
    _isTelling = false;
}

bool DoubleClick::isMeant(const MouseInput& press, const Ref<Object>& taker) {
    constexpr std::int64_t MILLISECONDS = 250;
    const std::int64_t now = platform().clock().millis();
    // One that is gone is still another than none.
    const bool isSame = _taker && !_taker->owner_before(taker) && !taker.owner_before(*_taker);
    // A refused press doesn't renew the time. If presses come at 0, 200 and 300 milliseconds and
    // the second is refused, the third is heard, 300 after the first.
    if (_taker && now - _time < MILLISECONDS && (_isConcluded || !isSame)) return false;
    _taker = taker, _place = {press.x, press.y}, _time = now, _isConcluded = false;
    return true;
}

}  // namespace brinvale
