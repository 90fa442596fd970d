#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "platform/Timers.h"

namespace brinvale {

class HttpCall;

/// Asks the game server what has become of the purchases that the player waits for: often at first, then less often,
/// for about eight minutes or until none is left. Requests may overlap; a confirmation is told once all the same.
class PaymentPing : public Object {
public:
    using ProductIds = std::vector<std::string>;

    /// After every reply: the confirmed ids, and the failed ones. They needn't have been pending.
    UISignal2<const ProductIds&, const ProductIds&> received;
    /// It has asked for the last time, and something is still pending.
    UISignal0 gaveUp;

    /// Begins to ask. While it is asking already, only a forced call sends the next request early.
    void ping(bool force = false);

    void addPending(const std::string& productId);
    /// Stops asking when it was the last.
    void removePending(const std::string& productId);
    const ProductIds& pending() const { return _pending; }
    bool hasConfirmed(const std::string& productId) const { return _confirmedUpTo.contains(productId); }

protected:
    void onDispose() override;

private:
    struct Request {
        Ref<HttpCall> call;
        TimerId timeout = 0;
    };

    void send();
    void pingTimeout();
    void onReply(int serial, std::string_view text);
    void onFailure(int serial, const Error& error);
    void forget(int serial);
    void stopWhenDone();

    int _pingState = 0;     // the phase; 0 is idle
    int _stateCounter = 0;  // requests still to come in it
    TimerId _next = 0;
    ProductIds _pending;
    int _sent = 0;
    std::map<int, Request> _running;            // by their serial number
    std::map<std::string, int> _confirmedUpTo;  // requests up to this number had left before the id was confirmed
};

}  // namespace brinvale
