#include "PlacesRun.h"
#include "client/game/protocol/AES.h"
#include "client/model/friend/FriendsModel.h"
#include "client/service/facebook/IFacebookService.h"

namespace brinvale::friendsTest {

struct Network : IFacebookService {
    void requestFriendPermissions(const Callback<>& callback) override { ++asked, callback(); }
    int asked = 0;
};

using Friends = PlacesRun;

TEST_F(Friends, AListIsUsedForHalfAMinuteAndOneThatFailedIsNot) {
    const auto network = make<Network>();
    GameContext::setValue(network);
    context().sessionData().parseFrom(spelledOut("<xml server_url='http://harbour.test/'/>"));
    std::string reply, calls;
    machine.serve([&](const HttpRequest& request, HttpAnswer answer) {
        calls += request.url.substr(request.url.rfind('.') + 1) + " ";
        answer.status(200), answer.complete(toBytes(AES().encryptString2Base64(reply)));
    });
    const auto model = make<FriendsModel>();
    listen(*model, {FriendsModelEvent::LOADED});
    const auto load = [&] {
        model->loadFriends(), passSeconds(1);
        return std::exchange(calls, "") + takeHeard() + toText(static_cast<int>(model->friends().size()));
    };

    reply = "<xml><friend><item>";
    EXPECT_EQ(load(), "friendlist LOADED 0");
    expectComplaints({"Friends not loaded"});
    reply = "<xml><friend><a><level>12th</level><first_name>korvane_player_1</first_name></a><b/></friend></xml>";
    model->loadFriends();
    EXPECT_EQ(load(), "friendlist LOADED 2");
    EXPECT_EQ(model->friends()[0].level(), 12);
    EXPECT_EQ(model->friends()[0].firstName(), "John Doe");
    passSeconds(27);
    EXPECT_EQ(load(), "LOADED 2");
    model->refreshFriends();
    EXPECT_EQ(load(), "friendSync friendlist LOADED 2");
    passSeconds(30);
    reply = "<xml/>";
    EXPECT_EQ(load(), "friendlist LOADED 0");
    EXPECT_EQ(network->asked, 1);
}

TEST_F(Friends, EachOrderOfTheLeaderboardFallsBackOnLevelExperienceNameAndId) {
    const XmlDocument list = spelledOut(R"(<friend>
        <item friend_id='a' level='3' xp='5' first_name='Ann' coins='10' ships_count='9'/>
        <item friend_id='b' level='3' xp='5' first_name='Zoe'/>
        <item friend_id='c' level='3' xp='5' first_name='Ann' coins='0' global_contractor_quests='2'/>
        <item friend_id='d' level='3' xp='6' first_name='Ann' coins='none'/>
        <item friend_id='e' level='4' coins='5'/>
        <item friend_id='f' level='1' first_name='&#x1F600;'/><item friend_id='g' level='1' first_name='&#xFF21;'/></friend>)");
    const auto sorted = [&](int (*order)(const FriendVO&, const FriendVO&)) {
        std::vector<FriendVO> rows;
        for (const XmlNode item : list.children()) rows.push_back(FriendVO::parseItem(item));
        std::ranges::stable_sort(rows, [&](const FriendVO& a, const FriendVO& b) { return order(a, b) < 0; });
        std::string ids;
        for (const FriendVO& row : rows) ids += row.id();
        return ids;
    };
    EXPECT_EQ(sorted(FriendsModel::sortByLevel), "edbcagf");
    EXPECT_EQ(sorted(FriendsModel::sortByShips), "aedbcgf");
    EXPECT_EQ(sorted(FriendsModel::sortByCoins), "aecdbgf");
    EXPECT_EQ(sorted(FriendsModel::sortByGlobalContracts), "cedbagf");
}

}  // namespace brinvale::friendsTest
