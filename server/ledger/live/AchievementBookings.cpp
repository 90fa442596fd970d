/*
 * Keeps one row for each achievement that has begun and changes it in three ways. A deed runs
 * through countForAchievements, which adds its gain to the progress and pushes the row. The task
 * "confirm_achievement" checks the goal of one level, grants its rewards and moves the row on to
 * the next level, or marks it done and begins what it unlocks. A pushed element overwrites the
 * progress. All three reach the row through beginAchievement, so it has its starting values
 * whichever comes first.
 */
#include <algorithm>

#include "client/game/definition/live/AchievementDefinition.h"
#include "client/game/definition/live/VideoRewardDefinition.h"
#include "client/game/rules/Chests.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/live/Goal.h"
#include "server/ledger/live/LiveBookings.h"

// An achievement's row stands at the level that is collected next. Its progress may pass that level's goal; collecting
// takes the goal off.

namespace brinvale {

namespace {

// Only looks and adds nothing, so the result may be an empty row; countForAchievements tests for
// that to tell whether the achievement has begun.
Row achievementRow(const Ledger& ledger, std::string_view defId) {
    return ledger.state().child("achievement").find("def_id", defId);
}

// A row that findOrAdd has just made holds no "level" yet, and that is how a new one is told from
// an old one. An old row comes back untouched, so calling this again never resets progress.
Row beginAchievement(const Ledger& ledger, std::string_view defId) {
    const Row row = ledger.state().block("achievement").findOrAdd("def_id", defId);
    return row.has("level") ? row : row.set("level", 1).set("progress", 0).set("confirmed_level", 0).set("done", false);
}

// No list of predecessors, or an empty one, counts as all done.
bool arePredecessorsDone(const Ledger& ledger, const AchievementDefinition& achievement) {
    return !achievement.reqAchievIds() || std::ranges::all_of(*achievement.reqAchievIds(), [&](const std::string& id) {
        return achievementRow(ledger, id).flag("done");
    });
}

// Takes out what was pushed before for the same achievement, so that the push holds one row for it
// with the latest numbers, however many deeds a request brings.
void pushAchievement(const Ledger& ledger, const Row& row) {
    for (const Row& earlier : ledger.push().items("achievement"))
        if (earlier.text("def_id") == row.text("def_id")) earlier.remove();
    const Row pushed = ledger.push().append("achievement");
    for (const char* field : {"def_id", "level", "progress"}) pushed.set(field, row.text(field));
}

void countForAchievements(Ledger& ledger, const Deed& deed) {
    for (const auto& achievement : ledger.definitions().listOf<AchievementDefinition>(ObjectType::ACHIEVEMENT)) {
        const double gain =
            Goal{achievement->action(), achievement->countedType(), achievement->objectId()}.gainBy(deed);
        if (gain <= 0 || !isInSeason(ledger, achievement->eventId())) continue;
        const Row row = achievementRow(ledger, achievement->defId());
        // A row that exists is open until it is done; hiding and predecessors matter only for
        // beginning one. A hidden achievement therefore doesn't begin by a deed, but it can by the
        // unlocking at the end of confirmAchievement, which doesn't ask about hiding.
        const bool isOpen = row ? !row.flag("done") : !achievement->hide() && arePredecessorsDone(ledger, *achievement);
        if (isOpen) pushAchievement(ledger, beginAchievement(ledger, achievement->defId()).add("progress", gain));
    }
}

void confirmAchievement(Ledger& ledger, const Entry& task) {
    const auto& achievement = ledger.definition<AchievementDefinition>(ObjectType::ACHIEVEMENT, task.text("def_id"));
    const Row row = beginAchievement(ledger, achievement.defId());
    // The level to collect follows from what was confirmed last, not from what the task says: with
    // a "confirmed_level" of 2 it is level 3.
    const std::int32_t number = row.integer("confirmed_level") + 1;
    const AchievementLevelDefinition& level = achievement.level(number);
    // Stands before the grants, so that a level below its goal, or an achievement that is done,
    // pays nothing.
    if (row.flag("done") || row.real("progress") < level.amount)
        refuseTask("the achievement " + achievement.defId() + " has nothing to collect");

    const double multiplier = videoMultiplier(ledger, task, VideoRewardPlacement::ACHIEVEMENT_REWARD);
    for (const RewardDefinition& reward : level.rewards)
        if (reward.objectType != ObjectType::SHIP && reward.objectType != ObjectType::CAPTAIN)
            ledger.grant(reward.objectType, reward.defId, Chests::multiplied(reward.amount, multiplier));

    row.set("confirmed_level", number);
    // What goes beyond the goal is carried over: with a goal of 10 and a progress of 13, the next
    // level starts at 3. The row is pushed because both its level and its progress have changed.
    if (number < achievement.totalLevels())
        return pushAchievement(ledger, row.set("level", number + 1).add("progress", -level.amount));
    // Must be set before the loop below, since arePredecessorsDone reads this flag. Of several
    // predecessors, the one that is finished last begins the successor.
    row.set("done", true);
    for (const std::string& id : achievement.unlocksAchievs().value_or(std::vector<std::string>()))
        if (const auto* next = ledger.findDefinition<AchievementDefinition>(ObjectType::ACHIEVEMENT, id);
            next && arePredecessorsDone(ledger, *next))
            beginAchievement(ledger, id);
}

// The progress told here replaces the booked one and isn't added to it; level and
// "confirmed_level" stay as they are.
void bookPushedAchievement(Ledger& ledger, const XmlNode& element) {
    const Entry pushed(element);
    const double progress = pushed.amount("progress");
    const auto& achievement = ledger.definition<Definition>(ObjectType::ACHIEVEMENT, pushed.text("def_id"));
    beginAchievement(ledger, achievement.defId()).set("progress", progress);
}

}  // namespace

void addAchievementBookings(Bookings& bookings) {
    bookings.actions["confirm_achievement"] = confirmAchievement;
    bookings.counters.push_back(countForAchievements);
    bookings.pushes["achievement"] = bookPushedAchievement;
}

}  // namespace brinvale
