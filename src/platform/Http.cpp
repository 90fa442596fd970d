/*
 * Checks a request before it goes to the transport, and brings the transport's reports back to the
 * call. The HttpAnswer holds the HttpCall weakly, so a report for a call that was closed or let go
 * does nothing. Completing or failing disposes the call, which makes either of them the last
 * event.
 */
#include "platform/Http.h"

#include "base/Text.h"
#include "base/Turn.h"
#include "platform/Codecs.h"
#include "platform/Limits.h"

namespace brinvale {

namespace {

/// Why a request may not leave the program; empty when it may.
std::string refusal(const HttpRequest& request) {
    const std::string scheme = lowerCase(request.url.substr(0, request.url.find("//")));
    if (scheme != "http:" && scheme != "https:") return "only http and https addresses are loaded";
    if (request.url.size() > limits::ADDRESS_BYTES) return "the address is too long";
    // A line break would end the header early and let the rest pass as a header of its own.
    const auto hasLineBreak = [](const std::string& text) { return text.find_first_of("\r\n") != text.npos; };
    for (const auto& [name, value] : request.headers)
        if (hasLineBreak(name) || hasLineBreak(value)) return "a header has a line break";
    return "";
}

}  // namespace

HttpRequest HttpRequest::form(std::string url, const std::vector<std::pair<std::string, std::string>>& fields) {
    return {
        "POST", std::move(url), {{"Content-Type", "application/x-www-form-urlencoded"}}, toBytes(formEncode(fields))};
}

void HttpCall::onDispose() {
    // Emptied before it is called, so it runs at most once.
    if (auto stop = std::exchange(_stop, nullptr)) stop();
}

bool HttpAnswer::isOpen() const {
    const auto call = _call.lock();
    return call && !call->isDisposed();
}

void HttpAnswer::onClose(std::function<void()> stop) const {
    if (const auto call = _call.lock()) call->_stop = std::move(stop);
}

void HttpAnswer::status(int status) const {
    if (!isOpen()) return;
    const auto call = _call.lock();
    call->_status = status;
    call->onStatus.dispatch(status);
}

void HttpAnswer::progress(std::int64_t loaded, std::int64_t total) const {
    if (isOpen()) _call.lock()->onProgress.dispatch(loaded, total);
}

void HttpAnswer::complete(const Bytes& body) const {
    if (!isOpen()) return;
    // This reference keeps the call alive while listeners run, even if one lets go of it.
    const auto call = _call.lock();
    // The work is over, so disposing must not stop it.
    call->_stop = nullptr;
    call->onComplete.dispatch(body);
    call->dispose();
}

void HttpAnswer::fail(const std::string& message, int id) const {
    if (!isOpen()) return;
    const auto call = _call.lock();
    call->_stop = nullptr;
    call->onError.dispatch(Error(message, id));
    call->dispose();
}

Ref<HttpCall> Http::send(HttpRequest request) {
    const auto call = make<HttpCall>();
    const HttpAnswer answer(call);
    // Fails in a later turn, because the caller has to get the call first to listen to it.
    if (const std::string reason = refusal(request); !reason.empty())
        Turn::later([answer, reason] { answer.fail("The request was refused: " + reason, 0); });
    else
        _transport->send(std::move(request), answer);
    return call;
}

}  // namespace brinvale
