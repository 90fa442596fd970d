/*
 * Hides, closes or fades windows in answer to what happens around them: a change of scene, a tap
 * beside them, the HUD above them, or other windows opening and closing. The window traits listen
 * to the UI service's show and hide events through WindowWatcher. Fading has no such event and is
 * worked out anew on every frame between start() and stop().
 */
#include "client/ui/control/behaviour/VisibilityTraits.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/ui/UIService.h"
#include "client/ui/control/hud/MainHUDControl.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

void HideOnScreenSwitch::start() {
    BaseViewController::start();
    mapSignal(context().ui().onSceneChanged, on(this, "hide", [this] { context().ui().hide(id()); }));
}

void HideOnTapBeside::start() {
    BaseViewController::start();
    UIStage& stage = context().uiFactory().framework().stage();
    mapSignal(stage.pressed, on<&HideOnTapBeside::onPress>(this));
    mapSignal(stage.released, on<&HideOnTapBeside::onRelease>(this));
}

void HideOnTapBeside::onPress(double x, double y) { _isPressed = isBeside(x, y); }

// Both press and release must fall beside the window, so a drag that begins inside and ends
// outside does not close it. The exchange clears the press whatever the outcome.
void HideOnTapBeside::onRelease(double x, double y) {
    if (std::exchange(_isPressed, false) && isBeside(x, y)) context().ui().hide(id());
}

bool HideOnTapBeside::isBeside(double x, double y) const {
    // A tap counts while exactly one view is shown on the window layer; with a second one there,
    // it closes nothing.
    return !context().uiFactory().framework().hitTest(*view()->root(), x, y) &&
           context().ui().countShownViews(WindowLayer::WINDOW) == 1;
}

void FadeBelowHud::init() {
    bindOptional("grpFrame", _frame);
    if (!_partId.empty()) bind(_partId, _part);
}

void FadeBelowHud::start() {
    BaseViewController::start();
    context().uiFactory().framework().addFrameListener(on<&FadeBelowHud::fade>(this));
}

// The listener was added to the framework by hand and is removed the same way, with a callback
// built from the same method and object. The factory is looked up with a check, since it may be
// gone when the run ends.
void FadeBelowHud::stop() {
    if (auto* factory = serviceOfRun<UIFactory>())
        factory->framework().removeFrameListener(on<&FadeBelowHud::fade>(this));
    BaseViewController::stop();
}

// A chosen part is both measured and faded. Without one the whole view fades, but by the bounds of
// its frame if it has one, so that anything sticking out of the frame does not count.
void FadeBelowHud::fade() {
    const auto* hud = MainHUDControl::current();
    if (!hud) return;
    IBaseControl& faded = _part ? *_part : *view()->root();
    const IBaseControl& seen = _frame && !_part ? *_frame : faded;
    const UIPoint corner = seen.localToGlobal({});
    faded.setAlpha(hud->opacityBelow({corner.x, corner.y, seen.width(), seen.height()}));
}

void WindowWatcher::start() {
    BaseViewController::start();
    mapListener(context().ui(), UIServiceEvent::SHOW_VIEW, on<&WindowWatcher::onShown>(this));
    mapListener(context().ui(), UIServiceEvent::HIDE_VIEW, on<&WindowWatcher::onHidden>(this));
}

void InvisibleOnBuilder::start() {
    WindowWatcher::start();
    // Windows opened before this trait started send it no event, so the present state is asked for
    // once.
    if (context().ui().isAnyShown(UIView::BUILDING_MENU) || context().ui().isAnyShown(UIView::BUILDING_INFO))
        setBuilderStarted(true);
}

void InvisibleOnBuilder::onShown(const UIServiceEvent& event) {
    if (event.id.is(UIView::BUILDING_MENU)) setBuilderStarted(true);
}

void InvisibleOnBuilder::onHidden(const UIServiceEvent& event) {
    if (event.id.is(UIView::BUILDING_MENU)) return setBuilderStarted(false);
    // What began below that window has no menu to wait for.
    if (event.id.is(UIView::BUILDING_INFO) && _builderStarted && !context().ui().isAnyShown(UIView::BUILDING_MENU))
        setBuilderStarted(false);
}

// With no components named, the whole view is hidden. The callback runs after the visibility is
// set, and at both the start and the end.
void InvisibleOnBuilder::setBuilderStarted(bool started) {
    _builderStarted = started;
    if (_componentsToHide.empty()) view()->root()->setVisible(!started);
    for (const auto& control : _componentsToHide) control->setVisible(!started);
    callback();
}

// Only the start matters: the window is closed rather than made invisible, so there is nothing to
// show again at the end.
void HideOnBuilder::setBuilderStarted(bool started) {
    if (started) context().ui().hide(id());
}

void ToggleVisibilityOnUI::toggle(const UIServiceEvent& event, bool visible) {
    if (std::ranges::any_of(_kinds, [&](const UIView& kind) { return kind.is(event.id); }))
        view()->root()->setVisible(visible);
}

// Views on layers below WINDOW are ignored. Closing is final, while the invisible variant notes
// what covers it and waits for onHidden() to bring the view back.
void HideOnWindowOpened::onShown(const UIServiceEvent& event) {
    if (_covering || event.layerId < WindowLayer::WINDOW) return;
    if (!_invisibleInstead) return context().ui().hide(id());
    _covering = &event.id;
    view()->root()->setVisible(false);
}

void HideOnWindowOpened::onHidden(const UIServiceEvent& event) {
    if (&event.id != _covering) return;
    _covering = nullptr;
    view()->root()->setVisible(true);
}

}  // namespace brinvale
