#pragma once

#include "base/Log.h"

namespace brinvale {

/// Writes log entries to the standard error output, for whoever develops the game.
class CustomTraceTarget : public LogTarget {
public:
    explicit CustomTraceTarget(LogLevel least = LogLevel::DEBUG) : _least(least) {}

    /// Whether it is one of the few warnings that come in faultless play, too. They count as information here.
    static bool isHarmless(const LogEntry& entry);

    void log(const LogEntry& entry) override;

private:
    LogLevel _least;
};

}  // namespace brinvale
