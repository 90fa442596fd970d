/*
 * Shows a world of layers through one camera, which drags, glides, tweens and zooms move. build()
 * comes first, as the rest relies on its camera, clock and size; start() and stop() then switch
 * drawing and input. Drags, glides and zooms end in moveCameraTo(), which holds the view inside
 * the world. The zoom exists twice: _chosenZoom leaves out the device's scale, and the camera's
 * zoom includes it.
 */
#include "client/render/BaseScreen.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/touch/ScreenInteractionService.h"
#include "engine/Camera.h"
#include "engine/Engine.h"
#include "platform/Platform.h"
#include "platform/Xml.h"
#include "tween/Tweens.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

namespace {

// A gesture may go up to the limits; a moment after its last step the zoom is pulled back to within these margins.
constexpr double ELASTIC_ZOOM_OFFSET_MIN = 0.02, ELASTIC_ZOOM_OFFSET_MAX = 0.1;
constexpr double ELASTIC_ZOOM_DELAY = 0.1;  // seconds

// The world glides on as fast as the hand was in its last moment, so it stays where a hand has rested before it let go.
// It slows down all the way, to the place where the hand would have been so much later.
constexpr double HAND_MEMORY_MS = 100, GLIDE_MS = 150;
constexpr double GLIDE_REST = 0.01;  // pixels of the stage a millisecond

// A saved zoom may well lie outside the limits, but nobody has ever come as near as this.
constexpr double LARGEST_SENSIBLE_ZOOM = 100;

// The reference is weak, so being the current screen does not keep a screen alive.
struct CurrentScreen {
    Weak<BaseScreen> screen;
};

/// Unlike std::clamp it takes bounds in the wrong order: the upper one wins.
double heldBetween(double value, double low, double high) { return std::min(std::max(value, low), high); }

/// It changes with the window.
double deviceScale() {
    const auto* factory = context().find<UIFactory>();
    return factory ? factory->framework().deviceScale() : 1;
}

double limitOnThisDevice(double zoom) {
    // Rounded to hundredths: a limit of 0.333 at a device scale of 1.5 gives 0.4995 and so 0.5.
    // ZOOM_STEP is the floor even where the rounding gives 0, as the zoom is divided by later.
    return std::max(roundHalfUp(zoom * deviceScale() * 100) / 100, BaseScreen::ZOOM_STEP);
}

}  // namespace

BaseScreen* BaseScreen::currentScreen() { return ProcessState::of<CurrentScreen>().screen.lock().get(); }

void BaseScreen::build(const XmlNode& layout, const CameraSetup& setup) {
    _clock = refOf(&context().synchronizedTime());
    _interaction = refOf(&context().screenInteraction());
    readSize(layout, setup.position);
    makeCamera(setup);
    makeLayers(layout);
    Engine::instance().context().onResize.add(on<&BaseScreen::onResize>(this));
    // The first fit to the window. It needs the size and the camera, so it follows both.
    onResize();
}

void BaseScreen::readSize(const XmlNode& layout, const Point& middle) {
    _width = toInt32(parseReal(layout.textOf("width")));
    _height = toInt32(parseReal(layout.textOf("height")));
    if (_width > 0 && _height > 0) return;
    log.warn("init() - renderData contains malformed metrics {0}", {layout.write()});
    // Without a usable size the starting position is taken as the middle of the world: 400, 300
    // makes it 800 by 600.
    _width = toInt32(2 * middle.x);
    _height = toInt32(2 * middle.y);
}

void BaseScreen::makeCamera(const CameraSetup& setup) {
    // Written as a negation so that it also catches NaN, which fails every comparison.
    if (!(setup.zoom > 0 && setup.zoom < LARGEST_SENSIBLE_ZOOM))
        log.warn("The saved zoom of {0} makes no sense; the nearest that does is used", {setup.zoom});
    _leastZoom = setup.minScale;
    _greatestZoom = setup.maxScale;
    // NaN cannot be held between two bounds, so it becomes the least zoom.
    _chosenZoom = std::isnan(setup.zoom) ? _leastZoom : heldBetween(setup.zoom, _leastZoom, _greatestZoom);
    saveZoom(_chosenZoom);

    const auto eye = make<Node>();
    _camera = eye->setComponent(make<Camera>());
    _camera->setGroup(setup.group);
    _camera->setPosition(setup.position.x, setup.position.y);
    node()->addChild(eye);
    node()->setCameraGroup(setup.group);
    node()->setMouseEnabled(false);
}

