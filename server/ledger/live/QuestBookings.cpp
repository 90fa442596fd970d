#include <algorithm>
#include <cmath>
#include <limits>

#include "client/game/definition/live/DailyQuestLineDefinition.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/live/Goal.h"
#include "server/ledger/live/LiveBookings.h"

// The block "quest" holds the running quest of each line that is under way. A daily quest counts from its beginning.
// Any other counts all that the player has ever done, so that none asks for what can't be done again: by what came of
// it, and by tallies for what leaves no trace. These, and the day on which each line was finished, are the server's
// own.

namespace brinvale {

namespace {

constexpr std::int64_t QUEST_DAY = 86'400;

Goal goalOfTask(const DailyQuestTaskDefinition& task) { return {task.action, task.type, task.objectId}; }

Row recordOfLine(const Ledger& ledger, const DailyQuestLineDefinition& line) {
    return ledger.own().block("quest_lines").findOrAdd("def_id", line.defId());
}

Row runningQuest(const Ledger& ledger, std::string_view lineId) {
    return ledger.state().child("quest").find("questline_def_id", lineId);
}

std::string tallyKey(const DailyQuestDefinition& quest, const DailyQuestTaskDefinition& task) {
    return quest.defId + "/" + task.defId;
}

void pushQuest(const Ledger& ledger, const Row& quest) {
    for (const Row& earlier : ledger.push().items("quest"))
        if (earlier.text("questline_def_id") == quest.text("questline_def_id")) earlier.remove();
    const Row pushed = ledger.push().append("quest");
    for (const XmlNode field : XmlNode(quest).children()) pushed.appendCopy(field);
}

/// Raises each task of the line's running quest to what `reached` says of it. A quest that is complete is never pushed
/// again: the client may have collected it meanwhile, and would take it for a new one.
template <class Reached>
void advanceQuest(const Ledger& ledger, const DailyQuestLineDefinition& line, Reached reached) {
    const Row row = runningQuest(ledger, line.defId());
    const DailyQuestDefinition* quest = row ? line.getQuestDefinition(row.text("def_id")) : nullptr;
    if (!quest) return;
    bool hasMoved = false;
    for (const Row& task : row.items("tasks")) {
        const DailyQuestTaskDefinition* definition = quest->getTaskDefinition(task.text("def_id"));
        if (!definition) continue;
        const double progress =
            std::min(reached(*quest, *definition, task.real("progress")), task.real("req_progress"));
        if (progress <= task.real("progress")) continue;
        task.set("progress", progress);
        hasMoved = true;
    }
    if (hasMoved) pushQuest(ledger, row);
}

void countForQuests(Ledger& ledger, const Deed& deed) {
    for (const auto& line : ledger.definitions().listOf<DailyQuestLineDefinition>(ObjectType::DAILY_QUEST)) {
        if (line->isDaily()) {
            advanceQuest(ledger, *line, [&](const auto&, const auto& task, double progress) {
                return progress + goalOfTask(task).gainBy(deed);
            });
            continue;
        }
        const Row record = recordOfLine(ledger, *line);
        if (record.has("finished")) continue;
        for (const DailyQuestDefinition& quest : line->quests())
            for (const DailyQuestTaskDefinition& task : quest.tasks)
                if (const double gain = goalOfTask(task).gainBy(deed); gain > 0)
                    record.block("tallies").findOrAdd("key", tallyKey(quest, task)).add("amount", gain);
    }
}

/// The quest with which the line goes on; nullptr while the player's level is too low.
const DailyQuestDefinition* nextQuest(const Ledger& ledger, const DailyQuestLineDefinition& line) {
    if (line.quests().empty()) return nullptr;
    const auto* after = line.getQuestDefinition(recordOfLine(ledger, line).text("next"));
    const DailyQuestDefinition& next = after ? *after : line.quests().front();
    return ledger.level() >= next.reqLevel ? &next : nullptr;
}

/// Of more tasks than the quest's `task_count`, chance chooses.
void beginQuest(const Ledger& ledger, const DailyQuestLineDefinition& line, const DailyQuestDefinition& quest) {
    std::vector<const DailyQuestTaskDefinition*> tasks;
    for (const DailyQuestTaskDefinition& task : quest.tasks) tasks.push_back(&task);
    while (quest.taskCount > 0 && std::ssize(tasks) > quest.taskCount)
        tasks.erase(tasks.begin() + ledger.roll(0, static_cast<std::int32_t>(tasks.size()) - 1));

    const Row row = ledger.state().block("quest").append();
    row.set("questline_def_id", line.defId()).set("def_id", quest.defId).set("done", false);
    row.set("reward_seed", ledger.roll(1, std::numeric_limits<std::int32_t>::max() - 1));
    for (const DailyQuestTaskDefinition* task : tasks)
        row.append("tasks")
            .set("def_id", task->defId)
            .set("progress", 0)
            .set("req_progress", std::max(1.0, task->goal + std::floor(task->goalPerLevel * ledger.level())));
    pushQuest(ledger, row);
}

/// Begins the lines whose time has come, and looks at what stands in the books.
void reviewQuests(Ledger& ledger) {
    for (const auto& line : ledger.definitions().listOf<DailyQuestLineDefinition>(ObjectType::DAILY_QUEST)) {
        const Row record = recordOfLine(ledger, *line);
        const bool isDue = !record.has("finished") ||
                           (line->isDaily() && record.time("finished") / QUEST_DAY < ledger.now() / QUEST_DAY);
        const bool isOpen = ledger.level() >= line->reqLevel() && isInSeason(ledger, line->eventId());
        const DailyQuestDefinition* next = isDue && isOpen ? nextQuest(ledger, *line) : nullptr;
        if (next && !runningQuest(ledger, line->defId())) beginQuest(ledger, *line, *next);

        advanceQuest(ledger, *line, [&](const auto& quest, const auto& task, double progress) {
            const Goal goal = goalOfTask(task);
            if (line->isDaily() && !goal.isAboutPossessions()) return progress;
            const Row tally = record.child("tallies").find("key", tallyKey(quest, task));
            return std::max(goal.standing(ledger).value_or(0), tally.real("amount"));
        });
    }
}

/// The client lists new quests as they come, and after a login as the books have them.
void sortPushedQuests(const Ledger& ledger) {
    for (const Row& quest : ledger.state().child("quest").items())
        for (const Row& pushed : ledger.push().items("quest"))
            if (pushed.text("questline_def_id") == quest.text("questline_def_id")) {
                ledger.push().appendCopy(pushed);
                pushed.remove();
            }
}

/// The client knows no way to lose a quest but a new login.
void dropQuestsOfPastEvents(Ledger& ledger) {
    for (const auto& line : ledger.definitions().listOf<DailyQuestLineDefinition>(ObjectType::DAILY_QUEST))
        if (!isInSeason(ledger, line->eventId())) runningQuest(ledger, line->defId()).remove();
}

void confirmQuest(Ledger& ledger, const Entry& task) {
    const auto& line = ledger.definition<DailyQuestLineDefinition>(ObjectType::DAILY_QUEST, task.text("questline_id"));
    const Row row = runningQuest(ledger, line.defId());
    const DailyQuestDefinition* quest = line.getQuestDefinition(task.text("quest_id"));
    if (!quest || row.text("def_id") != quest->defId)
        refuseTask("the player isn't on quest " + task.text("quest_id") + " of the line " + line.defId());
    for (const Row& asked : row.items("tasks"))
        if (asked.real("progress") < asked.real("req_progress") && quest->getTaskDefinition(asked.text("def_id")))
            refuseTask("the quest " + quest->defId + " of the line " + line.defId() + " isn't finished");

    for (const Entry& reward : task.rewards()) {
        const ObjectType type = reward.kind("type");
        const std::int32_t amount = reward.whole("amount");
        if (type != ObjectType::SHIP)
            ledger.grant(type, reward.element().textOf("id"), type == ObjectType::CAPTAIN ? 1 : amount);
    }
    ledger.state().add("daily_questlines_finished", 1);
    row.remove();
    const Row record = recordOfLine(ledger, line);
    if (quest == &line.quests().back())
        record.set("finished", ledger.now()).erase("tallies").erase("next");
    else
        record.set("next", std::next(quest)->defId);
    ledger.count("finish", ObjectType::DAILY_QUEST, line.defId());
}

void bookPushedQuest(Ledger& ledger, const XmlNode& pushed) {
    const Row row = runningQuest(ledger, pushed.textOf("questline_def_id"));
    if (row.text("def_id") != pushed.textOf("def_id")) return;
    for (const XmlNode told : pushed.children("tasks"))
        for (const Row& task : row.items("tasks"))
            if (task.text("def_id") == told.textOf("def_id")) task.set("progress", Entry(told).whole("progress"));
}

}  // namespace

void addQuestBookings(Bookings& bookings) {
    bookings.actions["confirm_quest_reward"] = confirmQuest;
    bookings.counters.push_back(countForQuests);
    bookings.atLogin.insert(bookings.atLogin.end(), {dropQuestsOfPastEvents, reviewQuests});
    bookings.afterCollection.insert(bookings.afterCollection.end(), {reviewQuests, sortPushedQuests});
    bookings.pushes["quest"] = bookPushedQuest;
}

}  // namespace brinvale
