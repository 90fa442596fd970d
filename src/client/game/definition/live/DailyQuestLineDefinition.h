#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/definition/RewardDefinition.h"

namespace brinvale {

/// Something that a quest asks for. The server counts it, and says how much of it.
struct DailyQuestTaskDefinition {
    explicit DailyQuestTaskDefinition(const Item& task);

    std::string id;
    std::string defId;
    std::string action;
    std::string type;      ///< the kind of thing
    std::string objectId;  ///< "0" for any of the kind
    bool hide = false;
    std::int32_t orderId = 0;
    // How much the harbour server asks: so much, and so much more for each level of the player.
    std::int32_t goal = 0;
    double goalPerLevel = 0;
};

/// What a quest's chest may hold. The amount is computed unless it is above 0.
struct DailyQuestRewardDefinition : GeneratedRewardDefinition {
    explicit DailyQuestRewardDefinition(const Item& reward);
};

/// One quest of a line: a few tasks, and a chest for them.
struct DailyQuestDefinition {
    explicit DailyQuestDefinition(const Item& quest);

    std::string id;
    std::string defId;  ///< within its line
    double koefMin = 0;
    double koefMax = 0;
    std::int32_t orderId = 0;
    std::int32_t reqLevel = 0;  ///< the harbour server waits for it
    std::int32_t repeatTime = 0;
    std::int32_t taskCount = 0;
    std::int32_t rewardsCount = 0;
    std::string chest;  ///< the picture
    std::vector<DailyQuestTaskDefinition> tasks;
    std::vector<DailyQuestRewardDefinition> rewards;

    /// The first task of that id, or nullptr.
    const DailyQuestTaskDefinition* getTaskDefinition(std::string_view defId) const;
};

/// A chain of quests.
class DailyQuestLineDefinition : public Definition {
public:
    static constexpr std::string_view DAILY = "daily";
    static constexpr std::string_view TUTORIAL = "tutorial";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// Any other is a tutorial.
    bool isDaily() const { return _lineType == DAILY; }
    const std::string& eventId() const { return _eventId; }
    /// The harbour server begins the line at this level.
    std::int32_t reqLevel() const { return _reqLevel; }
    std::int32_t priority() const { return _priority; }
    const std::string& nameLoc() const { return _nameLoc; }
    bool isHidden() const { return _isHidden; }
    const std::vector<DailyQuestDefinition>& quests() const { return _quests; }
    /// The first quest of that id, or nullptr.
    const DailyQuestDefinition* getQuestDefinition(std::string_view defId) const;

private:
    std::string _lineType;
    std::string _eventId;
    std::int32_t _reqLevel = 0;
    std::int32_t _priority = 0;
    std::string _nameLoc;
    bool _isHidden = false;
    std::vector<DailyQuestDefinition> _quests;
};

}  // namespace brinvale
