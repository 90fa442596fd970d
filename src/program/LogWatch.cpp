/*
 * Turns warnings and graver log entries into complaints of the rehearsal, masked by Secrets first,
 * unless they count as harmless.
 */
#include "LogWatch.h"

#include "base/Error.h"
#include "client/game/protocol/Secrets.h"
#include "engine/Rehearsal.h"

namespace brinvale {

void LogWatch::log(const LogEntry& entry) {
    // Printed before the filter, so minor and harmless entries show too.
    if (_printsAll) _trace.log(entry);
    if (entry.level > LogLevel::WARN || CustomTraceTarget::isHarmless(entry)) return;
    const std::string text = entry.text();
    const std::string cause = entry.cause ? " (" + entry.cause->message() + ")" : "";
    RehearsalWords::instance().complain(
        Secrets::mask(std::string(nameOf(entry.level)) + " in " + std::string(entry.shortName) + ": " + text + cause));
}

}  // namespace brinvale