void BaseScreen::makeLayers(const XmlNode& layout) {
    if (layout.children("layer").empty())
        log.warn("initLayers() - renderData have no layer child {0}", {layout.write()});
    for (const XmlNode element : layout.children("layer")) {
        const Ref<LayerRenderer> layer = makeLayer(element.textOf("type"));
        // makeLayer() may answer null; such an element gets no layer.
        if (!layer) continue;
        layer->swapTheme(element);
        _layers.push_back(layer);
    }
}

void BaseScreen::swapLayers(const XmlNode& layout) {
    // Of several layers of one type, the first takes the first such element, and so on.
    std::vector<Ref<LayerRenderer>> waiting = _layers;
    for (const XmlNode element : layout.children("layer")) {
        const auto layer = std::ranges::find(waiting, element.textOf("type"), &LayerRenderer::layerType);
        // An element with no layer left for it is passed over, and a layer that no element names
        // keeps its theme.
        if (layer == waiting.end()) continue;
        (*layer)->swapTheme(element);
        waiting.erase(layer);
    }
}

LayerRenderer* BaseScreen::findLayer(std::string_view type) const {
    // Searches from the back, so of several layers of one type the one drawn last is found.
    const auto last = std::find_if(_layers.rbegin(), _layers.rend(),
                                   [type](const auto& layer) { return layer->layerType() == type; });
    return last == _layers.rend() ? nullptr : last->get();
}

void BaseScreen::onDispose() {
    if (!_camera) return;  // never built
    stop();
    stopInertia();
    stopTween();
    for (const auto& layer : _layers) layer->dispose();
}

// Starting and drawing

void BaseScreen::start() {
    // Starting twice would tell the listeners twice, and a disposed screen must not become the
    // current one again.
    if (_isRendered || isDisposed()) return;
    _isRendered = true;
    resumeInteraction();
    ProcessState::of<CurrentScreen>().screen = weakOf(this);
    _onStarted.dispatch(true);
    onStart();
}

void BaseScreen::stop() {
    onStop();
    _isRendered = false;
    // Another screen may have started already and taken over the input; it must not lose it
    // because this one stops.
    if (_interaction->mainTarget() == this) pauseInteraction();
    _onStarted.dispatch(false);
}

void BaseScreen::pauseInteraction() { _interaction->setMainTarget(nullptr); }

void BaseScreen::resumeInteraction() { _interaction->setMainTarget(this); }

void BaseScreen::render(const Camera&, Batcher& batcher) {
    if (!_isRendered) return;
    // The visible part of the world starts at the stage's corner. _focus is half the stage, so a
    // stage 800 wide has a focus of 400 and shows 400 units of the world at zoom 2.
    const Point corner = getIsoPosition(0, 0);
    const double scale = cameraZoom();
    const RenderData data{batcher,
                          {corner.x, corner.y, 2 * _focus.x / scale, 2 * _focus.y / scale},
                          scale,
                          Engine::instance().frameTime()};
    for (const auto& layer : _layers) layer->render(data);
    // Steps after the drawing, so that the layers of one frame share the same scale.
    stepZoom();
}

// Moving

double BaseScreen::cameraX() const { return _camera->x(); }
double BaseScreen::cameraY() const { return _camera->y(); }
double BaseScreen::cameraZoom() const { return _camera->zoom(); }

Point BaseScreen::getIsoPosition(double mouseX, double mouseY) const { return _camera->toScene({mouseX, mouseY}); }

Point BaseScreen::getStagePosition(const Point& iso) const { return _camera->toStage().apply(iso); }

void BaseScreen::moveCameraTo(double x, double y) {
    if (std::isnan(x) || std::isnan(y)) return;
    // The reach is half of what is visible. With a world 1000 wide and a stage of 800, x may go
    // from 400 to 600 at zoom 1, and from 200 to 800 at zoom 2.
    const double scale = cameraZoom(), reachX = _focus.x / scale, reachY = _focus.y / scale;
    x = heldBetween(x, reachX, _width - reachX);
    y = heldBetween(y, reachY, _height - reachY);
    // Listeners get the position as held inside the world, while the camera still has the old one.
    _onCameraUpdate.dispatch(x, y, scale);
    _camera->setPosition(x, y);
}

