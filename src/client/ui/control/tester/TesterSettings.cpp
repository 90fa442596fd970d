/*
 * Runs a tester's settings window: toggles for synchronization and the map editor, and buttons
 * that open the ship overview, switch the UI framework, restart or log out. The first five
 * controls are bound by name in init(). start() connects them and then builds further buttons in
 * code, each copying its look from the one before and hanging below it.
 */
#include "client/ui/control/tester/TesterSettings.h"

#include "base/Log.h"
#include "client/config/FrameworkChoice.h"
#include "client/config/GameContext.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/app/IAppService.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/screens/IGame.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/settings/AccountConnection.h"
#include "client/ui/control/tester/ShipOverviewScreen.h"
#include "ui/UIFactory.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/collections/UIStringMap.h"
#include "ui/controls/ToggleButton.h"

namespace brinvale {

namespace {

constexpr double GAP_BETWEEN_TEST_BUTTONS = 50;

}  // namespace

void TesterSettings::init() {
    bind("btnSynchronization", _btnSynchronization);
    bind("btnMapEdit", _btnMapEdit);
    bind("btnShipsOverview", _btnShipsOverview);
    bind("btnUIFramework", _btnUIFramework);
    bind("btnRestart", _btnRestart);
    addTrait(KeyboardTrait::closing());
}

void TesterSettings::start() {
    BaseViewController::start();
    // The button is on while synchronization runs, but the flag says that it is paused, so it is
    // negated both here and in the handler.
    _btnSynchronization->setSelected(!context().communicationStack().synchroPaused);
    mapSignal(_btnSynchronization->onSelected(),
              on(this, "synchronize", [](bool isOn) { context().communicationStack().synchroPaused = !isOn; }));
    _btnMapEdit->setSelected(context().gameSettings().mapEditor);
    mapSignal(_btnMapEdit->onSelected(),
              on(this, "edit", [](bool isOn) { context().gameSettings().mapEditor = isOn; }));
    mapButton(_btnShipsOverview, on<&TesterSettings::showShips>(this));
    fillText(_btnUIFramework, {FrameworkChoice::otherFramework()});
    mapButton(_btnUIFramework, on<&TesterSettings::switchFramework>(this));
    mapButton(_btnRestart, on<&TesterSettings::restart>(this));

    // Must be set before the first addButton(), which takes skin, size and anchor from it.
    _lastButton = _btnRestart;
    addButton("btnLogout", "Logout", on(this, "logout", [] { context().game()->logout(); }));
    if (!KorvaneApp::login().isLoggedViaDevice()) return;
    // The two callbacks below hold a bare pointer to this object, so the member has to keep it
    // alive as long as they can be called.
    _connection = make<AccountConnection>(Callback<>());
    addButton("btnFacebook", "Connect facebook", on<&AccountConnection::connectFacebook>(_connection.get()));
    addButton("btnPortal", "Connect portal", on<&AccountConnection::connectPortal>(_connection.get()));
}

void TesterSettings::addButton(const std::string& id, const std::string& text, const Callback<>& action) {
    const auto button = context().uiFactory().generateCustom("Button").asObject<Button>();
    button->setText(text);
    button->setSkin(_lastButton->skin());
    button->setFilters(_lastButton->filters());
    button->setTextFormat(_lastButton->textFormat());
    button->setWidth(_lastButton->width());
    button->setHeight(_lastButton->height());

    const auto place = make<UILayoutData>();
    place->setTop(GAP_BETWEEN_TEST_BUTTONS);
    // Each button is anchored to the previous one, 50 below it, so the order of the calls is the
    // order on screen.
    place->setTopAnchor(_lastButton);
    place->setLeft(_lastButton->layoutData()->left());
    button->setLayoutData(place);
    std::dynamic_pointer_cast<Group>(view()->root())->addChild(button);
    view()->componentsMap()->add(id, button);
    mapButton(button, action);
    _lastButton = button;
}

void TesterSettings::showShips() {
    // Without an overview the press merely closes the window.
    if (ShipOverviewScreen* overview = context().shipOverview()) overview->start();
    close();
}

void TesterSettings::switchFramework() {
    try {
        FrameworkChoice::switchFramework();
        // Reached only if the switch didn't throw. After a failure the run goes on without a
        // restart; the window closes in both cases.
        restart();
    } catch (const Error& error) {
        log.info("The choice of the back-end can't be kept: {0}", {error.message()});
    }
    close();
}

void TesterSettings::restart() {
    // The reload waits for the next frame, so that the handler of the press, and the close() in
    // switchFramework(), can finish first.
    context().synchronizedTime().nextFrame(on<&IAppService::reload>(&context().appService()));
}

}  // namespace brinvale
