/*
 * Registers a ticker on the synchronized clock, and rewrites the text when the second has changed.
 * Once the end is reached, or the label is gone, it disposes of itself; an end already past at the
 * start is therefore told on a tick too.
 */
#include "client/ui/control/pieces/Countdown.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

void Countdown::init() {
    write(context().synchronizedTime().timestamp());
    // By the frame and not by a trigger of its own: all countdowns on the screen change together.
    context().synchronizedTime().addTicker(on<&Countdown::tick>(this));
}

void Countdown::tick() {
    if (_label && _label->isDisposed()) return dispose();
    const std::int64_t now = context().synchronizedTime().timestamp();
    if (now != _written) write(now);
    if (now < _end) return;
    dispose();
    _onEnd();
}

void Countdown::write(std::int64_t now) {
    _written = now;
    // A late frame shows no time left: 105 with an end of 100 is written as from 100 to 100.
    now = std::min(now, _end);
    const std::string time = _style == Style::EVENT ? Utils::createEventTimeString(now, _end)
                                                    : Utils::createTimeString(now, _end, _style == Style::COLONS);
    _label ? _label->setText(time) : _writer(time);
}

}  // namespace brinvale
