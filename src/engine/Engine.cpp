/*
 * Connects the window, the loop and the batcher with a tree of nodes. Once start has hooked up the
 * signals, the loop calls update and draw; a frame walks the tree and renders each visible
 * component through the cameras that share a group bit with its node. Mouse input passes the
 * double click filter and then walks the tree the other way, from the top down. Input and moving
 * cameras stir the pace, which chooses how much of a frame is painted.
 */
#include "engine/Engine.h"

#include <epoxy/gl.h>

#include <ranges>

#include "base/Error.h"
#include "base/Log.h"
#include "base/ProcessState.h"
#include "base/Turn.h"
#include "base/Uncaught.h"
#include "engine/Camera.h"
#include "engine/FontSkin.h"
#include "engine/Graphics.h"
#include "engine/display/Stage.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

struct TheEngine {
    Ref<Engine> engine = make<Engine>();
};

/// Kept so that a frame allocates nothing.
struct FrameCameras {
    std::vector<Ref<Camera>> cameras;  // empty between frames
    std::vector<Transform> lastViews;
};

constexpr int FRAMES_AFTER_INPUT = Loop::FRAMES_PER_SECOND;

// Goes through parents before children and doesn't ask whether a node is visible, so a camera on a
// hidden node still works. The order found here is the order in which a component is drawn for
// several cameras.
void findCameras(const Node& node, std::vector<Ref<Camera>>& found) {
    if (auto camera = std::dynamic_pointer_cast<Camera>(node.component())) found.push_back(std::move(camera));
    for (const auto& child : node.children()) findCameras(*child, found);
}

/// Since the last frame.
bool haveMoved(const std::vector<Ref<Camera>>& cameras) {
    std::vector<Transform>& lastViews = ProcessState::of<FrameCameras>().lastViews;
    // Also unequal when a camera was added or removed, since the lengths are compared too.
    if (std::ranges::equal(cameras, lastViews, {}, &Camera::toStage)) return false;
    lastViews.clear();
    std::ranges::transform(cameras, std::back_inserter(lastViews), &Camera::toStage);
    return true;
}

}  // namespace

void EngineContext::setFocus(const Ref<FontSkin>& text) {
    if (text == _focus) return;
    // The new focus is in place before the old one hears of its loss, so code that runs in
    // changeFocus already sees the new one.
    if (const auto before = std::exchange(_focus, text)) before->changeFocus(false);
    const auto stage = Stage::current();
    if (text && stage) stage->setFocus(nullptr);
    if (_window) text ? _window->startTextInput() : _window->stopTextInput();
    if (text) text->changeFocus(true);
}

Engine& Engine::instance() {
    Ref<Engine>& engine = ProcessState::of<TheEngine>().engine;
    // A disposed engine is replaced on the next call, so a reference from before mustn't be kept.
    if (engine->isDisposed()) engine = make<Engine>();
    return *engine;
}

Engine::Engine() = default;
Engine::~Engine() = default;

void Engine::init() { _root = make<Node>(); }

void Engine::initialize(const Ref<Window>& window) {
    if (isInitialized()) return;
    try {
        start(window);
        log.info("Drawing with {0}", {_driver});
        // Told in a later turn, so listeners added right after initialize still hear it. The weak
        // reference keeps the call from reaching an engine that has gone by then.
        Turn::later([this, alive = weakOf(this)] {
            if (alive.lock()) onInitialized.dispatch();
        });
    } catch (const Error& error) {
        // Takes back what start may have set before it threw.
        _batcher = nullptr;
        _context._window = nullptr;
        log.warn("The graphics can't be used: {0}", {error.message()});
        Turn::later([this, alive = weakOf(this), message = error.message()] {
            if (alive.lock()) onFailed.dispatch(message);
        });
    }
}

