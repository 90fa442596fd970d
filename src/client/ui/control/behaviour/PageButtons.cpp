#include "client/ui/control/behaviour/PageButtons.h"

#include "ui/lists/ICanScroll.h"

namespace brinvale {
namespace {

/// A list that was dragged by less than a page is still on its first, and yet has something before it.
bool hasMoreTowards(const ICanScroll& list, int step) {
    return step < 0 ? list.scrollPosition() > 0 : list.page() < list.lastPage();
}

}  // namespace

void PageButtons::init() {
    bindOptional("btnPrev", _btnPrev);
    bindOptional("btnNext", _btnNext);
}

void PageButtons::follow(const Ref<ICanScroll>& list) {
    BaseController::stop();
    _list = list;
    if (list) {
        const auto changed = on<&PageButtons::refresh>(this);
        mapSignal(list->onScrollPositionChanged(), changed);
        mapSignal(list->onMaxScrollPositionChanged(), changed);
        mapSignal(list->onResized(), changed);
    }
    refresh();
}

void PageButtons::refresh() {
    if (_btnPrev) _btnPrev->setVisible(_list && hasMoreTowards(*_list, -1));
    if (_btnNext) _btnNext->setVisible(_list && hasMoreTowards(*_list, 1));
}

bool turnPage(ICanScroll& list, int step) {
    if (!hasMoreTowards(list, step)) return false;
    const int page = list.page() + step;
    page < 0 ? list.setScrollPosition(0) : list.setPage(page);
    return true;
}

}  // namespace brinvale
