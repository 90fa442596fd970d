#pragma once

#include <string>

namespace brinvale {

class Error;

/// The whole game, as one of its runs sees it.
class IGame {
public:
    virtual ~IGame() = default;

    /// Takes this run apart and begins the next. The server first hears what the player did last.
    virtual void start() = 0;

    /// Restarts with the next frame; with a message, shows that on the error screen instead. After swapping accounts
    /// the next run begins at the login screen.
    virtual void logout(const std::string& message = {}, bool swappingAccounts = false) = 0;
    virtual void cancelSwappingAccounts() = 0;

    /// The error screen with the texts that belong to the cause; without one it shows the information itself. Nothing
    /// happens while an error screen is shown.
    virtual void showErrorScreen(const Error* cause, const std::string& errorInfo) = 0;
    /// Its button restarts the game, or only closes the screen.
    virtual void showErrorScreenWithData(const std::string& title, const std::string& text, bool reloadApp = true) = 0;
};

}  // namespace brinvale
