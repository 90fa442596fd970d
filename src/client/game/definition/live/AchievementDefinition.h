#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/definition/INotification.h"
#include "client/game/definition/RewardDefinition.h"

namespace brinvale {

/// One level of an achievement: its goal, the rank that it stands for, and its rewards.
struct AchievementLevelDefinition {
    static constexpr std::string_view SEAMEN = "seamen";
    static constexpr std::string_view CADET = "cadet";
    static constexpr std::string_view THIRD_OFFICER = "third_officer";
    static constexpr std::string_view SECOND_OFFICER = "second_officer";
    static constexpr std::string_view COMMANDER = "commander";
    static constexpr std::string_view CAPTAIN = "captain";
    static constexpr std::string_view COMMODORE = "commodore";
    static constexpr std::string_view REAR_ADMIRAL = "rear_admiral";
    static constexpr std::string_view VICE_ADMIRAL = "vice_admiral";
    static constexpr std::string_view ADMIRAL = "admiral";
    static constexpr std::string_view ADMIRAL_OF_THE_FLEET = "admiral_of_the_fleet";
    /// From the lowest, each with the key of its title.
    static constexpr std::pair<std::string_view, std::string_view> RANKS[] = {
        {SEAMEN, "RNK001"},
        {CADET, "RNK002"},
        {THIRD_OFFICER, "RNK003"},
        {SECOND_OFFICER, "RNK004"},
        {COMMANDER, "RNK005"},
        {CAPTAIN, "RNK006"},
        {COMMODORE, "RNK007"},
        {REAR_ADMIRAL, "RNK008"},
        {VICE_ADMIRAL, "RNK009"},
        {ADMIRAL, "RNK010"},
        {ADMIRAL_OF_THE_FLEET, "RNK011"},
    };

    /// The localization key of a rank; that of the lowest for a text that is no rank.
    static std::string_view getRankLoca(std::string_view rank);

    AchievementLevelDefinition() = default;
    explicit AchievementLevelDefinition(const Item& level);

    std::string id;
    double amount = 0;  ///< the goal
    std::string rank;
    std::int32_t starsCount = 0;
    std::vector<RewardDefinition> rewards;
};

/// A long-running goal of several levels. The server counts towards it.
class AchievementDefinition : public Definition, public INotification {
public:
    using Ids = std::optional<std::vector<std::string>>;

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& nameLoc() const { return _nameLoc; }
    /// Its text takes the goal.
    const std::string& descLoc() const { return _descLoc; }
    // What the server counts.
    const std::string& action() const { return _action; }
    const std::string& countedType() const { return _countedType; }
    const std::string& objectId() const { return _objectId; }
    /// Not there from the start, and listed only while it can be collected.
    bool hide() const { return _hide; }
    const std::string& eventId() const { return _eventId; }
    bool hasEvent() const { return _eventId != "0"; }

    const std::vector<AchievementLevelDefinition>& levels() const { return _levels; }
    std::int32_t totalLevels() const { return static_cast<std::int32_t>(_levels.size()); }
    std::int32_t totalStars() const { return 3; }
    /// The level, counted from 1; an empty one for a level that the achievement doesn't have.
    const AchievementLevelDefinition& level(std::int32_t level) const;

    /// Those that must be done before this one begins.
    const Ids& reqAchievIds() const { return _reqAchievIds; }
    /// Those that may begin when this one is done.
    const Ids& unlocksAchievs() const { return _unlocksAchievs; }

    NotificationType notifType() const override { return NotificationType::ALERT; }
    std::int32_t notifId() const override;
    ObjectType objectType() const override { return Definition::objectType(); }
    std::int32_t versionId() const override { return _versionId; }
    std::int32_t notifEventId() const override;

private:
    std::string _nameLoc;
    std::string _descLoc;
    std::string _action;
    std::string _countedType;
    std::string _objectId;
    bool _hide = false;
    std::int32_t _versionId = 0;
    std::string _eventId;
    std::vector<AchievementLevelDefinition> _levels;
    Ids _reqAchievIds;
    Ids _unlocksAchievs;
};

}  // namespace brinvale
