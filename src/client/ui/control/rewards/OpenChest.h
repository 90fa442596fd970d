#pragma once

#include <string>
#include <vector>

#include "client/game/rules/map/PlaceRules.h"
#include "client/ui/BaseViewController.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class AnimateDataProvider;
class ListControl;
class RewardVideo;
class Thumbnail;

/// The trait of every window in which a chest lies open: it shows what is in it, offers the video that multiplies that,
/// and has it claimed when the window closes, however it closes.
class OpenChest : public BaseViewController {
public:
    struct Kind {
        std::string_view placement;
        RowClass rowClass;
        std::string pictureId;
        std::vector<std::string> listIds;  ///< one or two
        std::string collectId;
        std::vector<std::string> countStates;  ///< for one reward, for two, and so on
    };
    struct Contents {
        std::string picture;
        PlaceRewards rewards;
        std::string defId, instId = "0";  ///< what a video is watched for
        /// Hears whether a video was watched, and what a video brings. Once, and not when the run is over: the server
        /// then still has the chest.
        Callback<bool, double> claim;
    };

    explicit OpenChest(Kind kind) : _kind(std::move(kind)) {}
    void init() override;
    void stop() override;

    void show(Contents contents);

private:
    void showRewards();
    void playVideo();
    void raiseAmounts();

    const Kind _kind;
    Contents _contents;
    Component<Image> _imgChest;
    std::array<Component<ListControl>, 2> _lists;
    const Ref<ListSignal> _amountsChanged = std::make_shared<BrinvaleSignal<const Value&>>();
    std::vector<Ref<AnimateDataProvider>> _climbs;
    Ref<Thumbnail> _picture;
    Ref<RewardVideo> _video;
};

}  // namespace brinvale
