/*
 * Establishes who plays and then fetches that player's game. SessionInitStep logs in by token, by
 * device or through the login screen, and all three ways end in setData(), which puts the session
 * into the context. LoginInitStep sends a request to that session's login address, checks the
 * reply and makes the clock and the settings from it. They differ in failure: a refused session
 * login leads to a screen and leaves the step open, while a refused game login ends its step with
 * an error.
 */
#include "client/start/init/LoginSteps.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "base/Time.h"
#include "client/config/Filelist.h"
#include "client/config/GameContext.h"
#include "client/config/LoginData.h"
#include "client/config/ServerError.h"
#include "client/config/SessionData.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/LogstashInit.h"
#include "client/logging/LogstashLogTarget.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/outer_ui/MobileLoginErrorScreen.h"
#include "client/outer_ui/PreloaderScreen.h"
#include "client/outer_ui/login/LoginScreen.h"
#include "client/service/app/MobileAppService.h"
#include "client/service/app/TrackingService.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/login/KorvaneAccountConnect.h"
#include "client/service/login/KorvaneApp.h"
#include "client/start/init/PreGameSteps.h"
#include "client/start/init/StartUpGraph.h"
#include "client/ui/debug/LayerManager.h"
#include "client/ui/debug/console/DeveloperConsole.h"

