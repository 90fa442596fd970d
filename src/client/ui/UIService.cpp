/*
 * Opens, places and closes the game's windows. showView() builds a view, finds or makes its layer,
 * joins it to a controller and starts that; hide() undoes this in a fixed order. The list of
 * windows, in order of opening, and the map of layers by number are the shared state that the
 * queries read. One window is found by the address of its own id, a kind of window by
 * UIView::is(). Lazy requests wait for a lock that is fed the number of open windows, and the
 * camera of the current screen moves the windows that belong to the world.
 */
#include "client/ui/UIService.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Texts.h"
#include "client/logging/MemoryUtil.h"
#include "client/service/screens/IWorldScreen.h"
#include "client/ui/GateLock.h"
#include "client/ui/UILayer.h"
#include "client/ui/WindowTable.h"
#include "client/ui/debug/LayerManager.h"
#include "engine/display/Sprite.h"
#include "tween/Tweens.h"
#include "ui/UIFactory.h"
#include "ui/base/UIGroup.h"
#include "ui/config/UIPackageConfig.h"
#include "ui/gpu/GpuFramework.h"
#include "ui/pkg/UIPackage.h"
#include "ui/serialize/UIResourceFactory.h"

namespace brinvale {

namespace {

constexpr const char* OPEN_WINDOWS = "openWindows";
constexpr std::string_view USUAL_DIMMING = "@Quad(0x88000000)";

// layerOf() gives these layers a dimming skin, by which UILayer knows that it is modal.
bool isModalLayer(int layer) { return layer > WindowLayer::LAST_WORLD_LAYER && layer != WindowLayer::PERSONAL_GUIDE; }

bool hasView(const UIFactory& factory, const UIView& id) {
    const auto& models = factory.uiPackage()->models();
    return std::ranges::find(models, id.modelName()) != models.end();
}

/// A package may bring a colour of its own.
Ref<UITexture> dimmingOf(const UIFactory& factory) {
    // An empty or absent entry falls back to the usual colour.
    const std::string_view own = factory.config()->data().textOf("dimming");
    return factory.resourceFactory()->getResource(own.empty() ? USUAL_DIMMING : own).asObject<UITexture>();
}

/// "0.5;1". What isn't a number leaves the middle.
Point anchorIn(std::string_view text) {
    const auto pieces = split(text, ';');
    const auto at = [&](std::size_t i) {
        // A missing second number counts as the middle as well: "0" gives 0 and 0.5.
        const double value = i < pieces.size() ? parseLeadingReal(pieces[i]) : 0.5;
        return std::isfinite(value) ? value : 0.5;
    };
    return {at(0), at(1)};
}

}  // namespace

/// What the manager keeps of one window. Its tweens and listeners end with it.
class UIService::OpenWindow : public Object {
public:
    explicit OpenWindow(const UIService& manager) : _manager(manager) {}

    // A method of the window itself, so that signals and tweens can be bound to the window and end
    // with it.
    void position() { _manager.position(*this); }
    void followSize() {
        view->root()->onRightBoundMoved().add(on<&OpenWindow::position>(this));
        view->root()->onBottomBoundMoved().add(on<&OpenWindow::position>(this));
    }
    void ignoreSize() {
        view->root()->onRightBoundMoved().remove(on<&OpenWindow::position>(this));
        view->root()->onBottomBoundMoved().remove(on<&OpenWindow::position>(this));
    }
    // Targets are compared by address, and null matches the windows that have none.
    bool isAbout(const UIView& kind, const Object* thing) const { return id->is(kind) && target.get() == thing; }

