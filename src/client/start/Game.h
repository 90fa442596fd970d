#pragma once

#include <exception>

#include "base/Object.h"
#include "client/start/init/AppInit.h"

namespace brinvale {

/// The whole game, for as long as the process lives. It plays one run after the other: a run begins with the start-up
/// and ends when the player reloads, changes the language or the account, or comes back after a long time.
class Game : public Object {
public:
    void init() override;

    /// Begins the first run. Later calls take the current run apart, wherever it stands, and begin the next one in a
    /// later turn. The server first hears what the player did last; it has a few seconds for it.
    void start();

    /// Ends the program, as closing the window does. The server hears the rest first, as before a restart; whoever asks
    /// twice doesn't want to wait.
    void quit();

protected:
    /// The steps of the start-up.
    virtual void addSteps(Sequence& sequence) = 0;
    /// The start-up has succeeded: builds the screens.
    virtual void onInitComplete() = 0;
    /// The start-up found no network: tries again after a pause.
    virtual void onNetworkLost();

    void onDispose() override;

private:
    void save(const Callback<bool>& then);
    void restart();
    void begin();
    void end();
    void onUncaught(std::exception_ptr thrown);

    Ref<AppInit> _appInit;
    bool _isSaving = false;  // for a restart or the end
    bool _isQuitting = false;
    TimerId _next = 0;  // begins the next run
    TimerId _pause = 0;
};

}  // namespace brinvale
