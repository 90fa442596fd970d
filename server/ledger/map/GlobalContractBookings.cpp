// Objectives are never sent: the server makes the client's draws from the same seeds, and keeps what they give.

#include <algorithm>

#include "client/game/definition/map/GlobalContractorDefinition.h"
#include "client/game/enum/SourceType.h"
#include "server/ledger/map/PlaceRows.h"

namespace brinvale {

namespace {

/// A global contractor, as the player has it and as it is defined.
struct GreatWork {
    // placeRow adds the contractor's row if the player has none, so a GreatWork always has one to
    // write to. Members are built in the order of their declaration, and `firstSeed` is reckoned
    // from `kind`; it must stay declared after it. `kind` is a reference into the definitions and
    // isn't owned.
    GreatWork(const Ledger& ledger, const std::string& defId)
        : row(placeRow(ledger, ObjectType::GLOBAL_CONTRACTOR, defId)),
          kind(ledger.definition<GlobalContractorDefinition>(ObjectType::GLOBAL_CONTRACTOR, defId)),
          firstSeed(GlobalContractRules::firstSeed(kind, ledger.state().text("pid"))) {}

    // Until a field is stored, its seed is the one derived from the contractor and the player's
    // "pid". Objectives and milestones thus start from the same value and then go on apart, each
    // under its own field.
    double seed(std::string_view field) const { return row.has(field) ? row.real(field) : firstSeed; }
    const GlobalContractorMilestoneDefinition& milestone() const {
        return kind.getMilestoneAfter(row.integer("milestone_level"));
    }
    [[noreturn]] void refuse(const std::string& why) const {
        refuseTask("the global contractor " + kind.defId() + " " + why);
    }

    Row row;
    const GlobalContractorDefinition& kind;
    double firstSeed;
};

void drawNextObjective(Ledger& ledger, const Entry& task) {
    const GreatWork work(ledger, task.text("def_id"));
    const Row lastRow = currentObjectiveOf(work.row);
    // A new objective is due when there is none yet or when the last one is done, so at most one
    // is open at a time.
    if (work.row.flag("done") || (lastRow && !lastRow.flag("done"))) work.refuse("needs no new objective");

    // Built even when there is no last objective, but the draw below then gets a null pointer in
    // its place.
    const GlobalContractorObjective last(lastRow);
    double seed = work.seed("seed");
    const auto next =
        GlobalContractRules::drawObjective(work.kind, seed, lastRow ? &last : nullptr, ledger.level(),
                                           LevelData::of(ledger.definitions(), ledger.level()).xpToShare());
    work.row.set("player_level", ledger.level());
    // When nothing is drawn, the seed and the count of slots stay as they were; only the player's
    // level has been brought up to date.
    if (!next) return;
    // The slot is counted before its number is read, so the second objective of a contractor gets
    // "quest_id" 2. The row must be appended at the end, because currentObjectiveOf takes the last
    // one as current.
    work.row.set("seed", seed).add("used_slots", 1);
    const Row row = work.row.block("objectives").append().set("quest_id", work.row.text("used_slots"));
    row.set("objective_type", next->type().toString()).set("objective_def_id", next->defId());
    row.set("objective_amount", next->goalProgress)
        .set("material_koef", next->materialKoef)
        .set("sailors", next->sailors);
    writePlaceRewards(row.block("rewards"), "item", next->rewards);
}

void confirmGlobalObjective(Ledger& ledger, const Entry& task) {
    const GreatWork work(ledger, task.text("def_id"));
    const Row objective = currentObjectiveOf(work.row);
    // Both tests are needed: the first stops a second payment for the same objective, the second a
    // task for another one.
    if (objective.flag("done") || objective.text("quest_id") != task.text("quest_id"))
        work.refuse("doesn't ask for objective " + task.text("quest_id"));
    for (const auto& reward : rewardsOfTask(task))
        ledger.grantGoods(reward->objectType(), reward->defId(), reward->amount());
    objective.set("done", true);
    // A negative koef counts as zero, so progress never falls here: a koef of 3 adds 3, and one of
    // -1 adds nothing.
    work.row.add("progress", std::max(0, work.milestone().progressKoef));
    ledger.count("finish", ObjectType::GLOBAL_CONTRACTOR, work.kind.defId());
}

void confirmGlobalMilestone(Ledger& ledger, const Entry& task) {
    const GreatWork work(ledger, task.text("global_contractor_def_id"));
    if (work.row.flag("done") || work.milestone().id != task.text("milestone_def_id"))
        work.refuse("doesn't stand before milestone " + task.text("milestone_def_id"));

    // Only for the seed that is left.
    double seed = work.seed("milestone_seed");
    const std::int32_t confirmed = work.row.integer("milestone_level");
    // The rewards drawn here are dropped, since those of the task are granted below; the call is
    // made because it moves `seed` on. Without it the next milestone would be drawn from the same
    // seed again.
    GlobalContractRules::drawMilestoneRewards(work.kind, seed, confirmed, 0, ledger.level(), 0);
    work.row.set("milestone_seed", seed).set("milestone_level", confirmed + 1);

    grantPlaceRewards(ledger, rewardsOfTask(task), SourceType::GLOBAL_CONTRACTOR);
    // With four milestones, confirming the third makes the count 3 and ends here. Confirming the
    // fourth makes it 4, so the contractor is done and its treasures are unlocked.
    if (confirmed + 1 < std::ssize(work.kind.milestones())) return;
    work.row.set("done", true);
    unlockTreasuresOf(ledger, work.kind);
}

void bookPushedGlobalProgress(Ledger& ledger, const XmlNode& pushed) {
    for (const XmlNode item : pushed.children("item")) {
        const Row row = findPlaceRow(ledger, ObjectType::GLOBAL_CONTRACTOR, item.textOf("def_id"));
        // Progress only rises: with 12 in the row, a pushed 9 leaves 12 and a pushed 15 makes it
        // 15. A push that comes late can't undo what was booked meanwhile.
        row.set("progress", std::max(row.integer("progress"), Entry(item).whole("progress")));
    }
}

}  // namespace

void addGlobalContractBookings(Bookings& bookings) {
    bookings.actions.insert({
        {"update_global_contractor_level", drawNextObjective},
        {"confirm_global_contractor_quest", confirmGlobalObjective},
        {"confirm_global_contractor_milestone", confirmGlobalMilestone},
    });
    bookings.pushes["global_contracts"] = bookPushedGlobalProgress;
}

}  // namespace brinvale
