#pragma once

#include "ui/base/Behaviours.h"
#include "ui/lists/ICanScroll.h"

namespace brinvale {

/// Shows each of the two buttons while there is a page on its side. Nothing for a view that lacks one of them.
inline void showPageButtons(const ICanScroll& list, const Ref<IBaseControl>& previous, const Ref<IBaseControl>& next) {
    if (!previous || !next) return;
    previous->setVisible(list.scrollPosition() > 0);
    next->setVisible(list.page() < list.lastPage());
}

}  // namespace brinvale
