#pragma once

#include "base/Callback.h"

namespace brinvale {

/// Stands between a run and its end, so that no action of the player is given up without a word: the end waits until
/// the server has confirmed everything, or until the player knows that it hasn't and asks again.
class SaveGuard : public Object {
public:
    /// Calls as soon as nothing is left to confirm. When that takes more than a few seconds the window of the lost
    /// connection opens. The next request tries for as long again, and then goes through. A later request replaces an
    /// earlier.
    void leave(const Callback<>& then);

    /// For the server.
    bool isWaiting() const { return _isWaiting; }

private:
    void onFinished(bool everythingConfirmed);
    void letGo() { std::exchange(_then, nullptr)(); }

    Callback<> _then;
    bool _isWaiting = false;
    bool _hasTold = false;  // the player knows that not everything is saved
};

}  // namespace brinvale
