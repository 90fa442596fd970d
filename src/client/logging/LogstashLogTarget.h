#pragma once

#include <optional>
#include <string>
#include <unordered_set>

#include "base/Log.h"
#include "base/Signal.h"
#include "platform/Json.h"
#include "platform/Timers.h"

namespace brinvale {

/// Reports warnings and worse to the error collector, each once and not too many at a time, together with the log lines
/// that led there. The first error or fatal entry of a run also stops the game.
class LogstashLogTarget : public Object, public LogTarget {
public:
    LogstashLogTarget(std::string url, std::string projectCode, std::string clientVersion);
    void init() override;

    void log(const LogEntry& entry) override;

    /// Sends a text of a tester's own at once.
    void writeCustomMessage(const std::string& text);

    /// The game stops because of this error, reported under this key (empty when it wasn't). Whoever can show it to the
    /// player does, and offers to start again.
    UISignal2<const Error&, const std::string&> onStopped;

    void setUrl(const std::string& url) { _url = url; }
    void setPlayerId(const std::string& playerId) { _record.set("playerId", playerId); }
    void setDeviceId(const std::string& deviceId) { _record.set("deviceId", deviceId); }
    void setUserAgent(const std::string& userAgent) { _record.set("userAgent", userAgent); }
    void setMetrics(const std::string& metrics) { _record.set("metrics", metrics); }
    void setTester(bool isTester);

protected:
    void onDispose() override;

private:
    bool isDue(const std::string& key, LogLevel level);
    void fill(const LogEntry& entry, const std::string& key);
    void send();
    void stopGame(const Error& cause, const std::string& key);
    void checkLeaks();

    std::string _url;
    std::string _projectCode;
    Json _record;
    std::unordered_set<std::string> _sentKeys;
    std::optional<LogLevel> _lastLevel;
    std::int64_t _lastTime = 0;
    bool _errorShown = false;
    TimerId _leakTimer = 0;
};

}  // namespace brinvale
