#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "base/Promise.h"
#include "platform/Http.h"
#include "platform/Timers.h"

namespace brinvale {

/// The fields of a form.
using UrlVariables = OrderedMap<std::string, std::string>;

/// A request that doesn't give up at the first failure. Its fields travel encrypted, and so does a text that comes
/// back. A silent server counts as a failure, but its late answer still counts when it is the first to come.
class RepeatLoader : public Object {
public:
    enum class DataFormat { TEXT, BINARY };

    /// With additional tracking, requests in quick succession and late successes are logged.
    RepeatLoader(std::string url, bool additionalTracking);

    /// How many milliseconds without progress are a failure.
    void setTimeoutMS(std::int64_t timeoutMS) { _timeoutMS = timeoutMS; }
    /// How many failed attempts end the request; 0 and 1 both mean one.
    void setFails(int fails) { _fails = fails; }
    void setMethod(std::string method) { _method = std::move(method); }
    void setDataFormat(DataFormat format) { _dataFormat = format; }

    /// The answer: a decrypted text, or the bytes as they came. After dispose() nobody hears of it.
    Promise<Bytes> promise() const { return _deferred.promise(); }

    /// Makes an attempt. Without variables, those of the attempt before are sent again.
    virtual Promise<Bytes> start(std::optional<UrlVariables> variables = std::nullopt);

    /// What the log says about this request.
    virtual std::string getDebugInfo() const;

protected:
    void onDispose() override;

    /// Hears the reason when the last attempt has failed.
    virtual void logError(const std::string&) {}

    const std::string& url() const { return _url; }
    int statusCode() const { return _statusCode; }

private:
    struct Attempt {
        Ref<HttpCall> call;
        bool timedOut = false;
    };

    void watchSilence();
    void onTimeout();
    void onComplete(HttpCall& call, const Bytes& data);
    void onError(HttpCall& call, const Error& error);
    void fail(const std::string& reason, int id);
    /// The same for an attempt that has answered; one that timed out has had its failure.
    void fail(const Attempt& attempt, const std::string& reason, int id);
    Attempt takeOut(HttpCall& call);
    void closeAll();
    void stopTimers();
    void noticeBurst();

    std::string _url;
    std::string _method = "POST";
    DataFormat _dataFormat = DataFormat::TEXT;
    std::optional<UrlVariables> _variables;
    std::int64_t _timeoutMS = 30'000;
    int _fails = 0;
    int _failsCount = 0;
    int _statusCode = 0;
    std::int64_t _sendTime = 0;
    bool _additionalTracking;
    TimerId _timeout = 0;
    TimerId _retry = 0;
    std::vector<Attempt> _attempts;
    Deferred<Bytes> _deferred;
};

}  // namespace brinvale
