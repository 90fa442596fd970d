#include "client/logging/CustomTraceTarget.h"

#include <cstdio>

#include "client/game/protocol/Secrets.h"

namespace brinvale {

void CustomTraceTarget::log(const LogEntry& entry) {
    if (entry.level > _least) return;
    const std::string line = Secrets::mask(entry.line()) + "\n";
    std::fputs(line.c_str(), stderr);
}

}  // namespace brinvale
