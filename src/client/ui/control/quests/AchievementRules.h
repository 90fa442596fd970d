#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Object.h"

// Where an achievement is listed, and what it counts for.

namespace brinvale {

class AchievementModel;

/// One rank: so many achievements reach it, and so many of them have been collected through it.
struct SummaryData {
    std::string_view rank;
    int current = 0, total = 0;
};

struct AchievementLists {
    std::vector<Ref<AchievementModel>> regular, event;
    std::vector<SummaryData> summary;  ///< every rank, from the lowest
};

/// Keeps their order. One of an event that is over stays among the regular ones until it has been collected; those of
/// events count for no rank.
AchievementLists listAchievements(std::span<const Ref<AchievementModel>> achievements,
                                  std::span<const std::string> activeEventIds);

}  // namespace brinvale
