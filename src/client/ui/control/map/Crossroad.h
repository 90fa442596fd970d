#pragma once

#include <array>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/map/MapData.h"
#include "client/ui/control/rewards/RewardRenderer.h"
#include "client/ui/control/send/SendData.h"
#include "engine/Geometry.h"

namespace brinvale {

class Button;
class ListControl;
class Thumbnail;

/// Tells a crossroad's story, and shows the two who ask for the player's help, each with their reward.
class Crossroad : public ViewController<PlaceData> {
public:
    void init() override;
    void start() override;
    void stop() override;

    /// Where two portraits of these sizes stand on a board of that width: at one scale and around one middle. None
    /// when neither has a height.
    static std::optional<std::array<Rect, 2>> placePortraits(Point first, Point second, double boardWidth);

private:
    struct Side {
        Component<Image> imgContractor;
        Component<Label> lblName, lblQuote;
        Ref<Thumbnail> portrait;
    };

    void setData(const PlaceData& data) override;
    void showOptions(const CrossroadModel& crossroad);
    void chooseFirst();
    void chooseSecond();
    void choose(int optionIndex);

    Component<Label> _lblTitle, _lblStoryTitle, _lblStory;
    Component<IHaveInteraction> _btnFirst, _btnSecond;
    Component<ListControl> _lstRewards;
    std::array<Side, 2> _sides;
};

/// Asks once more, since the choice at a crossroad is for good. It goes with the crossroad's window.
class CrossroadConfirmation : public ViewController<CrossroadConfirmationData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const CrossroadConfirmationData& data) override;
    void confirm();

    Component<Label> _lblTitle, _lblText, _lblRewardAmount;
    Component<Image> _imgContractor, _imgReward;
    Component<Button> _btnConfirm;
    Ref<Thumbnail> _portrait;
};

/// The reward of one option; its item is a boxed CrossroadOptionDefinition.
class CrossroadRewardRenderer : public RewardRenderer {
public:
    void setData(const Value& item) override;
};

}  // namespace brinvale
