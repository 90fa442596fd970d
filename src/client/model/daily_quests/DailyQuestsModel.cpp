/*
 * Keeps the list of the player's daily quests and signals each kind of change through onUpdate,
 * except for the silent first reading. A quest is identified by its line id and its own id
 * together. A push either updates the quest found under both ids or adds a new one, and a
 * confirmation marks the quest as done.
 */
#include "client/model/daily_quests/DailyQuestsModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/Reply.h"

namespace brinvale {

void DailyQuestsModel::read(const XmlNode& reply) {
    _quests.clear();
    // Has to come before the items: addQuestLine hands this count to each quest, which may work
    // out its chest seed from it.
    _dailyQuestlinesFinished = reply::integer(reply, "daily_questlines_finished");
    for (const XmlNode item : reply.child("quest").children("item")) addQuestLine(item);
}

bool DailyQuestsModel::addQuestLine(const XmlNode& item) {
    const std::string_view lineId = item.textOf("questline_def_id");
    const auto line = context().definitions().getDefinition<DailyQuestLineDefinition>(ObjectType::DAILY_QUEST, lineId);
    if (!line) return false;
    const DailyQuestDefinition* definition = line->getQuestDefinition(item.textOf("def_id"));
    if (!definition) {
        log.warn("Quest line {0} has no quest {1}; it is left out", {lineId, item.textOf("def_id")});
        return false;
    }
    const auto quest = make<DailyQuestModel>(line, *definition, _dailyQuestlinesFinished, reply::flag(item, "done"));
    // A done quest gets no tasks, and its seed isn't read either, as createTasks does both.
    if (!quest->done()) quest->createTasks(item);
    _quests.push_back(quest);
    return true;
}

Ref<DailyQuestModel> DailyQuestsModel::getActiveQuestLine() const {
    const auto quest = std::ranges::find_if_not(_quests, &DailyQuestModel::done);
    return quest == _quests.end() ? nullptr : *quest;
}

Ref<DailyQuestModel> DailyQuestsModel::getQuestLine(std::string_view lineDefId, std::string_view defId) const {
    for (const auto& quest : _quests)
        if (quest->questlineId() == lineDefId && quest->defId() == defId) return quest;
    return nullptr;
}

void DailyQuestsModel::updateQuestTask(const XmlNode& pushed) {
    // The search finds done quests too, so a push for one that has stayed in the list is an
    // update, not an addition.
    if (const auto quest = getQuestLine(pushed.textOf("questline_def_id"), pushed.textOf("def_id"))) {
        quest->updateTasks(pushed);
        onUpdate.dispatch(UPDATED);
    } else if (addQuestLine(pushed)) {
        onUpdate.dispatch(ADDED);
    }
}

void DailyQuestsModel::confirmDailyQuestLine(std::string_view lineDefId, std::string_view defId) {
    const auto quest = getQuestLine(lineDefId, defId);
    if (!quest) return;
    // Added as a double, because 2147483647 + 1 would overflow a 32-bit integer. Lines that aren't
    // daily count as well. Quests already in the list keep the count they were made with.
    _dailyQuestlinesFinished = toInt32(_dailyQuestlinesFinished + 1.0);
    quest->confirm();
    onUpdate.dispatch(CONFIRMED);
    // Removed only after the signal, so listeners to CONFIRMED can still find the quest, already
    // done. From here on a push with the same ids builds it anew.
    if (quest->isDaily()) std::erase(_quests, quest);
}

void DailyQuestsModel::onDispose() {
    onUpdate.removeAll();
    Object::onDispose();
}

}  // namespace brinvale