    Ref<UIView> id;
    Ref<View> view;
    Ref<BaseViewController> controller;
    Ref<UILayer> layer;
    Ref<Object> target;
    std::optional<Rect> bounds;  // the stage without any
    Ref<Tween> rise;

private:
    const UIService& _manager;
};

UIService::UIService(Ref<Sprite> root, const WindowTable& table)
    : _root(std::move(root)),
      _table(table),
      _factory(refOf(&context().uiFactory())),
      _gpuFactory(refOf(context().gpuUi())) {}

void UIService::init() {
    giveRoot(*_factory, WindowLayer::TOOLTIP_LAYER);
    // The GPU's interface is optional; without it factoryFor() gives its layers to the main
    // factory.
    if (_gpuFactory) giveRoot(*_gpuFactory, WindowLayer::GPU_TOOLTIP_LAYER);

    // The false lets this lock open again and again, each time the last window has gone.
    const auto lock = make<GateLock>(false);
    lock->addCombination(OPEN_WINDOWS, 0);
    // Given before setLazyLock() adds its listener: the lock starts out open, and nothing is told.
    lock->input(OPEN_WINDOWS, 0);
    setLazyLock(lock);

    // Either back-end has its scale by the time that its stage tells us.
    _factory->framework().stage().resized.add(on<&UIService::onResize>(this));
    // Sets the stage's size before the first window needs it.
    onResize();
}

void UIService::onDispose() {
    // The waiting requests go first and the lock after them, so that closing the windows below
    // can't open new ones.
    _waiting.clear();
    _lazyLock->dispose();
    // The windows are closed while their layers still exist, since hide() works on the layer.
    hideEach([](const OpenWindow&) { return true; });
    for (const auto& [number, layer] : std::exchange(_layers, {})) layer->dispose();
    for (const auto& node : std::exchange(_nodes, {})) node->dispose();
    onSceneChanged.removeAll();
    _screen.reset();
    ContextEventDispatcher::onDispose();
}

// Layers

void UIService::giveRoot(UIFactory& factory, int tooltipLayer) {
    UIFramework& framework = factory.framework();
    // The GPU framework gets a node of its own, which addToScene() puts into a scene; another
    // framework draws into the sprite given to the service.
    if (dynamic_cast<GpuFramework*>(&framework))
        framework.setRoot(_nodes.emplace_back(make<Node>())->setComponent(make<GuiComponent>()));
    else
        framework.setRoot(_root);
    // The framework's own tooltip group is entered as a layer, so it is resized, toggled and
    // counted with the others.
    _layers[tooltipLayer] = make<UILayer>(tooltipLayer, framework.tooltipLayer(), factory);
}

void UIService::addToScene(Node& scene) const {
    for (const auto& node : _nodes) scene.addChild(node);
}

UIFactory& UIService::factoryFor(int layer) const {
    const bool needsGpu = layer == WindowLayer::GPU_WINDOW || layer == WindowLayer::GPU_ALERT;
    return needsGpu && _gpuFactory ? *_gpuFactory : *_factory;
}

UILayer& UIService::layerOf(int number) {
    // A layer is made when its number is first asked for and then kept, even when it is empty.
    if (_layers.contains(number)) return *_layers[number];
    UIFactory& factory = factoryFor(number);
    const auto group = factory.framework().createLayer();
    group->setBatchBreak(true);
    // The place among the framework's groups is the number of lower layers of the same factory.
    // With 10 and 30 here and 20 at the other factory, a new layer 25 goes to place 1.
    const auto below = std::ranges::count_if(
        _layers, [&](const auto& other) { return other.first < number && &other.second->factory() == &factory; });
    factory.framework().addChildAt(group, static_cast<int>(below));
    if (isModalLayer(number)) {
        group->setSkin(dimmingOf(factory));
        group->setVeil(true);
        group->setBlocking(true);
        // The dimming stays away until UILayer::addChild() brings the first view.
        group->setVisible(false);
    }
    UILayer& layer = *(_layers[number] = make<UILayer>(number, group, factory));
    // Without this a new layer would have no size until the stage next changes.
    layer.resize(_stage.width, _stage.height);
    return layer;
}

bool UIService::isAnyModalOpen() const {
    return std::ranges::any_of(_layers,
                               [](const auto& each) { return each.second->isModal() && each.second->count(); });
}

/// They lie above all windows, and what they belong to hears that it is covered only when the pointer next moves.
void UIService::hideTooltips() const {
    for (const auto& factory : {_factory, _gpuFactory})
        if (factory) factory->framework().tooltipLayer()->removeChildren();
}

void UIService::toggleUIVisible(const UIFactory* factory) {
    _isVisible = !_isVisible;
    for (const auto& [number, layer] : _layers)
        if (!factory || &layer->factory() == factory) layerVisible(number, _isVisible);
}

void UIService::layerVisible(int number, bool visible) {
    const auto found = _layers.find(number);
    // Empty layers are passed over, or an empty modal one would dim the screen.
    if (found != _layers.end() && found->second->count()) found->second->setVisible(visible);
}

// Opening

Ref<BaseViewController> UIService::showView(const UIView& id, int layer, std::optional<Rect> bounds, Object* target) {
    UIFactory& factory = factoryFor(layer);
    // The caller gets a blank controller rather than null, so it can still be listened to. Null
    // comes back further down when the table has no controller for the view.
    if (isDisposed() || !hasView(factory, id)) {
        log.debug("There is no window {0} to show", {id.modelName()});
        return make<BaseViewController>();
    }
    // Below the HUD a window stands in the world, so the stage can't serve as its bounds.
    if (layer < WindowLayer::MAIN_HUD && !bounds) throw Error("Not implemented yet.");

    const auto window = make<OpenWindow>(*this);
    // The copy's address is what identifies this window from now on, and its config and slides
    // change the copy without touching the caller's id.
    window->id = std::make_shared<UIView>(id.clone());
    // position() applies the camera only to windows that aren't on the stage.
    window->id->onStage = layer >= WindowLayer::MAIN_HUD;
    window->layer = refOf(&layerOf(layer));
    window->target = refOf(target);
    window->bounds = bounds;
    window->view = factory.buildView(std::string(id.modelName()));
    // Has to come before sizing and placing, which read the flags and anchors that it sets.
    parseConfig(*window->id, window->view->config());
    if (const auto root = window->view->root(); window->id->autoResize) {
        // The root keeps its share of the package's design size: 480 of 960 on a stage 1200 wide
        // gives 600.
        root->setWidth(roundHalfUp(_stage.width * root->width() / _factory->config()->width()));
        root->setHeight(roundHalfUp(_stage.height * root->height() / _factory->config()->height()));
    }
    position(*window);
    const auto controller = window->controller = _table.makeController(id);
    if (controller) controller->setView(window->view, window->id);

    // Listed before it is shown or announced, so that whoever is told of it can already look it up
    // by id.
    _windows.push_back(window);
    if (controller) MemoryUtil::watch(controller.get(), countViews(id), std::string(id.modelName()));
    window->layer->addChild(window->view);
    if (window->layer->isModal()) {
        log.info("Window open: {0}", {id.modelName()});
        hideTooltips();
        // The world beneath takes no input until hide() finds no modal window left.
        if (auto* screen = currentScreen()) screen->pauseInteraction();
    }
    if (window->id->autoPosition) {
        window->followSize();
        position(*window);  // a root that is measured knows its size only on a layer
    }

    dispatchEvent(UIServiceEvent(UIServiceEvent::SHOW_VIEW, *window->id, layer, target));
    // The window is on its layer by now, so the count includes it.
    tellLazyLock(layer);
    // A listener told above may have closed the window, and then its controller must not start.
    if (controller && isShown(*window->id)) controller->start();
    return controller;
}

void UIService::parseConfig(UIView& id, const OrderedMap<std::string, std::string>& config) {
    // A key that is absent leaves the id as it was, and unknown keys are ignored. For the two
    // flags, whatever isn't "true" means false.
    for (const auto& [key, text] : config) {
        if (key == "targetPosition") id.targetRelative(anchorIn(text).x, anchorIn(text).y);
        if (key == "viewPosition") id.viewRelative(anchorIn(text).x, anchorIn(text).y);
        if (key == "autoResize") id.autoResize = text == "true";
        if (key == "autoPosition") id.autoPosition = text == "true";
    }
}

void UIService::open(const Request& request) {
    const auto controller = showView(request.id, request.layer, request.bounds, request.target.get());
    // Checked again before each piece, because the window may close itself over the one before.
    // Empty values are left out.
    for (const Value& data : request.data)
        if (controller && isShown(controller->id()) && !data.isNone()) controller->passData(data);
}

void UIService::open(const UIView& id, int layer, const Value& data) { open({id, layer, {}, nullptr, {data}}); }

bool UIService::passData(const UIView& id, const Value& data) {
    const auto controller = controllerFor(id);
    if (controller) controller->passData(data);
    // False also when the window is open but has no controller.
    return controller != nullptr;
}

Ref<BaseViewController> UIService::lazyShowView(const UIView& id, int layer, std::optional<Rect> bounds,
                                                Object* target) {
    if (_lazyLock->unlocked()) return showView(id, layer, bounds, target);
    // The request holds its target until it is opened, and the caller learns from null that there
    // is no controller yet.
    _waiting.push_back({id, layer, bounds, refOf(target), {}});
    return nullptr;
}

void UIService::openLazily(const UIView& id, int layer, const Value& data) {
    if (_lazyLock->unlocked()) return open(id, layer, data);
    const auto same = std::ranges::find_if(_waiting, [&](const Request& request) { return request.id.is(id); });
    // Data for a kind that already waits joins the first such request: two calls with 1 and 2 open
    // one window that is given 1, then 2. That request keeps its own layer. A call without data
    // queues a window of its own.
    if (same != _waiting.end() && !data.isNone())
        same->data.push_back(data);
    else
        _waiting.push_back({id, layer, {}, nullptr, {data}});
}

void UIService::setLazyLock(Ref<GateLock> lock) {
    // Disposing drops the old lock's listener. What is waiting stays, now for the new lock.
    if (_lazyLock) _lazyLock->dispose();
    _lazyLock = std::move(lock);
    _lazyLock->onUnlocked.add(on<&UIService::openWaiting>(this));
}

void UIService::tellLazyLock(int layer) {
    // Lower layers, such as the HUD, neither feed the lock nor count in it.
    if (layer >= WindowLayer::WINDOW) _lazyLock->input(OPEN_WINDOWS, countShownViews(WindowLayer::WINDOW));
}

void UIService::openWaiting() {
    // The list is emptied first: these windows may close the lock, and requests made meanwhile
    // join a new list. All that waited are opened in one go.
    for (const Request& request : std::exchange(_waiting, {})) open(request);
}

// Closing

void UIService::hide(const UIView& id, bool closeControl) {
    // Only the window's own id finds it. An equal copy doesn't, and a second call for the same
    // window ends here.
    const auto window = windowOf(id);
    if (!window) return;
    // Off the list before close() is called, whose own call of hide() then finds nothing and
    // returns.
    std::erase(_windows, window);
    window->dispose();
    // The controller is taken out of the window before it is told, and the steps below are meant
    // to follow even if its close() throws.
    if (const auto controller = std::exchange(window->controller, nullptr); controller && closeControl)
        guarded([&] { controller->close(); });

    UILayer& layer = *window->layer;
    if (!layer.removeChild(window->view)) log.error("View {0} not registered in layer.", {id.modelName()});
    if (layer.isModal()) {
        log.info("Window close: {0}", {id.modelName()});
        // With several modal windows open, only the last to close wakes the world.
        if (auto* screen = currentScreen(); screen && !isAnyModalOpen()) screen->resumeInteraction();
    }
    window->view->dispose();
    // Comes after the view has left its layer, so the count is already lower. Windows that waited
    // may open right here, ahead of the event below.
    tellLazyLock(layer.layerId());
    dispatchEvent(UIServiceEvent(UIServiceEvent::HIDE_VIEW, id, layer.layerId(), window->target.get()));
}

template <class Test>
void UIService::hideEach(Test test) {
    // hide() changes the list, so this goes through a copy. A window that an earlier one took with
    // it is no longer found and is skipped.
    for (const auto& window : std::vector(_windows))
        if (test(*window)) hide(*window->id);
}

void UIService::hideAll(const UIView& id) {
    hideEach([&](const OpenWindow& window) { return window.id->is(id); });
}

void UIService::hideOnTarget(const UIView& id, const Object* target) {
    hideEach([&](const OpenWindow& window) { return window.isAbout(id, target); });
}

// What is open

Ref<UIService::OpenWindow> UIService::windowOf(const UIView& id) const {
    // Compares addresses, not kinds, as several windows of one kind may be open.
    const auto found = std::ranges::find_if(_windows, [&](const auto& window) { return window->id.get() == &id; });
    return found == _windows.end() ? nullptr : *found;
}

int UIService::countViews(const UIView& id) const {
    return static_cast<int>(std::ranges::count_if(_windows, [&](const auto& window) { return window->id->is(id); }));
}

int UIService::countShownViews(int lowestLayer, int highestLayer) const {
    int count = 0;
    // Both limits are included, and views on a hidden layer count too.
    for (const auto& [number, layer] : _layers)
        if (number >= lowestLayer && number <= highestLayer) count += layer->count();
    return count;
}

bool UIService::viewHasTarget(const UIView& id, const Object* target) const {
    return std::ranges::any_of(_windows, [&](const auto& window) { return window->isAbout(id, target); });
}

bool UIService::isCovered(const UIView& id) const {
    const auto window = windowOf(id);
    return window && std::ranges::any_of(_windows, [&](const auto& other) {
               const UILayer& layer = *other->layer;
               // Windows on the same layer don't cover each other, and a hidden layer covers
               // nothing.
               if (layer.layerId() <= window->layer->layerId() || !layer.visible()) return false;
               const auto* root = dynamic_cast<const Group*>(other->view->root().get());
               // On a layer that isn't modal, the other window covers only if its root is visible
               // and blocking; where the two lie plays no part.
               return layer.isModal() || (root && root->visible() && root->blocking());
           });
}

std::vector<Ref<BaseViewController>> UIService::allControllersFor(const UIView& id) const {
    std::vector<Ref<BaseViewController>> controllers;
    for (const auto& window : _windows)
        if (window->id->is(id) && window->controller) controllers.push_back(window->controller);
    return controllers;
}

Ref<BaseViewController> UIService::getControllerForTarget(const UIView& id, const Object* target) const {
    for (const auto& window : _windows)
        if (window->isAbout(id, target)) return window->controller;
    return nullptr;
}

std::vector<UIService::Shown> UIService::shownViews() const {
    auto windows = _windows;
    // Sorted from the lowest layer up; within a layer, the stable sort keeps the order of opening.
    std::ranges::stable_sort(windows, {}, [](const auto& window) { return window->layer->layerId(); });
    std::vector<Shown> shown;
    for (const auto& window : windows)
        shown.push_back(
            {window->id->modelName(), window->view, !window->id->onStage, window->layer->layerId(), window->id.get()});
    return shown;
}

bool UIService::hitTest(double x, double y) const {
    if (LayerManager::covers(x, y)) return true;
    // A visible modal layer takes the pointer everywhere, so its windows needn't be tested one by
    // one.
    for (const auto& [number, layer] : _layers)
        if (layer->isModal() && layer->visible()) return true;
    return std::ranges::any_of(_windows, [&](const auto& window) {
        return !window->id->failHitTest() && window->layer->visible() &&
               _factory->framework().hitTest(*window->view->root(), x, y);
    });
}

// Places

void UIService::position(OpenWindow& window) const {
    const UIView& id = *window.id;
    if (!id.autoPosition) return;
    const Rect bounds = window.bounds.value_or(_stage);
    // With percent on, 0.5 of bounds that begin at 100 and are 200 wide gives 200; with it off,
    // the number is added as a plain distance.
    Point anchor{bounds.x + id.targetRelativeX * (id.targetRelativePercent() ? bounds.width : 1),
                 bounds.y + id.targetRelativeY * (id.targetRelativePercent() ? bounds.height : 1)};
    if (const IWorldScreen* screen = currentScreen(); screen && !id.onStage) {
        const double scale = screen->cameraZoom() / _factory->framework().deviceScale();
        // The camera's point lands in the middle of the stage. An anchor at 150 with the camera at
        // 100, a scale of 2 and a stage 800 wide comes to (150 - 100) * 2 + 400 = 500.
        anchor = {(anchor.x - _camera.x) * scale + _stage.width / 2,
                  (anchor.y - _camera.y) * scale + _stage.height / 2};
    }
    IBaseControl& root = *window.view->root();
    // The view's own anchor is laid on that point: a root 100 wide with 0.5 there stands at 450.
    root.setX(roundHalfUp(anchor.x - root.width() * id.viewRelativeX));
    root.setY(roundHalfUp(anchor.y - root.height() * id.viewRelativeY));
}

void UIService::positionAll() const {
    for (const auto& window : std::vector(_windows)) position(*window);
}

void UIService::updatePosition(const UIView& id) {
    if (const auto window = windowOf(id)) return position(*window);
    log.debug("ID already removed: {0}", {id.modelName()});
}

void UIService::updateBounds(const UIView& id, const Rect& bounds) {
    const auto window = windowOf(id);
    if (!window) return;
    window->bounds = bounds;
    position(*window);
}

void UIService::removeViewTarget(const UIView& id) {
    // From here on isAbout() no longer matches the old target, while the window stays open.
    if (const auto window = windowOf(id)) window->target = nullptr;
}

void UIService::onResize() {
    const UIFramework& framework = _factory->framework();
    // The stage is kept in units free of the device's scale: 1600 pixels at a scale of 2 make 800.
    _stage = {0, 0, framework.stageWidth() / framework.deviceScale(),
              framework.stageHeight() / framework.deviceScale()};
    for (const auto& [number, layer] : _layers) layer->resize(_stage.width, _stage.height);
    for (const auto& window : std::vector(_windows)) {
        position(*window);
        if (!window->id->autoResize) continue;
        window->view->root()->setWidth(_stage.width);
        window->view->root()->setHeight(_stage.height);
    }
}

// Screens

void UIService::registerScreen(IWorldScreen& screen) {
    screen.onStarted().add(on(this, "screen", [this, &screen](bool started) {
        if (started) onScreenStarted(screen);
    }));
    // A screen that is already drawn is followed at once, without the change of scene being told.
    if (screen.isRendered()) follow(screen);
}

void UIService::follow(IWorldScreen& screen) {
    const auto listener = on<&UIService::onCameraUpdate>(this);
    // Otherwise the screen before would go on moving the windows with its camera.
    if (auto* before = currentScreen()) before->onCameraUpdate().remove(listener);
    _screen = weakOf(&screen);
    // Read at once, so that windows opened before the camera next moves are placed correctly.
    _camera = {screen.cameraX(), screen.cameraY()};
    screen.onCameraUpdate().add(listener);
}

void UIService::onCameraUpdate(double x, double y) {
    _camera = {x, y};
    positionAll();
}

void UIService::onScreenStarted(IWorldScreen& screen) {
    // Done even for the screen that is current already, since it may start beneath an open modal
    // window.
    if (isAnyModalOpen()) screen.pauseInteraction();
    if (&screen == currentScreen()) return;
    // Windows of the world belong to the scene that ends, so they close before the new camera is
    // followed. Those on the stage stay.
    hideEach([](const OpenWindow& window) { return !window.id->onStage; });
    follow(screen);
    onSceneChanged.dispatch(screen);
}

// Animations

Ref<Tween> UIService::animateY(const UIView& id) {
    const auto window = windowOf(id);
    if (!window) return nullptr;
    // During the animation the place comes from the tween's updates, not from changes of size.
    window->ignoreSize();
    const IWorldScreen* screen = id.onStage ? nullptr : currentScreen();
    if (screen) {  // above a menu that opens meanwhile
        window->layer->removeChild(window->view);
        window->layer = refOf(&layerOf(WindowLayer::WORLD));
        window->layer->addChild(window->view);
    }
    // A window without bounds gets the stage's as its own, so that there is a y to move without
    // changing the stage itself.
    double& y = (window->bounds = window->bounds.value_or(_stage))->y;
    // Bounds in the world are multiplied by the zoom when placed, so dividing here keeps the rise
    // equally long on the screen: at a zoom of 2 it covers half the distance in the world.
    window->rise = tweens().to(tweened(window.get(), "y", y), y - TWEEN_OFFSET_Y / (screen ? screen->cameraZoom() : 1),
                               2.5, easing::quadOut, {.onUpdate = on<&OpenWindow::position>(window.get())});
    auto* root = dynamic_cast<UIControl*>(window->view->root().get());
    // The caller gets the fade; the rise is kept in the window for cancelAnimation().
    return tweens().to(tweened<&UIControl::alpha, &UIControl::setAlpha>(root), 0, 1, easing::expoOut, {.passed = -1.5});
}

void UIService::cancelAnimation(const UIView& id) {
    // Stops only the rise, wherever it has come to; the fade runs on.
    if (const auto window = windowOf(id); window && window->rise) window->rise->stop();
}

Ref<Tween> UIService::slide(const UIView& id, double UIView::*anchor, double goal) {
    const auto window = windowOf(id);
    if (!window) return nullptr;
    window->ignoreSize();
    // The tween changes the anchor in the window's own id, and each update places the root by it.
    // A goal of 0 puts the left or top edge on the target point, 1 the right or bottom edge.
    const auto property =
        tweened(window.get(), anchor == &UIView::viewRelativeX ? "viewX" : "viewY", *window->id.*anchor);
    return tweens().to(property, goal, 0.3, easing::cubicOut, {.onUpdate = on<&OpenWindow::position>(window.get())});
}

}  // namespace brinvale
