#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/Numbers.h"
#include "base/Time.h"
#include "client/config/GameContext.h"
#include "client/config/LoginData.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/SingleRequest.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "doubles/TestPlatform.h"
#include "server/HarbourTransport.h"

namespace brinvale {

inline void useTestKeys() {
    appConfig().set("connection_key", "a key for tests.");
    appConfig().set("connection_iv", "a start vector..");
    appConfig().set("connection_salt", "12345678");
}

inline std::shared_ptr<HarbourServer> openHarbour(TestPlatform& machine) {
    return std::make_shared<HarbourServer>(HarbourServer::Settings{
        .address = "http://harbour.test/",
        .newGame = XmlDocument::parse("<newgame><sync_interval>3</sync_interval><settings><music>1</music><scale>780"
                                      "</scale></settings><level>1</level></newgame>",
                                      "a new game"),
        .unixSeconds = [&machine] { return machine.clock().unixSeconds(); }});
}

/// Plays without a screen: logs in as the start-up does, and does numbered things.
class HeadlessPlayer : public Object {
public:
    explicit HeadlessPlayer(std::string device) : _device(std::move(device)) {}

    /// Begins a run, or the next one. An attempt that fails is made anew.
    void login() {
        GameContext::dispose();
        _mobileLogin = make<RepeatLoader>("http://harbour.test/public/?a=mobile.login", false);
        _mobileLogin->setFails(3);
        _mobileLogin
            ->start(UrlVariables{
                {"login_type", "guest"}, {"identity", _device}, {"device_id", _device}, {"game_lang", "EN"}})
            .then(on(this, "session",
                     [this](const Bytes& reply) { enter(XmlDocument::parse(asText(reply), "session")); }))
            .failed(on<&HeadlessPlayer::login>(this));
    }

    bool isPlaying() const { return GameContext::exists() && context().find<CommunicationStack>(); }
    CommunicationStack& stack() const { return context().communicationStack(); }

    /// Does the next thing.
    void act() {
        done.push_back(static_cast<int>(done.size()) + 1);
        Task task("rate_box");
        task.set("inst_id", done.back());
        stack().addTask(task);
    }

    std::vector<int> done;

protected:
    void onDispose() override { GameContext::dispose(); }

private:
    void enter(const XmlDocument& reply) {
        const auto session = make<SessionData>();
        session->parseFrom(reply);
        GameContext::setValue(session);
        const auto begin = [this](const SingleRequest::Reply& reply) {
            start(XmlDocument::parse(reply.data, "game login"));
        };
        _gameLogin = make<SingleRequest>(session->loginURL(), on(this, "begin", begin),
                                         on<&HeadlessPlayer::login>(this), std::nullopt, false);
    }

    void start(const XmlDocument& reply) {
        const XmlNode root = reply.root();
        GameContext::setValue(make<LoginData>(reply));
        context().sessionData().setSessionId(std::string(root.textOf("session_id")));
        GameContext::setValue(make<SynchronizedTime>(toTime(parseReal(root.textOf("time")))));
        GameContext::setValue(make<GameSettingsModel>(root.child("settings")));
        GameContext::setValue(make<CommunicationStack>(parseLeadingInt(root.textOf("sync_interval"))));
        stack().start();
    }

    std::string _device;
    Ref<RepeatLoader> _mobileLogin;
    Ref<SingleRequest> _gameLogin;
};

}  // namespace brinvale
