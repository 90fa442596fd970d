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
    mapSignal(_target->onScrollPositionChanged(), on<&ScrollerPositionMap::remember>(this));
    mapSignal(_target->onDataProviderChanged(), on<&ScrollerPositionMap::restore>(this));
}

void ScrollerPositionMap::remember() {
    if (const auto& items = _target->dataProvider()) _positions[items] = _target->scrollPosition();
}

void ScrollerPositionMap::restore() {
    if (const auto& items = _target->dataProvider()) _target->setScrollPosition(_positions[items]);
}

}  // namespace brinvale
