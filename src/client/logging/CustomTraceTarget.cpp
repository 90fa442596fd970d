/*
 * Prints log entries on the standard error output with known secrets masked, and lets a harmless
 * warning through only where information is wanted.
 */
#include "client/logging/CustomTraceTarget.h"

#include <cstdio>

#include "client/config/ServiceOfRun.h"
#include "client/game/protocol/HarmlessWarnings.h"
#include "client/game/protocol/Secrets.h"
#include "client/service/screens/IWindows.h"

namespace brinvale {

bool CustomTraceTarget::isHarmless(const LogEntry& entry) {
    return entry.level == LogLevel::WARN && isHarmlessWarning(entry.text(), !serviceOfRun<IWindows>());
}

void CustomTraceTarget::log(const LogEntry& entry) {
    // A larger level means a less severe entry.
    if ((isHarmless(entry) ? LogLevel::INFO : entry.level) > _least) return;
    const std::string line = Secrets::mask(entry.line()) + "\n";
    std::fputs(line.c_str(), stderr);
}

}  // namespace brinvale
