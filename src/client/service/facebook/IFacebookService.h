#pragma once

#include <string>

#include "base/Callback.h"
#include "client/game/enum/ObjectType.h"

namespace brinvale {

/// What the game shares with the player's friends.
class IFacebookService : public Object {
public:
    /// Whether the posts below do anything.
    virtual bool wallpostEnabled() const { return false; }
    virtual void postPurchase(ObjectType, const std::string& /*defId*/) {}
    virtual void postLevelUp(int /*level*/) {}
    virtual void postContractComplete(const std::string& /*defId*/) {}
    virtual void postGlobalContractObjectiveComplete(const std::string& /*defId*/) {}
    virtual void postUpgradeShip(const std::string& /*objectId*/) {}

    /// Lets the server look for the player's friends. Calls back once, however that has ended.
    virtual void requestFriendPermissions(const Callback<>& callback) = 0;
};

}  // namespace brinvale
