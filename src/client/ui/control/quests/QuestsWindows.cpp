/*
 * Registers the controllers of the three quest windows under their view ids, by which
 * DailyQuests::openChest() finds the reward window.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/quests/AchievementsMenu.h"
#include "client/ui/control/quests/DailyQuests.h"

namespace brinvale {

void addQuestsWindows(WindowTable& table) {
    table.map<AchievementsMenu>(UIView::ACHIEVEMENTS_MENU);
    table.map<DailyQuests>(UIView::DAILY_QUESTS);
    table.map<DailyQuestReward>(UIView::DAILY_QUEST_REWARD);
}

}  // namespace brinvale
