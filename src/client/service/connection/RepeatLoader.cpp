/*
 * Sends one request as often as needed until an attempt succeeds or the permitted number of
 * failures is reached, and settles one promise with the outcome. start() opens an attempt and its
 * handlers lead to onComplete() or onError(), while a shared timer leads to onTimeout(). Failures
 * meet in fail(), which either schedules another start() or rejects. Several attempts can be open
 * at once, because one that timed out is left running beside its successor.
 */
#include "client/service/connection/RepeatLoader.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/game/protocol/AES.h"
#include "platform/Codecs.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr std::int64_t BURST = 1000;       // milliseconds between two requests that are worth a line
constexpr std::int64_t DENSE_BURST = 200;  // … and worth a warning

/// The request that was made last, by any loader.
struct LastSent {
    // Weak, so that this record doesn't keep a finished loader alive. Once the loader is gone,
    // noticeBurst() has nothing to compare with.
    Weak<RepeatLoader> loader;
    std::int64_t time = 0;
};

}  // namespace

RepeatLoader::RepeatLoader(std::string url, bool additionalTracking)
    : _url(std::move(url)), _additionalTracking(additionalTracking) {}

Promise<Bytes> RepeatLoader::start(std::optional<UrlVariables> variables) {
    if (isDisposed()) return promise();
    if (variables) _variables = std::move(variables);

    HttpRequest request{.method = _method, .url = _url};
    if (_variables) request = AES().post(_url, formEncode({_variables->begin(), _variables->end()}));
    // post() replaces the whole request, so the method has to be set again.
    request.method = _method;

    if (_failsCount == 0) noticeBurst();  // a retry comes when its failure wants it
    // Set after noticeBurst(), whose debug info still measures from the send before this one.
    _sendTime = platform().clock().millis();
    log.info("Request: {0}", {_url});
    watchSilence();
    const auto call = platform().http().send(std::move(request));
    // On record before the handlers are attached, because takeOut() relies on finding the call in
    // the list.
    _attempts.push_back({call});
    call->onStatus.add(on(this, "status", [this](int status) { _statusCode = status; }));
    call->onProgress.add(on(this, "progress", [this] { watchSilence(); }));
    call->onComplete.add(on(this, "complete", [this, c = call.get()](const Bytes& data) { onComplete(*c, data); }));
    call->onError.add(on(this, "error", [this, c = call.get()](const Error& error) { onError(*c, error); }));
    return promise();
}

// Restarts the countdown, so the limit applies to silence and not to the whole duration. The timer
// is shared: progress on an older attempt that is still open postpones the timeout as well.
void RepeatLoader::watchSilence() {
    platform().timers().cancel(_timeout);
    _timeout = platform().timers().after(_timeoutMS, on<&RepeatLoader::onTimeout>(this));
}

void RepeatLoader::onTimeout() {
    // The silent attempts stay open: the first answer wins. But they have had their failure.
    for (Attempt& attempt : _attempts) attempt.timedOut = true;
    // Goes straight to the counting overload. The one that takes an attempt would ignore this
    // failure, as the attempts have just been marked.
    fail("Timeout.", HttpCall::NETWORK_ERROR);
}

void RepeatLoader::onComplete(HttpCall& call, const Bytes& data) {
    // Taken out first, so that closeAll() further down closes the other attempts and not the one
    // that has answered.
    const Attempt attempt = takeOut(call);
    const int status = call.status();
    // A status of 0 passes like 200. Anything else, 204 included, is a failed attempt.
    if (status != 0 && status != 200) {
        // Without its first letter the word matches both "Error" and "error".
        if (asText(data).find("rror") != std::string_view::npos) log.warn("PHP error!{0}", {asText(data)});
        return fail(attempt, "Bad response code: " + toText(status), 0);
    }

    Bytes result = data;
    if (_dataFormat == DataFormat::TEXT) {
        try {
            result = toBytes(AES().decryptFromBase64(asText(data)));
        } catch (const Error& error) {
            // A reply that can't be decrypted counts as a failed attempt and may be retried.
            return fail(attempt, "Unreadable response: " + error.message(), error.id());
        }
    }
    // A late answer can arrive while a retry is waiting, so that timer has to go too, or another
    // request would follow the success.
    stopTimers();
    closeAll();
    if (_failsCount > 0 && _additionalTracking) log.warn("Request succeeded after fails. {0}", {getDebugInfo()});
    _deferred.resolve(std::move(result));
}

void RepeatLoader::onError(HttpCall& call, const Error& error) {
    fail(takeOut(call), "IOError " + toText(error.id()) + ": " + error.message() + " Data: null", error.id());
}

// An attempt that timed out was counted then. If its call later breaks, counting it again would
// use up two failures for one attempt.
void RepeatLoader::fail(const Attempt& attempt, const std::string& reason, int id) {
    if (!attempt.timedOut) fail(reason, id);
}

void RepeatLoader::fail(const std::string& reason, int id) {
    stopTimers();
    // With a limit of 3, the first failure retries after 1000 ms, the second after 2000 ms, and
    // the third rejects. With 0 or 1 the first failure already rejects.
    if (++_failsCount < _fails) {
        const auto retry = on(this, "retry", [this] { start(); });
        _retry = platform().timers().after(_failsCount * 1000, retry);
        return;
    }
    logError(reason);
    closeAll();
    _deferred.reject(Error(reason, id));
}

RepeatLoader::Attempt RepeatLoader::takeOut(HttpCall& call) {
    const auto found = std::ranges::find(_attempts, &call, [](const Attempt& attempt) { return attempt.call.get(); });
    const Attempt attempt = *found;  // a closed call says nothing, so it is there
    _attempts.erase(found);
    return attempt;
}

// The member list is emptied before the first close(), so nothing that runs during closing can
// change the list being walked.
void RepeatLoader::closeAll() {
    for (const Attempt& attempt : std::exchange(_attempts, {})) attempt.call->close();
}

void RepeatLoader::stopTimers() {
    platform().timers().cancel(_timeout);
    platform().timers().cancel(_retry);
}

void RepeatLoader::onDispose() {
    stopTimers();
    closeAll();
}

void RepeatLoader::noticeBurst() {
    auto& last = ProcessState::of<LastSent>();
    const std::int64_t now = platform().clock().millis();
    const std::int64_t gap = now - last.time;
    const auto before = last.loader.lock();
    // For a loader with tracking, a gap of 150 ms gives a warning, 600 ms an info line, and 1000
    // ms nothing.
    if (before && _additionalTracking && gap < BURST) {
        const std::string text = before.get() == this
                                     ? "Request sent multiple times in short time " + getDebugInfo()
                                     : "Multiple (not same) requests sent in short time (" + toText(gap) +
                                           " ms).\nPrevious request: " + before->getDebugInfo() +
                                           "\nCurrent request: " + getDebugInfo();
        gap < DENSE_BURST ? log.warn(text) : log.info(text);
    }
    // Noted even without tracking, so that a later loader with tracking can measure its gap from
    // this request.
    last = {weakOf(this), now};
}

std::string RepeatLoader::getDebugInfo() const {
    const std::int64_t sinceSend = _sendTime ? platform().clock().millis() - _sendTime : 0;
    return "Fail count: " + toText(_failsCount) + " URL:  " + _url + " Duration from last send " + toText(sinceSend);
}

}  // namespace brinvale