namespace brinvale {

namespace {

constexpr int MALFORMED_LOGIN = 1;
constexpr std::size_t SHOWN_OF_LOGIN = 50;

XmlDocument parseLogin(const std::string& reply) {
    try {
        return XmlDocument::parse(reply, "the game login");
    } catch (const Error& error) {
        // The message carries the parser's error id and the first 50 characters of the reply, so
        // the log shows what came in place of XML.
        throw ServerError(MALFORMED_LOGIN, "Malformed login data " + toText(error.id()) + ": " +
                                               std::string(firstCharacters(reply, SHOWN_OF_LOGIN)));
    }
}

}  // namespace

SessionInitStep::SessionInitStep() : SequenceStep("session", 138) {
    waitFor<OuterUIStep>();
    waitFor<GDPRStep>();
}

void SessionInitStep::start() {
    log.info("Start.");
    KorvaneApp::login().abandon();  // one of the run before would refuse ours, or bring in another account behind it
    login();
}

// Also what the error screens call to retry, so a retry goes without the abandon() in start().
void SessionInitStep::login() {
    KorvaneAppLogin& library = KorvaneApp::login();
    library.CLIENT_VERSION = appConfig().RELEASE_VERSION;
    // A stored but empty token counts as none.
    const bool hasToken = library.hasToken() && !library.token().empty();
    // Desktop goes to the login screen even with a token. Elsewhere a token is used if there is
    // one; without it the device logs in, unless the player is swapping accounts and so has to
    // choose one.
    if (appConfig().isDesktop() || (!hasToken && library.swappingAccounts())) return openLoginScreen();
    (hasToken ? library.loginTokenSession() : library.device())
        .then(on<&SessionInitStep::setData>(this))
        .failed(on<&SessionInitStep::onError>(this));
}

void SessionInitStep::openLoginScreen() {
    PreloaderScreen::show();
    _screen = make<LoginScreen>(on<&SessionInitStep::setData>(this));
}

// No branch calls fail(), so the sequence waits here until some login reaches setData(). The codes
// come in two forms, numbers and texts, which is why some are compared with error.id() and others
// with code.
void SessionInitStep::onError(const Error& error) {
    const Callback<> retry = on<&SessionInitStep::login>(this);
    const std::string code = toText(error.id());
    // Global maintenance is the one error for which the preloader isn't brought up here.
    if (code != ErrorCode::MAINTENANCE) PreloaderScreen::show();

    // The one branch that offers neither a retry nor the login screen, since an unsupported
    // version has to be replaced first.
    if (error.id() == ErrorCode::GO_TO_STORE) {
        log.info("Login error - unsupported mobile version");
        MobileLoginErrorScreen::openGoToStoreError();
    } else if (error.id() == ErrorCode::DISPLAY_NO_NETWORK) {
        log.info("Login error - no network");
        MobileLoginErrorScreen::openNetworkError(retry);
    } else if (code == ErrorCode::MAINTENANCE) {
        log.info("Login error - global maintenance");
        MobileLoginErrorScreen::openGlobalMaintenanceError(retry);
    } else if (code == ErrorCode::PLAYER_MAINTENANCE) {
        log.info("Login error - player maintenance");
        MobileLoginErrorScreen::openPersonalMaintenanceError(retry);
    } else if (code == ErrorCode::PLAYER_BANNED) {
        log.info("Login error - player banned");
        MobileLoginErrorScreen::openBannedError(retry);
    } else if (error.id() == ErrorCode::LOGIN_VALIDATION_ERROR) {
        // Goes back to the login screen instead of offering a retry, which would send the same
        // login again.
        log.warn("Login validation error: {0} {1} platform: {2}",
                 {error.message(), code, KorvaneApp::login().loginPlatform()});
        openLoginScreen();
    } else {
        log.warn("Login error: {0} {1}", {error.message(), code});
        MobileLoginErrorScreen::openLoginError(retry);
    }
}

void SessionInitStep::setData(const Ref<KorvaneSessionData>& data) {
    // The data may come from a retry on an error screen or from the login screen, so both are put
    // away whichever it was.
    MobileLoginErrorScreen::close();
    _screen = nullptr;
    finishWith([&] {
        const auto session = std::dynamic_pointer_cast<SessionData>(data);
        // The cast gives null for a null pointer as well as for session data of another type, so
        // one check covers both.
        if (!session) throw Error("Invalid session data.");
        GameContext::setValue(session);
        log.info("Received session data: {0}", {session->toString()});
        // Still empty at this point; FilelistInitStep fills it, and waits for this step for that
        // reason.
        GameContext::setValue(make<Filelist>(session));

        LogstashLogTarget& reports = context().logstash();
        reports.setDeviceId(mobileAppService().deviceId());
        reports.setPlayerId(toText(session->pid()));
        // Without an address of its own the session leaves the target's present one in place.
        if (!session->logger().empty()) reports.setUrl(session->logger());
        reports.setTester(session->isTester());
        if (session->isTester() && (appConfig().CANVAS || appConfig().DESKTOP))
            LogstashInit::addTarget(LayerManager::addConsole());

        // The screen must be shown before instance() is dereferenced on the next line.
        PreloaderScreen::show();
        PreloaderScreen::instance()->setPid();
        context().appService().tracking().loginFinished();
    });
}

void SessionInitStep::cancel() {
    if (_screen) _screen->dispose();
}

LoginInitStep::LoginInitStep() : SequenceStep("login", 750) { waitFor<SessionInitStep>(); }

void LoginInitStep::start() {
    _login = make<SingleRequest>(context().sessionData().loginURL(), on<&LoginInitStep::onLogin>(this),
                                 on<&LoginInitStep::onLoginFailed>(this));
}

void LoginInitStep::onLogin(const SingleRequest::Reply& reply) {
    // enter() reports a refused or malformed login by throwing, so it runs inside finishWith().
    finishWith([&] { enter(reply.data); });
}

void LoginInitStep::enter(const std::string& text) {
    const XmlDocument document = parseLogin(text);
    GameContext::setValue(make<LoginData>(document));
    const XmlNode reply = document.root();
    // A refusal is well-formed XML: a result of "ERROR" with error_code "12" becomes a ServerError
    // with the id 12 and the server's own description.
    if (reply.textOf("result") == "ERROR")
        throw ServerError(parseLeadingInt(reply.textOf("error_code")),
                          "Login failed: " + std::string(reply.textOf("desc")));
    // Anything else that happens to be XML would begin a game with nothing in it.
    if (reply.textOf("session_id").empty()) throw ServerError(MALFORMED_LOGIN, "Login failed.");

    if (!reply.textOf("portal_email").empty()) KorvaneApp::login().connect().hearOfAddress();
    SessionData& session = context().sessionData();
    session.setSessionId(std::string(reply.textOf("session_id")));
    // The clock starts from the time in the reply and not from the device's.
    GameContext::setValue(make<SynchronizedTime>(toTime(parseLeadingReal(reply.textOf("time")))));
    GameContext::setValue(make<GameSettingsModel>(reply.child("settings")));
    // Sent without callbacks: the step neither waits for the answer nor fails over it. The member
    // keeps hold of the request after this method returns.
    if (!session.isDebug()) _update = make<SingleRequest>(session.updateURL(), nullptr, nullptr);
}

void LoginInitStep::onLoginFailed(const std::string& reason, const Error& error) {
    // An id of 0 means that the error brought none, so the general login code stands in; an id of
    // 7, say, is passed on as it is.
    fail(Error("onLoginFailed: " + reason, error.id() ? error.id() : parseLeadingInt(ErrorCode::LOGIN)));
}

void LoginInitStep::cancel() { _login = _update = nullptr; }

}  // namespace brinvale
