#pragma once

#include "base/Signal.h"

namespace brinvale {

struct TouchEvent {
    enum Kind { BEGIN, MOVE, END };

    Kind kind;
    int id;       ///< the finger's, from its beginning to its end
    double x, y;  ///< pixels of the window
};

/// Every finger on the window, in the first part of a turn. The first of them also arrives as the mouse.
UISignal1<const TouchEvent&>& onTouch();

}  // namespace brinvale
