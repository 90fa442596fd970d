/*
 * Wraps the repeating loader as a single call with a success and a failure callback. The
 * constructor fixes the fields and the start time, init() connects the promise to succeed() and
 * giveUp() and then sends, and the base class handles retries in between.
 */
#include "client/service/connection/SingleRequest.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "platform/Platform.h"

namespace brinvale {

SingleRequest::SingleRequest(std::string url, Success onSuccess, Failure onFail, std::optional<UrlVariables> variables,
                             bool additionalTracking)
    : RepeatLoader(std::move(url), additionalTracking),
      _onSuccess(std::move(onSuccess)),
      _onFail(std::move(onFail)),
      _firstVariables(variables ? std::move(*variables) : sessionVariables()),
      _startTime(platform().clock().millis()) {
    setFails(MAX_FAILS);
}

void SingleRequest::init() {
    promise().then(on<&SingleRequest::succeed>(this)).failed(on<&SingleRequest::giveUp>(this));
    start(std::move(_firstVariables));
}

UrlVariables SingleRequest::sessionVariables() {
    const SessionData& session = context().sessionData();
    UrlVariables variables{{"pid", toText(session.pid())}, {"session_id", session.sessionId()}};
    if (session.isDebug()) variables.set("local", "1");
    return variables;
}

void SingleRequest::succeed(const Bytes& data) {
    _finished = true;
    // Measured from construction, so a success on the third attempt includes the retry waits of
    // 1000 and 2000 ms.
    _onSuccess({std::string(asText(data)), platform().clock().millis() - _startTime});
}

void SingleRequest::giveUp(const Error& error) {
    _finished = true;
    _onFail("onSingleRequestError " + url() + " status: " + toText(statusCode()) + " " + error.message() + " " +
                toText(error.id()),
            error);
}

void SingleRequest::onDispose() {
    // Lets go of both callbacks, and of what they capture, before the base class stops its timers
    // and closes its calls.
    _onSuccess = nullptr;
    _onFail = nullptr;
    RepeatLoader::onDispose();
}

}  // namespace brinvale
