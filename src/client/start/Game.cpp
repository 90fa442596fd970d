/*
 * Fills each run with its content and shows the player what went wrong when one fails. init()
 * makes what outlives the runs: the two roots on the stage and the splash. RunCycle then calls
 * addSteps() when a run begins, onInitComplete() when its start-up has succeeded, and endRun() to
 * take it apart. What belongs to a run goes into GameContext and has to be set again for the next
 * one. Failures go to the outer UI where there is one, and otherwise to a plain error message.
 */
#include "client/start/Game.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/LoginData.h"
#include "client/config/SessionData.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/LogstashLogTarget.h"
#include "client/model/personal_guide/PersonalGuideModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/outer_ui/MobileLoginErrorScreen.h"
#include "client/outer_ui/OuterUI.h"
#include "client/render/ThemeLoader.h"
#include "client/render/city/CityScreen.h"
#include "client/render/map/MapScreen.h"
#include "client/render/snowflake/SnowflakeScreen.h"
#include "client/service/app/MobileAppService.h"
#include "client/service/asset_storage/ObsoleteFileRemoveService.h"
#include "client/service/asset_storage/loaders/BaseLoader.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/sounds/SoundService.h"
#include "client/service/touch/ScreenInteractionService.h"
#include "client/start/SplashScreen.h"
#include "client/start/init/StartUpGraph.h"
#include "client/ui/UIService.h"
#include "client/ui/WindowTable.h"
#include "client/ui/control/city/CityScreenUIControl.h"
#include "client/ui/control/guide/PersonalGuideController.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/tester/ShipOverviewScreen.h"
#include "client/ui/debug/DebugLayer.h"
#include "client/ui/debug/ErrorMessage.h"
#include "client/ui/debug/LayerManager.h"
#include "client/ui/debug/console/DeveloperConsole.h"
#include "client/utils/KeyCode.h"
#include "engine/Engine.h"
#include "engine/display/Stage.h"
#include "engine/display/Statistics.h"
#include "ext/ExtAppsFlyer.h"
#include "ext/ExtFB.h"
#include "platform/Platform.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

constexpr int SEA_COLOR = 0x1E7FA8;
constexpr int LAST_LEVEL_OF_A_SMALL_CACHE = 10;
constexpr int ASSET_REPORT_MS = 60'000;

// The node joins the world before it gets its screen, so the screen comes to a node that already
// has its place in the scene.
template <class Screen>
Ref<Screen> addScreen(Node& world) {
    const auto node = make<Node>();
    world.addChild(node);
    return node->setComponent(make<Screen>());
}

// Without an active guide in the login reply neither model nor controller is made. The model is in
// the context before it reads and before the controller exists, so both steps can look it up
// there.
void startGuide() {
    const XmlNode reply = context().loginData().data();
    if (!PersonalGuideModel::isActiveIn(reply)) return;
    const auto model = make<PersonalGuideModel>();
    GameContext::setValue(model);
    model->read(reply);
    GameContext::setValue(make<PersonalGuideController>());
}

}  // namespace

void Game::init() {
    // The base comes first: it sets the handler for uncaught errors, which then covers the rest.
    RunCycle::init();
    MobileAppService::configureExtensions();
    // The order makes the layers: the login screens lie over the game's windows. The splash goes
    // beneath both when it is shown.
    _stage->addChild(_uiRoot = make<Sprite>());
    _stage->addChild(_loginRoot = make<Sprite>());
    LayerManager::init(*_stage);
    _splash = make<SplashScreen>(*_stage);
}

void Game::onDispose() {
    // The base ends the run through endRun(), which still empties both roots, so they can go only
    // after it.
    RunCycle::onDispose();
    _splash->dispose();
    _uiRoot->dispose();
    _loginRoot->dispose();
}

// The life of a run

void Game::addSteps(Sequence& sequence) {
    // The game and its stage are set anew for each run, because the last context went with the
    // last run.
    GameContext::setValue(refOf(this));
    GameContext::setValue(_stage);
    context().logstash().onStopped.add(on<&Game::onStopped>(this));
    // Before any step can fail: nothing is seen without the engine, not even the plainest error.
    Engine::instance().initialize(_stage->window());
    Engine::instance().setBackground(SEA_COLOR);
    Engine::instance().setPainting(!_stage->window()->isOffscreen());
    Engine::instance().pace().savePower(Engine::instance().driver());
    Engine::instance().onPreRender.add(on<&Game::keepPace>(this));
    _splash->show();

    _facebook = make<ExtFB>();
    _facebook->initialize();
    // The screens before the game go on _loginRoot, which endRun() empties.
    addStartUpGraph(sequence, _loginRoot);
    ExtAppsFlyer::getInstance().trackLogin();
}