void BaseScreen::drag(double distanceX, double distanceY) {
    if (_cameraLock) return;
    stopTween();
    const std::int64_t now = platform().clock().millis();
    std::erase_if(_lastSteps, [now](const DragStep& step) { return now - step.time >= HAND_MEMORY_MS; });
    _lastSteps.push_back({{distanceX, distanceY}, now});
    // The way comes in pixels of the stage: 10 of them at zoom 2 are 5 units of the world.
    moveCameraTo(cameraX() + distanceX / cameraZoom(), cameraY() + distanceY / cameraZoom());
}

void BaseScreen::stopDragging(double, double) {
    _speed = speedOfHand();
    _clock->addTicker(on<&BaseScreen::glide>(this));
}

// Divides the way of the recent steps by the whole 100 ms, however few they are. Steps of 30 and
// 20 pixels in that time give 0.5 pixels a millisecond.
Point BaseScreen::speedOfHand() const {
    const std::int64_t now = platform().clock().millis();
    Point speed;
    // The age is tested again because drag() clears old steps only when a new one comes; a hand
    // that has rested since then yields zero.
    for (const DragStep& step : _lastSteps)
        if (now - step.time < HAND_MEMORY_MS)
            speed = {speed.x + step.way.x / HAND_MEMORY_MS, speed.y + step.way.y / HAND_MEMORY_MS};
    return speed;
}

void BaseScreen::glide(int millis) {
    if (std::hypot(_speed.x, _speed.y) < GLIDE_REST) return endGlide();
    // The way is the sum of a speed that decays by exp(-t / 150), so two ticks of 8 ms lead as far
    // as one of 16. A speed of 0.5 carries about 75 pixels in all and falls below GLIDE_REST after
    // some 590 ms.
    const double kept = std::exp(-millis / GLIDE_MS), way = GLIDE_MS * (1 - kept) / cameraZoom();
    moveCameraTo(cameraX() + _speed.x * way, cameraY() + _speed.y * way);
    _speed = {_speed.x * kept, _speed.y * kept};
}

void BaseScreen::endGlide() {
    _lastSteps.clear();
    _speed = {};
    _clock->removeTicker(on<&BaseScreen::glide>(this));
}

void BaseScreen::stopInertia() {
    // A tween that was running when the camera was locked is left to finish, as in onResize().
    if (!_cameraLock) stopTween();
    endGlide();
    _clock->removeTrigger(on<&BaseScreen::checkElasticZoom>(this));
    // Ends only the pull back from a limit; a zoom that runs without _isElastic goes on.
    if (std::exchange(_isElastic, false)) _zoomin = _zoomout = false;
}

void BaseScreen::tweenCameraToPosition(double newX, double newY, double time, Easing easing,
                                       Callback<> onTweenComplete) {
    if (_cameraLock) return;
    stopTween();
    if (time <= 0) return moveCameraTo(newX, newY);
    // The tween works on these two numbers, so they must start where the camera is now.
    _tweened = {cameraX(), cameraY()};
    _tween =
        tweens().to({{tweened(this, "x", _tweened.x), newX}, {tweened(this, "y", _tweened.y), newY}}, time, easing,
                    {.onUpdate = on<&BaseScreen::updateCameraByTween>(this), .onComplete = std::move(onTweenComplete)});
}

bool BaseScreen::isTweening() const { return _tween && _tween->isRunning(); }

void BaseScreen::stopTween() {
    // The member is emptied before the tween stops, so that anything the stopping sets off finds
    // no tween here.
    if (_tween) std::exchange(_tween, nullptr)->stop();
}

// Zooming

void BaseScreen::onResize() {
    const EngineContext& stage = Engine::instance().context();
    _focus = {stage.width() / 2.0, stage.height() / 2.0};
    _ownMinScale = limitOnThisDevice(_leastZoom);
    // Below this zoom the window would show more than the world has. A stage of 1200 by 600 on a
    // world of 2000 by 1500 needs 0.6 and 0.4; with an own limit of 0.5 the result is 0.6.
    _minScale = std::max({double(stage.width()) / _width, double(stage.height()) / _height, _ownMinScale});
    _maxScale = limitOnThisDevice(_greatestZoom);
    if (!_cameraLock) stopTween();
    setChosenZoom(_chosenZoom);  // also a locked camera must stay inside the world
}

