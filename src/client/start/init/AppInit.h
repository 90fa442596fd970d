#pragma once

#include <functional>

#include "client/start/init/Sequence.h"

namespace brinvale {

/// The start-up of one run: its sequence of steps, and what a failure means for the player.
class AppInit : public Object {
public:
    /// Both are called at most once, and neither after cancel().
    struct Outcome {
        Callback<> onComplete;
        Callback<> onNetworkLost;  ///< the start-up failed for want of a network, so it is worth another try
    };

    explicit AppInit(Outcome outcome) : _outcome(std::move(outcome)) {}

    void start(const std::function<void(Sequence&)>& addSteps);
    bool running() const { return _sequence && _sequence->running(); }
    void cancel();

protected:
    void onDispose() override;

private:
    void onFailure(const Error& error);

    Outcome _outcome;
    Ref<Sequence> _sequence;
};

}  // namespace brinvale
