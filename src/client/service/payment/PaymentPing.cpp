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
constexpr int PING_TIMERS[] = {0, 10, 4, 10};
constexpr int PING_TIMEOUT_MS = 300'000;

PaymentPing::ProductIds productIdsOf(const Json& member) {
    const std::string text = member.asText();
    PaymentPing::ProductIds ids;
    for (const std::string_view id : split(text, ','))
        if (!id.empty()) ids.emplace_back(id);
    return ids;
}

}  // namespace

void PaymentPing::addPending(const std::string& productId) {
    if (!productId.empty() && !std::ranges::count(_pending, productId)) _pending.push_back(productId);
}

void PaymentPing::removePending(const std::string& productId) {
    std::erase(_pending, productId);
    stopWhenDone();
}

void PaymentPing::stopWhenDone() {
    if (!_pending.empty()) return;
    _pingState = NO_PING;
    platform().timers().cancel(_next);
}

void PaymentPing::ping(bool force) {
    if (isDisposed() || (_pingState != NO_PING && !force)) return;
    if (_pingState == NO_PING) {
        _pingState = EXPECTING;
        _stateCounter = PING_COUNTERS[EXPECTING];
    }
    if (GameContext::exists() && context().find<SessionData>()) send();
    platform().timers().cancel(_next);
    _next = platform().timers().after(PING_TIMERS[_pingState] * 1000, on<&PaymentPing::pingTimeout>(this));
}

void PaymentPing::pingTimeout() {
    if (_stateCounter > 0) {
        --_stateCounter;
    } else {
        _pingState = (_pingState + 1) % std::ssize(PING_COUNTERS);
        _stateCounter = PING_COUNTERS[_pingState];
    }
    if (_pingState != NO_PING) return ping(true);
    if (!_pending.empty()) gaveUp.dispatch();
}

void PaymentPing::send() {
    const SessionData& session = context().sessionData();
    const std::string pending = Value(Value::List(_pending.begin(), _pending.end())).asText();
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
    for (const std::string& id : productIdsOf(reply["confirmed"])) {
        if (serial <= _confirmedUpTo[id]) continue;
        _confirmedUpTo[id] = _sent;
        confirmed.push_back(id);
        std::erase(_pending, id);
    }
    const ProductIds failed = productIdsOf(reply["failed"]);
    for (const std::string& id : failed) std::erase(_pending, id);

    received.dispatch(confirmed, failed);
    stopWhenDone();
}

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
    gaveUp.removeAll();
}

}  // namespace brinvale
