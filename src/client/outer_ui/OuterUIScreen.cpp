/*
 * Builds a screen's view from the shared factory, lays it over the stage and takes it down again.
 * The process state holds the factory and the list of screens only weakly, so neither is kept
 * alive from here. init() builds the view, binds the components, hooks up resizing, then runs
 * start() and resize(); onDispose() undoes this.
 */
#include "client/outer_ui/OuterUIScreen.h"

#include "base/ProcessState.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

namespace {

/// Some devices change their size without saying so.
constexpr int REFIT_MS = 5000;

struct OuterScreens {
    Weak<UIFactory> factory;
    std::vector<Weak<OuterUIScreen>> shown;
};

OuterScreens& outerScreens() { return ProcessState::of<OuterScreens>(); }

}  // namespace

void OuterUIScreen::setFactory(const Ref<UIFactory>& factory) {
    // shown() hands out a separate list of strong references, so a screen that goes away meanwhile
    // can't upset the loop.
    for (const auto& screen : shown()) screen->dispose();
    outerScreens() = {factory, {}};
}

Ref<UIFactory> OuterUIScreen::factory() {
    const auto factory = outerScreens().factory.lock();
    return factory && !factory->isDisposed() && factory->isReady() ? factory : nullptr;
}

std::vector<Ref<OuterUIScreen>> OuterUIScreen::shown() {
    std::vector<Ref<OuterUIScreen>> open;
    for (const auto& made : outerScreens().shown)
        if (auto screen = made.lock(); screen && !screen->isDisposed()) open.push_back(std::move(screen));
    return open;
}

void OuterUIScreen::init() {
    _factory = factory();
    // Without a ready factory there is no view, start() never runs and the screen isn't listed.
    if (!_factory) return;

    _view = _factory->buildView(_modelName);
    _components.createReferences(*_view->componentsMap());
    std::erase_if(outerScreens().shown, [](const auto& screen) { return screen.expired(); });
    outerScreens().shown.push_back(weakOf(this));

    UIFramework& framework = _factory->framework();
    // The highest index puts the root above whatever is already there.
    framework.addChildAt(_view->root(), std::numeric_limits<int>::max());
    framework.stage().resized.add(on<&OuterUIScreen::resize>(this));
    _refit = platform().timers().every(REFIT_MS, on<&OuterUIScreen::resize>(this));
    start();
    // Comes after start(), because an override may need what start() has measured, as
    // PreloaderScreen does.
    resize();
}

void OuterUIScreen::mapButton(const Ref<IHaveInteraction>& button, const Callback<>& listener) {
    if (button) button->onTriggered().add(listener);
}

void OuterUIScreen::resize() {
    const UIFramework& framework = _factory->framework();
    // Stage pixels become view units: 2048 pixels at a device scale of 2 give a width of 1024.
    _view->root()->setWidth(framework.stageWidth() / framework.deviceScale());
    _view->root()->setHeight(framework.stageHeight() / framework.deviceScale());
}

void OuterUIScreen::onDispose() {
    if (!_view) return;
    platform().timers().cancel(_refit);
    // The factory may have gone first, and then its framework must not be touched. The timer
    // doesn't depend on it and is cancelled either way.
    if (!_factory->isDisposed()) {
        UIFramework& framework = _factory->framework();
        framework.stage().resized.remove(on<&OuterUIScreen::resize>(this));
        if (framework.isRoot(*_view->root())) framework.removeChild(_view->root());
    }
    _components.clear();
    std::exchange(_view, nullptr)->dispose();
    _factory = nullptr;
}

}  // namespace brinvale
