#include "client/ui/control/behaviour/ScrollerPositionMap.h"

#include "ui/lists/ListControl.h"

namespace brinvale {

void ScrollerPositionMap::setTarget(Ref<ListControl> list) {
    BaseController::stop();
    _target = std::move(list);
    if (started()) listen();
}

void ScrollerPositionMap::start() {
    BaseViewController::start();
    listen();
}

void ScrollerPositionMap::listen() {
    if (!_target) return;
    _shown = _target->dataProvider();
    mapSignal(_target->onScrollPositionChanged(), on<&ScrollerPositionMap::remember>(this));
    mapSignal(_target->onDataProviderChanged(), on<&ScrollerPositionMap::restore>(this));
}

void ScrollerPositionMap::remember() {
    // A list that is given fewer items scrolls back before it says so; that is no position of theirs.
    if (_shown && _shown == _target->dataProvider()) _positions[_shown] = _target->scrollPosition();
}

void ScrollerPositionMap::restore() {
    _shown = _target->dataProvider();
    if (_shown) _target->setScrollPosition(_positions[_shown]);
}

}  // namespace brinvale
