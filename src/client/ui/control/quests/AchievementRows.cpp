/*
 * Draws rows for single achievements and for the summary of a rank, and collects rewards from the
 * former. A row only reads its model, and draws itself anew when the model's update event names
 * it. Collecting is done by a Payout, made for a click on the button or for a video; it remembers
 * achievement, level and rewards, and checks them before it acts. While it counts up, the row
 * points to it weakly and the payout points back weakly, so neither keeps the other alive.
 */
#include "client/ui/control/quests/AchievementRows.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "client/command/live/RewardCommands.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/config/SessionData.h"
#include "client/game/definition/live/VideoRewardDefinition.h"
#include "client/game/rules/Chests.h"
#include "client/game/settings/ContentSettings.h"
#include "client/game/utils/Utils.h"
#include "client/model/ChangeData.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/StarsFil.h"
#include "client/ui/UIService.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/quests/AchievementRules.h"
#include "client/ui/control/rewards/RewardVideo.h"
#include "tween/Tweens.h"
#include "ui/controls/NestedView.h"

namespace brinvale {

namespace {

// A rank that is not in the list gets the insignia of the first one, so that no missing model is
// asked for; the title is still looked up by the rank as given.
void showRank(std::string_view rank, NestedView& insignia, IHaveText& title) {
    const auto& ranks = AchievementLevelDefinition::RANKS;
    const bool isKnown = std::ranges::any_of(ranks, [&](const auto& known) { return known.first == rank; });
    insignia.setModelName("achievement/" + std::string(isKnown ? rank : ranks[0].first));
    title.setText(localized(std::string(AchievementLevelDefinition::getRankLoca(rank))));
}

}  // namespace

/// Collects one level of one achievement. After a video it counts up first, and goes on whatever becomes of its row.
class AchievementRenderer::Payout : public Object {
public:
    // Level and rewards are copied here, since the row may show something else, and the
    // achievement may have moved on, by the time that the payout is made.
    explicit Payout(AchievementRenderer& row)
        : _row(weakOf(&row)),
          _video(row._video),
          _achievement(row.achievement()),
          _level(_achievement->level()),
          _rewards(_achievement->rewards()) {}

    /// Whether its row still shows the level that it is for.
    bool isShown() const {
        // A row can be given other data while the payout runs, so a living row is not enough: it
        // must still hold the same achievement.
        const auto row = _row.lock();
        return row && row->isCreated() && row->achievement() == _achievement && isDue();
    }

    void collect(bool isWatched) {
        if (!isDue()) return;
        playFx(FxKey::UI_CLICKED);
        // The gain rises before the confirmation, while the level is still due; isShown() would
        // fail once the level has changed.
        if (isShown()) showGain(*_row.lock()->_btnCollect);
        ConfirmAchievementCommand(*_achievement, _rewards, isWatched);
    }

    // Raises the rewards by the video's multiplier and runs the first one up in the row, then
    // collects. If 100 becomes 200, the label climbs for one second, stands for half a second, and
    // the confirmation goes out after 1.5 seconds.
    void countUp() {
        constexpr double SECONDS = 1, PAUSE = 0.5;
        if (!isDue() || _rewards.empty()) return;
        // Taken before the multiplication, as the count starts from the plain amount.
        _amount = _rewards[0].amount;
        for (RewardDefinition& reward : _rewards)
            reward.amount = Chests::multiplied(reward.amount, _video->multiplier());
        if (isShown()) {
            // Set before the refresh, which finds the payout through it, disables the button and
            // puts the running amount in the label.
            _row.lock()->_countUp = weakOf(this);
            _row.lock()->refresh();
        }
        tweens().to(tweened(this, "amount", _amount), _rewards[0].amount, SECONDS, easing::linear,
                    {.onUpdate = on<&Payout::showAmount>(this)});
        // The callback holds the payout itself, so that the reward is collected even when the row
        // is gone by then. The video's request is forgotten also when collect() found nothing due.
        tweens().after(SECONDS + PAUSE, unowned([self = refOf(this)] {
                           self->collect(true);
                           self->_video->forgetRequest();
                       }));
    }

    void showAmount() const {
        if (isShown()) _row.lock()->_lblReward1->setText(Utils::formatNumber(std::floor(_amount)));
    }

private:
    /// Not when it has been collected meanwhile, nor in another run.
    bool isDue() const {
        // The model of this run must hand out the very same object. Level 2 collected meanwhile
        // makes the achievement stand at another level, and a second payout for it does nothing.
        const auto* all = serviceOfRun<AchievementsModel>();
        return all && all->getAchievement(_achievement->defId()) == _achievement && _achievement->level() == _level &&
               _achievement->isCollectable();
    }

    void showGain(const IBaseControl& button) const {
        if (_rewards.empty()) return;
        const RewardDefinition& first = _rewards[0];
        showGainOver(button, OneResourceChangeData{first.objectType, first.defId, first.amount}, WindowLayer::WINDOW);
    }

