/*
 * Queues messages and posts the front one; a reply, an error or a long silence leads to finish(),
 * which starts the next. A message stays at the front of the queue while its call is under way.
 */
#include "billing/connection/Connection.h"

#include "base/Log.h"
#include "base/Text.h"
#include "platform/Platform.h"

namespace brinvale {

Promise<Json> Connection::sendMessage(std::string_view messageType, Json members) {
    // Set before the variables are merged, so a variable of this name can't replace it.
    members.set("message_type", messageType);
    for (const auto& [name, value] : _variables.members())
        if (!members.has(name)) members.set(name, value);

    log.debug("Queueing a {0} message", {messageType});
    const Promise<Json> outcome = _queue.emplace_back(members.write()).outcome.promise();
    processNext();
    return outcome;
}

void Connection::processNext() {
    // An open call holds the next message back; finish() clears it before coming here again.
    if (_call || _queue.empty() || isDisposed()) return;
    _call =
        platform().http().send({"POST", _apiUrl, {{"Content-type", "application/json"}}, toBytes(_queue.front().body)});
    _call->onProgress.add(on<&Connection::watchSilence>(this));
    _call->onComplete.add(on(this, "reply", [this](const Bytes& reply) { onReply(asText(reply)); }));
    _call->onError.add(on<&Connection::fail>(this));
    watchSilence();
}

void Connection::watchSilence() {
    // Each progress report begins the wait anew, so a long transfer goes on as long as no pause
    // lasts 60 seconds.
    platform().timers().cancel(_silence);
    const auto giveUp = on(this, "silence", [this] { fail(Error("Timeout.", HttpCall::NETWORK_ERROR)); });
    _silence = platform().timers().after(IDLE_SECONDS * 1000, giveUp);
}

void Connection::onReply(std::string_view text) {
    constexpr std::size_t QUOTED = 200;
    const Json reply = tryParseJson(text);
    const Json& error = reply["error"];
    // Compares the written JSON: the boolean true passes, while the text "true" would be written
    // with its quotes.
    if (reply["status"].write() == "true")
        finish().resolve(reply);
    else if (error.isObject())
        finish().reject(ResponseError(error["message"].asText(), error["code"].asInt()));
    else
        fail(Error("Malformed message from server:" + std::string(firstCharacters(text, QUOTED))));
}

void Connection::fail(const Error& error) { finish().reject(error); }

Deferred<Json> Connection::finish() {
    platform().timers().cancel(_silence);
    _call = nullptr;
    // Copied before pop_front() destroys the message that holds it. A waiting message is posted
    // before the caller settles this outcome.
    const Deferred<Json> outcome = _queue.front().outcome;
    _queue.pop_front();
    processNext();
    return outcome;
}

void Connection::onDispose() {
    platform().timers().cancel(_silence);
    _call = nullptr;
    _queue.clear();
}

}  // namespace brinvale
