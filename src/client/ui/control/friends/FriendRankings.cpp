/*
 * Describes four rankings as rows of data, each with its tab, sort function and figure, and puts
 * friends in order by them.
 */
#include "client/ui/control/friends/FriendRankings.h"

#include <algorithm>

#include "client/model/friend/FriendsModel.h"

namespace brinvale {

namespace {

template <auto Getter>
double figureOfFriend(const FriendVO& one) {
    return (one.*Getter)();
}

}  // namespace

constexpr std::array<FriendRanking, 4> FriendRanking::ALL{{
    {"default", "btnLevel", FriendsModel::sortByLevel, figureOfFriend<&FriendVO::level>},
    {"SHIPS", "btnShips", FriendsModel::sortByShips, figureOfFriend<&FriendVO::shipSlotUsed>},
    {"COINS", "btnCoins", FriendsModel::sortByCoins, figureOfFriend<&FriendVO::coins>},
    {"GLOBAL_CONTRACT", "btnGlobalContract", FriendsModel::sortByGlobalContracts,
     figureOfFriend<&FriendVO::globalContracts>, true},
}};

std::vector<FriendVO> FriendRanking::rank(std::vector<FriendVO> friends, const FriendVO& player) const {
    if (needsScore) std::erase_if(friends, [this](const FriendVO& one) { return amount(one) == 0; });
    // Added after the filter, so the player stays in even with a figure of 0. Being last before a
    // stable sort, the player also comes behind friends who tie.
    friends.push_back(player);
    std::ranges::stable_sort(friends, [this](const FriendVO& a, const FriendVO& b) { return order(a, b) < 0; });
    return friends;
}

}  // namespace brinvale
