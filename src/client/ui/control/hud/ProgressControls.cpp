/*
 * Ties a level bar and a quest button to the player's models. In both, init() binds the view's
 * parts, then start() registers for later changes and paints the present state once, since events
 * tell only of what comes afterwards. The bar's own displayed value serves as the starting point
 * of its next animation, so nothing else remembers the previous experience. The quest button reads
 * the active quest line afresh on each change and derives what is visible from it.
 */
#include "client/ui/control/hud/ProgressControls.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/hud/HudPieces.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/quests/QuestsData.h"
#include "tween/Tweens.h"
#include "ui/controls/Button.h"
#include "ui/controls/ProgressBar.h"

namespace brinvale {

// Level

void LevelHUDControl::init() {
    bind("lblLevel", _lblLevel);
    bind("pbXP", _pbXP);
    bindOptional("tooltipXp", _tooltipXp);
}

void LevelHUDControl::start() {
    BaseViewController::start();
    PlayerModel& player = context().playerModel();
    mapListener(player, PlayerModelEvent::LEVEL_CHANGED, on<&LevelHUDControl::refreshLevel>(this));
    mapListener(player, PlayerModelEvent::XP_CHANGED, on<&LevelHUDControl::refreshXp>(this));
    _pbXP->setMin(0);
    refreshLevel();
    // Brings the bar to the present value at once, so refreshXp() finds a difference of 0 and the
    // bar doesn't run up from empty when the HUD opens.
    _pbXP->setValue(player.xp());
    refreshXp();
}

void LevelHUDControl::refreshLevel() {
    const PlayerModel& player = context().playerModel();
    _lblLevel->setText(toText(player.level()));
    _pbXP->setMax(player.xpNext());
    fillTooltip(_tooltipXp, "lblXp", player.level());
    if (_tooltipXp) _tooltipXp->setCurrentState(player.isOnLastLevel() ? "LAST_LEVEL" : "default");
}

void LevelHUDControl::refreshXp() {
    constexpr double MS_A_LEVEL = 3000;
    const PlayerModel& player = context().playerModel();
    if (_pbXP->value() > player.xp()) _pbXP->setValue(0);  // a new level has begun
    // The time is in proportion to the way the bar has to go, with 3000 ms for a whole level. From
    // 200 to 500 with xpNext() at 1000, it is 300 * 3000 / 1000 = 900 ms, and the fill is pulsed
    // for 0.9 s. Small gains still pulse for 0.6 s.
    const int ms = toInt32((player.xp() - _pbXP->value()) * MS_A_LEVEL / player.xpNext());
    _pbXP->animateValue(player.xp(), ms);
    pulse(std::max(ms / 1000.0, 0.6));
    // The last level has no end; as a whole number, that is 0.
    fillTooltip(_tooltipXp, "lblXpNeeded", Utils::formatNumber(toInt32(std::max(0.0, player.xpNext() - player.xp()))));
}

/// The fill is thicker while it moves.
void LevelHUDControl::pulse(double seconds) {
    // A fill skin that isn't a UIControl can't be scaled here; the bar then moves without the
    // pulse.
    auto* const fill = dynamic_cast<UIControl*>(_pbXP->fillSkinImage().get());
    if (!fill) return;
    fill->setScaleY(1.2);
    // A negative "passed" holds the shrinking back: 0.9 s gives -0.6, so the fill stays thick for
    // 0.6 s and then takes 0.2 s to return to its normal height.
    tweens().to(tweened(fill, "scaleY"), 1, 0.2, easing::linear, {.passed = 0.3 - seconds});
}

// Quests

void QuestHUDControl::init() {
    bind("btnQuest", _btnQuest);
    bind("grpQuest", _grpQuest);
    bind("grpInfoQuest", _grpInfoQuest);
    bind("grpAlertQuest", _grpAlertQuest);
    bindOptional("tooltipQuest", _tooltipQuest);
}

void QuestHUDControl::start() {
    BaseViewController::start();
    _place = make<ColumnPlace>(_grpQuest);
    mapButton(_btnQuest, on<&QuestHUDControl::open>(this));
    mapSignal(context().dailyQuests().onUpdate, on<&QuestHUDControl::onChange>(this));
    // Needs _place, so it comes after that is made. Passing false keeps a quest that was there
    // before the HUD from being marked as new.
    refresh(false);
}

void QuestHUDControl::onChange(DailyQuestsModel::Change change) {
    if (change == DailyQuestsModel::UPDATED) bump(_btnQuest->iconControl());
    refresh(change == DailyQuestsModel::ADDED);
}

// The two badges exclude each other: a collectable quest shows the info badge, even if it is new
// as well. As isNew holds just for the call that follows ADDED, the next change of another kind
// takes the alert away. A collectable quest sounds at each refresh, including the one from
// start().
void QuestHUDControl::refresh(bool isNew) {
    const auto quest = context().dailyQuests().getActiveQuestLine();
    const bool isReady = quest && quest->isCollectable();
    _place->setShown(quest != nullptr);
    _btnQuest->setVisible(quest != nullptr);
    _grpInfoQuest->setVisible(isReady);
    _grpAlertQuest->setVisible(quest && isNew && !isReady);
    if (!quest) return;
    if (_tooltipQuest) _tooltipQuest->setText(localized(quest->questlineNameLoc()));
    if (isReady || isNew) playFx(FxKey::NOTIFICATION_SOUND);
}

void QuestHUDControl::open() {
    playFx(FxKey::UI_OPEN);
    // Asked for again at the press, so the window gets the quest line of this moment and not the
    // one last painted.
    const auto quest = context().dailyQuests().getActiveQuestLine();
    if (!quest) return;
    _grpAlertQuest->setVisible(false);
    UIService& ui = context().ui();
    if (!ui.isAnyShown(UIView::DAILY_QUESTS))
        ui.show(UIView::DAILY_QUESTS, WindowLayer::WINDOW, DailyQuestsData{quest});
}

}  // namespace brinvale
