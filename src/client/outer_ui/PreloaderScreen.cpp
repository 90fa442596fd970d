/*
 * Lays out the start-up splash and its progress bar, and moves a little ship along with the fill.
 * start() records the measures that the view was built with; resize() works from those records
 * each time, so repeated resizes don't add up. Progress arrives through maxValue() and setValue(),
 * and a changed value moves the ship. The process state holds the one instance until close() drops
 * it.
 */
#include "client/outer_ui/PreloaderScreen.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/MemoryUtil.h"
#include "client/outer_ui/MobileLoginErrorScreen.h"
#include "client/service/app/IAppService.h"
#include "client/ui/control/pieces/Box.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"
#include "ui/controls/ProgressBar.h"

namespace brinvale {

namespace {

/// From the little ship's left edge to the end of the bar's fill.
constexpr double LITTLE_SHIP_LEAD = 30;

Ref<PreloaderScreen>& thePreloader() { return ProcessState::of<Ref<PreloaderScreen>>(); }

const SessionData* sessionOfRun() { return serviceOfRun<SessionData>(); }

}  // namespace

void PreloaderScreen::show() {
    if (!instance()) thePreloader() = make<PreloaderScreen>();
}

// A screen that was disposed of elsewhere counts as none, so show() replaces it.
Ref<PreloaderScreen> PreloaderScreen::instance() {
    return thePreloader() && !thePreloader()->isDisposed() ? thePreloader() : nullptr;
}

void PreloaderScreen::close() {
    if (const auto screen = std::exchange(thePreloader(), nullptr)) screen->dispose();
}

PreloaderScreen::PreloaderScreen() : OuterUIScreen("preloader") {
    bind("grpSplashScreen", _grpSplashScreen);
    bind("pbProgress", _pbProgress);
    bind("littleShip", _littleShip);
    bind("imgTop", _imgTop);
    bind("imgBottom", _imgBottom);
    bind("imgLeft", _imgLeft);
    bind("imgRight", _imgRight);
    bind("lblVersion", _lblVersion);
    bind("lblUid", _lblUid);
    bind("lblTester", _lblTester);
    bindOptional("btnGoogle", _btnGoogle);
    bindOptional("btnApple", _btnApple);
    bindOptional("btnAmazon", _btnAmazon);
}

void PreloaderScreen::start() {
    MemoryUtil::watch(this);
    _pbProgress->setMax(100);
    _pbProgress->setValue(0);
    // Must be read before the first resize() overwrites these values. The last figure is the
    // ship's offset from the bar: with the ship at 660 and the bar at 700 it is -40, so a bar
    // moved to 350 puts the ship at 310.
    _design = {roundHalfUp(_grpSplashScreen->width()), roundHalfUp(_grpSplashScreen->height()), _pbProgress->y(),
               _littleShip->y() - _pbProgress->y()};

    offerStore(_btnGoogle, "google_play_url");
    offerStore(_btnApple, "app_store_url");
    offerStore(_btnAmazon, "amazon_store_url");
    view()->updateLocalizedProperty(std::dynamic_pointer_cast<Object>(_lblVersion.ref()), "text",
                                    {appConfig().RELEASE_VERSION});
}

// The listener keeps the pointer to the setting's name, not a copy of the text, so the name must
// live as long as the button; string literals do.
void PreloaderScreen::offerStore(const Ref<IHaveInteraction>& button, const char* setting) {
    if (!button) return;
    // Without session data the button stays hidden.
    button->setVisible(sessionOfRun() && sessionOfRun()->showStoreButtons());
    mapButton(button, on(this, setting, [setting] { platform().openAddress(appConfig().setting(setting)); }));
}

void PreloaderScreen::resize() {
    OuterUIScreen::resize();
    const double stageWidth = view()->root()->width(), stageHeight = view()->root()->height();

    // The picture is never drawn with more pixels than it has; bands fill what it leaves free.
    const UIFramework& framework = factory()->framework();
    // Take a picture 1000 high, a stage of 1200 pixels and a device scale of 2. The stage is 600
    // units high, shrink is 2 and the picture gets 500 units, which are 1000 pixels again; y
    // becomes 50.
    const double shrink = framework.stageHeight() >= _design.splashHeight ? framework.deviceScale() : 1;
    // Where a band would be less than a pixel wide, the picture reaches the edge.
    const auto filling = [](double size, double stage) { return std::abs(stage - size) < 1.5 ? stage : size; };
    // On a stage 1024 wide, a picture of 1023 is stretched to 1024 and x is 0. One of 1022 keeps
    // its size, and x is 1.
    const double width = filling(roundHalfUp(_design.splashWidth / shrink), stageWidth);
    const double height = filling(roundHalfUp(_design.splashHeight / shrink), stageHeight);
    const double x = roundHalfUp((stageWidth - width) / 2), y = roundHalfUp((stageHeight - height) / 2);

    // Each band reaches one unit under it, so that no seam shows.
    setBox(*_grpSplashScreen, {x, y, width, height});
    setBox(*_imgLeft, {0, y, x + 1, height});
    // Besides the unit under the picture, the width has a spare one for the rounding of x. With a
    // stage of 1000.6 and a picture of 900, x is 50.3 rounded to 50; the band runs from 949 to
    // 1001 and covers the edge, where x + 1 would end at 1000.
    setBox(*_imgRight, {x + width - 1, y, x + 2, height});
    setBox(*_imgTop, {0, 0, stageWidth, y + 1});
    setBox(*_imgBottom, {0, y + height - 1, stageWidth, y + 2});

    // A scale below 1 counts as 1, so the bar never sinks below its designed place: 700 becomes
    // 350 at scale 2 and stays 700 at scale 0.5.
    _pbProgress->setY(_design.barY / std::max(framework.deviceScale(), 1.0));
    moveLittleShip();
}

void PreloaderScreen::moveLittleShip() {
    // A maximum of zero would divide by zero, so it counts as no progress; the clamp keeps the
    // ship within the bar.
    const double share = _pbProgress->max() > 0 ? std::clamp(_pbProgress->value() / _pbProgress->max(), 0.0, 1.0) : 0;
    // With the bar at 100, 400 wide and a quarter full, the fill ends at 200 and the ship's left
    // edge stands at 170.
    _littleShip->setX(_pbProgress->x() + share * _pbProgress->width() - LITTLE_SHIP_LEAD);
    _littleShip->setY(_pbProgress->y() + _design.shipAboveBar);
}

void PreloaderScreen::setPid() {
    // Does nothing until there is both a view and session data, so it has to be called after the
    // login to have an effect.
    if (!view() || !sessionOfRun()) return;
    view()->updateLocalizedProperty(std::dynamic_pointer_cast<Object>(_lblUid.ref()), "text", {sessionOfRun()->pid()});
    _lblUid->setVisible(true);
    _lblTester->setVisible(sessionOfRun()->isTester());
}

void PreloaderScreen::setProgressVisible(bool visible) {
    if (!view()) return;
    _pbProgress->setVisible(visible);
    _littleShip->setVisible(visible);
}

void PreloaderScreen::late() {
    // The box's button reloads the app; the bar and the sequence behind it are left as they are.
    MobileLoginErrorScreen::openNetworkError(on<&IAppService::reload>(&context().appService()));
}

void PreloaderScreen::maxValue(int value) {
    if (view()) _pbProgress->setMax(value);
}

void PreloaderScreen::setValue(int value) {
    // An unchanged value is skipped, so the ship is only placed again when the bar has moved.
    if (!view() || value == _pbProgress->value()) return;
    _pbProgress->setValue(value);
    moveLittleShip();
}

}  // namespace brinvale
