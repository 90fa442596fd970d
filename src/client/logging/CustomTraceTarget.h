#pragma once

#include "base/Log.h"

namespace brinvale {

/// Writes every log entry to the standard error output, for whoever develops the game.
class CustomTraceTarget : public LogTarget {
public:
    void log(const LogEntry& entry) override;
};

}  // namespace brinvale
