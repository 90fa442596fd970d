/*
 * Starts the server's search for friends and holds the request until the service is disposed of;
 * both outcomes of the request lead to the same handler, which calls the caller back.
 */
#include "client/service/facebook/MobileFacebookService.h"

#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/service/connection/SingleRequest.h"

namespace brinvale {

void MobileFacebookService::requestFriendPermissions(const Callback<>& callback) {
    if (isDisposed()) return;
    const auto ended = on(this, "ended", [callback] { callback(); });
    _requests.push_back(
        make<SingleRequest>(context().sessionData().friendSyncURL(), ended, ended, std::nullopt, false));
}

}  // namespace brinvale
