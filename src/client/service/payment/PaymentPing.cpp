/*
 * Repeats a request on a timer until no payment is pending or the phases run out. ping() starts
 * the first phase; from there askAndWait() and pingTimeout() take turns through the timer _next.
 * Replies come independently of that timer and perhaps out of order, so each request has a serial
 * number, which is compared with a payment's sentBefore to tell whether the reply can speak about
 * it.
 */
#include "client/service/payment/PaymentPing.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/utils/Texts.h"
#include "platform/Json.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr int NO_PING = 0;
constexpr int EXPECTING = 1;
// For each phase: how many requests follow its first, and the seconds after each.
constexpr int PING_COUNTERS[] = {0, 6, 30, 30};
// A phase sends one request more than its counter says: 7 at 10 seconds, 31 at 4 and 31 at 10,
// which makes 70 + 124 + 310 = 504 seconds.
constexpr int PING_TIMERS[] = {0, 10, 4, 10};
// Longer than the pauses between requests, so slow requests overlap.
constexpr int PING_TIMEOUT_MS = 300'000;

PaymentPing::ProductIds productIdsOf(const Json& member) {
    const std::string text = member.asText();
    PaymentPing::ProductIds ids;
    for (const std::string_view id : split(text, ','))
        if (!id.empty()) ids.emplace_back(id);
    return ids;
}

}  // namespace

void PaymentPing::addPending(const ProductIds& oneOf) {
    // An empty list is refused because no reply could settle it. With _sent at 3, requests 1 to 3
    // left without this payment, and the reply to request 4 is the first that counts.
    if (!oneOf.empty()) _pending.push_back({oneOf, _sent});
}

void PaymentPing::stopWhenDone() {
    if (!_pending.empty()) return;
    _pingState = NO_PING;
    platform().timers().cancel(_next);
}

void PaymentPing::ping(bool force) {
    if (isDisposed() || _pending.empty() || (_pingState != NO_PING && !force)) return;
    _pingState = EXPECTING;
    _stateCounter = PING_COUNTERS[EXPECTING];
    askAndWait();
}

void PaymentPing::askAndWait() {
    // Without a session nothing is sent, but the schedule goes on.
    if (GameContext::exists() && context().find<SessionData>()) send();
    // A forced ping may come while a timer is set; if that stayed, both would go on asking.
    platform().timers().cancel(_next);
    _next = platform().timers().after(PING_TIMERS[_pingState] * 1000, on<&PaymentPing::pingTimeout>(this));
}

void PaymentPing::pingTimeout() {
    if (_stateCounter > 0) {
        --_stateCounter;
    } else {
        // After the last phase, (3 + 1) % 4 gives NO_PING, and the asking ends.
        _pingState = (_pingState + 1) % std::ssize(PING_COUNTERS);
        _stateCounter = PING_COUNTERS[_pingState];
        if (_pingState == EXPECTING + 1) isLate.dispatch();
    }
    if (_pingState != NO_PING) return askAndWait();
    // The server knows of no such payment in this run. If it has booked it, the next login tells.
    std::erase_if(_pending, [](const Payment& payment) { return payment.wasPassedOver; });
}

void PaymentPing::send() {
    const SessionData& session = context().sessionData();
    // Payments that share a product name it once here; settle() works out how many of them a
    // confirmation covers.
    Value::List ids;
    for (const Payment& payment : _pending)
        for (const std::string& id : payment.oneOf)
            if (!std::ranges::count(ids, Value(id))) ids.emplace_back(id);
    const std::string pending = Value(ids).asText();
    log.debug("Payment result ping: {0}", {pending});

    const int serial = ++_sent;
    const auto failed = on(this, "failed", [this, serial](const Error& error) { onFailure(serial, error); });
    Request& request = _running[serial];
    request.call =
        platform().http().send({.url = session.paymentPingURL() + "&pid=" + toText(session.pid()) +
                                       "&session_id=" + session.sessionId() + "&pending_payments=" + pending});
    request.call->onComplete.add(
        on(this, "reply", [this, serial](const Bytes& reply) { onReply(serial, asText(reply)); }));
    request.call->onError.add(failed);
    request.timeout =
        platform().timers().after(PING_TIMEOUT_MS, on(this, "timeout", [failed] { failed.call(Error("Timeout.")); }));
}

void PaymentPing::onReply(int serial, std::string_view text) {
    const Json reply = tryParseJson(text);
    if (!reply.isObject())
        return onFailure(serial,
                         Error("The reply is no JSON object (" + toText(_running[serial].call->status()) + ")"));
    forget(serial);

    ProductIds confirmed;
    // An id goes in once for each payment it confirms, and not at all when settle() returns 0.
    for (const std::string& id : productIdsOf(reply["confirmed"]))
        confirmed.insert(confirmed.end(), settle(id, serial), id);
    const ProductIds failed = productIdsOf(reply["failed"]);
    for (const std::string& id : failed) settle(id, serial);
    // Must follow the settling, or the payments that this reply names would already count as
    // passed over by it.
    for (Payment& payment : _pending) payment.wasPassedOver |= payment.sentBefore < serial;

    received.dispatch(confirmed, failed);
    stopWhenDone();
}

/// Takes the payments for that product off the list, and tells how many of them this reply confirms. The goods of one
/// that an earlier reply has passed over may have come with the login, so beside others it doesn't count.
std::size_t PaymentPing::settle(const std::string& productId, int serial) {
    std::size_t asked = 0, passedOver = 0;
    std::erase_if(_pending, [&](const Payment& payment) {
        // A payment added after this request had left stays on the list, even if its product
        // matches.
        if (serial <= payment.sentBefore || !std::ranges::count(payment.oneOf, productId)) return false;
        ++(payment.wasPassedOver ? passedOver : asked);
        return true;
    });
    // Two payments that no earlier reply has passed over give 2, whatever else was removed with
    // them; three that were all passed over give 1; no match gives 0.
    return asked > 0 ? asked : std::min<std::size_t>(passedOver, 1);
}

// Marks no payment as passed over, because a failed request tells nothing about them.
void PaymentPing::onFailure(int serial, const Error& error) {
    forget(serial);
    log.warnVerbose("Ping failed: {0}", {error.message()}, {}, &error);
    stopWhenDone();
}

void PaymentPing::forget(int serial) {
    platform().timers().cancel(_running[serial].timeout);
    _running.erase(serial);
}

void PaymentPing::onDispose() {
    while (!_running.empty()) forget(_running.begin()->first);
    platform().timers().cancel(_next);
    received.removeAll();
    isLate.removeAll();
}

}  // namespace brinvale
