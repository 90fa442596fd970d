#pragma once

#include "base/Object.h"
#include "client/model/ChangeData.h"

// Small motions of single controls, which end with their control, and the gains that rise from them.

namespace brinvale {

class IBaseControl;

/// Turns it round and round, once in so many seconds.
void spin(const Ref<IBaseControl>& control, double seconds);
/// Lets it swell for a moment, to say that something has changed.
void bump(const Ref<IBaseControl>& control);

/// Shows it, and lets it fade within a second: the mark on a card that was just bought.
void stamp(const Ref<IBaseControl>& control);

/// Lets a gain rise from the button that took it, in a window of its own on that layer.
void showGainOver(const IBaseControl& button, const BaseChangeData& gain, int layer);
/// For a window that closes: gains on its layer would keep the game dimmed until they have faded.
void hideGains();

}  // namespace brinvale