void Engine::start(const Ref<Window>& window) {
    if (!window || window->isDisposed()) throw Error("There is no window to draw in");
    // The queries for the OpenGL version and driver below need a current context.
    window->makeCurrent();
    if (epoxy_is_desktop_gl() || epoxy_gl_version() < 30) throw Error("This machine has no OpenGL ES 3.0");
    const auto text = [](unsigned name) { return reinterpret_cast<const char*>(glGetString(name)); };
    _driver = std::string(text(GL_RENDERER)) + ", " + text(GL_VERSION);
    _batcher = std::make_unique<Batcher>(window);
    // The setting may have been made before there was a batcher, so it is applied here.
    _batcher->setSmooth(_antiAliasing > 1);
    _context._window = window;
    _textures._window = window;

    const auto mouse = [this](MouseInput::Kind kind) {
        return on(this, "mouse" + std::to_string(kind), [this, kind](const PointerEvent& event) {
            hearMouse({kind, event});
        });
    };
    window->onPress.add(mouse(MouseInput::DOWN));
    window->onMove.add(mouse(MouseInput::MOVE));
    window->onRelease.add(mouse(MouseInput::UP));
    window->onWheel.add(mouse(MouseInput::WHEEL));
    window->onPointerLeave.add(on(this, "leave", [this] {
        // Leaving brings no position of its own, so the window's pointer is used.
        hearMouse({MouseInput::LEAVE, _context._window->pointer()});
    }));
    window->onKeyDown.add(on(this, "keyDown", [this](KeyEvent& key) {
        _pace.stir(FRAMES_AFTER_INPUT);
        // Listeners go first and can keep the key from the text by preventing the default. The
        // focus is read afterwards, so a change that they make already counts for this key.
        _context.onKeyDown.dispatch(key);
        if (const auto text = _context.focus(); text && !key.isDefaultPrevented) text->pressKey(key);
    }));
    window->onText.add(on(this, "text", [this](const std::string& typed) {
        if (const auto text = _context.focus()) text->typeText(typed);
    }));
    window->onKeyUp.add(on(this, "keyUp", [this](KeyEvent& key) { _context.onKeyUp.dispatch(key); }));
    window->onResize.add(on(this, "resize", [this](int width, int height) {
        _batcher->invalidate();
        _context.onResize.dispatch(width, height);
    }));
    // Some systems forget what a covered window showed, and not all of them say so.
    for (auto* signal : {&window->onExposed, &window->onActivate})
        signal->add(on(this, "forgotten", [this] { _batcher->invalidate(); }));
    platform().loop().onUpdate.add(on<&Engine::update>(this));
    platform().loop().onDraw.add(on<&Engine::draw>(this));
}

void Engine::onDispose() {
    _root->dispose();
    if (_overlay) _overlay->dispose();
    _textures.disposeAll();  // the batcher goes later, with the engine itself: a frame may be under way
}

Batcher& Engine::batcher() {
    if (!_batcher) throw Error("Gpu not initialized");
    return *_batcher;
}

void Engine::update(int milliseconds) {
    _frameTime = milliseconds;
    onUpdate.dispatch(milliseconds);
    onPreRender.dispatch();
}

void Engine::setAntiAliasing(int samples) {
    if (samples == _antiAliasing) return;
    _antiAliasing = samples;
    if (_batcher) _batcher->setSmooth(samples > 1);
}

void Engine::draw() {
    const Ref<Window>& window = _context.window();
    if (window->isDisposed() || !window->isActive()) return;
    window->makeCurrent();
    // When painting is off the tree is still walked, so components are rendered as usual, but the
    // batcher is asked for no pixels.
    _batcher->start(window->width(), window->height(), _background, _paints ? _pace.next() : Batcher::NOTHING);
    render();
    // A component may dispose of the engine while it renders, so this is checked before finishing.
    // Without a new picture nothing is presented, and the window keeps the last one.
    if (isDisposed() || !_batcher->finish()) return;
    if (_checksErrors) checkErrors();
    _pace.onShown();
    window->present();
}

void Engine::checkErrors() const {
    // Reading an error clears it, so each frame logs at most one and any others wait.
    if (const unsigned error = glGetError()) log.warn("OpenGL reports error {0} in this frame", {error});
}

