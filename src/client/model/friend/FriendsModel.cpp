/*
 * Fetches the friend list from the server and provides the orders for the leaderboard. A load may
 * first pass through the permission request, and a refresh through a sync request; both then lead
 * to the list request. Success and failure alike end in finish, which replaces the list and
 * dispatches LOADED, so a listener needs areKnown to tell a failed load from a player without
 * friends.
 */
#include "client/model/friend/FriendsModel.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/service/facebook/IFacebookService.h"
#include "platform/Platform.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

// The greater value comes first: 5 against 3 gives -1. Values that can't be compared give 0, like
// equal ones.
template <class T>
int greaterFriendFirst(const T& first, const T& second) {
    return first > second ? -1 : second > first ? 1 : 0;
}

/// Texts are ordered by 16-bit code units. There, other than in UTF-8, the characters from U+E000 to U+FFFF come last.
std::string inCodeUnitOrder(std::string text) {
    // In UTF-8 those characters start with the bytes EE or EF, and characters beyond U+FFFF with
    // F0 to F4. Raising the two to FE and FF, which UTF-8 never uses, puts them last. Neither
    // occurs as a later byte of a character, so nothing else changes. The result serves only for
    // comparing.
    std::ranges::replace(text, '\xEE', '\xFE');
    std::ranges::replace(text, '\xEF', '\xFF');
    return text;
}

}  // namespace

void FriendsModel::loadFriends() {
    if (_loading) return;
    // A list loaded at 100000 is used again up to 129999; at 130000 it is fetched anew.
    if (_lastLoadTime && *_lastLoadTime + LOAD_TIME_MS > platform().clock().millis())
        return dispatch(FriendsModelEvent::LOADED);
    if (!_friendsPermissionRequest && !context().sessionData().isDebug()) {
        log.info("Requesting friend list permissions.");
        return context().facebookService().requestFriendPermissions(on<&FriendsModel::onPermissions>(this));
    }
    _loading = true;
    log.info("Requesting friend list");
    requestList();
}

// Passes over the age of the present list. The sync's reply isn't read: its success merely starts
// the list request, and its failure ends in onFail, so LOADED comes either way.
void FriendsModel::refreshFriends() {
    _loading = true;
    request(context().sessionData().friendSyncURL(), on<&FriendsModel::requestList>(this));
}

void FriendsModel::onPermissions() {
    _friendsPermissionRequest = true;
    // loadFriends would return at once if this were still set.
    _loading = false;
    loadFriends();
}

void FriendsModel::requestList() { request(context().sessionData().friendlistURL(), on<&FriendsModel::onList>(this)); }

void FriendsModel::request(std::string url, SingleRequest::Success onSuccess) {
    // The list holds each request until finish sweeps it out, and lets onDispose reach those still
    // running.
    _requestsInProgress.push_back(make<SingleRequest>(std::move(url), std::move(onSuccess),
                                                      on<&FriendsModel::onFail>(this), std::nullopt, false));
}

void FriendsModel::onList(const SingleRequest::Reply& reply) {
    XmlDocument list;
    try {
        list = XmlDocument::parse(reply.data, "The friend list");
    } catch (const Error& error) {
        return onFail(error.message(), error);
    }
    std::vector<FriendVO> friends;
    for (const XmlNode item : list.child("friend").children()) friends.push_back(FriendVO::parseItem(item));
    // Set only after the reply has been parsed, so a broken one never passes for a fresh list.
    _lastLoadTime = platform().clock().millis();
    finish(std::move(friends));
}

void FriendsModel::onFail(const std::string& text, const Error& error) {
    log.warnVerbose("Friends not loaded: {0}", {text}, {"FRIEND"}, &error);
    // Makes areKnown false and lets the next loadFriends try again without waiting out the 30
    // seconds.
    _lastLoadTime.reset();
    finish({});
}

void FriendsModel::finish(std::vector<FriendVO> friends) {
    std::erase_if(_requestsInProgress, [](const auto& request) { return request->finished(); });
    // Cleared before LOADED goes out, so that a listener may start another load.
    _loading = false;
    _friends = std::move(friends);
    dispatch(FriendsModelEvent::LOADED);
}

void FriendsModel::onDispose() {
    // The member is emptied first, so the loop walks a list of its own whatever disposing sets
    // off.
    for (const auto& request : std::exchange(_requestsInProgress, {})) request->dispose();
    ContextEventDispatcher::onDispose();
}

int FriendsModel::sortByLevel(const FriendVO& item1, const FriendVO& item2) {
    const auto rank = [](const FriendVO& row) {
        // Each part decides only when those before it are equal, the id between namesakes. Names
        // run backwards too, as the greater text comes first: "Zoe" before "Adam".
        return std::tuple(row.level(), row.xp(), inCodeUnitOrder(row.firstName()), inCodeUnitOrder(row.id()));
    };
    return greaterFriendFirst(rank(item1), rank(item2));
}

int FriendsModel::sortByShips(const FriendVO& item1, const FriendVO& item2) {
    const int order = greaterFriendFirst(item1.shipSlotUsed(), item2.shipSlotUsed());
    return order ? order : sortByLevel(item1, item2);
}

int FriendsModel::sortByCoins(const FriendVO& item1, const FriendVO& item2) {
    const auto coins = [](const FriendVO& row) {
        // Not a number would compare as equal to every amount and leave the order inconsistent.
        // Minus infinity puts such rows last, and two of them are ordered by level.
        return std::isnan(row.coins()) ? -std::numeric_limits<double>::infinity() : row.coins();
    };
    const int order = greaterFriendFirst(coins(item1), coins(item2));
    return order ? order : sortByLevel(item1, item2);
}

int FriendsModel::sortByGlobalContracts(const FriendVO& item1, const FriendVO& item2) {
    const int order = greaterFriendFirst(item1.globalContracts(), item2.globalContracts());
    return order ? order : sortByLevel(item1, item2);
}

}  // namespace brinvale
