/*
 * Runs the daily quest window, its task rows and the window that opens the chest. DailyQuests
 * follows the quest's progress and, once the chest can be collected, passes the same data on to
 * DailyQuestReward. That window rolls the rewards, shows them through OpenChest and sends them
 * with the collect command when the claim callback runs. Opening the chest from the first window
 * therefore collects nothing yet.
 */
#include "client/ui/control/quests/DailyQuests.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/command/live/RewardCommands.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/definition/live/VideoRewardDefinition.h"
#include "client/model/daily_quests/DailyQuestModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/app/IAppService.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "client/ui/control/quests/QuestSentence.h"
#include "client/ui/control/rewards/OpenChest.h"
#include "client/ui/control/rewards/RewardRenderer.h"
#include "client/ui/control/rewards/Tiles.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void DailyQuests::init() {
    bind("lblTitle", _lblTitle);
    bind("imgChest", _imgChest);
    bind("lblProgress", _lblProgress);
    bind("lblTotal", _lblTotal);
    bind("lstQuests", _lstQuests);
    bind("btnCollect", _btnCollect);
    addTrait(make<HideOnScreenSwitch>());
    addTrait(make<HideOnTapBeside>());
    addTrait(KeyboardTrait::closing());
}

void DailyQuests::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    if (context().appService().isIPhoneX()) setState("IPHONE_X");
    _lstQuests->setControlClass(rowOf<DailyQuestsRenderer>);
    mapButton(_btnCollect, on<&DailyQuests::openChest>(this));
}

// Subscribes to the quest and fills in the texts that updateCollectable() leaves alone. The signal
// only reports later changes, so the closing call is needed to show the present state.
void DailyQuests::setData(const DailyQuestsData& data) {
    DailyQuestModel& quest = *data.quest;
    mapSignal(quest.onUpdate, on<&DailyQuests::updateCollectable>(this));
    // Testers also see the quest's definition id after the title.
    _lblTitle->setText(localized(quest.questlineNameLoc()) +
                       (context().sessionData().isTester() ? " " + quest.defId() : ""));
    _lblTotal->setText(toText(quest.totalTasks()));
    // The closed picture has the chest's name with a suffix; the reward window uses the name
    // without it.
    _chest = Thumbnail::into(_imgChest, Thumbnail::UI, quest.chest() + "_closed");
    _lstQuests->setDataProvider(ListProvider::of(quest.tasks()));
    updateCollectable();
}

// Refreshes only what changes with progress: the state of the window and the number of finished
// tasks. The total is set once in setData().
void DailyQuests::updateCollectable() {
    setState(data().quest->isCollectable() ? "COLLECT" : "default");
    _lblProgress->setText(toText(data().quest->finishedTasks()));
}

void DailyQuests::openChest() {
    playFx(FxKey::UI_OPEN);
    context().ui().show(UIView::DAILY_QUEST_REWARD, WindowLayer::POPUP, data());
    close();
}

DailyQuestsRenderer::DailyQuestsRenderer() {
    bind("pbarProgress", _pbarProgress);
    bind("lblQuest", _lblQuest);
    bind("lblAmount", _lblAmount);
}

// A row whose item is not a task stays unfilled and subscribes to nothing.
void DailyQuestsRenderer::start() {
    const auto task = data().asObject<DailyQuestTaskModel>();
    if (!task) return;
    mapSignal(task->onProgressUpdate, on<&DailyQuestsRenderer::updateProgress>(this));
    _lblQuest->setText(questSentence(task->definition(), task->requiredProgress()));
    updateProgress();
}

// Called and subscribed only after start() has found a task, which is why the item is not checked
// again. The maximum is set before the value, so the bar gets its new range first.
void DailyQuestsRenderer::updateProgress() {
    const auto task = data().asObject<DailyQuestTaskModel>();
    _pbarProgress->setMax(task->requiredProgress());
    _pbarProgress->setValue(task->progress());
    _lblAmount->setText(toText(task->progress()) + "/" + toText(task->requiredProgress()));
    view()->setCurrentState(task->isFinished() ? "FINISHED" : "default");
}

void DailyQuestReward::init() {
    bind("lblTitle", _lblTitle);
    _chest = addTrait(make<OpenChest>(OpenChest::Kind{.placement = VideoRewardPlacement::DAILY_QUEST_REWARD,
                                                      .rowClass = rowOf<RewardRenderer>,
                                                      .pictureId = "imgChest",
                                                      .listIds = {"lstItems"},
                                                      .collectId = "btnOk",
                                                      .countStates = rolledCountStates()}));
}

// Rolls the rewards once and keeps them, so that what is shown and what is collected come from the
// same roll.
void DailyQuestReward::setData(const DailyQuestsData& data) {
    DailyQuestModel& quest = *data.quest;
    // Leaves before anything is rolled or handed to the chest, so no claim callback is set for a
    // quest that cannot be collected.
    if (!quest.isCollectable()) return close();

    const PlayerModel& player = context().playerModel();
    _lblTitle->setText(localized(quest.questlineNameLoc()));
    // Kept with the roll: collect() sends this level, even if the player's level has changed by
    // then.
    _playerLevel = player.level();
    _rewards = quest.generateDailyQuestRewards(player.pid(), toInt32(player.xpNext()), _playerLevel);
    // The list gets the rewards in display order, while _rewards keeps the order in which they
    // were rolled.
    _chest->show({.picture = quest.chest(),
                  .rewards = inShownOrder(_rewards),
                  .defId = quest.defId(),
                  .claim = on<&DailyQuestReward::collect>(this)});
}

// Builds new reward objects instead of changing the rolled ones. The multiplier counts only if the
// video was watched; otherwise the factor is 1. With a multiplier of 2, a rolled 40 is sent as 80
// after the video and as 40 without it.
void DailyQuestReward::collect(bool isWatched, double multiplier) {
    Chests::Rewards rewards;
    for (const auto& rolled : _rewards)
        rewards.push_back(make<GeneratedRewardData>(rolled->objectType(), rolled->defId(),
                                                    Chests::multiplied(rolled->amount(), isWatched ? multiplier : 1)));
    DailyQuestsCollectCommand(*data().quest, _playerLevel, rewards, isWatched);
}

}  // namespace brinvale
