#pragma once

#include "client/service/connection/RepeatLoader.h"

namespace brinvale {

/// One call of the game server, under way from the moment it is made. It has three attempts.
class SingleRequest : public RepeatLoader {
public:
    static constexpr int MAX_FAILS = 3;

    struct Reply {
        std::string data;
        std::int64_t responseTime;  ///< milliseconds, failed attempts included
    };
    using Success = Callback<const Reply&>;
    using Failure = Callback<const std::string&, const Error&>;

    /// Without variables, the request says whose session it belongs to.
    SingleRequest(std::string url, Success onSuccess, Failure onFail,
                  std::optional<UrlVariables> variables = std::nullopt, bool additionalTracking = true);
    void init() override;

    bool finished() const { return _finished; }

    /// "pid", "session_id" and, in a debug session, "local".
    static UrlVariables sessionVariables();

protected:
    void onDispose() override;

private:
    void succeed(const Bytes& data);
    void giveUp(const Error& error);

    Success _onSuccess;
    Failure _onFail;
    UrlVariables _firstVariables;
    std::int64_t _startTime;
    bool _finished = false;
};

}  // namespace brinvale
