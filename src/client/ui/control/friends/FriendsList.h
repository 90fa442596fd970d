#pragma once

#include <array>
#include <optional>

#include "client/model/friend/FriendVO.h"
#include "client/ui/BaseViewController.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class ListControl;
class Thumbnail;
class ToggleGroup;

/// The player among friends, by level, ships, coins and global contracts.
class FriendsList : public BaseViewController {
public:
    /// The id of the player's own row.
    static constexpr const char* ME = "ME";

    void init() override;
    void start() override;

protected:
    virtual void onFriendsLoaded();

private:
    void load();
    void onAnswer();
    void updateGlobalContracts();
    void onTabChosen();
    void setFriendsData();

    std::optional<FriendVO> _player;  // once the friends are there
    Ref<ToggleGroup> _tabs;
    Component<ListControl> _lstFriends;
    std::array<Component<ICanBeSelected>, 4> _tabButtons;
};

/// Offers a player without friends to find them on Facebook.
class MobileFriendsList : public FriendsList {
public:
    void init() override;
    void start() override;

private:
    void onFriendsLoaded() override;
    void onConnect();

    Component<IHaveInteraction> _btnFacebook;
};

/// One place of a ranking. Its item is a boxed FriendVO, its context the boxed FriendRanking.
class FriendListRenderer : public BaseListController {
public:
    static constexpr int TOP_PLAYERS_COUNT = 3;

    FriendListRenderer();
    void create() override;
    void setData(const Value& item) override;
    void destroy() override { _photo = nullptr; }

private:
    void showPlace(bool isPlayer);
    void showPhoto(const FriendVO& one);

    Ref<UITextFormat> _topFormat;
    Ref<Thumbnail> _photo;
    Component<IHaveText> _lblNumber, _lblNumber1, _lblName, _lblAmount;
    Component<Image> _imgFriend;
    Component<IBaseControl> _imgBlue, _imgOrange, _imgGoldBackground;
};

}  // namespace brinvale
