#include "client/accounts/ScriptedPhone.h"
#include "client/game/protocol/AES.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "client/ui/control/settings/AccountConnection.h"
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

TEST_F(AccountWindows, AFormThatWaitsForItsAnswerAsksNoSecondTimeAndCanBeLeft) {
    int asked = 0;
    intercept = [&](const HttpRequest& request, const HttpAnswer&) {
        return request.url.ends_with("mobile.connect") && ++asked > 0;
    };
    connectMolly();
    tap("btnPlay");
    tap("tiPassword"), key(keys::ENTER);
    EXPECT_EQ(asked, 1);
    tap("btnBack");
    EXPECT_FALSE(isOpen(UIView::CONNECT_ACCOUNT));
}

TEST_F(AccountWindows, AnAddressWhoseAnswerWasLostIsKnownToTheDeviceFromTheNextLoginOn) {
    intercept = [&](const HttpRequest& request, const HttpAnswer&) {
        return request.url.ends_with("mobile.connect") && (harbour->answer(request), true);
    };
    KorvaneApp::login().connect().portal("ned@sea.test", "mackerel", true);
    advance(100);
    EXPECT_TRUE(KorvaneApp::login().hasDeviceProgress());
    ASSERT_TRUE(enter());
    EXPECT_EQ(context().playerModel().pid(), guest);
    EXPECT_TRUE(KorvaneApp::login().isPortalLogged());
    EXPECT_FALSE(KorvaneApp::login().hasDeviceProgress()) << "it leads to another harbour by now";
}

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

TEST_F(AccountWindows, AChoiceWhoseAnswerWasLostLeadsToTheChosenHarbour) {
    connectMolly();
    intercept = [&](const HttpRequest& request, const HttpAnswer&) {
        return request.url.ends_with("mobile.choose") && (harbour->answer(request), true);
    };
    tap("btnUseAccountSelect"), tap("btnUseAccount"), tap("btnIAmSure");
    advance(100);
    intercept = nullptr;
    ASSERT_TRUE(enter());  // the player has closed the game, and starts it again
    EXPECT_NE(context().playerModel().pid(), guest) << "it is the harbour that was given up";
    EXPECT_FALSE(KorvaneApp::login().hasDeviceProgress()) << "Continue would open a new, empty one";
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

/// The settings of a guest whose device has Facebook and an account of its own. The harbour knows neither, so the test
/// answers for the server, too.
struct PhoneAccounts : testing::Test, PlayedGame {
    void SetUp() override {
        ASSERT_TRUE(enter());
        runs = game->completedRuns();
        context().ui().show(UIView::GAME_SETTINGS, WindowLayer::WINDOW);
        intercept = [this](const HttpRequest& request, HttpAnswer answer) {
            if (!request.url.ends_with("mobile.connect")) return false;
            if (reply.empty()) return answer.fail("Away"), true;
            answer.status(200);
            answer.complete(toBytes(AES().encryptString2Base64("<response>" + reply + "</response>")));
            return true;
        };
    }

    void askFacebook(const ExtFBResponse& response) {
        facebook->ready = nullptr;
        tap("btnFacebook");
        facebook->ready();
        facebook->answer(response);
    }
    /// The view has no button for it.
    void askPhone() { connection->connectMobilePlatform(), advance(100); }
    void pass(int seconds) {
        while (seconds-- > 0) loop().leap(1000), advance(1000);
    }

    /// What has come up over the settings, which is closed again; else the accounts that are connected.
    std::string outcome() {
        if (game->completedRuns() > runs) return "another run";
        std::string seen;
        if (isOpen(UIView::ERROR_SCREEN))
            seen = textOf("lblText") + (textOf("btnReload") == localized("KTCLMA013") ? " Reload" : "");
        if (isOpen(UIView::CONNECT_ACCOUNT)) seen = textOf("lblAccountName") + " " + textOf("lblAccountLevel");
        if (isOpen(UIView::SUPPORT_DIALOG)) seen = "help";
        for (const UIView* id : {&UIView::ERROR_SCREEN, &UIView::CONNECT_ACCOUNT, &UIView::SUPPORT_DIALOG})
            if (isOpen(*id)) return context().ui().controllerFor(*id)->close(), seen;

        const auto settings = context().ui().controllerFor(UIView::GAME_SETTINGS)->view();
        for (const std::string state : {"CONNECTED", "FB_CONNECTED", "PORTAL_HIDDEN"})
            if (settings->isCurrentState(state)) seen += state + " ";
        return seen + (hasPhoneAccount ? "phone" : "");
    }

    const Ref<scripted::Facebook> facebook = scripted::plugIn<FacebookExtension, scripted::Facebook>();
    const Ref<scripted::Google> google = scripted::plugIn<GoogleIdentityExtension, scripted::Google>();
    const Ref<AccountConnection> connection =
        make<AccountConnection>(unowned([this] { hasPhoneAccount = KorvaneApp::login().isMobilePlatformLogged(); }));
    std::string reply;  ///< none: the server can't be reached
    bool hasPhoneAccount = false;
    int runs = 0;
};

TEST_F(PhoneAccounts, EveryAnswerOfDeviceAndServerHasItsWayOn) {
    const std::string me = "<actual_player><pid>" + context().playerModel().pid() + "</pid></actual_player>";
    const std::string ok = "<status>ok</status>" + me;
    const auto signsIn = [&] { askFacebook({.success = true}); };
    const auto phoneFails = [&](int code) {
        return [this, code] { askPhone(), google->onError.dispatch(code, "No"); };
    };
    const struct {
        std::function<void()> device;
        std::string reply, outcome;
    } cases[] = {
        {[&] { askFacebook({.canceled = true}); }, ok, ""},
        {[&] { askFacebook({.errorMessage = "Locked."}); }, ok, "Login error: Locked. Reload"},
        {[&] { signsIn(), pass(60); }, "", localized("KTCLMA016")},
        {signsIn, "<result>ERROR</result><error_code>1016</error_code><desc>Unknown.</desc>", "Unknown. Reload"},
        {signsIn, "<status>unable_to_resolve</status>", "help"},
        {signsIn,
         "<status>conflict</status>" + me + "<connected_player><name>Molly</name><level>7</level></connected_player>",
         "Molly 7"},
        {phoneFails(12501), ok, ""},
        {phoneFails(ExtGoogleIdentity::GP_NETWORK_ERROR), ok, localized("KTCLMA016")},
        {phoneFails(10999), ok, localized("KTCLMA027")},
        {[&] { pass(130); }, ok, ""},  // what has failed isn't waited for
        {[&] { askPhone(), pass(110); }, ok, ""},
        {[&] { pass(15); }, ok, localized("KTCLMA011") + "\nTimeout Reload"},
        {[&] {
             google->onSignedIn.dispatch(GoogleUser{"google-id", ""});
         },
         ok, "phone"},
        {signsIn, ok, "CONNECTED FB_CONNECTED PORTAL_HIDDEN phone"},
        {[&] { askPhone(), advance(1000); }, "<status>ok</status><actual_player><pid>77</pid></actual_player>",
         "another run"},
    };
    for (const auto& c : cases) {
        reply = c.reply;
        c.device();
        advance(100);
        EXPECT_EQ(outcome(), c.outcome) << "case " << &c - cases;
    }
}

}  // namespace brinvale::account_windows_test
