#pragma once

#include "client/game/rules/Chests.h"
#include "client/ui/BaseViewController.h"
#include "client/ui/control/quests/QuestsData.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class ListControl;
class OpenChest;
class Thumbnail;

/// The tasks of the quest that the player is on, and its closed chest.
class DailyQuests : public ViewController<DailyQuestsData> {
public:
    void init() override;
    void start() override;

    // For the guide. The window has no opening motion to wait for.
    Ref<IHaveInteraction> btnCollect() const { return _btnCollect; }
    void setOnAnimFinished(const Callback<>& callback) const { callback(); }

private:
    void setData(const DailyQuestsData& data) override;
    void updateCollectable();
    void openChest();

    Component<IHaveText> _lblTitle, _lblProgress, _lblTotal;
    Component<Image> _imgChest;
    Component<ListControl> _lstQuests;
    Component<IHaveInteraction> _btnCollect;
    Ref<Thumbnail> _chest;
};

/// One task. Its item is a DailyQuestTaskModel.
class DailyQuestsRenderer : public BaseListController {
public:
    DailyQuestsRenderer();
    void start() override;

private:
    void updateProgress();

    Component<IHaveProgress> _pbarProgress;
    Component<IHaveText> _lblQuest, _lblAmount;
};

/// What is in the chest of a finished quest. Closing it collects the chest.
class DailyQuestReward : public ViewController<DailyQuestsData> {
public:
    void init() override;

private:
    void setData(const DailyQuestsData& data) override;
    void collect(bool isWatched, double multiplier);

    Component<IHaveText> _lblTitle;
    Ref<OpenChest> _chest;
    Chests::Rewards _rewards;  // as they were rolled,
    int _playerLevel = 0;      // and for which level
};

}  // namespace brinvale
