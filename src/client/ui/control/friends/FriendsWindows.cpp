/*
 * Enters the mobile friends list in the window table under UIView::FRIENDS_LIST.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/friends/FriendsList.h"

namespace brinvale {

void addFriendsWindows(WindowTable& table) { table.map<MobileFriendsList>(UIView::FRIENDS_LIST); }

}  // namespace brinvale
