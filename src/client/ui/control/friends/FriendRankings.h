#pragma once

#include <array>
#include <vector>

#include "client/model/friend/FriendVO.h"

namespace brinvale {

/// One way to rank the player among friends.
struct FriendRanking {
    enum Kind { XP_FILTER, SHIPS_FILTER, COINS_FILTER, GLOBAL_CONTRACT_FILTER };
    /// In the order of their kinds.
    static const std::array<FriendRanking, 4> ALL;

    /// The best first. The player is always among them.
    std::vector<FriendVO> rank(std::vector<FriendVO> friends, const FriendVO& player) const;

    const char* state;   ///< of its rows
    const char* button;  ///< its tab
    int (*order)(const FriendVO&, const FriendVO&);
    double (*amount)(const FriendVO&);
    bool needsScore = false;  ///< friends who have nothing to show are left out
};

}  // namespace brinvale
