/*
 * Collects finger events between frames and sends them on as one event per frame, with an entry
 * for each finger id.
 */
#include "client/service/touch/TouchProcessor.h"

#include <algorithm>

#include "platform/Platform.h"

namespace brinvale {

void TouchProcessor::init() {
    onTouch().add(on<&TouchProcessor::onFinger>(this));
    platform().loop().onFrame.add(on<&TouchProcessor::onFrame>(this));
}

void TouchProcessor::onFinger(const TouchEvent& event) {
    _isTouched = true;
    // A known finger hands its last position on: moving from x 10 to 14, its entry holds 14 and
    // then 10. A new one holds the same position twice.
    const auto known = std::ranges::find(_touches, event.id, &TouchData::touchPointID);
    if (known == _touches.end())
        _touches.push_back({event.id, event.kind, event.x, event.y, event.x, event.y});
    else
        *known = {event.id, event.kind, event.x, event.y, known->currentX, known->currentY};
}

void TouchProcessor::onFrame() {
    // The first frame without events forgets all fingers.
    if (std::exchange(_isTouched, false))
        dispatchEvent(TouchProcessorEvent(_touches));
    else
        _touches.clear();
}

void TouchProcessor::onDispose() {
    onTouch().remove(on<&TouchProcessor::onFinger>(this));
    platform().loop().onFrame.remove(on<&TouchProcessor::onFrame>(this));
    EventDispatcher::onDispose();
}

}  // namespace brinvale
