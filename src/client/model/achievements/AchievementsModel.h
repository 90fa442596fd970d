#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/model/achievements/AchievementModel.h"

namespace brinvale {

struct AchievementsModelEvent : Event {
    static constexpr std::string_view ACHIEVEMENT_ADDED = "AchievementsModelEvent.ACHIEVEMENT_ADDED";  ///< maybe none
    static constexpr std::string_view ACHIEVEMENT_UPDATED = "AchievementsModelEvent.ACHIEVEMENT_UPDATED";
    static constexpr std::string_view ACHIEVEMENT_CONFIRMED = "AchievementsModelEvent.ACHIEVEMENT_CONFIRMED";

    AchievementsModelEvent(std::string_view type, std::vector<Ref<AchievementModel>> achievements)
        : Event(type), achievements(std::move(achievements)) {}
    std::vector<Ref<AchievementModel>> achievements;
};

/// The achievements that the player can work on. The server counts; here they move on only when they are collected.
class AchievementsModel : public ContextEventDispatcher {
public:
    void initAchievements(const XmlNode& reply);

    /// Those that the player sees. Sorted: what can be collected, then what is nearest to its goal, then what is done.
    std::vector<Ref<AchievementModel>> getAchievements(bool sort = true) const;
    Ref<AchievementModel> getAchievement(std::string_view defId) const;

    /// The player has collected the current level.
    void confirmAchievement(std::string_view defId);
    /// Takes a pushed "achievement".
    void updateAchievementProgress(const XmlNode& pushed);

    /// The window's tab, for its next opening.
    std::int32_t lastSelectedCategory = 0;

private:
    /// Begins those whose predecessors are done.
    std::vector<Ref<AchievementModel>> addAchievement(const std::vector<std::string>& defIds);

    OrderedMap<std::string, Ref<AchievementModel>> _achievements;
};

}  // namespace brinvale
