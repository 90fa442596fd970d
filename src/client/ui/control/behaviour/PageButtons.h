#pragma once

#include "client/ui/BaseViewController.h"

namespace brinvale {

class ICanScroll;

/// Shows each of "btnPrev" and "btnNext" while its window's list has more on that side, however the list got there.
/// What the two do is the KeyboardTrait's matter.
class PageButtons : public BaseViewController {
public:
    void init() override;
    /// To be told again when the list has other items. Without a list both buttons are hidden.
    void follow(const Ref<ICanScroll>& list);

private:
    void refresh();

    Component<IBaseControl> _btnPrev, _btnNext;
    Ref<ICanScroll> _list;
};

/// One page back for -1, or on for 1. False when there is nothing on that side.
bool turnPage(ICanScroll& list, int step);

}  // namespace brinvale
