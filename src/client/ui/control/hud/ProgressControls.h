#pragma once

#include "client/model/daily_quests/DailyQuestsModel.h"
#include "client/ui/BaseViewController.h"

// The HUD's traits that tell how far the player has come.

namespace brinvale {

class Button;
class ColumnPlace;
class ProgressBar;

/// The level, and the bar of the experience within it.
class LevelHUDControl : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void refreshLevel();
    void refreshXp();
    void pulse(double seconds);

    Component<IHaveText> _lblLevel;
    Component<ProgressBar> _pbXP;
    Component<IView> _tooltipXp;
};

/// The button of the quest that the player is on, with a badge when it is new or can be collected.
class QuestHUDControl : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void onChange(DailyQuestsModel::Change change);
    void refresh(bool isNew);
    void open();

    Component<Button> _btnQuest;
    Component<IBaseControl> _grpQuest, _grpInfoQuest, _grpAlertQuest;
    Component<IHaveText> _tooltipQuest;
    Ref<ColumnPlace> _place;
};

}  // namespace brinvale
