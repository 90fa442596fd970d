#pragma once

#include <string>
#include <string_view>

// What others ask about events and videos.

namespace brinvale {

class Entry;
class Ledger;

/// Whether what names this event counts for the player now. What names "0" always does.
bool isInSeason(const Ledger& ledger, std::string_view eventId);

/// The theme in which the player finds the town; none as usual. It lasts from login to login, since a game that runs
/// doesn't load its buildings' pictures anew.
std::string themeAtLogin(const Ledger& ledger);

/// What a task's reward is multiplied by: the placement's figure when it says "watched_video", else 1.
double videoMultiplier(const Ledger& ledger, const Entry& task, std::string_view placement);

}  // namespace brinvale
