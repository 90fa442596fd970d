#pragma once

#include <vector>

#include "client/service/facebook/IFacebookService.h"

namespace brinvale {

class SingleRequest;

/// Posts nothing; it only has the server look for friends.
class MobileFacebookService : public IFacebookService {
public:
    void requestFriendPermissions(const Callback<>& callback) override;

protected:
    void onDispose() override { _requests.clear(); }

private:
    std::vector<Ref<SingleRequest>> _requests;
};

}  // namespace brinvale
