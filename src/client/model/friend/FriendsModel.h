#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/model/friend/FriendVO.h"
#include "client/service/connection/SingleRequest.h"

namespace brinvale {

namespace FriendsModelEvent {
inline constexpr std::string_view LOADED = "FriendsModelEvent.LOADED";
}

/// The player's friends, fetched from the server when the leaderboard wants them.
class FriendsModel : public ContextEventDispatcher {
public:
    /// For so long a list is used again.
    static constexpr std::int64_t LOAD_TIME_MS = 30000;

    /// Empty before the first load, and after one that failed.
    const std::vector<FriendVO>& friends() const { return _friends; }
    /// Whether the last load has succeeded.
    bool areKnown() const { return _lastLoadTime.has_value(); }

    /// Ends with LOADED, at once when the list is fresh. While a load is under way, that one's event counts.
    void loadFriends();
    /// Has the server look for new friends first.
    void refreshFriends();

    // The leaderboard's orders: -1 when the first comes first, 1 when the second does, else 0.
    static int sortByLevel(const FriendVO& item1, const FriendVO& item2);
    static int sortByShips(const FriendVO& item1, const FriendVO& item2);
    /// Rows without coins come last.
    static int sortByCoins(const FriendVO& item1, const FriendVO& item2);
    static int sortByGlobalContracts(const FriendVO& item1, const FriendVO& item2);

protected:
    void onDispose() override;

private:
    void request(std::string url, SingleRequest::Success onSuccess);
    void requestList();
    void onPermissions();
    void onList(const SingleRequest::Reply& reply);
    void onFail(const std::string& text, const Error& error);
    void finish(std::vector<FriendVO> friends);

    bool _loading = false;
    bool _friendsPermissionRequest = false;
    std::vector<FriendVO> _friends;
    std::optional<std::int64_t> _lastLoadTime;  ///< the machine's milliseconds
    std::vector<Ref<SingleRequest>> _requestsInProgress;
};

}  // namespace brinvale
