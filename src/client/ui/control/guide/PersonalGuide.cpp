/*
 * Draws the guide's overlay, her speech and the tapping hand. showOverlay() takes a target and
 * asks holeAround() for its hole; followTarget() asks again on each frame, and placeOverlay() lays
 * out strips, centre, hand and action button from the hole it finds in _hole. Whatever changes the
 * hole, the stage or what is visible has to go through placeOverlay(). The hand's beat keeps
 * itself going through _tap and _ripple, while _fade is shared by the overlay's fade and the
 * closing one.
 */
#include "client/ui/control/guide/PersonalGuide.h"

#include <algorithm>
#include <cmath>

#include "client/config/GameContext.h"
#include "client/game/definition/live/PersonalGuideDefinition.h"
#include "client/render/city/CityScreen.h"
#include "client/render/map/MapScreen.h"
#include "client/service/localization/Localization.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/guide/GuideHole.h"
#include "client/ui/control/pieces/Box.h"
#include "engine/display/Stage.h"
#include "tween/Tweens.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"
#include "ui/base/UIHitZone.h"
#include "ui/controls/NestedView.h"

namespace brinvale {

namespace {

constexpr int GUIDE_PICTURE_WIDTH = 198, GUIDE_PICTURE_HEIGHT = 296;
constexpr double ROOM_BELOW_SPEECH = 80;
constexpr double ACTION_INSET = 50, SMALLEST_ACTION = 88;
constexpr double ROOM_FOR_HAND = 200;  // above the lower edge, where it would be cut off
constexpr double GUIDE_FADE_OUT_SECONDS = 0.4;
// One beat of the pulse: the hand presses, then a ring spreads from it.
constexpr double PRESS_AT_SECONDS = 0.2, RIPPLE_AT_SECONDS = 0.4, RIPPLE_SECONDS = 0.5, RIPPLE_SCALE = 8;

/// A picture without a width or a height would take its own.
void shade(IBaseControl& strip, const Rect& box) {
    setBox(strip, box);
    // A hole that sticks out past the stage gives a strip less than nothing: with its left edge at
    // -20, the left strip would be -20 wide. Such a strip is hidden too.
    strip.setVisible(box.width > 0 && box.height > 0);
}

Point middleOfHole(const Rect& hole) { return {hole.x + hole.width / 2, hole.y + hole.height / 2}; }

}  // namespace

void PersonalGuide::init() {
    bind("grpRoot", _grpRoot);
    bind("grpOverlay", _grpOverlay);
    bind("imgLeft", _imgLeft);
    bind("imgRight", _imgRight);
    bind("imgTop", _imgTop);
    bind("imgBottom", _imgBottom);
    bind("imgCenter", _imgCenter);
    bind("imgCenter_9", _imgCenter9);
    bind("btnAction", btnAction);
    bind("grpTween", _grpTween);
    bind("imgHand", _imgHand);
    bind("imgHandPress", _imgHandPress);
    bind("imgCircle", _imgCircle);
    bind("grpSpeech", _grpSpeech);
    bind("lblSpeech", _lblSpeech);
    bind("nvSpeech", nvSpeech);
    bind("btnSpeech", btnSpeech);
    bind("imgPersonalGuide", _imgPersonalGuide);
}

void PersonalGuide::start() {
    BaseViewController::start();
    showPicture("personal_guide");
    // The overlay starts out unseen; the fade in showOverlay() brings it up.
    _grpOverlay->setAlpha(0);
    placeOverlay();

    mapSignal(_grpRoot->onResized(), on<&PersonalGuide::onResize>(this));
    mapSignal(context().nativeStage().onKeyUp, on<&PersonalGuide::onKeyUp>(this));
    const auto unframe = on(this, "camera", [this] { setFramed(false); });
    mapSignal(context().cityScreen().onCameraUpdate(), unframe);
    mapSignal(context().mapScreen().onCameraUpdate(), unframe);
    // Not only cameras move a target: ships sail, and windows find their place after they have opened.
    context().uiFactory().framework().addFrameListener(on<&PersonalGuide::followTarget>(this));
}

// The frame listener and the tweens call back into this view, so all of them are ended before the
// base class stops.
void PersonalGuide::stop() {
    if (auto* factory = context().find<UIFactory>())
        factory->framework().removeFrameListener(on<&PersonalGuide::followTarget>(this));
    for (const auto& tween : {_fade, _tap, _ripple})
        if (tween) tween->stop();
    _picture = nullptr;
    BaseViewController::stop();
}

// The speech

void PersonalGuide::setSpeech(const PersonalTaskSpeechDefinition& speech, const std::vector<Value>& replace) {
    setState(speech.guideOrienation);
    nvSpeech->setModelName(speech.modelName);
    _lblSpeech->setText(localized(speech.loca, replace));
    // The text has to be set before this, because the height is taken from it: a text 120 high
    // gets a label of 200.
    _lblSpeech->setHeight(_lblSpeech->textHeight() + ROOM_BELOW_SPEECH);
    showPicture(speech.guideTexture);
}

void PersonalGuide::setSpeechVisible(bool visible) {
    _grpSpeech->setVisible(visible);
    btnSpeech->setVisible(visible);
    // The action button's visibility depends on that of the speech button, so the layout is worked
    // out again.
    placeOverlay();
}

void PersonalGuide::showPicture(std::string_view textureName) {
    if (_picture && _picture->textureName() == textureName) return;
    // Let go before the next one is made. In a single assignment the new thumbnail would be built
    // on the same image while the old one still held it.
    _picture = nullptr;
    _picture =
        make<Thumbnail>(Thumbnail::UI, textureName, GUIDE_PICTURE_WIDTH, GUIDE_PICTURE_HEIGHT, _imgPersonalGuide);
}

void PersonalGuide::onKeyUp(KeyEvent& key) {
    // The keys stand for the speech button alone. While a hole's action button is on offer, or the
    // guide is set aside, they are left to others.
    if ((key.code != keys::ENTER && key.code != keys::SPACE) || offeredButton() != btnSpeech.ref()) return;
    key.preventDefault();
    dynamic_cast<UIControl&>(*btnSpeech).interaction().fakeTriggered();
}

// The overlay

void PersonalGuide::showOverlay(int width, int height, const Object* target, double duration, bool setActionButton) {
    // Once the guide is on her way out, a new overlay is refused: its fade would stop the one that
    // is closing the view.
    if (_isFadingOut) return;
    // Held weakly, so that pointing at something does not keep it alive.
    _target = weakOf(target);
    _askedWidth = width, _askedHeight = height;
    _hole = target ? holeAround(*target, width, height) : std::nullopt;
    _setsActionButton = setActionButton;
    // Each overlay brings the hand back and drops the frame, so hideHand() and showScale9Center()
    // take effect only when called after showOverlay().
    _showsHand = true;
    setFramed(false);
    placeOverlay();
    fade(*_grpOverlay, target ? OVERLAY_ALPHA : TALKING_ALPHA, duration);

    for (const auto& tween : {_tap, _ripple})
        if (tween) tween->stop();
    _imgCircle->setAlpha(0);
    // The first beat waits until the fade is over. _tap serves for this wait and later for the
    // press within each beat, so both cannot be pending at once.
    _tap = tweens().after(duration, on<&PersonalGuide::pulse>(this));
}

void PersonalGuide::hideHand() {
    _showsHand = false;
    placeOverlay();
}

void PersonalGuide::setOverlayVisible(bool visible) {
    _grpOverlay->setVisible(visible);
    _grpRoot->setBlocking(visible);
    btnAction->setVisible(visible);
    placeOverlay();
    // The beat dies out while the hand is hidden, so it has to be started again here. If _tap is
    // running, a beat is already on its way.
    if (visible && !(_tap && _tap->isRunning())) pulse();
}

// The speech button goes before the action button. The latter counts only if the middle of its
// hole lies on the stage, so a target that has moved out of sight offers nothing to press.
Ref<IBaseControl> PersonalGuide::offeredButton() const {
    if (!_grpRoot->visible()) return nullptr;
    if (btnSpeech->visible()) return btnSpeech.ref();
    if (_hole && btnAction->visible() && stageBox().contains(middleOfHole(*_hole))) return btnAction.ref();
    return nullptr;
}

// Rounded up, so that a stage of broken size is covered to its edge.
Rect PersonalGuide::stageBox() const { return {0, 0, std::ceil(_grpRoot->width()), std::ceil(_grpRoot->height())}; }

void PersonalGuide::followTarget() {
    const auto target = _target.lock();
    const auto hole = target ? holeAround(*target, _askedWidth, _askedHeight) : std::nullopt;
    // Runs on each frame, so an unchanged hole costs no new layout. A target that yields none
    // leaves the last hole standing.
    if (!hole || hole == _hole) return;
    _hole = hole;
    placeOverlay();
}

void PersonalGuide::onResize() {
    followTarget();
    // Needed even after followTarget(), which does nothing if the hole is the same, while the
    // strips depend on the size of the stage as well.
    placeOverlay();
}

void PersonalGuide::placeOverlay() {
    const Rect stage = stageBox();
    if (stage.width == 0 || stage.height == 0) return;
    _grpTween->setVisible(_hole && _showsHand && _grpOverlay->visible());
    // Looks like a change of nothing, but it applies the present choice of oval or frame to a hole
    // that may have come or gone.
    setFramed(_imgCenter9->visible());
    if (!_hole) {
        btnAction->setVisible(false);
        // Without a hole the left strip alone covers the whole stage.
        for (IBaseControl* strip : {&*_imgRight, &*_imgTop, &*_imgBottom}) strip->setVisible(false);
        return shade(*_imgLeft, stage);
    }

    const auto [left, top, width, height] = *_hole;
    setBox(*_imgCenter, *_hole);
    setBox(*_imgCenter9, *_hole);
    // The side strips are only as high as the hole, and those above and below run the full width,
    // so no two of them overlap and darken each other. On a stage of 1000 by 600 with a hole of
    // 150 by 100 at (300, 200), the left one is 300 wide, the right one 550 from x = 450, the top
    // one 200 high and the bottom one 300 from y = 300.
    shade(*_imgLeft, {0, top, left, height});
    shade(*_imgRight, {left + width, top, stage.width - left - width, height});
    shade(*_imgTop, {0, 0, stage.width, top});
    shade(*_imgBottom, {0, top + height, stage.width, stage.height - top - height});

    const Point middle = middleOfHole(*_hole);
    _grpTween->setX(middle.x);
    // The hand moves up from the middle when the hole is low, but stays at least a quarter of the
    // height below the hole's top. On a stage 600 high, a hole at 450 with a height of 120 has its
    // middle at 510; the limit is max(400, 480), so the hand goes to 480.
    _grpTween->setY(std::min(middle.y, std::max(stage.height - ROOM_FOR_HAND, top + height / 4)));
    if (!_setsActionButton) return;
    // Smaller than the hole, yet with a least size for the finger: a hole of 140 by 90 gets a
    // button of 90 by 88.
    const double wide = std::max(width - ACTION_INSET, SMALLEST_ACTION);
    const double high = std::max(height - ACTION_INSET, SMALLEST_ACTION);
    setBox(*btnAction, {middle.x - wide / 2, middle.y - high / 2, wide, high});
    // What she merely shows while she speaks is no button.
    btnAction->setVisible(_grpOverlay->visible() && (_showsHand || !btnSpeech->visible()));
}

// One of the two centres shows while there is a hole, and neither without one.
void PersonalGuide::setFramed(bool isFramed) {
    _imgCenter->setVisible(_hole && !isFramed);
    _imgCenter9->setVisible(_hole && isFramed);
}

// Motion

void PersonalGuide::fadeOutAndClose(bool closeOnComplete) {
    if (!started()) return;
    _isFadingOut = true;
    _closesOnComplete = closeOnComplete;
    fade(*_grpRoot, 0, GUIDE_FADE_OUT_SECONDS);
}

void PersonalGuide::fade(IBaseControl& control, double alpha, double seconds) {
    // Only one fade runs at a time, whichever control it belongs to; a new one takes the place of
    // the last.
    if (_fade) _fade->stop();
    _fade = tweens().to(tweened<&UIControl::alpha, &UIControl::setAlpha>(dynamic_cast<UIControl*>(&control)), alpha,
                        seconds, easing::cubicOut, {.onComplete = on<&PersonalGuide::onFaded>(this)});
}

void PersonalGuide::onFaded() {
    // Also reached when an overlay has faded in, hence the flag.
    if (_closesOnComplete) close();
}

// One beat lasts 0.9 seconds: the hand presses at 0.2, the ring spreads from 0.4 to 0.9, and its
// end calls this method again. A hidden hand breaks the chain at the next beat, and showOverlay()
// or setOverlayVisible() must start it anew.
void PersonalGuide::pulse() {
    if (_ripple) _ripple->stop();
    if (!_grpTween->visible()) return;
    const auto showHand = [this](bool isPressing) {
        _imgHand->setVisible(!isPressing);
        _imgHandPress->setVisible(isPressing);
    };
    showHand(false);
    _tap = tweens().after(PRESS_AT_SECONDS, on(this, "press", [showHand] { showHand(true); }));

    auto* const circle = dynamic_cast<UIControl*>(&*_imgCircle);
    circle->setScaleX(1);
    circle->setScaleY(1);
    circle->setAlpha(1);
    _ripple = tweens().to({{tweened<&UIControl::scaleX, &UIControl::setScaleX>(circle), RIPPLE_SCALE},
                           {tweened<&UIControl::scaleY, &UIControl::setScaleY>(circle), RIPPLE_SCALE},
                           {tweened<&UIControl::alpha, &UIControl::setAlpha>(circle), 0}},
                          RIPPLE_SECONDS, easing::linear,
                          {.passed = -RIPPLE_AT_SECONDS, .onComplete = on<&PersonalGuide::pulse>(this)});
}

}  // namespace brinvale
