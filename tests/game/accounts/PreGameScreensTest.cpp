/*
 * Plays the screens that stand before the game or interrupt it: login errors, the login page, the
 * consent, the splash and the plain error screen. The tests tap controls by their ids on a whole
 * game with a harbour in the process, then read the open screens, their states and the number of
 * completed runs. Logins can be answered by the fixture instead of the harbour, which is how
 * refusals and a dead network are staged. Time moves only when a test moves it, so waits are
 * checked to the millisecond.
 */
#include <gtest/gtest.h>

#include "base/Numbers.h"
#include "client/accounts/ScriptedPhone.h"
#include "client/config/SessionData.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/outer_ui/GDPRScreen.h"
#include "client/outer_ui/MobileLoginErrorScreen.h"
#include "client/outer_ui/PreloaderScreen.h"
#include "client/outer_ui/PrettyErrorScreen.h"
#include "client/service/app/IAppService.h"
#include "client/service/login/KorvaneApp.h"
#include "doubles/LogBook.h"
#include "game/PlayedGame.h"
#include "ui/View.h"
#include "ui/controls/NestedView.h"
#include "ui/controls/ProgressBar.h"

namespace brinvale::preGameScreensTest {

// Joins the test case with the played game, so that each test gets a fresh game of its own. A run
// has to be started with enter() before there is a session to ask for.
class PreGame : public testing::Test, public PlayedGame {
protected:
    /// Answers the logins in the server's place, until it is called with nothing.
    void refuseLogins(std::optional<std::string> reply) {
        // False hands the request on to the harbour, as happens to everything but logins. An empty
        // reply is a network failure, while no reply at all ends the refusing. Refusals travel
        // with status 200, so the game has to recognise them by their text.
        intercept = [reply](const HttpRequest& request, HttpAnswer answer) {
            if (!reply || !request.url.ends_with("mobile.login")) return false;
            if (reply->empty()) return answer.fail("No network"), true;
            answer.status(200);
            answer.complete(toBytes(AES().encryptString2Base64(*reply)));
            return true;
        };
    }
    static std::string refusal(int code) {
        return "<xml><result>ERROR</result><desc>No</desc><error_code>" + toText(code) + "</error_code></xml>";
    }

    /// Without the frames in between.
    void pass(std::int64_t millis) {
        loop().leap(millis);
        advance(millis);
    }

    // Needs at least one open outer screen, since it takes the last of the list.
    static std::string topState() { return OuterUIScreen::shown().back()->view()->currentState(); }
    static int pid() { return context().sessionData().pid(); }

