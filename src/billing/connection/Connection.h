#pragma once

#include <deque>
#include <string>

#include "base/Promise.h"
#include "platform/Json.h"
#include "platform/Timers.h"

namespace brinvale {

class HttpCall;

/// A server's refusal of a message, as against a failure to hear from it.
class ResponseError : public Error {
public:
    using Error::Error;
};

/// Posts JSON messages to one address, strictly one after the other. Disposing of it drops them all, unheard.
class Connection : public Object {
public:
    /// A message that makes no progress for so long has failed, and the next one gets its turn.
    static constexpr int IDLE_SECONDS = 60;

    /// The variables go with every message that hasn't got members of their names.
    Connection(std::string apiUrl, Json variables) : _apiUrl(std::move(apiUrl)), _variables(std::move(variables)) {}

    /// Gives the reply when its status is true.
    Promise<Json> sendMessage(std::string_view messageType, Json members);

protected:
    void onDispose() override;

private:
    struct Message {
        std::string body;
        Deferred<Json> outcome;
    };

    void processNext();
    void watchSilence();
    void onReply(std::string_view text);
    void fail(const Error& error);
    /// Ends the exchange that is under way and begins the next.
    Deferred<Json> finish();

    std::string _apiUrl;
    Json _variables;
    std::deque<Message> _queue;  // the first is under way
    Ref<HttpCall> _call;
    TimerId _silence = 0;
};

}  // namespace brinvale
