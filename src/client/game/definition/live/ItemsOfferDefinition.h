#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/definition/RewardDefinition.h"

namespace brinvale {

/// What an offered chest may hold. Without an amount it is a number near the player's level to the power of the bonus.
struct ItemsOfferRewardDefinition : GeneratedRewardDefinition {
    explicit ItemsOfferRewardDefinition(const Item& reward);

    std::int32_t scalable = 0;
    std::int32_t maxCount = 0;   ///< draws in the whole offer; 0 for no limit
    std::int32_t offsetMin = 0;  ///< from the player's level
    std::int32_t offsetMax = 0;
    std::int32_t minLevel = 0;
    std::int32_t maxLevel = 0;  ///< -1 for no limit
    std::int32_t group = 0;     ///< above 0, an opening holds at most one of the group
    std::int32_t orderId = 0;   ///< in the windows
    std::string dropChance;     ///< as the player reads it

    bool fits(std::int32_t level) const { return minLevel <= level && (maxLevel == -1 || level <= maxLevel); }
};

/// A ship with a chest that the player may open several times. Times are seconds of the server's clock.
class ItemsOfferDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& nameLoc() const { return _nameLoc; }
    /// The text that tells what may be inside.
    const std::string& spoilerLoc() const { return _spoilerLoc; }
    const std::string& eventId() const { return _eventId; }
    const std::string& shipDefId() const { return _shipDefId; }
    /// The picture.
    const std::string& chest() const { return _chest; }

    // Openings: what one costs, how many there are, how many of the first are free, and what each gives.
    std::int32_t gemPrice() const { return _gemPrice; }
    std::int32_t maxCount() const { return _maxCount; }
    std::int32_t freeCount() const { return _freeCount; }
    std::int32_t rewardCount() const { return _rewardCount; }
    const std::vector<ItemsOfferRewardDefinition>& rewards() const { return _rewards; }

    // It may start between these two (an end of 0 is none), and then runs for its whole duration.
    std::int64_t startTime() const { return _startTime; }
    std::int64_t endTime() const { return _endTime; }
    std::int32_t duration() const { return _duration; }

private:
    std::string _nameLoc;
    std::string _spoilerLoc;
    std::string _eventId;
    std::string _shipDefId;
    std::string _chest;
    std::int32_t _gemPrice = 0;
    std::int32_t _maxCount = 0;
    std::int32_t _freeCount = 0;
    std::int32_t _rewardCount = 0;
    std::vector<ItemsOfferRewardDefinition> _rewards;
    std::int64_t _startTime = 0;
    std::int64_t _endTime = 0;
    std::int32_t _duration = 0;
};

}  // namespace brinvale
