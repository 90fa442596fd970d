#pragma once

#include "client/service/login/KorvaneAppLogin.h"
#include "client/service/login/storage/KorvaneAppStorage.h"

namespace brinvale {

/// The way to the login library: who the player is, and what the device remembers of it. Both outlive restarts.
class KorvaneApp {
public:
    static KorvaneAppLogin& login();
    /// The file "korvane_app.txt".
    static IKorvaneSyncStorage& storage();

    /// Another one in its place.
    static void setValue(Ref<KorvaneAppLogin> login);
    static void setValue(std::shared_ptr<IKorvaneSyncStorage> storage);
};

}  // namespace brinvale
