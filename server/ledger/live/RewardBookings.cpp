/*
 * Books what a player gains from lost treasures, gifts, watched videos and the guide's steps.
 * addRewardBookings ties action names to handlers; a handler reads its task, checks it against the
 * definitions and the player's state, and either refuses it or writes to the state's rows. A lost
 * treasure passes through three handlers that share one row: it is activated, its chest is
 * unlocked, and the chest is collected. The other handlers stand alone, while videoMultiplier
 * answers how much a watched video raises the reward of a task.
 */
#include "client/game/definition/GiftDefinition.h"
#include "client/game/definition/live/LostTreasureDefinition.h"
#include "client/game/definition/live/PersonalGuideDefinition.h"
#include "client/game/definition/live/VideoRewardDefinition.h"
#include "client/game/enum/SourceType.h"
#include "client/game/rules/Chests.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/fleet/FleetBookings.h"
#include "server/ledger/live/LiveBookings.h"

// Lost treasures, gifts, videos and the guide's steps.

namespace brinvale {

namespace {

const LostTreasureDefinition& lostTreasureOf(const Ledger& ledger, const Entry& task) {
    return ledger.definition<LostTreasureDefinition>(ObjectType::LOST_TREASURE, task.text("def_id"));
}

// "claimed_chests" starts at 0 and rises by one a chest, so of three defined chests a count of 2
// leaves one and 3 means emptied.
bool isEmptied(const Row& treasure, const LostTreasureDefinition& definition) {
    return treasure.integer("claimed_chests") >= std::ssize(definition.chests());
}

/// A treasure that was emptied may come again in the same run.
void activateLostTreasure(Ledger& ledger, const Entry& task) {
    const LostTreasureDefinition& definition = lostTreasureOf(ledger, task);
    const Row treasure = ledger.state().block("lost_treasure").findOrAdd("def_id", definition.defId());
    // A treasure with chests left keeps its seed and its count, so a repeated activation changes
    // nothing. Only a row without a seed or an emptied one starts over.
    if (treasure.has("seed") && !isEmptied(treasure, definition)) return;
    treasure.set("seed", Chests::lostTreasureSeed(definition.defId(), ledger.state().text("pid")));
    treasure.set("claimed_chests", 0).set("unlock_started", 0);
}

// The common gate of unlocking and collecting. A missing row is refused, not added, and it is
// tested first so that isEmptied reads a row that exists. The Row is a handle: callers write
// through it into the state although it is const.
Row openLostTreasure(const Ledger& ledger, const Entry& task) {
    const Row treasure = ledger.state().child("lost_treasure").find("def_id", task.text("def_id"));
    if (!treasure || isEmptied(treasure, lostTreasureOf(ledger, task)))
        refuseTask("the player has no chest of the lost treasure " + task.text("def_id"));
    return treasure;
}

void unlockLostTreasure(Ledger& ledger, const Entry& task) {
    openLostTreasure(ledger, task).set("unlock_started", ledger.now());
}

void collectLostTreasure(Ledger& ledger, const Entry& task) {
    constexpr std::int32_t MOST_SHIPS = 10;
    const Row treasure = openLostTreasure(ledger, task);
    double seed = treasure.real("seed");
    // A stored seed of zero or less is replaced by the one that activation would set, so that
    // seedAfter starts from a usable value.
    if (seed <= 0) seed = Chests::lostTreasureSeed(task.text("def_id"), ledger.state().text("pid"));
    // The seed moves on once for each chest, and clearing "unlock_started" leaves the next chest
    // locked until it is unlocked in its turn.
    treasure.set("seed", Chests::seedAfter(seed)).add("claimed_chests", 1).set("unlock_started", 0);

    for (const Entry& reward : task.rewards()) {
        const ObjectType type = reward.kind("object_type");
        const std::int32_t amount = reward.whole("amount");
        if (type != ObjectType::SHIP) {
            // The rewards are those that the task names; the seed above plays no part in them.
            // Here they are read from "object_type" and "def_id", while the rewards of places use
            // "type" and "id".
            ledger.grant(type, reward.element().textOf("def_id"), amount);
            continue;
        }
        // Bounds the loop below, which adds a ship's row on each turn: 10 ships pass, 11 are
        // refused.
        if (amount > MOST_SHIPS) refuseTask("no chest holds that many ships");
        for (std::int32_t given = 0; given < amount; ++given)
            addShip(ledger, reward.text("def_id"), SourceType::LOST_TREASURE);
    }
    ledger.count("collect", ObjectType::LOST_TREASURE, task.text("def_id"));
}

void collectGift(Ledger& ledger, const Entry& task) {
    const auto& gift = ledger.definition<GiftDefinition>(ObjectType::GIFT, task.text("def_id"));
    const Row collected = ledger.state().block("gift");
    // The row in the "gift" block is itself the mark that a gift is collected, so it needs no
    // further field, and a second claim stops here before anything is granted.
    if (collected.find("def_id", gift.defId())) refuseTask("the gift " + gift.defId() + " is collected already");
    collected.append().set("def_id", gift.defId());
    // The rewards come from the definition; the task supplies no more than the gift's id.
    for (const RewardDefinition& reward : gift.rewards()) {
        if (reward.objectType == ObjectType::MATERIAL) ledger.addMaterial(reward.defId, reward.amount);
        if (reward.objectType == ObjectType::SHIP) ledger.grant(reward.objectType, reward.defId, 1);
    }
}

// Answers the first definition with this placement, or null when there is none, which both callers
// test for. The pointer is borrowed from the definitions and must not be deleted.
const VideoRewardDefinition* videoPlacement(const Ledger& ledger, std::string_view placement) {
    for (const auto& definition : ledger.definitions().listOf<VideoRewardDefinition>(ObjectType::VIDEOREWARD))
        if (definition->placementType() == placement) return definition.get();
    return nullptr;
}

/// The first video that is watched to its end opens a window of time; in it they are counted.
void trackVideo(Ledger& ledger, const Entry& task) {
    const Row videos = ledger.state().child("video_rewards");
    const std::string placement = task.text("placement");
    if (task.text("action_type") != "finish" || !videoPlacement(ledger, placement)) return;
    // "cooldown_time" is when the window opened and "cooldown" how long it lasts. Opened at 1000
    // with a length of 300, it still counts a video at 1299; one at 1300 clears the counters and
    // opens a new window.
    if (ledger.now() >= videos.time("cooldown_time") + videos.time("cooldown")) {
        for (const Row& counted : videos.items("placement")) counted.remove();
        videos.set("cooldown_time", ledger.now());
    }
    for (const Row& counted : videos.items("placement"))
        if (counted.text("type") == placement) return void(counted.add("times_seen", 1));
    // Reached when the placement has no counter in this window, as is the case for the first video
    // after the counters were cleared.
    videos.append("placement").set("type", placement).set("times_seen", 1);
}

void finishGuideTask(Ledger& ledger, const Entry& task) {
    const Row progress = ledger.state().child("personal_guide");
    const auto& guide =
        ledger.definition<PersonalGuideDefinition>(ObjectType::PERSONAL_GUIDE, progress.text("guide_id"));
    // The task's id is looked for in the guide that the player's own row names, so a step of
    // another guide is refused unless it has the same id.
    if (std::ranges::count(guide.tasks(), task.text("task_id"), &PersonalTaskDefinition::id) == 0)
        refuseTask("the guide has no task " + task.text("task_id"));
    progress.enlist("tasks", task.text("task_id"));
}

}  // namespace

// Answers 1 when no video was watched or the placement is unknown, so that a caller can multiply
// without asking first.
double videoMultiplier(const Ledger& ledger, const Entry& task, std::string_view placement) {
    const VideoRewardDefinition* definition = task.flag("watched_video") ? videoPlacement(ledger, placement) : nullptr;
    return definition ? definition->rewardMultiplier() : 1;
}

void addRewardBookings(Bookings& bookings) {
    bookings.actions.insert({
        {"activate_lost_treasure", activateLostTreasure},
        {"unlock_lost_treasure", unlockLostTreasure},
        {"collect_lost_treasure", collectLostTreasure},
        {"confirm_gift", collectGift},
        {"video_rewards_tracking", trackVideo},
        {"finish_personal_guide_task", finishGuideTask},
    });
}

}  // namespace brinvale
