#include "client/model/player/PlayerModel.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "client/ui/control/settings/SettingsData.h"
#include "game/PlayedGame.h"

namespace brinvale::account_windows_test {

/// A guest plays, and molly@sea.test belongs to somebody else.
struct AccountWindows : testing::Test, PlayedGame {
    void SetUp() override {
        ASSERT_TRUE(enter());
        KorvaneApp::login().registerAccount("molly@sea.test", "herring");
        advance(100);
        KorvaneApp::login().device();
        advance(100);
        ASSERT_TRUE(enter());
        guest = context().playerModel().pid();
    }

    void connectMolly() {
        context().ui().show(UIView::CONNECT_ACCOUNT, WindowLayer::WINDOW2,
                            ConnectAccountData{{}, unowned([this] { ++connections; })});
        control<IHaveText>("tiEmail")->setText("molly@sea.test");
        control<IHaveText>("tiPassword")->setText("herring");
        tap("btnPlay");
        advance(100);
    }

    std::string guest;
    int connections = 0;
};

TEST_F(AccountWindows, AChoiceThatFailsCanBeSentAgainAndTheDevicesHarbourStays) {
    connectMolly();
    tap("btnUseDeviceSelect"), tap("btnUseDevice");
    intercept = [](const HttpRequest& request, HttpAnswer answer) {
        return request.url.ends_with("mobile.choose") && (answer.fail("Away"), true);
    };
    tap("btnIAmSure");
    bool hasFailed = false;
    for (int seconds = 0; seconds < 60 && !hasFailed; ++seconds) {
        loop().leap(1000), advance(1000);
        hasFailed = takeComplaints().find("Could not connect.") != std::string::npos;
    }
    EXPECT_TRUE(hasFailed);
    EXPECT_FALSE(isOpen(UIView::ERROR_SCREEN));

    intercept = nullptr;
    tap("btnIAmSure");
    advance(100);
    EXPECT_FALSE(isOpen(UIView::CONNECT_ACCOUNT));
    EXPECT_EQ(connections, 1);
    ASSERT_TRUE(enter());
    EXPECT_EQ(context().playerModel().pid(), guest);
    EXPECT_TRUE(context().playerModel().hasPortalAccount());
}

TEST_F(AccountWindows, TwoAccountsWithAnAddressEachLeadToTheHelpDeskAlone) {
    KorvaneApp::login().connect().portal("ned@sea.test", "mackerel", true);
    advance(100);
    connectMolly();
    EXPECT_FALSE(isOpen(UIView::CONNECT_ACCOUNT));
    tap("btnOk");
    EXPECT_EQ(openedAddresses, std::vector<std::string>{"https://brinvale.example/help"});
    EXPECT_EQ(context().ui().countShownViews(WindowLayer::WINDOW), 0);
    EXPECT_EQ(connections, 0);
}

}  // namespace brinvale::account_windows_test
