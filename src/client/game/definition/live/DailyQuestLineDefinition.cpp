/*
 * Builds a line of daily quests as a tree: the line reads its quests, and each quest reads its own
 * tasks and rewards through their constructors. Order in the file is kept at each step. Lookups
 * then walk down the same way, from a line to a quest by its defId and from a quest to a task by
 * its defId.
 */
#include "client/game/definition/live/DailyQuestLineDefinition.h"

#include <algorithm>

namespace brinvale {

DailyQuestTaskDefinition::DailyQuestTaskDefinition(const Item& task)
    : id(Definition::getValueString(task, "id")),
      defId(Definition::getValueString(task, "def_id")),
      action(Definition::getValueString(task, "action")),
      type(Definition::getValueString(task, "type")),
      objectId(Definition::getValueString(task, "object_id")),
      hide(task.textOf("hide") == "1"),
      orderId(Definition::getValueInt(task, "order_id")),
      goal(Definition::getValueInt(task, "goal")),
      goalPerLevel(Definition::getValueNumber(task, "goal_per_level")) {}

// The base part is built by ofContract, then passed through withWholeXpPcts before it is copied or
// moved in here. This type adds no fields, so nothing is lost between the two.
DailyQuestRewardDefinition::DailyQuestRewardDefinition(const Item& reward)
    : GeneratedRewardDefinition(ofContract(reward).withWholeXpPcts()) {}

DailyQuestDefinition::DailyQuestDefinition(const Item& quest)
    : id(Definition::getValueString(quest, "id")),
      defId(Definition::getValueString(quest, "def_id")),
      koefMin(Definition::getValueNumber(quest, "koef_min")),
      koefMax(Definition::getValueNumber(quest, "koef_max")),
      orderId(Definition::getValueInt(quest, "order_id")),
      reqLevel(Definition::getValueInt(quest, "req_level")),
      repeatTime(Definition::getValueInt(quest, "repeat_time")),
      taskCount(Definition::getValueInt(quest, "task_count")),
      rewardsCount(Definition::getValueInt(quest, "reward_count")),
      chest(Definition::getValueString(quest, "chest")),
      tasks(quest.list<DailyQuestTaskDefinition>("tasks", "task")),
      rewards(quest.list<DailyQuestRewardDefinition>("rewards", "reward")) {}

// Matches defId and not id: a task with id "7" and def_id "3" is found by "3". The pointer leads
// into tasks, so it must not outlive the quest or a change to that vector.
const DailyQuestTaskDefinition* DailyQuestDefinition::getTaskDefinition(std::string_view taskDefId) const {
    const auto task = std::ranges::find(tasks, taskDefId, &DailyQuestTaskDefinition::defId);
    return task == tasks.end() ? nullptr : &*task;
}

void DailyQuestLineDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _lineType = getValueString(item, "type");
    _eventId = getValueString(item, "event_id");
    _reqLevel = getValueInt(item, "req_level");
    _priority = getValueInt(item, "priority");
    _nameLoc = getValueString(item, "name_loc");
    _isHidden = getValueBoolean(item, "is_hidden");
    _quests = item.list<DailyQuestDefinition>("quests", "quest");
}

// The search is linear and ignores the quest's own id. Running initBy again replaces _quests,
// after which pointers returned earlier are no longer valid.
const DailyQuestDefinition* DailyQuestLineDefinition::getQuestDefinition(std::string_view questDefId) const {
    const auto quest = std::ranges::find(_quests, questDefId, &DailyQuestDefinition::defId);
    return quest == _quests.end() ? nullptr : &*quest;
}

}  // namespace brinvale
