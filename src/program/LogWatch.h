#pragma once

#include "client/logging/CustomTraceTarget.h"

namespace brinvale {

/// Hands every warning and error to the rehearsal, which fails on those that it wasn't told to expect.
class LogWatch : public LogTarget {
public:
    explicit LogWatch(bool printsAll) : _printsAll(printsAll) {}
    void log(const LogEntry& entry) override;

private:
    bool _printsAll;
    CustomTraceTarget _trace;
};

}  // namespace brinvale