    const Weak<AchievementRenderer> _row;
    const Ref<RewardVideo> _video;
    const Ref<AchievementModel> _achievement;
    const int _level;
    // A copy of its own, which countUp() multiplies; the achievement's rewards stay as they are.
    std::vector<RewardDefinition> _rewards;
    double _amount = 0;
};

AchievementRenderer::AchievementRenderer() {
    bind("insignia", _insignia);
    bind("imgNew", _imgNew);
    bind("lblTitle", _lblTitle);
    bind("lblName", _lblName);
    bind("lblText", _lblText);
    bind("grpStars", _grpStars);
    bind("pbAchievement", _pbAchievement);
    bind("lblProgress", _lblProgress);
    bind("lblReward1", _lblReward1);
    bind("btnCollect", _btnCollect);
    bindOptional("lblDefId", _lblDefId);
}

void AchievementRenderer::create() {
    mapButton(_btnCollect, on(this, "collect", [this] { make<Payout>(*this)->collect(false); }));
    mapListener(context().achievements(), AchievementsModelEvent::ACHIEVEMENT_UPDATED,
                on<&AchievementRenderer::onUpdated>(this));
    _video =
        make<RewardVideo>(view(), VideoRewardPlacement::ACHIEVEMENT_REWARD, on<&AchievementRenderer::playVideo>(this));
}

void AchievementRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    const auto shown = achievement();
    // Without an achievement the row keeps what it showed, and refresh(), which needs one, is not
    // reached.
    if (!shown) return;
    _imgNew->setVisible(shown->definition().versionId() == context().contentSettings().newContentVersion());
    if (_lblDefId && context().sessionData().isTester()) _lblDefId->setText("DefId: " + shown->defId());
    refresh();
}

Ref<AchievementModel> AchievementRenderer::achievement() const { return data().asObject<AchievementModel>(); }

void AchievementRenderer::onUpdated(const AchievementsModelEvent& event) {
    if (std::ranges::count(event.achievements, achievement()) > 0) refresh();
}

void AchievementRenderer::refresh() {
    const AchievementModel& shown = *achievement();
    const std::string goal = Utils::formatNumber(shown.goalProgress());
    showRank(shown.rank(), *_insignia, *_lblTitle);
    // A level that is reached but not yet collected already counts as a star: with 2 stars and a
    // collectable level, 3 are filled.
    fillWithMultiTexture(*_grpStars, 1, 5, shown.definition().totalStars())
        .fill(shown.starsCount() + (shown.isCollectable() || shown.isDone()), 0);
    _lblName->setText(localized(shown.definition().nameLoc()));
    _lblText->setText(localized(shown.definition().descLoc(), {goal}));
    _pbAchievement->setValue(shown.progressRatio() * _pbAchievement->max());
    _lblProgress->setText(Utils::formatNumber(shown.progress()) + " / " + goal);
    view()->setCurrentState(shown.isDone() ? "DONE" : shown.isCollectable() ? "COLLECTABLE" : "default");
    showRewards(shown);
    _video->updateAvailability();

    // Only a payout for the level on show locks the button. If the row has moved on to another
    // achievement, that one can be collected while the old count still runs.
    const auto countUp = _countUp.lock();
    _btnCollect->setEnabled(!countUp || !countUp->isShown());
    // Must follow showRewards(), which hands over the amounts without the multiplier; an update
    // during the count would otherwise throw the label back.
    if (countUp) countUp->showAmount();
}

void AchievementRenderer::showRewards(const AchievementModel& achievement) {
    std::vector<RewardRow::Reward> goods;
    for (const RewardDefinition& reward : achievement.rewards())
        if (!achievement.isDone() && rewardIcon(reward.objectType, reward.defId))
            goods.push_back({reward.objectType, reward.defId, static_cast<double>(reward.amount)});
    _rewards.show(*view(), goods);
}

void AchievementRenderer::playVideo() {
    // The payout is made before the video starts, so it is bound to the level that the player
    // chose, and the callback keeps it until the video has answered.
    _video->play(achievement()->defId(), "0", unowned([payout = make<Payout>(*this)] { payout->countUp(); }));
}

AchievementSummary::AchievementSummary() {
    bind("insignia", _insignia);
    bind("lblTitle", _lblTitle);
    bind("lblAmount", _lblAmount);
}

void AchievementSummary::setData(const Value& item) {
    BaseListController::setData(item);
    const auto* rank = unboxed<SummaryData>(item);
    if (!rank) return;
    showRank(rank->rank, *_insignia, *_lblTitle);
    _lblAmount->setText(toText(rank->current));
    // Zero is asked first, so 0 of 0 is "default" and not "COMPLETE"; 3 of 5 is "IN_PROGRESS".
    view()->setCurrentState(rank->current == 0 ? "default" : rank->current == rank->total ? "COMPLETE" : "IN_PROGRESS");
}

}  // namespace brinvale
