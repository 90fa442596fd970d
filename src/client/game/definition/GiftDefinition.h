#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/definition/RewardDefinition.h"

namespace brinvale {

/// A gift for every player from a level on, between two dates. Times are seconds of the server's clock.
class GiftDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& titleLoc() const { return _titleLoc; }
    const std::string& headerLoc() const { return _headerLoc; }
    const std::string& flavourLoc() const { return _flavourLoc; }
    const std::string& picture() const { return _picture; }
    std::int32_t playerLevel() const { return _playerLevel; }
    /// From here on the gift is announced; it can be claimed when the duration has passed.
    std::int64_t startTime() const { return _startTime; }
    std::int32_t duration() const { return _duration; }
    std::int64_t endTime() const { return _endTime; }
    const std::vector<RewardDefinition>& rewards() const { return _rewards; }

private:
    std::string _titleLoc;
    std::string _headerLoc;
    std::string _flavourLoc;
    std::string _picture;
    std::int32_t _playerLevel = 0;
    std::int64_t _startTime = 0;
    std::int32_t _duration = 0;
    std::int64_t _endTime = 0;
    std::vector<RewardDefinition> _rewards;
};

}  // namespace brinvale
