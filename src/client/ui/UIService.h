#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/service/screens/IWindows.h"
#include "engine/Geometry.h"

namespace brinvale {

class BaseViewController;
class GateLock;
class IBaseControl;
class IView;
class IWorldScreen;
class Node;
class Sprite;
class Tween;
class UIFactory;
class UILayer;
class WindowTable;

struct UIServiceEvent : Event {
    /// The window is on its layer; its controller starts right after.
    static constexpr std::string_view SHOW_VIEW = "UIServiceEvent.SHOW_VIEW";
    /// The window is gone.
    static constexpr std::string_view HIDE_VIEW = "UIServiceEvent.HIDE_VIEW";

    UIServiceEvent(std::string_view type, const UIView& id, int layerId, Object* viewTarget)
        : Event(type), id(id), layerId(layerId), viewTarget(viewTarget) {}
    const UIView& id;  ///< the window's own: the same object in both events
    int layerId;
    Object* viewTarget;
};

/// The window manager: builds a window's view and controller, keeps it in its place on a numbered layer, and takes it
/// away again. Calls that name a kind of window take any id of that kind; those about one window need its own id.
class UIService : public ContextEventDispatcher, public IWindows {
public:
    /// How far a window rises as it fades, in stage pixels.
    static constexpr double TWEEN_OFFSET_Y = 200;

    /// The display list draws into the root.
    UIService(Ref<Sprite> root, const WindowTable& table);
    void init() override;
    /// Puts what the GPU draws into the scene, above all that is there by now.
    void addToScene(Node& scene) const;

    // Opening

    /// Opens a window and gives its controller: none when it has none, one without a window when the package lacks the
    /// view. The bounds are the world's below WindowLayer::MAIN_HUD, where they are needed; from there on the stage's,
    /// and all of it when there are none. The target is the thing that the window is about.
    Ref<BaseViewController> showView(const UIView& id, int layer, std::optional<Rect> bounds = {},
                                     Object* target = nullptr);
    /// The same with its data.
    template <class Data>
    void showAt(const UIView& id, int layer, const Rect& bounds, Data data, Object* target = nullptr) {
        open({id, layer, bounds, refOf(target), {boxed(std::move(data))}});
    }
    /// Waits, and gives nothing, while a window is open on WindowLayer::WINDOW or above.
    Ref<BaseViewController> lazyShowView(const UIView& id, int layer, std::optional<Rect> bounds = {},
                                         Object* target = nullptr);
    void setLazyLock(Ref<GateLock> lock);

    // Closing

    void hide(const UIView& id, bool closeControl = true);
    void hideAll(const UIView& id) override;
    void hideOnTarget(const UIView& id, const Object* target);

    // What is open

    bool isShown(const UIView& id) const { return windowOf(id) != nullptr; }
    bool isAnyShown(const UIView& id) const override { return countViews(id) > 0; }
    int countViews(const UIView& id) const;
    int countShownViews(int lowestLayer, int highestLayer = WindowLayer::TOP) const override;
    bool viewHasTarget(const UIView& id, const Object* target) const;
    /// Whether what lies above it takes all input.
    bool isCovered(const UIView& id) const;

    /// That of the oldest window of the kind, or none: `controllerFor<MainHUDControl>(UIView::MAIN_HUD)`.
    template <class Controller = BaseViewController>
    Ref<Controller> controllerFor(const UIView& id) const {
        const auto all = allControllersFor(id);
        return all.empty() ? nullptr : std::dynamic_pointer_cast<Controller>(all.front());
    }
    std::vector<Ref<BaseViewController>> allControllersFor(const UIView& id) const;
    Ref<BaseViewController> getControllerForTarget(const UIView& id, const Object* target) const;

    struct Shown {
        std::string_view modelName;
        Ref<IView> view;
        bool isOverWorld = false;
        int layer = 0;
        const UIView* id = nullptr;  ///< the window's own
    };
    /// Every open window, from the bottom to the top.
    std::vector<Shown> shownViews() const;

    // Where it is

    /// After the anchors of its id have changed.
    void updatePosition(const UIView& id);
    void updateBounds(const UIView& id, const Rect& bounds);
    void removeViewTarget(const UIView& id);
    bool hitTest(double x, double y) const override;

    /// Windows over the world follow the camera of the registered screen that started last, and close when another
    /// one starts.
    void registerScreen(IWorldScreen& screen);
    IWorldScreen* currentScreen() const { return _screen.lock().get(); }
    UISignal1<IWorldScreen&> onSceneChanged;

    // How it looks. An animation gives its tween, for whoever waits for its end; none when the window isn't open.

    /// Rises and fades; the tween is the fade.
    Ref<Tween> animateY(const UIView& id);
    Ref<Tween> animateLeftOpenSlide(const UIView& id) { return slide(id, &UIView::viewRelativeX, 1); }
    Ref<Tween> animateRightOpenSlide(const UIView& id) { return slide(id, &UIView::viewRelativeX, 0); }
    Ref<Tween> animateBottomOpenSlide(const UIView& id) { return slide(id, &UIView::viewRelativeY, 1); }
    /// Stops the rising.
    void cancelAnimation(const UIView& id);

    /// Hides or shows all layers that hold a window, or only those of one factory.
    void toggleUIVisible(const UIFactory* factory = nullptr);
    void layerVisible(int layer, bool visible);

protected:
    void open(const UIView& id, int layer, const Value& data) override;
    void openLazily(const UIView& id, int layer, const Value& data) override;
    bool passData(const UIView& id, const Value& data) override;

    /// Takes over what a view's description says about its place.
    static void parseConfig(UIView& id, const OrderedMap<std::string, std::string>& config);

    void onDispose() override;

private:
    class OpenWindow;
    struct Request {
        UIView id;
        int layer;
        std::optional<Rect> bounds;
        Ref<Object> target;
        std::vector<Value> data;
    };

    void open(const Request& request);
    void openWaiting();
    void tellLazyLock(int layer);
    Ref<OpenWindow> windowOf(const UIView& id) const;
    template <class Test>
    void hideEach(Test test);

    void giveRoot(UIFactory& factory, int tooltipLayer);
    UIFactory& factoryFor(int layer) const;
    UILayer& layerOf(int layer);
    bool isAnyModalOpen() const;
    void hideTooltips() const;

    void position(OpenWindow& window) const;
    void positionAll() const;
    void onResize();
    void follow(IWorldScreen& screen);
    void onCameraUpdate(double x, double y);
    void onScreenStarted(IWorldScreen& screen);
    Ref<Tween> slide(const UIView& id, double UIView::*anchor, double goal);

    Ref<Sprite> _root;
    const WindowTable& _table;
    Ref<UIFactory> _factory, _gpuFactory;  // the second only beside a display list
    std::vector<Ref<Node>> _nodes;
    std::map<int, Ref<UILayer>> _layers;
    std::vector<Ref<OpenWindow>> _windows;  // the oldest first
    Rect _stage;                            // in UI units
    bool _isVisible = true;
    Weak<IWorldScreen> _screen;
    Point _camera;  // where it has gone last
    Ref<GateLock> _lazyLock;
    std::vector<Request> _waiting;
};

}  // namespace brinvale
