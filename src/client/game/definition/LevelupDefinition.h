#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/definition/RewardDefinition.h"

namespace brinvale {

/// A level of the player; its id is the level.
class LevelupDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// Experience from this level to the next.
    std::int32_t xp() const { return _xp; }
    std::int32_t medianCapacity() const { return _medianCapacity; }
    std::int32_t medianCrew() const { return _medianCrew; }
    /// What the player gets for reaching the next level. A level may have no list at all.
    const std::optional<std::vector<RewardDefinition>>& rewards() const { return _rewards; }

private:
    std::int32_t _xp = 0;
    std::int32_t _medianCapacity = 0;
    std::int32_t _medianCrew = 0;
    std::optional<std::vector<RewardDefinition>> _rewards;
};

}  // namespace brinvale
