#pragma once

#include "base/Object.h"

// Small motions of single controls. They end with their control.

namespace brinvale {

class IBaseControl;

/// Turns it round and round, once in so many seconds.
void spin(const Ref<IBaseControl>& control, double seconds);
/// Lets it swell for a moment, to say that something has changed.
void bump(const Ref<IBaseControl>& control);

}  // namespace brinvale