void Game::onInitComplete() {
    // What is added to the scene later is drawn later: the world, then the windows.
    Node& scene = *context().gpu().root();
    const auto world = make<Node>();
    scene.addChild(world);
    const auto ui = make<UIService>(_uiRoot, WindowTable::ofGame());
    ui->addToScene(scene);
    GameContext::setValue(ui);
    GameContext::setValue(make<ScreenInteractionService>(_stage));
    context().soundService().setVolume(1);

    // Each screen is drawn over those before it: the map over the city, then a tester's ship
    // overview, and the snow on top.
    make<CityScreenUIControl>(*addScreen<CityScreen>(*world));
    make<MapScreenUIControl>(*addScreen<MapScreen>(*world));
    if (context().sessionData().isTester()) helpTester(*world);
    if (context().gameSettings().snowflake()) addScreen<SnowflakeScreen>(*world)->start();
    context().themeLoader().update();  // an event may have begun or ended since its load started

    // Dispatched only now that the screens and their controls are there to hear it.
    context().sharedDispatcher().goToCity.dispatch();
    ui->show(UIView::MAIN_HUD, WindowLayer::MAIN_HUD);
    startGuide();

    // The splash stays until the city and the HUD have been asked for, so that the stage isn't
    // bare in between. Only a run that gets this far counts as playing and as completed.
    _splash->hide();
    _isPlaying = true;
    ++_completedRuns;
    mobileAppService().initAppsFlyer();
    // Level 10 still goes without this service, level 11 gets it.
    if (context().playerModel().level() > LAST_LEVEL_OF_A_SMALL_CACHE)
        GameContext::setValue(make<ObsoleteFileRemoveService>());
}

// Called for testers only, once the city and the map are in the world. In DEV it ends before the
// asset report.
void Game::helpTester(Node& world) {
    addScreen<ShipOverviewScreen>(world);
    context().gpu().context().onKeyDown.add(on<&Game::inspectDrawCalls>(this));
    context().gpu().setErrorChecking(true);
    // Index 0 puts the statistics beneath whatever else is on that layer.
    LayerManager::layer().addChildAt(make<Statistics>(), 0);
    if (appConfig().DEV) return;
    const auto report = [] { log.warn("Asset package info: {0}", {BaseLoader::finishAssetTracking()}); };
    // The tracking is finished and read when the timer fires, 60000 ms from now, so the report
    // covers the first minute of play.
    platform().timers().after(ASSET_REPORT_MS, on(this, "report", report));
}

/// Whatever is on a short way of its own moves as smoothly as it can.
void Game::keepPace() {
    if (tweens().isAnythingQuick()) Engine::instance().pace().stir();
}

/// "]" shows the next draw call by itself, "[" the one before; before the first, all are shown.
void Game::inspectDrawCalls(KeyEvent& key) {
    const int step = key.code == KeyCode::RIGHT_BRACKET ? 1 : key.code == KeyCode::LEFT_BRACKET ? -1 : 0;
    // While the player is writing, the brackets belong to the text.
    if (step == 0 || _stage->isWriting()) return;
    Batcher& batcher = context().gpu().batcher();
    // From call 5, "]" leads to 6 and "[" to 4. At 0, "[" would give -1, which is raised to 0
    // again.
    batcher.setInspectedCall(std::max(batcher.inspectedCall() + step, 0));
}

// The flag falls first, so that whoever asks during the teardown finds no game being played. The
// console and the outer UI go before the base disposes of the context, and the roots are emptied
// once the run is gone.
void Game::endRun() {
    _isPlaying = false;
    if (const auto console = LayerManager::console()) console->dispose();  // it may hold models
    if (auto* outer = OuterUI::instance()) outer->dispose();
    RunCycle::endRun();
    LayerManager::dispose();
    _uiRoot->removeChildren();
    _loginRoot->removeChildren();
}

// With a message the error screen stays, and no new run begins by itself. Without one, start()
// waits for a timer, so that a caller inside the current run has returned before that run is taken
// apart.
void Game::logout(const std::string& message, bool swappingAccounts) {
    KorvaneApp::login().logout(swappingAccounts);
    if (!message.empty()) return showErrorScreen(nullptr, message);
    platform().timers().after(0, on<&Game::start>(this));
}

void Game::cancelSwappingAccounts() { KorvaneApp::login().cancelSwappingAccounts(); }

// When it fails

void Game::onNetworkLost() {
    // Without the outer UI there is nowhere to ask the player, so the base tries again after its
    // pause. With it, the next try waits for the reload from the error screen.
    if (!OuterUI::instance()) return RunCycle::onNetworkLost();
    MobileLoginErrorScreen::openNetworkError(on<&IAppService::reload>(&context().appService()));
}

void Game::onStopped(const Error& cause, const std::string& reportKey) {
    if (!GameContext::exists()) return;  // between two runs
    // Before there are windows, the splash stays as the background of the error.
    if (context().windows()) _splash->hide();
    showErrorScreen(&cause, reportKey);
}

void Game::showErrorScreen(const Error* cause, const std::string& errorInfo) {
    cancelStart();
    if (auto* outer = OuterUI::instance()) return outer->showErrorScreen(cause, errorInfo);
    showPlainError(ErrorMessage::of(cause, errorInfo));
}

void Game::showErrorScreenWithData(const std::string& title, const std::string& text, bool reloadApp) {
    // A message that doesn't reload leaves a start-up going behind it. One that does must stop it
    // first.
    if (reloadApp) cancelStart();
    if (auto* outer = OuterUI::instance()) return outer->showErrorScreenWithData(title, text, reloadApp);
    showPlainError({title, text});
}

void Game::showPlainError(const ErrorMessage& message) {
    // Without graphics the log has the last word.
    if (!Engine::instance().isInitialized()) return platform().loop().quit();
    LayerManager::addErrorScreen(message);
}

}  // namespace brinvale
