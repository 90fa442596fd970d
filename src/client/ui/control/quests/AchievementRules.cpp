/*
 * Sorts achievements into the regular and event lists and adds up the totals for each rank. The
 * ranks are laid out first, because countInRanks counts straight into them by index.
 */
#include "client/ui/control/quests/AchievementRules.h"

#include <algorithm>

#include "client/model/achievements/AchievementModel.h"

namespace brinvale {

namespace {

void countInRanks(const AchievementModel& achievement, std::span<SummaryData> ranks) {
    constexpr int LEVELS_OF_A_RANK = 3;
    // Even an achievement with fewer than three levels counts for the lowest rank. With 7 levels
    // it reaches 7 / 3 = 2 ranks.
    const int reached = std::clamp<int>(achievement.totalLevels() / LEVELS_OF_A_RANK, 1, std::ssize(ranks));
    // Level 4 gives 3 / 3 = 1 completed rank. Level 6 gives 5 / 3 = 1, and isDone() adds the last
    // one.
    const int completed = (achievement.level() - 1) / LEVELS_OF_A_RANK + achievement.isDone();
    for (int rank = 0; rank < reached; ++rank) {
        ++ranks[rank].total;
        if (rank < completed) ++ranks[rank].current;
    }
}

}  // namespace

AchievementLists listAchievements(std::span<const Ref<AchievementModel>> achievements,
                                  std::span<const std::string> activeEventIds) {
    AchievementLists lists;
    for (const auto& [rank, key] : AchievementLevelDefinition::RANKS) lists.summary.push_back({rank});
    for (const auto& achievement : achievements) {
        const AchievementDefinition& definition = achievement->definition();
        if (!definition.hasEvent()) {
            lists.regular.push_back(achievement);
            countInRanks(*achievement, lists.summary);
        } else if (std::ranges::count(activeEventIds, definition.eventId()) > 0) {
            lists.event.push_back(achievement);
        } else if (achievement->isCollectable()) {
            // An achievement of an inactive event that cannot be collected ends up in neither
            // list.
            lists.regular.push_back(achievement);
        }
    }
    return lists;
}

}  // namespace brinvale
