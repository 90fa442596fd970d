/*
 * Declares the row controllers for the two lists of AchievementsMenu, which names them as control
 * classes through rowOf. Each row binds its parts on construction and is filled through setData,
 * one from an achievement model, the other from a boxed rank total.
 */
#pragma once

#include "client/ui/control/pieces/Amounts.h"
#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class AchievementModel;
class NestedView;
class RewardVideo;
struct AchievementsModelEvent;

/// The level of an achievement that is collected next. Its item is an AchievementModel.
class AchievementRenderer : public BaseListController {
public:
    AchievementRenderer();
    void create() override;
    void setData(const Value& item) override;
    // Lets go of the row's reference to the video, so that a destroyed row does not keep it alive.
    void destroy() override { _video = nullptr; }

private:
    class Payout;

    Ref<AchievementModel> achievement() const;
    void onUpdated(const AchievementsModelEvent& event);
    void refresh();
    void showRewards(const AchievementModel& achievement);
    void playVideo();

    RewardRow _rewards;
    Ref<RewardVideo> _video;
    // Held weakly: the row does not keep the payout alive, so this can be empty when it is read.
    Weak<Payout> _countUp;

    Component<NestedView> _insignia;
    Component<Group> _grpStars;
    Component<IHaveProgress> _pbAchievement;
    Component<IHaveInteraction> _btnCollect;
    Component<IHaveText> _lblTitle, _lblName, _lblText, _lblProgress, _lblReward1, _lblDefId;
    Component<IBaseControl> _imgNew;
};

/// One rank. Its item is a boxed SummaryData.
class AchievementSummary : public BaseListController {
public:
    AchievementSummary();
    void setData(const Value& item) override;

private:
    Component<NestedView> _insignia;
    Component<IHaveText> _lblTitle, _lblAmount;
};

}  // namespace brinvale
