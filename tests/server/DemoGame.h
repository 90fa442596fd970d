#pragma once

#include <gtest/gtest.h>

#include "HeadlessPlayer.h"
#include "base/Log.h"
#include "base/ProcessState.h"
#include "base/Turn.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/settings/ContentSettings.h"
#include "client/game/settings/GridSettings.h"
#include "client/live/NotingScreens.h"
#include "client/model/Models.h"
#include "client/model/material/MaterialModel.h"
#include "client/service/localization/Localization.h"
#include "platform/Zip.h"
#include "server/ledger/Ledger.h"
#include "tween/Tweens.h"

namespace brinvale {

/// The whole game without a screen, with the demo's content, against the harbour server. A test fails on any warning
/// that it hasn't taken: so also when client and server count differently.
class DemoGame : public testing::Test {
protected:
    DemoGame() {
        useTestKeys();
        machine.loop().onTweens.add(unowned([](int millis) { tweens().advance(millis); }));
        Logging::setTargets({_complaints});
    }
    ~DemoGame() override {
        EXPECT_EQ(takeComplaints(), "");
        _player = nullptr;
        Turn::end();
        ProcessState::reset();
    }

    /// A new harbour and a new player, whose books may be changed before the game begins.
    void begin(const std::string& start, const std::function<void(Ledger&)>& change = nullptr) {
        openHarbour(start);
        if (change) {
            openSession();
            harbour->withLedger(HarbourServer::LATEST_PLAYER, change);
        }
        login();
    }

    /// Closes the harbour that there is. With a home, the next one finds its books.
    void openHarbour(const std::string& start) {
        machine.serve([](const HttpRequest&, HttpAnswer) {});
        harbour = nullptr;
        harbour = std::make_shared<HarbourServer>(
            HarbourServer::Settings{.address = "http://harbour.test/",
                                    .content = DEMO_CONTENT,
                                    .home = home,
                                    .start = start,
                                    .unixSeconds = [this] { return machine.clock().unixSeconds() + secondsSkipped; },
                                    .isRepeatable = true});
        harbour->onTask = [this](int, const XmlNode& task) {
            _tasks.push_back(XmlDocument::parse(task.write(), "task"));
        };
        machine.http().setTransport(std::make_unique<HarbourTransport>(harbour));
    }

    /// Begins the next run. What wasn't sent is lost.
    void login() {
        openSession();
        const auto definitions = make<DefinitionsDatabase>();
        definitions->readArchive(ZipArchive(fetch("definitions.zip"), "definitions.zip"));
        GameContext::setValue(definitions);
        GameContext::setValue(make<GridSettings>(*definitions));
        GameContext::setValue(make<ContentSettings>(*definitions));
        GameContext::setValue(make<SharedDispatcher>());
        GameContext::setValue(make<Localization>());
        context().localization().loadLoca(asText(fetch("CSV/EN/localization2.csv")), LocalizationId::MAIN);
        createModels(context().loginData().data());
        screens = make<NotingScreens>();
        GameContext::setValue(screens);
    }

    void passSeconds(double seconds) { machine.advance(static_cast<std::int64_t>(seconds * 1000)); }

    /// Plays until the server has confirmed everything.
    void settle() {
        for (int waited = 0; waited < 60 && !context().communicationStack().stackEmpty(); ++waited) passSeconds(1);
        EXPECT_TRUE(context().communicationStack().stackEmpty());
    }

    /// The tasks that the server has booked since the last call.
    std::vector<XmlDocument> takeTasks() { return std::exchange(_tasks, {}); }
    /// Warnings and worse, of client and server, a line each.
    std::string takeComplaints() { return std::exchange(_complaints->text, ""); }

    static std::int64_t now() { return context().synchronizedTime().timestamp(); }
    static double stock(std::string_view id) { return context().materialModel().getPlayerMaterial(id)->amount(); }

    TestPlatform machine;
    std::filesystem::path home;
    std::shared_ptr<HarbourServer> harbour;
    Ref<NotingScreens> screens;
    double secondsSkipped = 0;  ///< by the server, between two runs

private:
    struct Complaints : LogTarget {
        void log(const LogEntry& entry) override {
            if (entry.level <= LogLevel::WARN)
                text += entry.text() + (entry.cause ? " (" + entry.cause->message() + ")\n" : "\n");
        }
        std::string text;
    };

    Bytes fetch(const std::string& file) { return harbour->answer({.url = "http://harbour.test/" + file}).body; }

    void openSession() {
        _player->login();
        machine.advance(100);
        if (!_player->isPlaying()) throw Error("The login failed: " + takeComplaints());
    }

    std::shared_ptr<Complaints> _complaints = std::make_shared<Complaints>();
    std::vector<XmlDocument> _tasks;
    Ref<HeadlessPlayer> _player = make<HeadlessPlayer>("a player");
};

}  // namespace brinvale
