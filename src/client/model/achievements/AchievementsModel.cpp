/*
 * Keeps the player's achievements in a map by definition id, filled from the login reply and
 * topped up with those that the player may begin. Pushed progress changes only what the server has
 * reached, while confirming a collected level moves the player's own level on. Finishing the last
 * level can unlock further achievements. Both paths keep the notification in step with whether
 * something can be collected, and then send an event.
 */
#include "client/model/achievements/AchievementsModel.h"

#include <algorithm>
#include <tuple>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/Reply.h"
#include "client/model/notification/NotificationModel.h"

namespace brinvale {

void AchievementsModel::initAchievements(const XmlNode& reply) {
    _achievements.clear();
    const DefinitionsDatabase& definitions = context().definitions();
    for (const XmlNode item : reply.child("achievement").children("item")) {
        const std::string defId = reply::text(item, "def_id");
        const auto definition = definitions.getDefinition<AchievementDefinition>(ObjectType::ACHIEVEMENT, defId);
        if (!definition) {
            log.warnVerbose("initAchievements: Achievement defId {0} doesn't exist", {defId},
                            {"AchievementsModel.initAchievements"});
            continue;
        }
        const auto achievement = make<AchievementModel>(definition);
        const std::int32_t level = reply::integer(item, "level");
        const std::int32_t confirmed = reply::integer(item, "confirmed_level");
        const bool isComplete = reply::flag(item, "done");
        // The server calls it done, yet the definition has more levels, so it goes on with the
        // next. Done at level 3 of 5, it is restored with level 4 reached, no progress and not
        // done.
        if (isComplete && level < definition->totalLevels())
            achievement->restore(level + 1, 0, false, confirmed);
        else
            achievement->restore(level, reply::real(item, "progress"), isComplete, confirmed);
        _achievements.set(defId, achievement);
    }

    // Visible achievements that the reply didn't mention are begun at level 1, provided their
    // requirements are met.
    std::vector<std::string> untouched;
    for (const auto& definition : definitions.listOf<AchievementDefinition>(ObjectType::ACHIEVEMENT))
        if (!definition->hide() && !_achievements.contains(definition->defId()))
            untouched.push_back(definition->defId());
    // Must follow the loop over the reply, because the requirements are checked against the
    // achievements restored there.
    addAchievement(untouched);
}

std::vector<Ref<AchievementModel>> AchievementsModel::addAchievement(const std::vector<std::string>& defIds) {
    // An achievement that isn't in the map counts as not done, so it blocks those that require it.
    const auto isDone = [this](const std::string& defId) {
        const auto achievement = getAchievement(defId);
        return achievement && achievement->isDone();
    };
    std::vector<Ref<AchievementModel>> added;
    for (const std::string& defId : defIds) {
        const auto definition =
            context().definitions().getDefinition<AchievementDefinition>(ObjectType::ACHIEVEMENT, defId);
        if (!definition) continue;
        // Those added in this same call are new and not done, so they can't meet the requirement
        // of a later id in the list.
        if (definition->reqAchievIds() && !std::ranges::all_of(*definition->reqAchievIds(), isDone)) continue;
        _achievements.set(defId, added.emplace_back(make<AchievementModel>(definition)));
    }
    return added;
}

std::vector<Ref<AchievementModel>> AchievementsModel::getAchievements(bool sort) const {
    std::vector<Ref<AchievementModel>> listed;
    // A hidden achievement is listed only while it has something to collect.
    for (const auto& [id, achievement] : _achievements)
        if (!achievement->isHidden() || achievement->isCollectable()) listed.push_back(achievement);
    if (sort)
        std::ranges::stable_sort(listed, {}, [](const Ref<AchievementModel>& achievement) {
            // Tuples compare field by field and false sorts before true, hence the negated first
            // field. The ratio is negated to put the larger one first: 0.8 comes before 0.3 as
            // -0.8 is less than -0.3. The notification id settles ties.
            return std::tuple(!achievement->isCollectable(), achievement->isDone(), -achievement->progressRatio(),
                              achievement->notifId());
        });
    return listed;
}

// Gives null for an unknown id, which callers have to check.
Ref<AchievementModel> AchievementsModel::getAchievement(std::string_view defId) const {
    const Ref<AchievementModel>* achievement = _achievements.find(defId);
    return achievement ? *achievement : nullptr;
}

void AchievementsModel::confirmAchievement(std::string_view defId) {
    const auto achievement = getAchievement(defId);
    if (!achievement) return;
    // With 3 levels, confirming at level 2 moves on to 3, and confirming at 3 marks the
    // achievement as done.
    if (achievement->level() < achievement->totalLevels()) {
        achievement->setLevel(achievement->level() + 1);
    } else {
        // Has to come before the unlocking, since addAchievement asks whether this very
        // achievement is done.
        achievement->setDone();
        if (const auto& unlocked = achievement->definition().unlocksAchievs())
            dispatchEvent(AchievementsModelEvent(AchievementsModelEvent::ACHIEVEMENT_ADDED, addAchievement(*unlocked)));
    }
    // The notification stays while the server is still ahead: having moved to level 3 with level 5
    // reached, the player can collect again at once.
    if (!achievement->isCollectable()) context().notificationModel().removeNotification(*achievement);
    dispatchEvent(AchievementsModelEvent(AchievementsModelEvent::ACHIEVEMENT_CONFIRMED, {achievement}));
}

void AchievementsModel::updateAchievementProgress(const XmlNode& pushed) {
    const std::string_view defId = pushed.textOf("def_id");
    const auto achievement = getAchievement(defId);
    if (!achievement) return log.warn("The server counts for achievement {0}, which the player doesn't have", {defId});
    const auto level = reply::amountIn(pushed.textOf("level"));
    const double progress = parseReal(pushed.textOf("progress"));
    // Checked as a whole before anything is stored. Levels count from 1, so a 0 is refused as
    // well.
    if (!level || *level < 1 || !std::isfinite(progress) || progress < 0)
        return log.warn("The pushed progress of achievement {0} makes no sense and is left out", {defId});

    // Stores the progress under the pushed level and leaves the level to be collected next as it
    // is.
    achievement->setReached(*level, progress);
    if (achievement->isCollectable()) context().notificationModel().createNotification(*achievement);
    dispatchEvent(AchievementsModelEvent(AchievementsModelEvent::ACHIEVEMENT_UPDATED, {achievement}));
}

}  // namespace brinvale
