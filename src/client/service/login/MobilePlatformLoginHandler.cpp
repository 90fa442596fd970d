#include "client/service/login/MobilePlatformLoginHandler.h"

#include "base/ProcessState.h"
#include "client/game/protocol/Secrets.h"
#include "client/service/connection/Underway.h"
#include "client/service/login/DeviceToken.h"
#include "client/service/login/KorvaneAccountConnect.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "ext/ExtGoogleIdentity.h"

namespace brinvale {

namespace {

struct GoogleSignIn {
    bool isLogged = false;
};

/// One sign-in or sign-out, under way from the moment it is made. It gives the tokens, or none.
class GooglePlayToken : public Object {
public:
    enum class Wish { SIGN_IN, SIGN_OUT };

    GooglePlayToken(Wish wish, bool rejectOnTimeout)
        : _signsIn(wish == Wish::SIGN_IN), _rejectOnTimeout(rejectOnTimeout) {}

    void init() override {
        ExtGoogleIdentity& google = ExtGoogleIdentity::getInstance();
        const bool isLogged = MobilePlatformLoginHandler::isLogged();
        if (_signsIn ? isLogged && google.isTokenReady() : !isLogged) return succeed();

        // Google does one thing at a time: whatever ends next is the answer, or a reason to ask again.
        google.signInSuccessSignal.addOnce(on(this, "in", [this] { _signsIn ? succeed() : ask(); }));
        google.signOutSuccessSignal.addOnce(on(this, "out", [this] { _signsIn ? ask() : succeed(); }));
        google.signInFailedSignal.addOnce(on<&GooglePlayToken::fail>(this));
        google.signOutFailedSignal.addOnce(on<&GooglePlayToken::fail>(this));
        ask();
    }

    Promise<LoginGooglePlayResult> promise() const { return _result.promise(); }

private:
    void ask() {
        if (_result.isSettled()) return;
        ExtGoogleIdentity& google = ExtGoogleIdentity::getInstance();
        _signsIn ? google.signIn(1, _rejectOnTimeout) : google.signOut(1, _rejectOnTimeout);
    }

    void succeed() {
        ProcessState::of<GoogleSignIn>().isLogged = _signsIn;
        if (!_signsIn) return _result.resolve({});
        const ExtGoogleIdentity& google = ExtGoogleIdentity::getInstance();
        Secrets::add(google.getUserToken());
        Secrets::add(google.getAccessToken());
        _result.resolve({google.getUserToken(), google.getAccessToken()});
    }

    void fail(const std::string& message, int code) { _result.reject(Error(message, code)); }

    bool _signsIn, _rejectOnTimeout;
    Deferred<LoginGooglePlayResult> _result;
};

/// A login or a connect with Google's tokens. They are hard to come by again, so it tries more often than others.
class LoginGooglePlayLoader : public RepeatLoader {
public:
    LoginGooglePlayLoader(std::string url, std::string type)
        : RepeatLoader(std::move(url), true), _type(std::move(type)) {
        setFails(10);
    }

    std::string getDebugInfo() const override { return RepeatLoader::getDebugInfo() + " Login type: " + _type; }

private:
    std::string _type;
};

/// Signs in, then sends the fields with the tokens and the request's type.
Promise<Bytes> sendWithGoogleTokens(KorvaneAppLogin& login, bool rejectOnTimeout, const std::string& url,
                                    UrlVariables fields, const std::string& typeField, const std::string& type) {
    fields.set(typeField, type);
    const auto send = [&login, url, fields, type](const LoginGooglePlayResult& tokens) {
        UrlVariables sent = fields;
        sent.set("identity", tokens.googleIdToken);
        sent.set("credentials", tokens.accessToken);
        const auto loader = make<LoginGooglePlayLoader>(url, type);
        loader->start(std::move(sent));
        return login.underway().hold(loader);
    };
    return login.underway().then<Bytes>(MobilePlatformLoginHandler::signInWithoutGameLogin(login, rejectOnTimeout),
                                        send);
}

}  // namespace

Promise<Bytes> MobilePlatformLoginHandler::login(KorvaneAppLogin& login, bool rejectOnTimeout) {
    UrlVariables fields;
    KorvaneURLLoader::addDeviceFields(fields, login);
    return sendWithGoogleTokens(login, rejectOnTimeout, login.url, fields, "login_type", "google_id_token");
}

Promise<Bytes> MobilePlatformLoginHandler::connect(KorvaneAppLogin& login, const std::string& connectUrl,
                                                   bool rejectOnTimeout) {
    UrlVariables fields = login.connect().accountFields();
    fields.set("device_id", DeviceToken::getDeviceId());
    return sendWithGoogleTokens(login, rejectOnTimeout, connectUrl, fields, "connect_type",
                                "connect-with-google-id-token");
}

Promise<LoginGooglePlayResult> MobilePlatformLoginHandler::signInWithoutGameLogin(KorvaneAppLogin& login,
                                                                                  bool rejectOnTimeout) {
    return login.underway().hold(make<GooglePlayToken>(GooglePlayToken::Wish::SIGN_IN, rejectOnTimeout));
}

Promise<bool> MobilePlatformLoginHandler::logout(KorvaneAppLogin& login, bool rejectOnTimeout) {
    const auto signOut = login.underway().hold(make<GooglePlayToken>(GooglePlayToken::Wish::SIGN_OUT, rejectOnTimeout));
    return login.underway().then<bool>(signOut, [&login](const LoginGooglePlayResult&) {
        login.setMobilePlatformLogged(false);
        return true;
    });
}

bool MobilePlatformLoginHandler::isLogged() { return ProcessState::of<GoogleSignIn>().isLogged; }
void MobilePlatformLoginHandler::clearLoginData() { ExtGoogleIdentity::getInstance().clearLoginData(); }

}  // namespace brinvale