    Ref<NestedView> page() { return control<NestedView>("nestedLoginView"); }
    void fillIn(std::string_view field, const std::string& text) {
        tap(field);
        // Selects the old text, so that typing replaces it and a field can be filled in twice.
        window->keyDown(keys::A, {.control = true});
        window->type(text);
        advance(40);
    }
    void logOut() {
        game->logout({}, true);
        advance(1000);
        // A failed assertion leaves only this helper, and the calling test goes on.
        ASSERT_EQ(shown(), "preloader login ");
    }
    bool arrives() {
        // Waits two seconds at most for the game to play. The outer screens must be gone by that
        // same moment, as they get no extra time.
        for (int waited = 0; waited < 20 && !game->isPlaying(); ++waited) advance(100);
        return game->isPlaying() && OuterUIScreen::shown().empty();
    }
};

// Each round refuses a login, checks the screen, lets logins through again and takes the way on. A
// page that is no XML counts like a dead network, whereas an unknown code and a cut reply both
// give the general login error.
TEST_F(PreGame, EachRefusalShowsItsScreenAndAWayOn) {
    const struct {
        std::string reply, state;
    } cases[] = {{"", "default"},
                 {"<html>Welcome to the hotel", "default"},
                 {refusal(1004), "GLOBAL_MAINTENANCE"},
                 {refusal(1005), "PERSONAL_MAINTENANCE"},
                 {refusal(1006), "BANNED"},
                 {refusal(1234), "LOGIN_ERROR"},
                 {"<xml><cut", "LOGIN_ERROR"}};
    for (const auto& c : cases) {
        refuseLogins(c.reply);
        EXPECT_FALSE(enter());
        // Outlasts the wait of up to five seconds that the button keeps after an earlier try.
        for (int second = 0; second < 5; ++second) pass(1000);
        ASSERT_TRUE(shown().ends_with("errorNew ")) << c.reply;
        EXPECT_EQ(topState(), c.state) << c.reply;
        // Must come before the tap, because the tap sends the next login.
        refuseLogins(std::nullopt);
        tap("btnConfirm");
        EXPECT_TRUE(arrives()) << c.reply;
    }

    // This refusal leads to the login page instead of an error screen, and the page offers no way
    // to close it.
    refuseLogins(refusal(1016));
    EXPECT_FALSE(enter());
    EXPECT_EQ(page()->currentState(), "CONTINUE");
    EXPECT_FALSE(control("btnClose")->visible());
    refuseLogins(std::nullopt);
    tap("btnPlay");
    EXPECT_TRUE(arrives());

    refuseLogins(refusal(1018));
    EXPECT_FALSE(enter());
    EXPECT_EQ(topState(), "STORE");
    pass(5000);
    // The button opens the address and leaves the screen standing, so the second tap finds it
    // again and two addresses are noted.
    tap("btnConfirm");
    tap("btnConfirm");
    EXPECT_EQ(openedAddresses, std::vector<std::string>(2, appConfig().setting("game_page_url")));
}

TEST_F(PreGame, AnErrorScreenEndsTheStartThatItIsAbout) {
    refuseLogins("");
    EXPECT_FALSE(enter());
    game->showErrorScreenWithData("Info", "The disk is full.");
    // Time enough for the failed login to bring up its own screen, which must not join or replace
    // the one that was asked for.
    for (int second = 0; second < 125; ++second) pass(1000);
    EXPECT_EQ(shown(), "error ") << "and no word of the network";
    refuseLogins(std::nullopt);
    tap("btnReload");
    EXPECT_TRUE(arrives());
}

TEST_F(PreGame, AnotherTryWaitsUntilFiveSecondsAfterTheLast) {
    ASSERT_TRUE(enter());
    // The wait is five seconds less the pause rounded to whole seconds: 400 ms count as 0 and
    // leave 5000, 2600 count as 3 and leave 2000, 4500 count as 5 and leave nothing.
    for (const auto& [pause, wait] : {std::pair(400, 5000), {2600, 2000}, {4500, 0}}) {
        MobileLoginErrorScreen::openNetworkError(nullptr);
        // Dispatched directly, since tap() would let 290 ms go by and spoil the pause.
        control<IHaveInteraction>("btnConfirm")->onTriggered().dispatch();
        pass(pause);
        MobileLoginErrorScreen::openNetworkError(nullptr);
        // Opening a further error while one is shown adds no second screen.
        MobileLoginErrorScreen::openBannedError(nullptr);
        EXPECT_EQ(OuterUIScreen::shown().size(), 1U);
        // Stops one millisecond short, where the button must still be locked unless there is no
        // wait.
        pass(std::max(wait - 1, 0));
        EXPECT_EQ(control("btnConfirm")->enabled(), wait == 0) << pause;
        advance(1);
        EXPECT_TRUE(control("btnConfirm")->enabled()) << pause;
    }
}

TEST_F(PreGame, TheConsentIsAnsweredOnceAndOnlyByTheButtonsThatAreOffered) {
    ASSERT_TRUE(enter());
    const struct {
        bool later, confirmation;
        std::vector<const char*> taps;
        // Answers are strung together, so a second answer would show as "nono". With confirmation,
        // "btnNo" only asks again: "btnCancel" leads back to the choice and "btnConfirm" settles
        // the no.
        std::string answers;
    } cases[] = {{true, false, {"btnNo"}, "no"},
                 {true, true, {"btnNo", "btnCancel", "btnYes"}, "yes"},
                 {true, true, {"btnNo", "btnConfirm"}, "no"},
                 {false, true, {"btnYes"}, "yes"}};
    for (const auto& c : cases) {
        std::string answers;
        const auto screen = make<GDPRScreen>(unowned([&](bool agreed) { answers += agreed ? "yes" : "no"; }));
        screen->setLaterEnabled(c.later);
        screen->setConfirmation(c.confirmation);
        EXPECT_EQ(control("btnNo")->visible(), c.later);
        for (const char* button : c.taps) tap(button);
        EXPECT_EQ(answers, c.answers);
        EXPECT_TRUE(OuterUIScreen::shown().empty());
    }
}

TEST_F(PreGame, APlayerRegistersLogsOutAndComesInByMailAndNoSecretIsLogged) {
    const auto logged = std::make_shared<LogBook>();
    LogstashInit::setTrace(logged);
    std::set<std::string> secrets{"herring"};
    // Called after the logins, because each session may bring other values. The set drops those
    // that stay the same.
    const auto noteSecrets = [&] {
        const SessionData& session = context().sessionData();
        secrets.insert({session.sessionId(), session.loginToken(), session.deviceId()});
    };
    ASSERT_TRUE(enter());
    const int guest = pid();
    noteSecrets();

    logOut();
    EXPECT_FALSE(control("btnFacebook")->visible());
    tap("btnPortal");
    tap("btnRegister");
    fillIn("tiEmail", "molly@sea");
    tap("btnSendRegister");
    EXPECT_TRUE(control("lblWrongEmail")->visible());
    fillIn("tiEmail", "molly@sea.test");
    EXPECT_FALSE(control("lblWrongEmail")->visible());

    // The form names one complaint at a time, first the terms, then the password, then the
    // repetition. Going back keeps what was filled in, so each step mends just one thing.
    const auto expectComplaint = [&](const char* words) {
        tap("btnSendRegister");
        EXPECT_EQ(page()->currentState(), "ERROR");
        EXPECT_NE(page()->componentsMap()->itemFor<IHaveText>("lblErrorText")->text().find(words), std::string::npos)
            << words;
        tap("btnBack");
    };
    expectComplaint("accept the terms");
    tap("btnEulaOk");
    expectComplaint("enter a password");
    fillIn("tiPassword", "herring");
    // The repetition is still empty here.
    expectComplaint("don’t match");
    fillIn("tiPasswordAgain", "herring");
    tap("btnSendRegister");
    ASSERT_TRUE(arrives());
    const int molly = pid();
    EXPECT_NE(molly, guest);
    noteSecrets();

    logOut();
    // Playing without an account brings back the guest and not the player who has just logged out.
    tap("btnPlay");
    ASSERT_TRUE(arrives());
    EXPECT_EQ(pid(), guest);

    logOut();
    tap("btnPortal");
    fillIn("tiEmail", "molly@sea.test");
    // A wrong password shows an error and leaves the address in its field, so only the password is
    // typed again.
    fillIn("tiPassword", "mackerel");
    tap("btnPlay");
    EXPECT_EQ(topState(), "ERROR");
    tap("btnErrorClose");
    fillIn("tiPassword", "herring");
    key(keys::ENTER);
    ASSERT_TRUE(arrives());
    EXPECT_EQ(pid(), molly);
    noteSecrets();

    logOut();
    // Closing the login page returns to the player of the last login.
    tap("btnClose");
    ASSERT_TRUE(arrives());
    EXPECT_EQ(pid(), molly);
    for (const std::string& secret : secrets) EXPECT_FALSE(logged->has(secret)) << secret;
    // Proves that the book was really written to; otherwise the missing secrets would mean
    // nothing.
    EXPECT_TRUE(logged->has("mobile.login"));
}

TEST_F(PreGame, OnAPhoneALoginThatHangsLocksTheButtonsForTwentySecondsAndStillCounts) {
    // The phone and its plug-in have to be there before the run starts, as the login screen takes
    // its state and its buttons from them.
    scripted::becomePhone("iOS", "iPhone OS 12 iPhone11,8");
    const auto facebook = scripted::plugIn<FacebookExtension, scripted::Facebook>();
    KorvaneApp::login().logout(true);
    EXPECT_FALSE(enter());
    EXPECT_TRUE(OuterUIScreen::shown().back()->view()->isCurrentState("IPHONE_X"));

    tap("btnFacebook");
    facebook->ready();
    for (const char* button : {"btnPlay", "btnFacebook", "btnPortal", "btnClose"})
        EXPECT_FALSE(control(button)->enabled()) << button;
    // The buttons work again after this, but the first login is still open, so another one is
    // turned down.
    pass(20'000);
    tap("btnPlay");
    EXPECT_EQ(control<IHaveText>("lblErrorText")->text(), "Login already running: FACEBOOK");
    tap("btnErrorClose");

    // The answer that comes after the lock has ended still reaches the screen.
    facebook->answer({.canceled = true});
    advance(40);
    EXPECT_EQ(control<IHaveText>("lblErrorText")->text(), "Login cancelled.");
}

TEST_F(PreGame, TheSplashIsCentredAndNeverEnlargedAndTheShipRidesTheBar) {
    ASSERT_TRUE(enter());
    PreloaderScreen::show();
    const auto place = [&](const char* id) {
        const auto found = control(id);
        return std::vector<double>{found->x(), found->y(), found->width(), found->height()};
    };
    window->resize(960, 720);
    advance(40);
    // The numbers fit a stage 1080 units high. At 960 x 720 it is 1440 wide, and a splash of 1920
    // starts at (1440 - 1920) / 2 = -240.
    EXPECT_EQ(place("grpSplashScreen"), (std::vector<double>{-240, 0, 1920, 1080}));
    window->resize(2400, 1350);
    advance(40);
    // Here a unit is 1.25 pixels, so the splash shrinks to 1920 / 1.25 = 1536 units and keeps its
    // 1920 pixels. The margins are (1920 - 1536) / 2 = 192 and (1080 - 864) / 2 = 108.
    EXPECT_EQ(place("grpSplashScreen"), (std::vector<double>{192, 108, 1536, 864}));
    // One unit wider than the margin, so that it overlaps the splash and leaves no gap.
    EXPECT_EQ(place("imgLeft"), (std::vector<double>{0, 108, 193, 864}));

    PreloaderScreen::instance()->maxValue(400);
    PreloaderScreen::instance()->setValue(400);
    const auto bar = place("pbProgress");
    // With the bar full, the ship stands 30 units short of its right end.
    EXPECT_EQ(control("littleShip")->x(), bar[0] + bar[2] - 30);
    EXPECT_LT(bar[1] + bar[3], 864);
}

TEST_F(PreGame, ThePlainErrorScreenReloadsOrOnlyCloses) {
    ASSERT_TRUE(enter());
    // The order matters: the run from enter() is the first, and only the second round adds
    // another.
    for (const bool reloads : {false, true}) {
        const auto screen = make<PrettyErrorScreen>("Storm", "The mast is gone.", reloads);
        EXPECT_EQ(control<IHaveText>("btnReload")->text(), reloads ? "RELOAD" : "OK");
        tap("btnReload");
        advance(1000);
        EXPECT_EQ(game->completedRuns(), reloads ? 2 : 1);
        EXPECT_TRUE(OuterUIScreen::shown().empty());
    }
}

TEST_F(PreGame, ThreeHundredSecondsAwayKeepTheRunAndMoreBeginANewOne) {
    ASSERT_TRUE(enter());
    // Reads the music while the window is inactive, then passes the whole absence at once. The
    // second after the return is time for a new run to complete.
    const auto stayAway = [&](int seconds) {
        window->setActive(false);
        advance(0);
        EXPECT_FALSE(context().appService().isActive());
        const bool wasSilent = !context().gameSettings().musicOn();
        pass(seconds * 1000);
        window->setActive(true);
        advance(1000);
        return wasSilent;
    };
    int activations = 0;
    context().appService().onActivated.add(unowned([&] { ++activations; }));
    EXPECT_TRUE(stayAway(300));
    EXPECT_TRUE(context().gameSettings().musicOn());

    // While the watch is off, even 400 seconds neither silence the music nor begin a new run.
    context().appService().watchOff();
    EXPECT_FALSE(stayAway(400));
    context().appService().watchOn();
    EXPECT_EQ(game->completedRuns(), 1);

    stayAway(301);
    EXPECT_EQ(game->completedRuns(), 2);
    // Of the three returns just one counts as an activation.
    EXPECT_EQ(activations, 1);
}

TEST_F(PreGame, AScreenshotIsTheWholeWindowBlurred) {
    ASSERT_TRUE(enter());
    PreloaderScreen::show();
    Ref<Bitmap> shot;
    context().appService().getScreenshot(unowned([&](const Ref<Bitmap>& picture) { shot = picture; }));
    advance(40);
    ASSERT_TRUE(shot && shot->width() == 1366 && shot->height() == 768);

    // The largest jump between neighbours in one colour channel along row 220. The size checked
    // before makes sure that these pixels exist.
    const auto hardestEdge = [](const Bitmap& picture) {
        int hardest = 0;
        for (int x = 400; x < 1000; ++x)
            hardest = std::max(
                hardest, std::abs(int(picture.pixel(x, 220) >> 16 & 255) - int(picture.pixel(x + 1, 220) >> 16 & 255)));
        return hardest;
    };
    // An empty picture would pass as blurred, so some edge must be left, yet less than half of
    // what the sharp frame has.
    EXPECT_GT(hardestEdge(*shot), 30);
    EXPECT_LT(hardestEdge(*shot), hardestEdge(*Engine::instance().capture()) / 2);
}

}  // namespace brinvale::preGameScreensTest
