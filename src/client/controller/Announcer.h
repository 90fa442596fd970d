#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class IWindows;

/// Opens the windows that the player hasn't asked for. The server may answer while the game is still loading, and some
/// of these windows hand out rewards: what comes before there are windows waits here, in its order.
class Announcer : public Object {
public:
    void announce(std::function<void(IWindows&)> open);

    /// After so many seconds, in the city, when no other window is open; once for as long as the program runs.
    void askForRating(std::int32_t delay);

private:
    void deliver();
    void showRateBox();

    std::vector<std::function<void(IWindows&)>> _waiting;
};

}  // namespace brinvale
