/*
 * Tracks the level being collected apart from the level the server has reached, with progress
 * stored per level.
 */
#include "client/model/achievements/AchievementModel.h"

#include <algorithm>

#include "ui/utils/NumberUtils.h"

namespace brinvale {

void AchievementModel::restore(std::int32_t reachedLevel, double progress, bool isDone, std::int32_t confirmedLevel) {
    _isDone = isDone;
    // With 5 levels, 0 confirmed gives level 1, and 5 confirmed stays at 5.
    _level = std::max(std::min(confirmedLevel, totalLevels() - 1), 0) + 1;
    setReached(reachedLevel, progress);
}

void AchievementModel::setLevel(std::int32_t level) {
    _level = level;
    _reachedLevel = std::max(_reachedLevel, level);
    // Carries the surplus over: 12 done against a goal of 10 starts the new level at 2.
    _progress[level] = std::max(0.0, progressOf(level - 1) - _definition->level(level - 1).amount);
}

void AchievementModel::setReached(std::int32_t level, double progress) {
    _reachedLevel = level;
    _progress[level] = progress;
}

double AchievementModel::progressRatio() const { return NumberUtils::maxFast(progress() / goalProgress(), 0); }

double AchievementModel::progressOf(std::int32_t level) const {
    const auto entry = _progress.find(level);
    return entry == _progress.end() ? 0 : entry->second;
}

}  // namespace brinvale
