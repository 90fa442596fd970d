#include "LogWatch.h"

#include <algorithm>

#include "base/Error.h"
#include "client/game/protocol/Secrets.h"
#include "engine/Rehearsal.h"

namespace brinvale {

namespace {

/// How the warnings begin that come in faultless play, too.
constexpr std::string_view HARMLESS_WARNINGS[] = {"Request sent multiple times in short time",
                                                  "Multiple (not same) requests sent in short time",
                                                  "Asset package info: ",
                                                  // The start-up waits for a player who takes their time.
                                                  "Timeout: gdpr", "Timeout: session"};

}  // namespace

void LogWatch::log(const LogEntry& entry) {
    if (_printsAll) _trace.log(entry);
    if (entry.level > LogLevel::WARN) return;
    const std::string text = entry.text();
    if (std::ranges::any_of(HARMLESS_WARNINGS, [&](auto harmless) { return text.starts_with(harmless); })) return;
    const std::string cause = entry.cause ? " (" + entry.cause->message() + ")" : "";
    RehearsalWords::instance().complain(
        Secrets::mask(std::string(nameOf(entry.level)) + " in " + std::string(entry.shortName) + ": " + text + cause));
}

}  // namespace brinvale
