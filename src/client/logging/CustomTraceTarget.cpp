#include "client/logging/CustomTraceTarget.h"

#include <algorithm>
#include <cstdio>

#include "client/config/ServiceOfRun.h"
#include "client/game/protocol/Secrets.h"
#include "client/service/screens/IWindows.h"

namespace brinvale {

namespace {

/// How the warnings begin that come in faultless play, too.
constexpr std::string_view HARMLESS_WARNINGS[] = {"Request sent multiple times in short time", "Asset package info: ",
                                                  // The start-up waits for a player who takes their time.
                                                  "Timeout: gdpr", "Timeout: session"};
/// … and those that come while the game starts, which asks for much at once.
constexpr std::string_view HARMLESS_AT_START[] = {"Multiple (not same) requests sent in short time"};

}  // namespace

bool CustomTraceTarget::isHarmless(const LogEntry& entry) {
    if (entry.level != LogLevel::WARN) return false;
    const auto isAmong = [text = entry.text()](const auto& beginnings) {
        return std::ranges::any_of(beginnings, [&](auto beginning) { return text.starts_with(beginning); });
    };
    return isAmong(HARMLESS_WARNINGS) || (!serviceOfRun<IWindows>() && isAmong(HARMLESS_AT_START));
}

void CustomTraceTarget::log(const LogEntry& entry) {
    if ((isHarmless(entry) ? LogLevel::INFO : entry.level) > _least) return;
    const std::string line = Secrets::mask(entry.line()) + "\n";
    std::fputs(line.c_str(), stderr);
}

}  // namespace brinvale
