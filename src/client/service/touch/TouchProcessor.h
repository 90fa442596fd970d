#pragma once

#include <vector>

#include "base/EventDispatcher.h"
#include "platform/Touches.h"

namespace brinvale {

/// A finger: what it did last, and where it was before that.
struct TouchData {
    int touchPointID;
    TouchEvent::Kind currentType;
    double currentX, currentY;
    double previousX, previousY;
};

struct TouchProcessorEvent : Event {
    static constexpr std::string_view TOUCH = "TouchProcessorEvent.TOUCH";

    explicit TouchProcessorEvent(const std::vector<TouchData>& touches) : Event(TOUCH), touches(touches) {}

    const std::vector<TouchData>& touches;  ///< in the order in which they came, lifted ones included
};

/// Gathers what fingers do and tells it once a frame. A frame in which none does anything forgets them all.
class TouchProcessor : public EventDispatcher {
public:
    void init() override;

protected:
    void onDispose() override;

private:
    void onFinger(const TouchEvent& event);
    void onFrame();

    std::vector<TouchData> _touches;
    bool _isTouched = false;  // since the last frame
};

}  // namespace brinvale
