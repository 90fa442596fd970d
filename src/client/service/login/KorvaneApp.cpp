#include "client/service/login/KorvaneApp.h"

#include "base/ProcessState.h"

namespace brinvale {

namespace {

struct LoginLibrary {
    Ref<KorvaneAppLogin> login;
    std::shared_ptr<IKorvaneSyncStorage> storage;  // in place of the file
};

LoginLibrary& loginLibrary() { return ProcessState::of<LoginLibrary>(); }

}  // namespace

KorvaneAppLogin& KorvaneApp::login() {
    if (!loginLibrary().login) loginLibrary().login = make<KorvaneAppLogin>();
    return *loginLibrary().login;
}

IKorvaneSyncStorage& KorvaneApp::storage() {
    if (loginLibrary().storage) return *loginLibrary().storage;
    return KorvaneAppStorage::forAddress("korvane_app.txt");
}

void KorvaneApp::setValue(Ref<KorvaneAppLogin> login) { loginLibrary().login = std::move(login); }
void KorvaneApp::setValue(std::shared_ptr<IKorvaneSyncStorage> storage) { loginLibrary().storage = std::move(storage); }

}  // namespace brinvale