Ref<Bitmap> Engine::capture() {
    // Called just for its error when there are no graphics.
    batcher();
    const Ref<Window>& window = _context.window();
    if (window->isDisposed()) throw Error("A closed window has no picture");
    window->makeCurrent();
    OffscreenPicture picture(window);
    picture.enter();
    // Without this, finish could find the frame equal to the last one and leave the picture empty.
    _batcher->invalidate();
    _batcher->start(window->width(), window->height(), _background);
    render();
    _batcher->finish();
    // The batcher now takes the captured frame for the one shown, though the window never got it;
    // the next frame must be drawn regardless.
    _batcher->invalidate();
    const Ref<Bitmap> taken = picture.read();
    if (!_paints) _batcher->releaseMemory();
    return taken;
}

void Engine::render() {
    Cameras& cameras = ProcessState::of<FrameCameras>().cameras;
    findCameras(*_root, cameras);
    if (haveMoved(cameras)) _pace.stir();
    render(*_root, cameras);
    // Clearing drops the references to the cameras but keeps the memory for the next frame.
    cameras.clear();
    // The overlay draws in stage pixels, without a camera. The local reference keeps it alive even
    // if it is replaced while it renders.
    _batcher->setView({});
    if (const Ref<Overlay> overlay = _overlay) guarded([&] { overlay->render(*_batcher); });
}

void Engine::render(Node& node, const Cameras& cameras) {
    // Hides the children as well, since the walk ends here.
    if (!node.isVisible()) return;
    if (const Ref<NodeComponent> component = node.component())
        for (const auto& camera : cameras) {
            // Groups are bit sets: a camera with 6 shows nodes with 2 or 4, but not those with 1.
            if (!(camera->group() & node.cameraGroup())) continue;
            _batcher->setView(camera->toStage());
            // One broken component leaves the rest of the picture whole.
            guarded([&] { component->render(*camera, *_batcher); });
            // Closes a run and lifts a mask that the component left behind, so neither affects
            // what is drawn next.
            _batcher->endRun();
            _batcher->setMask(std::nullopt);
        }
    // By index: a component may change the scene while it is drawn.
    for (std::size_t i = 0; i < node.children().size(); ++i) render(*node.children()[i], cameras);
}

void Engine::hearMouse(MouseInput input) {
    _pace.stir(FRAMES_AFTER_INPUT);
    const auto findTaker = [&] { return takerOf(input); };
    _doubleClick.hear(input, findTaker, [&] { tellMouse(input); });
}

void Engine::tellMouse(MouseInput& input) {
    // The overlay lies on top and hears first. Components below are told even when the input is
    // covered; isCovered stays set once something has claimed it.
    if (const Ref<Overlay> overlay = _overlay) input.isCovered = overlay->onMouse(input);
    visitUnderMouse(*_root, cameras(), input, [&](NodeComponent& component, const Point& point) {
        input.isCovered |= component.onMouse(input, point);
    });
    _context.onMouse.dispatch(input);
}

Ref<Object> Engine::takerOf(const MouseInput& press) const {
    Ref<Object> taker = _overlay ? _overlay->taker({press.x, press.y}) : nullptr;
    visitUnderMouse(*_root, cameras(), press, [&](const NodeComponent& component, const Point& point) {
        // The walk starts at the top, so the first taker found is the one that counts, and an
        // overlay's taker goes before them.
        if (!taker) taker = component.taker(point);
    });
    return taker;
}

template <class Visit>
void Engine::visitUnderMouse(Node& node, const Cameras& cameras, const MouseInput& input, const Visit& visit) {
    if (!node.isVisible()) return;
    // What is drawn last lies on top.
    const auto children = node.children();
    if (node.hasMouseChildren())
        for (const auto& child : children | std::views::reverse) visitUnderMouse(*child, cameras, input, visit);
    const Ref<NodeComponent> component = node.component();
    // Comes after the children, which are drawn over their parent. Being disabled affects this
    // node alone, not its children.
    if (!component || !node.isMouseEnabled()) return;
    // The component is visited once per matching camera, each time with the point in that camera's
    // scene coordinates.
    for (const auto& camera : cameras)
        if (camera->group() & node.cameraGroup()) visit(*component, camera->toScene({input.x, input.y}));
}

// Builds a list of its own rather than using the frame's, which may be in use while a component
// renders.
Engine::Cameras Engine::cameras() const {
    Cameras found;
    findCameras(*_root, found);
    return found;
}

}  // namespace brinvale