// Unlike updateCameraZoom() it also works on a locked camera, and it does not save the zoom.
void BaseScreen::setChosenZoom(double zoom) {
    _chosenZoom = heldBetween(zoom, _leastZoom, _greatestZoom);
    showZoom(_chosenZoom * deviceScale(), _focus);
}

void BaseScreen::zoom(double scaleMul, double scaleAdd, double focusX, double focusY) {
    updateCameraZoom(scaleMul, scaleAdd, focusX, focusY);
    const Callback<> check = on<&BaseScreen::checkElasticZoom>(this);
    // Removing and adding again restarts the delay with each step of the gesture.
    _clock->removeTrigger(check);
    _clock->addTrigger(check, ELASTIC_ZOOM_DELAY);
}

void BaseScreen::updateCameraZoom(double scaleMul, double scaleAdd, double focusX, double focusY) {
    // Two fingers on one spot have no ratio.
    if (_cameraLock || !(scaleMul > 0) || !std::isfinite(scaleMul + scaleAdd)) return;
    stopTween();
    // An amount to add takes precedence over the factor. stepZoom() passes a factor of 1 merely to
    // get past the check above.
    showZoom(scaleAdd != 0 ? cameraZoom() + scaleAdd : cameraZoom() * scaleMul, {focusX, focusY});
    // Kept without the device's scale: a camera zoom of 1.5 at a device scale of 2 is a chosen
    // zoom of 0.75.
    _chosenZoom = cameraZoom() / deviceScale();
    saveZoom(_chosenZoom);
}

void BaseScreen::showZoom(double wanted, const Point& focus) {
    const double scale = heldBetween(wanted, _minScale, _maxScale);
    // In a small world _minScale may exceed _maxScale. The upper limit then wins, and the greatest
    // zoom counts as reached.
    _minZoomReached = wanted <= _minScale;
    _maxZoomReached = scale >= _maxScale;
    // At a limit there is nowhere further to step, so a running zoom ends here.
    if (_minZoomReached || _maxZoomReached) _zoomin = _zoomout = _isElastic = false;
    if (_isRendered) {
        onMinZoomReached.dispatch(_minZoomReached);
        onMaxZoomReached.dispatch(_maxZoomReached);
    }

    // What lies under the focus stays there.
    const double shift = 1 / cameraZoom() - 1 / scale;
    _camera->setZoom(scale);
    // From zoom 1 to 2 the shift is 0.5, so a focus 100 pixels right of the middle moves the
    // camera by 50 units. The spot was 100 units from the camera and is now 50, which at zoom 2 is
    // 100 pixels again. The shift needs the old zoom and moveCameraTo() the new one, hence the
    // order.
    moveCameraTo(cameraX() + (focus.x - _focus.x) * shift, cameraY() + (focus.y - _focus.y) * shift);
}

void BaseScreen::checkElasticZoom() {
    // Measured from the own limit, not from _minScale, which the size of the world may have
    // raised. With limits of 0.5 and 2, a zoom below 0.52 is pulled in and one above 1.9 is pulled
    // out.
    if (cameraZoom() < _ownMinScale + ELASTIC_ZOOM_OFFSET_MIN)
        _isElastic = _zoomin = true;
    else if (cameraZoom() > _maxScale - ELASTIC_ZOOM_OFFSET_MAX)
        _isElastic = _zoomout = true;
}

// Takes one step a frame. An elastic pull ends once it has passed its margin, while a zoom without
// _isElastic runs on until showZoom() meets a limit.
void BaseScreen::stepZoom() {
    if (_zoomin) updateCameraZoom(1, ZOOM_STEP, _focus.x, _focus.y);
    if (_zoomout) updateCameraZoom(1, -ZOOM_STEP, _focus.x, _focus.y);
    if (!_isElastic) return;
    if (_zoomin && cameraZoom() > _ownMinScale + ELASTIC_ZOOM_OFFSET_MIN) _isElastic = _zoomin = false;
    if (_zoomout && cameraZoom() < _maxScale - ELASTIC_ZOOM_OFFSET_MAX) _isElastic = _zoomout = false;
}

}  // namespace brinvale
