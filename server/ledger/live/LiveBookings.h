#pragma once

#include <string_view>

// What other features ask about events and videos.

namespace brinvale {

class Entry;
class Ledger;

/// Whether what names this event counts for the player now. What names "0" always does.
bool isInSeason(const Ledger& ledger, std::string_view eventId);

/// What a task's reward is multiplied by: the placement's figure when it says "watched_video", else 1.
double videoMultiplier(const Ledger& ledger, const Entry& task, std::string_view placement);

}  // namespace brinvale
