#pragma once

#include <optional>

#include "base/Callback.h"
#include "client/service/login/KorvaneAccountConnect.h"

namespace brinvale {

/// For UIView::CONNECT_ACCOUNT.
struct ConnectAccountData {
    /// The two accounts to choose from; without them the window asks for an e-mail address to connect.
    std::optional<KorvaneConnectResult> conflict;
    /// Told when the device's account has been connected and stays the one that is played.
    Callback<> onFinishedDeviceConnect;
};

}  // namespace brinvale
