#pragma once

#include <functional>
#include <string>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/settings/AppConfig.h"
#include "client/game/utils/Utils.h"
#include "client/logging/LogstashInit.h"
#include "client/outer_ui/OuterUIScreen.h"
#include "client/outer_ui/stand_in/StandIns.h"
#include "client/service/login/GDPRConsent.h"
#include "client/start/Game.h"
#include "client/ui/BaseViewController.h"
#include "client/ui/UIService.h"
#include "client/ui/control/hud/MainHUDControl.h"
#include "doubles/TestEngine.h"
#include "engine/display/Stage.h"
#include "server/HarbourTransport.h"
#include "tween/Tweens.h"
#include "ui/UIFactory.h"
#include "ui/base/UIControl.h"

namespace brinvale {

/// The whole game with the demo's content, on a harbour inside the process. Its player has consented already, and the
/// dice fall the same in every run.
///
///     PlayedGame played("veteran");
///     played.enter();
///     context().ui().show(UIView::STORAGE, WindowLayer::WINDOW);
class PlayedGame : public TestEngine {
public:
    explicit PlayedGame(const std::string& start = "unguided") : TestEngine(1366, 768), _start(start) {
        Utils::seedRandomNumbers(1);
        loop().onTweens.add(unowned([](int millis) { tweens().advance(millis); }));
        LogstashInit::setTrace(_log);
        appConfig().read(asText(files().application().readNow("settings.json")), "settings.json");
        openHarbour(files().application().locate("demo"));
        serve([this](const HttpRequest& request, HttpAnswer answer) {
            if (!intercept || !intercept(request, answer)) HarbourTransport(harbour).send(request, answer);
        });
        offerStandIns();
        GDPRConsent::answer(true);
    }
    ~PlayedGame() override {
        game->dispose();
        advance(0);  // the last requests still find the harbour
    }

    /// From the next run on, a new harbour serves a copy of the demo in which this file has been changed.
    void edit(const std::string& name, const std::function<std::string(std::string)>& change) {
        const std::filesystem::path folder = files().storage().locate("edited");
        if (create_directories(folder))
            copy(files().application().locate("demo"), folder, std::filesystem::copy_options::recursive);
        const std::string changed = change(std::string(asText(files().application().readNow("demo/" + name))));
        files().storage().writeNow("edited/" + name, toBytes(changed));
        openHarbour(folder);
    }

    /// Begins a run, and tells whether it has come to the city within that time. No window greets the player.
    bool enter(int seconds = 1) {
        const int before = game->completedRuns();
        game->start();
        for (int i = 0; i < seconds * 10 && game->completedRuns() == before; ++i) advance(100);
        if (game->completedRuns() == before) return false;
        if (const auto hud = context().ui().controllerFor<MainHUDControl>(UIView::MAIN_HUD)) hud->dismissGreetings();
        return true;
    }

    /// The names of the open windows and of the screens before the game, each followed by a blank.
    std::string shown() const {
        std::string names;
        for (const auto& window : views()) names.append(window.modelName).append(" ");
        return names;
    }

    /// Of the topmost window that has it, itself or in a nested view.
    template <class T = IBaseControl>
    Ref<T> control(std::string_view id) const {
        Ref<T> found;
        for (const auto& window : views())
            if (auto own = componentOf<T>(*window.view, id)) found = own;
        if (!found) throw Error("No open window has " + std::string(id) + ", only: " + shown());
        return found;
    }

    static bool isOpen(const UIView& id) { return context().ui().isAnyShown(id); }
    static std::string stateOf(const UIView& id) { return context().ui().controllerFor(id)->view()->currentState(); }
    std::string textOf(std::string_view id) const { return control<IHaveText>(id)->text(); }
    /// The middle of a control.
    Point pixelOf(std::string_view id) const {
        const auto target = control<UIControl>(id);
        const Point middle = target->localToGlobal({target->width() / 2, target->height() / 2});
        return {middle.x * target->framework().deviceScale(), middle.y * target->framework().deviceScale()};
    }

    void tap(const Point& pixel) {
        window->move(pixel.x, pixel.y), window->press(pixel.x, pixel.y), window->release(pixel.x, pixel.y);
        advance(40);
    }
    /// So late that it is no second press of a double click.
    void tap(std::string_view id) {
        advance(250);
        tap(pixelOf(id));
    }
    void key(int code) {
        window->keyDown(code), window->keyUp(code);
        advance(40);
    }

    /// The warnings and errors so far, one a line.
    std::string takeComplaints() { return std::exchange(_log->complaints, {}); }

    const Ref<Stage> stage = make<Stage>(window);
    const Ref<Game> game = make<Game>(stage);
    std::shared_ptr<HarbourServer> harbour;
    /// Sees every request before the harbour, and tells whether it has taken it.
    std::function<bool(const HttpRequest&, HttpAnswer)> intercept;

private:
    struct Log : LogTarget {
        void log(const LogEntry& entry) override {
            // Requests come in bursts where no time passes.
            if (entry.level <= LogLevel::WARN && !entry.text().starts_with("Multiple (not same) requests"))
                complaints += entry.text() + "\n";
        }
        std::string complaints;
    };

    template <class T>
    static Ref<T> componentOf(const IView& view, std::string_view id) {
        const auto components = view.componentsMap();
        if (!components) return nullptr;
        if (auto own = components->itemFor<T>(id)) return own;
        for (const auto& [name, component] : *components)
            if (const auto nested = component.template asObject<IView>())
                if (auto found = componentOf<T>(*nested, id)) return found;
        return nullptr;
    }

    void openHarbour(const std::filesystem::path& content) {
        harbour = std::make_shared<HarbourServer>(
            HarbourServer::Settings{.address = "http://harbour.test/",
                                    .content = content,
                                    .start = _start,
                                    .unixSeconds = [this] { return clock().unixSeconds(); },
                                    .isRepeatable = true});
    }

    static std::vector<UIService::Shown> views() {
        const auto* ui = GameContext::exists() ? context().find<UIService>() : nullptr;
        auto views = ui ? ui->shownViews() : std::vector<UIService::Shown>();
        for (const auto& screen : OuterUIScreen::shown()) views.push_back({screen->modelName(), screen->view()});
        return views;
    }

    const std::string _start;
    const std::shared_ptr<Log> _log = std::make_shared<Log>();
};

}  // namespace brinvale
