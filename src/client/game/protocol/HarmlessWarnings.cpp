#include "client/game/protocol/HarmlessWarnings.h"

#include <algorithm>

namespace brinvale {

namespace {

constexpr std::string_view ALWAYS[] = {"Request sent multiple times in short time", "Asset package info: ",
                                       // The start-up waits for a player who takes their time.
                                       "Timeout: gdpr", "Timeout: session"};
/// The game asks for much at once then.
constexpr std::string_view AT_START[] = {"Multiple (not same) requests sent in short time"};

}  // namespace

bool isHarmlessWarning(std::string_view text, bool isStarting) {
    const auto isAmong = [text](const auto& beginnings) {
        return std::ranges::any_of(beginnings, [&](auto beginning) { return text.starts_with(beginning); });
    };
    return isAmong(ALWAYS) || (isStarting && isAmong(AT_START));
}

}  // namespace brinvale
