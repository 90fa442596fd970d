#include "client/logging/CustomTraceTarget.h"

#include <algorithm>
#include <cstdio>

#include "client/game/protocol/Secrets.h"

namespace brinvale {

namespace {

/// How the warnings begin that come in faultless play, too.
constexpr std::string_view HARMLESS_WARNINGS[] = {"Request sent multiple times in short time",
                                                  "Multiple (not same) requests sent in short time",
                                                  "Asset package info: ",
                                                  // The start-up waits for a player who takes their time.
                                                  "Timeout: gdpr", "Timeout: session"};

}  // namespace

bool CustomTraceTarget::isHarmless(const LogEntry& entry) {
    if (entry.level != LogLevel::WARN) return false;
    const std::string text = entry.text();
    return std::ranges::any_of(HARMLESS_WARNINGS, [&](auto harmless) { return text.starts_with(harmless); });
}

void CustomTraceTarget::log(const LogEntry& entry) {
    if ((isHarmless(entry) ? LogLevel::INFO : entry.level) > _least) return;
    const std::string line = Secrets::mask(entry.line()) + "\n";
    std::fputs(line.c_str(), stderr);
}

}  // namespace brinvale
