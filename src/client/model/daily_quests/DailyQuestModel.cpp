/*
 * Holds the tasks of one daily quest and the seed of its chest. createTasks builds the list from a
 * server item, and updateTasks later changes only the progress of tasks already in it. The chest
 * is rolled from a seed that the server sends or that is worked out when first needed.
 */
#include "client/model/daily_quests/DailyQuestModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/game/rules/Chests.h"
#include "client/model/Reply.h"

namespace brinvale {

// Dispatches even when the figure is the same as before.
void DailyQuestTaskModel::updateProgres(std::int32_t progress) {
    _progress = progress;
    onProgressUpdate.dispatch();
}

void DailyQuestModel::createTasks(const XmlNode& item) {
    _tasks.clear();
    readSeed(item);
    for (const XmlNode task : item.children("tasks")) {
        const std::string_view taskId = task.textOf("def_id");
        const DailyQuestTaskDefinition* definition = _quest.getTaskDefinition(taskId);
        const auto progress = reply::amountIn(task.textOf("progress"));
        const auto required = reply::amountIn(task.textOf("req_progress"));
        // A task that is left out doesn't count in totalTasks either, so the quest can be
        // collected without it.
        if (definition && progress && required)
            _tasks.push_back(make<DailyQuestTaskModel>(*definition, *progress, *required));
        else
            log.warn("Task {0} of quest {1} in line {2} is unknown or makes no sense, and is left out",
                     {taskId, defId(), questlineId()});
    }
    // Stable, so that tasks with the same orderId keep the order of the reply.
    std::ranges::stable_sort(_tasks, {}, [](const auto& task) { return task->definition().orderId; });
}

// Tasks that the push doesn't name keep their progress, and required amounts are not read again.
// onUpdate comes after the loop, so its listeners see all the new figures together, whereas
// onProgressUpdate fires in the middle of it.
void DailyQuestModel::updateTasks(const XmlNode& item) {
    readSeed(item);
    for (const XmlNode pushed : item.children("tasks")) {
        const std::string_view taskId = pushed.textOf("def_id");
        const auto task = std::ranges::find(_tasks, taskId, &DailyQuestTaskModel::defId);
        const auto progress = reply::amountIn(pushed.textOf("progress"));
        if (task != _tasks.end() && progress)
            (*task)->updateProgres(*progress);
        else
            log.warn(
                "The progress of task {0} of quest {1} in line {2} fits no task or makes no sense, and is left out",
                {taskId, defId(), questlineId()});
    }
    onUpdate.dispatch();
}

void DailyQuestModel::readSeed(const XmlNode& item) {
    const XmlNode field = item.child("reward_seed");
    // A missing field keeps the seed there is. A field that holds no finite number clears it, and
    // the next roll works out a new one.
    if (!field) return;
    const double seed = parseReal(field.text());
    _rewardSeed = std::isfinite(seed) ? std::optional(seed) : std::nullopt;
}

std::int32_t DailyQuestModel::finishedTasks() const {
    return _done ? 0 : static_cast<std::int32_t>(std::ranges::count_if(_tasks, &DailyQuestTaskModel::isFinished));
}

std::vector<Ref<GeneratedRewardData>> DailyQuestModel::generateDailyQuestRewards(std::string_view pid,
                                                                                 std::int32_t xpNext,
                                                                                 std::int32_t playerLevel) {
    // The seed is kept once worked out, so later calls roll from the same one until a push
    // replaces it. Level and xpNext are taken afresh on each call.
    if (!_rewardSeed) _rewardSeed = Chests::questSeed(*_line, _quest, pid, _dailyQuestlinesFinished);
    return Chests::rollQuest(_quest, *_rewardSeed, playerLevel, xpNext);
}

}  // namespace brinvale
