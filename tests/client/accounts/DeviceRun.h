#pragma once

#include <gtest/gtest.h>

#include "ScriptedPhone.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/protocol/AES.h"
#include "client/game/utils/Texts.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/login/KorvaneApp.h"
#include "doubles/LogBook.h"
#include "doubles/TestPlatform.h"
#include "platform/Codecs.h"
#include "platform/Xml.h"

namespace brinvale {

/// A device, and a server that says what the test tells it to.
class DeviceRun : public testing::Test {
protected:
    using Fields = std::map<std::string, std::string>;

    struct Request {
        std::string action;  ///< with the rest of the query
        Fields fields;       ///< of an envelope
        std::string body;
        std::int64_t time;
        HttpAnswer answer;

        void reply(const std::string& elements) const {
            replyPlain(AES().encryptString2Base64("<xml>" + elements + "</xml>"));
        }
        void replyPlain(const std::string& text) const {
            answer.status(200);
            answer.complete(toBytes(text));
            platform().loop().advance(0);
        }
    };

    DeviceRun() {
        launch();
        machine.serve([this](const HttpRequest& request, HttpAnswer answer) {
            requests.push_back({request.url.substr(request.url.find("?a=") + 3), opened(asText(request.body)),
                                std::string(asText(request.body)), machine.clock().millis(), answer});
        });
    }
    ~DeviceRun() override {
        EXPECT_EQ(logged->errors, std::vector<std::string>()) << "they would stop the game";
        GameContext::dispose();
        ProcessState::reset();
    }

    /// Forgets all but what is on the device.
    void launch() {
        GameContext::dispose();
        ProcessState::reset();
        Logging::setTargets({logged});
        for (const char* setting : {"connection_key", "connection_iv"}) appConfig().set(setting, "0123456789abcdef");
        login().setServer("https://harbour.test/");
        login().sessionDataFactory = SessionData::createNew;
    }

    /// The least of a run: a session, its clock and connection, and a player.
    void beginRun(const std::string& player = "<pid>7</pid><level>5</level>") {
        const auto session = make<SessionData>();
        session->parseFrom(
            xml("<pid>7</pid><session_id>session-7</session_id><server_url>https://harbour.test/</server_url>"));
        GameContext::setValue(session);
        GameContext::setValue(make<DefinitionsDatabase>());
        GameContext::setValue(make<SynchronizedTime>(1'700'000'000));
        GameContext::setValue(make<GameSettingsModel>(XmlNode()));
        GameContext::setValue(make<CommunicationStack>(2));
        GameContext::setValue(make<PlayerModel>());
        define(ObjectType::LEVEL_UP,
               "<item><def_id>4</def_id><xp>9</xp></item><item><def_id>5</def_id><xp>9</xp></item>");
        context().playerModel().read(xml(player));
    }
    static void define(ObjectType kind, const std::string& items) {
        context().definitions().updateData(xml(items), kind);
    }

    /// The tasks that are queued, as they leave for the server.
    std::string sentTasks() {
        context().communicationStack().start();
        machine.advance(3000);
        std::string sent;
        for (const auto& [name, value] : last().fields) sent += value;
        std::erase(sent, '\n');
        return sent;
    }

    static KorvaneAppLogin& login() { return KorvaneApp::login(); }
    static XmlDocument xml(const std::string& elements) {
        return XmlDocument::parse("<xml>" + elements + "</xml>", "a test");
    }

    /// The newest request, once all that can happen now has happened.
    Request last() {
        machine.advance(0);
        if (requests.empty()) throw Error("Nothing was sent");
        return requests.back();
    }

    /// Notes in `outcome` how the promise ends: "ok", or the error's id and message.
    template <class T>
    void follow(Promise<T> promise) {
        outcome = "waiting";
        promise.then(unowned([this] { outcome = "ok"; })).failed(unowned([this](const Error& error) {
            outcome = toText(error.id()) + " " + error.message();
        }));
        machine.advance(0);
    }

    TestPlatform machine;
    std::shared_ptr<LogBook> logged = LogBook::open();
    std::vector<Request> requests;
    std::string outcome;

private:
    static Fields opened(std::string_view body) {
        Fields fields;
        if (!body.starts_with("encrypted_data=")) return fields;
        const std::string form = AES().decryptFromBase64(urlDecode(body.substr(body.find('=') + 1)));
        for (const std::string_view field : split(form, '&'))
            fields[urlDecode(split(field, '=')[0])] = urlDecode(split(field, '=')[1]);
        return fields;
    }
};

}  // namespace brinvale
