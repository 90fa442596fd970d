#pragma once

#include "base/Callback.h"
#include "base/Promise.h"

namespace brinvale {

struct KorvaneConnectResult;

/// Connects the account that is being played with an identity, and shows the player whatever comes of it. An answer is
/// followed even when the window that asked has closed.
class AccountConnection : public Object {
public:
    /// Seconds that the phone's own sign-in may take before the player is told.
    static constexpr int CONNECT_TIMEOUT = 120;

    /// It is told when the connected platforms may have changed, and the game goes on with the same account.
    explicit AccountConnection(Callback<> onChanged) : _onChanged(std::move(onChanged)) {}

    void connectFacebook();
    void connectPortal();
    void connectMobilePlatform();
    void cancelTimeout();

    /// Whether the server has connected the identity to the account that is being played, and not to another.
    static bool isCurrentPlayer(const KorvaneConnectResult& result);

private:
    void await(Promise<KorvaneConnectResult> answer);
    void onResult(const KorvaneConnectResult& result);
    void onError(const Error& error);
    void onTimeout();

    Callback<> _onChanged;
    int _timeout = 0;
};

}  // namespace brinvale
