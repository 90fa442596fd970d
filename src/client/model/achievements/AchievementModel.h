#pragma once

#include <cstdint>
#include <map>

#include "client/game/definition/live/AchievementDefinition.h"

namespace brinvale {

/// How far the player has come with one achievement. The server may be levels ahead of what the player has collected.
class AchievementModel : public Object, public INotification {
public:
    explicit AchievementModel(Ref<AchievementDefinition> definition) : _definition(std::move(definition)) {}

    /// Takes over the server's record.
    void restore(std::int32_t reachedLevel, double progress, bool isDone, std::int32_t confirmedLevel);

    const AchievementDefinition& definition() const { return *_definition; }
    const std::string& defId() const { return _definition->defId(); }
    bool isHidden() const { return _definition->hide(); }
    std::int32_t totalLevels() const { return _definition->totalLevels(); }

    /// The level that is collected next, from 1. What follows is told of this one.
    std::int32_t level() const { return _level; }
    /// What was done beyond the goal of the level before counts for the new one.
    void setLevel(std::int32_t level);
    double progress() const { return progressOf(_level); }
    double goalProgress() const { return _definition->level(_level).amount; }
    /// 0 where there is nothing to measure by.
    double progressRatio() const;
    const std::string& rank() const { return _definition->level(_level).rank; }
    std::int32_t starsCount() const { return _definition->level(_level).starsCount; }
    const std::vector<RewardDefinition>& rewards() const { return _definition->level(_level).rewards; }

    /// The highest level that the server has reported.
    std::int32_t reachedLevel() const { return _reachedLevel; }
    void setReached(std::int32_t level, double progress);

    bool isCollectable() const { return !_isDone && (_level < _reachedLevel || progress() >= goalProgress()); }
    /// The last level was collected.
    bool isDone() const { return _isDone; }
    void setDone() { _isDone = true; }

    NotificationType notifType() const override { return NotificationType::INFO; }
    std::int32_t notifId() const override { return _definition->notifId(); }
    ObjectType objectType() const override { return ObjectType::ACHIEVEMENT; }

private:
    double progressOf(std::int32_t level) const;

    Ref<AchievementDefinition> _definition;
    std::int32_t _level = 1;
    std::int32_t _reachedLevel = 1;
    std::map<std::int32_t, double> _progress;  // by level
    bool _isDone = false;
};

}  // namespace brinvale
