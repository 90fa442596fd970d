#pragma once

#include "client/model/wreck_and_treasure/WreckAndTreasureModel.h"
#include "client/ui/BaseViewController.h"
#include "client/ui/control/rewards/RewardsData.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class Countdown;
class ListControl;
class OpenChest;
class ProgressBar;
class Thumbnail;
struct UIServiceEvent;

/// The chain of a lost treasure's chests, which are unlocked and opened one after another.
class LostTreasure : public ViewController<LostTreasureData> {
public:
    void init() override;

private:
    void setData(const LostTreasureData& data) override;
    void onStateChange();
    void updateProgressBar();
    void onBtnTrigger(const Value& rowState);
    void onViewHidden(const UIServiceEvent& event);

    Component<ListControl> _lstChests;
    Component<ProgressBar> _pbProgress;
};

/// One chest of the chain. Its item is a boxed LostTreasureChestDefinition, its context the treasure. A press tells the
/// window the row's state.
class LostTreasureRenderer : public BaseListController {
public:
    static constexpr const char* LOCKED = "LOCKED";
    static constexpr const char* UNLOCK = "UNLOCK";
    static constexpr const char* COUNTDOWN = "COUNTDOWN";
    static constexpr const char* COLLECT = "COLLECT";
    static constexpr const char* COLLECTED = "COLLECTED";

    /// Of the chest at that place of the chain, at that second of the server.
    static std::string_view stateOf(const LostTreasureModel& treasure, int index, std::int64_t now);

    LostTreasureRenderer();
    void create() override;
    void setData(const Value& item) override;
    void destroy() override;

private:
    void updateView();
    void onBtnTriggered();

    Component<Image> _imgChest;
    Component<IHaveInteraction> _btnUnlock, _btnCollect;
    Component<IHaveText> _lblNo, _lblTime;
    Ref<Thumbnail> _picture;
    Ref<Countdown> _countdown;
};

/// What is in the chain's current chest. Closing it collects the chest.
class LostTreasureOpened : public ViewController<LostTreasureData>, public IWreckAndTreasureModel {
public:
    void init() override;
    /// As they were rolled.
    const PlaceRewards& rewards() const override { return _rewards; }

private:
    void setData(const LostTreasureData& data) override;
    void collect(bool isWatched);

    Component<IHaveText> _lblTitle;
    Ref<OpenChest> _chest;
    PlaceRewards _rewards;
};

}  // namespace brinvale
