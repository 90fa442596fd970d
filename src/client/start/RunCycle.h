#pragma once

#include <exception>

#include "base/Object.h"
#include "client/start/init/AppInit.h"

namespace brinvale {

class SaveGuard;

/// Plays one run after the other. A run begins with the start-up and ends when the player reloads, changes the language
/// or the account, or comes back after a long time.
class RunCycle : public Object {
public:
    void init() override;

    /// Begins the first run. Later calls take the current run apart, wherever it stands, and begin the next one in a
    /// later turn. The server first hears what the player did last; when it doesn't, the player is told, and may ask
    /// again.
    void start();

    /// Ends the program, as closing the window does. The server hears the rest first, as before a restart.
    void quit();

protected:
    /// A run has begun, with nothing in it but its error log: the steps of the start-up.
    virtual void addSteps(Sequence& sequence) = 0;
    /// The start-up has succeeded: builds the screens.
    virtual void onInitComplete() = 0;
    /// The start-up found no network: tries again after a pause.
    virtual void onNetworkLost();
    /// Takes the run apart.
    virtual void endRun();
    /// Behind an error screen a start would go on, and cover it in the end. Tells whether there was one.
    bool cancelStart();

    void onDispose() override;

private:
    void restart();
    void begin();
    void end();
    void onUncaught(std::exception_ptr thrown);

    Ref<AppInit> _appInit;
    Ref<SaveGuard> _guard;  // of the current run
    bool _isQuitting = false;
    TimerId _next = 0;  // begins the next run
    TimerId _pause = 0;
};

}  // namespace brinvale
