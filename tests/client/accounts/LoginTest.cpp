#include "DeviceRun.h"
#include "client/service/login/GDPRConsent.h"
#include "client/service/login/KorvaneAccountConnect.h"

namespace brinvale::loginTest {

const std::string NAMELESS = "00000000-0000-0000-0000-00000000";
const std::string WELCOME =
    "<pid>7</pid><session_id>session-7</session_id><login_token>token-7</login_token><device_id>device-0123456789</"
    "device_id>";
const std::string CONFLICT =
    "<status>conflict</status>"
    "<actual_player><pid>7</pid><session_id>session-7</session_id><login_token>token-7</login_token><level>3</level></"
    "actual_player>"
    "<connected_player><pid>8</pid><korvane_id>80</korvane_id><session_id>session-8</session_id>"
    "<login_token>token-8</login_token><level>9</level><name>Molly</name></connected_player>";
const std::string BANNED = "<result>ERROR</result><desc>Banned</desc><error_code>1006</error_code>";

class Login : public DeviceRun {
protected:
    void enterAsGuest() {
        follow(login().device());
        last().reply(WELCOME);
    }
    static std::string stored() { return login().token() + " " + login().loginPlatform(); }
};

TEST_F(Login, EveryRequestTellsTheDeviceAndAConsentUntilTheServerHasIt) {
    login().setLanguage("DE");
    GDPRConsent::answer(false);
    GDPRConsent::answer(true);
    follow(login().device());
    EXPECT_EQ(last().action, "mobile.login");
    EXPECT_EQ(last().fields, (Fields{{"login_type", "guest"},
                                     {"identity", NAMELESS},
                                     {"device_id", NAMELESS},
                                     {"platform", "android"},
                                     {"game_lang", "DE"},
                                     {"gdpr", "yes"}}));
    last().reply(WELCOME + "<gdpr_ok/>");
    EXPECT_EQ(outcome, "ok");

    launch();
    login().CLIENT_VERSION = "1.2";
    follow(login().loginTokenSession());
    EXPECT_EQ(last().fields, (Fields{{"login_type", "login_token"},
                                     {"identity", "token-7"},
                                     {"device_id", "device-0123456789"},
                                     {"platform", "android"},
                                     {"game_lang", "DE"},
                                     {"version", "1.2"}}));
    EXPECT_TRUE(login().hasDeviceProgress());
}

TEST_F(Login, APhoneNamesItselfAndItsSystem) {
    scripted::becomePhone("Android")->answers["getAndroidId"] = "android-id";
    follow(login().device());
    EXPECT_EQ(last().fields["identity"], "android-id");

    launch();
    scripted::becomePhone("iOS")->answers["getAndroidId"] = "android-id";
    follow(login().device());
    EXPECT_EQ(last().fields["identity"] + " " + last().fields["platform"], NAMELESS + " ios");
}

TEST_F(Login, WhatIsNoSessionFailsWithoutStoppingTheGameStoringAnythingOrShowingASecret) {
    const struct {
        std::string reply, outcome;
    } cases[] = {
        {"<xml>" + BANNED + "</xml>", "1006 Banned"},
        {"<xml><result>ERROR</result><error_code>none</error_code></xml>", "0 "},
        {"<!DOCTYPE HTML><p>Welcome to the hotel<br>", "2032 Check internet connection."},
        {"<html><body>Welcome to the hotel</body></html>", "2032 Check internet connection."},
        {"<xml><pid>7</pid><session_id>session-7</session_id><login_token>token-7", "0 Server response is malformed."},
        {"", "0 Server response is malformed."},
    };
    for (const auto& c : cases) {
        follow(login().device());
        last().replyPlain(AES().encryptString2Base64(c.reply));
        EXPECT_EQ(outcome, c.outcome) << c.reply;
        EXPECT_FALSE(login().hasToken()) << c.reply;
    }
    EXPECT_FALSE(logged->has("session-7") || logged->has("token-7")) << logged->text;
}

TEST_F(Login, OneRunsAtATimeAndACancelledOneStillCounts) {
    auto first = login().portal("molly@sea.test", "herring");
    follow(login().device());
    EXPECT_EQ(outcome, "0 Login already running: PORTAL");

    first.cancel();
    follow(login().device());
    EXPECT_EQ(outcome, "0 Login already running: PORTAL");
    ASSERT_EQ(requests.size(), 1U);
    last().reply(WELCOME);
    EXPECT_EQ(stored(), "token-7 PORTAL");
    EXPECT_TRUE(login().isPortalLogged());

    follow(login().device());
    last().reply("<pid>9</pid>");
    EXPECT_EQ(outcome, "ok");
    EXPECT_EQ(stored(), "token-7 PORTAL") << "a reply without a token keeps the one before";
    EXPECT_FALSE(login().isAnythingLogged());
}

TEST_F(Login, OnlyADevelopmentBuildLogsInByAPlayersId) {
    follow(login().device("8"));
    EXPECT_TRUE(requests.empty());
    appConfig().DEV = true;
    follow(login().device("8"));
    EXPECT_EQ(last().fields["login_type"] + " " + last().fields["identity"], "kt_dev_by_player_id 8");
}

TEST_F(Login, WhereThereIsNoFacebookOrGoogleBothFailAtOnceAndTheNextLoginRuns) {
    follow(login().facebook());
    EXPECT_EQ(outcome, "0 Login error: Facebook is not supported on this device.");
    follow(login().mobilePlatformLogin());
    EXPECT_EQ(outcome, "0 Google identity not supported");
    enterAsGuest();
    EXPECT_EQ(outcome, "ok");
}

TEST_F(Login, FacebookIsWaitedForThirtySecondsAndEachOfItsAnswersEndsTheLogin) {
    const auto facebook = scripted::plugIn<FacebookExtension, scripted::Facebook>();
    follow(login().facebook());
    machine.advance(29'999);
    EXPECT_EQ(outcome, "waiting");
    machine.advance(1);
    EXPECT_EQ(outcome, "0 Login error: Facebook doesn't answer.");

    const struct {
        ExtFBResponse response;
        std::string token, outcome;
    } cases[] = {
        {{.canceled = true}, "", "1019 Login cancelled."},
        {{.errorMessage = "no"}, "", "0 Login error: no"},
        {{.success = true}, "", "0 could not get Facebook access token."},
        {{.success = true}, "facebook-access", "waiting"},
    };
    for (const auto& c : cases) {
        follow(login().facebook());
        facebook->ready();
        EXPECT_TRUE(facebook->take().ends_with("logOut; logIn public_profile,user_friends"));
        facebook->token = c.token;
        facebook->answer(c.response);
        facebook->answer({.errorMessage = "a second answer"});
        machine.advance(0);
        EXPECT_EQ(outcome, c.outcome);
    }
    EXPECT_EQ(last().fields["login_type"] + " " + last().fields["identity"], "facebook facebook-access");
    last().reply(WELCOME);
    EXPECT_TRUE(login().isFacebookLogged());
}

TEST_F(Login, GoogleSignsInOnceALaunchAndItsRequestIsTriedTenTimesWithoutTheConsent) {
    const auto google = scripted::plugIn<GoogleIdentityExtension, scripted::Google>();
    GDPRConsent::answer(true);
    for (const auto& [code, expected] :
         {std::pair(7, "2032 Sign in/out failed!"), {12501, "12501 Sign in/out failed!"}}) {
        follow(login().mobilePlatformLogin());
        google->onError.dispatch(code, "no");
        machine.advance(0);
        EXPECT_EQ(outcome, expected);
    }
    follow(login().mobilePlatformLogin());
    machine.advance(120'000);
    EXPECT_EQ(outcome, "1999 Timeout");
    EXPECT_EQ(logged->warningsWith("Sign in/out"), 0);

    follow(login().mobilePlatformLogin());
    google->onSignedIn.dispatch(GoogleUser{"google-id", "google-access"});
    EXPECT_EQ(last().fields, (Fields{{"login_type", "google_id_token"},
                                     {"identity", "google-id"},
                                     {"credentials", "google-access"},
                                     {"device_id", NAMELESS},
                                     {"platform", "android"},
                                     {"game_lang", ""}}));
    machine.advance(400'000);
    EXPECT_EQ(requests.size(), 10U);
    EXPECT_EQ(outcome, "2032 Timeout.");

    google->take();
    follow(login().mobilePlatformLogin());
    last().reply(WELCOME);
    EXPECT_EQ(google->take(), "");
    EXPECT_EQ(stored(), "token-7 MOBILE_PLATFORM_LOGIN");
}

TEST_F(Login, AGoogleSignInThatNeverEndsGivesWayToTheNextOne) {
    const auto google = scripted::plugIn<GoogleIdentityExtension, scripted::Google>();
    enterAsGuest();
    follow(login().connect().mobilePlatformConnect());
    machine.advance(60'000);
    follow(login().connect().mobilePlatformConnect());
    EXPECT_EQ(google->take(), "signIn");
    machine.advance(60'000);
    EXPECT_EQ(outcome, "waiting");

    follow(login().connect().mobilePlatformConnect());
    EXPECT_EQ(google->take(), "signIn");
    google->onSignedIn.dispatch(GoogleUser{"google-id", ""});
    EXPECT_EQ(last().fields, (Fields{{"connect_type", "connect-with-google-id-token"},
                                     {"identity", "google-id"},
                                     {"credentials", ""},
                                     {"device_id", "device-0123456789"},
                                     {"pid", "7"},
                                     {"session_id", "session-7"},
                                     {"login_token", "token-7"}}));
}

TEST_F(Login, SwappingAccountsHidesTheTokenAndTheNextLoginLeavesTheOtherPlatforms) {
    const auto google = scripted::plugIn<GoogleIdentityExtension, scripted::Google>();
    follow(login().mobilePlatformLogin());
    google->onSignedIn.dispatch(GoogleUser{"google-id", ""});
    last().reply(WELCOME);
    login().setFacebookLogged(true);

    login().logout(true);
    EXPECT_FALSE(login().hasToken());
    login().cancelSwappingAccounts();
    EXPECT_TRUE(login().hasToken());

    login().logout(true);
    google->take();
    follow(login().portal("molly@sea.test", "herring"));
    last().reply("<pid>8</pid><login_token>token-8</login_token>");
    EXPECT_EQ(google->take(), "signOut");
    google->onSignedOut.dispatch();
    machine.advance(0);
    EXPECT_FALSE(login().swappingAccounts() || login().isFacebookLogged() || login().isMobilePlatformLogged());
    EXPECT_EQ(stored(), "token-8 PORTAL");
}

TEST_F(Login, AChoiceCountsOnlyOnceTheServerHasAcceptedItAndUnderThePlatformOfItsOwnConflict) {
    const auto facebook = scripted::plugIn<FacebookExtension, scripted::Facebook>();
    enterAsGuest();
    KorvaneConnectResult conflict;
    login().connect().portal("molly@sea.test", "herring", false).then(unowned([&](const KorvaneConnectResult& r) {
        conflict = r;
    }));
    const Request byMail = last();
    login().connect().facebook();
    byMail.reply(CONFLICT);
    ASSERT_TRUE(conflict.isConflict() && conflict.isPortalPlatform());
    EXPECT_EQ(
        conflict.connectedResult->name + toText(conflict.connectedResult->level) + toText(conflict.actualResult->level),
        "Molly93");

    follow(login().connect().choose(conflict, true));
    last().reply(BANNED);
    EXPECT_EQ(outcome, "1006 Banned");
    EXPECT_EQ(stored(), "token-7 DEVICE");
    EXPECT_TRUE(login().hasDeviceProgress());

    follow(login().connect().choose(conflict, true));
    EXPECT_EQ(
        last().fields["actual_selected"] + last().fields["actual_login_token"] + last().fields["connected_session_id"],
        "1token-7session-8");
    last().reply("");
    EXPECT_EQ(stored(), "token-8 PORTAL");
    follow(login().loginTokenSession());
    last().reply(WELCOME);
    EXPECT_FALSE(login().hasDeviceProgress()) << "the device alone would open another harbour";
    for (const char* secret : {"token-7", "token-8", "session-7", "session-8", "herring"})
        EXPECT_FALSE(logged->has(secret)) << logged->text;
}

TEST_F(Login, AConnectThatNamesNoAccountOrCannotBeResolvedStoresNothing) {
    enterAsGuest();
    follow(login().connect().portal("molly@sea.test", "herring", true));
    last().reply("<status>ok</status>");
    EXPECT_NE(outcome, "ok");

    std::string support;
    login().connect().portal("molly@sea.test", "herring", false).then(unowned([&](const KorvaneConnectResult& result) {
        if (result.isUnableToResolve()) support = result.freshDeskURL;
    }));
    last().reply("<status>unable_to_resolve</status><freshdesk_url>https://help.test/</freshdesk_url>");
    EXPECT_EQ(support, "https://help.test/");
    EXPECT_EQ(stored(), "token-7 DEVICE");
}

}  // namespace brinvale::loginTest
