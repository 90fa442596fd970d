#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "platform/Timers.h"

namespace brinvale {

class HttpCall;

/// Asks the game server whether it has booked the payments that the store has consumed: often at first, then less
/// often, for about eight minutes or until none is left. The server names products and not payments, may be asked by
/// several requests at once, and confirms a product whenever it is asked; each payment counts once all the same.
class PaymentPing : public Object {
public:
    using ProductIds = std::vector<std::string>;

    /// After every reply: the product of each payment that it confirms, and the ids that have failed.
    UISignal2<const ProductIds&, const ProductIds&> received;
    /// A minute has gone by, and something is still pending.
    UISignal0 isLate;

    /// Begins to ask if anything is pending. While it is asking already, only a forced call begins anew.
    void ping(bool force = false);

    /// Another payment waits for its confirmation. Where the store's id stands for several products, it is for one of
    /// them.
    void addPending(const ProductIds& oneOf);

protected:
    void onDispose() override;

private:
    struct Payment {
        ProductIds oneOf;
        int sentBefore = 0;          // requests that had left already, whose replies say nothing about it
        bool wasPassedOver = false;  // by a reply
    };
    struct Request {
        Ref<HttpCall> call;
        TimerId timeout = 0;
    };

    void askAndWait();
    void send();
    void pingTimeout();
    void onReply(int serial, std::string_view text);
    void onFailure(int serial, const Error& error);
    std::size_t settle(const std::string& productId, int serial);
    void forget(int serial);
    void stopWhenDone();

    int _pingState = 0;     // the phase; 0 is idle
    int _stateCounter = 0;  // requests still to come in it
    TimerId _next = 0;
    std::vector<Payment> _pending;
    int _sent = 0;
    std::map<int, Request> _running;  // by their serial number
};

}  // namespace brinvale
