#pragma once

#include <deque>

#include "client/model/shop/ShopDTOs.h"
#include "client/ui/BaseViewController.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class ListControl;
class Thumbnail;

/// The levels that the player has reached, one after another. A level's rewards are granted as it joins the queue.
/// Those that come while the window can't open wait with the window manager, and end with the run.
class Levelup : public ViewController<LevelupDTO> {
public:
    void init() override;
    void start() override;

private:
    void setData(const LevelupDTO& levelup) override;
    void showNextLevelup();
    void onBtnShare();
    void handleLevelup();

    Component<IHaveText> _lblLevel;
    Component<ListControl> _lstLevelUpRewards;
    Component<IHaveInteraction> _btnShare;
    std::deque<LevelupDTO> _queue;  // the first is shown
};

/// Its item is a boxed LevelupRewardDTO.
class LevelupReward : public BaseListController {
public:
    LevelupReward();
    void setData(const Value& item) override;
    void destroy() override { _picture = nullptr; }

private:
    Component<Image> _imgItem;
    Component<IHaveText> _lblAmount, _lblName;
    Ref<Thumbnail> _picture;
};

}  // namespace brinvale
