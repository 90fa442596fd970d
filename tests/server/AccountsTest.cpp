#include <gtest/gtest.h>

#include "HeadlessPlayer.h"
#include "base/ProcessState.h"
#include "client/service/login/GDPRConsent.h"
#include "client/service/login/KorvaneAccountConnect.h"
#include "client/service/login/KorvaneApp.h"
#include "doubles/LogBook.h"

namespace brinvale::accountsTest {

/// The login library against the harbour server, on one device after the other.
class Accounts : public testing::Test {
protected:
    void SetUp() override {
        useTestKeys();
        harbour = std::make_shared<HarbourServer>(
            HarbourServer::Settings{.address = "http://harbour.test/", .content = DEMO_CONTENT, .unixSeconds = [] {
                                        return platform().clock().unixSeconds();
                                    }});
        newDevice();
    }
    void TearDown() override {
        for (const std::string& secret : secrets) EXPECT_FALSE(logged->has(secret)) << secret;
        EXPECT_EQ(logged->errors, std::vector<std::string>());
        ProcessState::reset();
    }

    void newDevice() {
        ProcessState::reset();
        device = nullptr;
        device = std::make_unique<TestPlatform>();
        device->http().setTransport(std::make_unique<HarbourTransport>(harbour));
        launch();
    }
    void launch() {
        ProcessState::reset();
        Logging::setTargets({logged});
        useTestKeys();
        login().setServer("http://harbour.test/public/");
        login().sessionDataFactory = SessionData::createNew;
    }
    static KorvaneAppLogin& login() { return KorvaneApp::login(); }

    /// Throws what the promise fails with.
    template <class T>
    T await(Promise<T> promise) {
        std::optional<T> result;
        Error failure("No answer");
        promise.then(unowned([&](const T& value) { result = value; })).failed(unowned([&](const Error& error) {
            failure = error;
        }));
        device->advance(1500);
        if (!result) throw failure;
        return *result;
    }
    int enter(KorvaneAppLogin::Result result) {
        const auto session = await(result);
        secrets.insert({session->sessionId(), session->loginToken(), session->deviceId()});
        return session->pid();
    }
    int comeBack() {
        launch();
        return enter(login().loginTokenSession());
    }

    std::shared_ptr<HarbourServer> harbour;
    std::unique_ptr<TestPlatform> device;
    std::shared_ptr<LogBook> logged = LogBook::open();
    std::set<std::string> secrets{"herring"};
};

TEST_F(Accounts, AGuestComesBackByTokenOrByDeviceAndAnotherDeviceIsAnotherGuest) {
    GDPRConsent::answer(true);
    const int guest = enter(login().device());
    EXPECT_FALSE(GDPRConsent::sendYes());
    EXPECT_EQ(comeBack(), guest);
    login().clearToken();
    launch();
    EXPECT_FALSE(login().hasToken());
    EXPECT_EQ(enter(login().device()), guest);

    newDevice();
    EXPECT_NE(enter(login().device()), guest);
}

TEST_F(Accounts, AGuestRegistersLogsOutAndComesInByMail) {
    const int molly = enter(login().device());
    const auto connected = await(login().connect().portal("molly@sea.test", "herring", true));
    EXPECT_TRUE(connected.isOK() && connected.getActualResultPID() == molly && login().isPortalLogged());
    EXPECT_EQ(comeBack(), molly);

    login().logout(true);
    EXPECT_NE(enter(login().device()), molly);
    EXPECT_FALSE(login().isPortalLogged());

    login().logout(true);
    EXPECT_THROW(enter(login().portal("molly@sea.test", "mackerel")), Error);
    EXPECT_THROW(enter(login().registerAccount("molly@sea.test", "mackerel")), Error);
    EXPECT_TRUE(login().swappingAccounts());
    EXPECT_THROW(await(login().resetPassword("molly@sea.test")), Error) << "no mail will come";
    EXPECT_EQ(enter(login().portal("molly@sea.test", "herring")), molly);
    EXPECT_EQ(comeBack(), molly);
}

TEST_F(Accounts, InAConflictTheChosenGameIsTheOneThatTheDeviceAndTheAddressLeadTo) {
    for (const bool keepsDevice : {true, false}) {
        const std::string email = keepsDevice ? "molly@sea.test" : "finn@sea.test";
        newDevice();
        const int owner = enter(login().registerAccount(email, "herring"));
        newDevice();
        const int guest = enter(login().device());

        const auto conflict = await(login().connect().portal(email, "herring", false));
        ASSERT_TRUE(conflict.isConflict());
        EXPECT_EQ(std::pair(conflict.actualResult->pid, conflict.connectedResult->pid), std::pair(guest, owner));
        secrets.insert({conflict.connectedResult->sessionId, conflict.connectedResult->loginToken});
        EXPECT_TRUE(login().isLoggedViaDevice());

        await(login().connect().choose(conflict, keepsDevice));
        EXPECT_EQ(comeBack(), keepsDevice ? guest : owner);
        newDevice();
        EXPECT_EQ(enter(login().portal(email, "herring")), keepsDevice ? guest : owner);
    }
}

}  // namespace brinvale::accountsTest
