#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "client/render/LayerRenderer.h"
#include "client/service/screens/IWorldScreen.h"
#include "client/service/touch/IScreenInteractionTarget.h"
#include "engine/NodeComponent.h"
#include "tween/Easing.h"

namespace brinvale {

class IInteractable;
class ScreenInteractionService;
class SynchronizedTime;
class Tween;

/// What the city and the map have in common: layers from a theme, and a camera over them that the player drags, flings
/// and zooms, and that never shows more than the world. A screen is built when it is put on a node, and drawn between
/// start() and stop().
class BaseScreen : public NodeComponent, public IWorldScreen, public IScreenInteractionTarget {
public:
    static constexpr double ZOOM_STEP = 0.02;  ///< a frame

    /// The one that was started last; nullptr before the first.
    static BaseScreen* currentScreen();

    /// Does nothing when it is started already.
    void start();
    void stop();
    bool isRendered() const override { return _isRendered; }
    UISignal<bool>& onStarted() override { return _onStarted; }

    void pauseInteraction() override;
    void resumeInteraction() override;
    /// What lies under a pixel of the stage, or nullptr.
    virtual IInteractable* getInteractable(double mouseX, double mouseY) const = 0;
    /// The point of the world at which the middle of such a thing is seen.
    virtual std::optional<Point> drawnCenter(const IInteractable&) const { return std::nullopt; }

    // The world, in its own units.
    int width() const { return _width; }
    int height() const { return _height; }

    double cameraX() const override;
    double cameraY() const override;
    double cameraZoom() const override;
    double minScale() const { return _minScale; }
    double maxScale() const override { return _maxScale; }
    /// The zoom as it is at a device scale of 1, whatever the window's size. It is saved when the player changes it.
    double chosenZoom() const { return _chosenZoom; }
    void setChosenZoom(double zoom);
    UISignal<double, double, double>& onCameraUpdate() override { return _onCameraUpdate; }
    // The middle of the stage.
    double defaultCameraFocusX() const { return _focus.x; }
    double defaultCameraFocusY() const { return _focus.y; }
    /// From the stage to the world, and back.
    Point getIsoPosition(double mouseX, double mouseY) const;
    Point getStagePosition(const Point& iso) const;

    /// While it is set, drags, zooms and new tweens leave the camera alone. What is under way goes on.
    bool cameraLock() const { return _cameraLock; }
    void setCameraLock(bool locked) { _cameraLock = locked; }

    /// Nobody is called back when the move takes no time, or when a drag, a zoom or another tween cuts it short.
    void tweenCameraToPosition(double newX, double newY, double time, Easing easing, Callback<> onTweenComplete = {});
    bool isTweening() const;
    /// Ends what moves by itself: a tween, the glide after a drag, and the zoom's way back from a limit.
    void stopInertia();

    // While one is set, the zoom takes a step each frame, until it reaches a limit.
    void setZoomin(bool zooms) { _zoomin = zooms; }
    void setZoomout(bool zooms) { _zoomout = zooms; }
    bool minZoomReached() const { return _minZoomReached; }
    bool maxZoomReached() const { return _maxZoomReached; }
    // Told at every change of the zoom while the screen is started.
    BrinvaleSignal<bool> onMinZoomReached, onMaxZoomReached;

    void zoom(double scaleMul, double scaleAdd, double focusX, double focusY) override;
    void touchDown(double, double) override {}
    void touchUp(double, double) override {}
    void startDragging(double, double) override { stopInertia(); }
    void drag(double distanceX, double distanceY) override;
    void stopDragging(double x, double y) override;

    void render(const Camera& camera, Batcher& batcher) override;

protected:
    struct CameraSetup {
        int group;                  ///< of CameraGroup
        Point position;             ///< where it begins, about the middle of the world
        double minScale, maxScale;  ///< at a device scale of 1, as the zoom
        double zoom;                ///< as it was saved; any number will do
    };
    /// Makes camera and layers; a screen calls it from onAttach().
    void build(const XmlNode& layout, const CameraSetup& setup);
    /// Gives the layers their elements of another layout. Size, layers and order stay as they were built.
    void swapLayers(const XmlNode& layout);
    /// The last layer of that type, or nullptr.
    LayerRenderer* findLayer(std::string_view type) const;

    /// None for a type that the screen doesn't know.
    virtual Ref<LayerRenderer> makeLayer(std::string_view type) = 0;
    /// After every change by the player.
    virtual void saveZoom(double zoom) = 0;
    // When start() has an effect, and at every stop().
    virtual void onStart() {}
    virtual void onStop() {}

    void onDispose() override;

private:
    void readSize(const XmlNode& layout, const Point& middle);
    void makeCamera(const CameraSetup& setup);
    void makeLayers(const XmlNode& layout);
    void onResize();

    void moveCameraTo(double x, double y);
    void updateCameraByTween() { moveCameraTo(_tweened.x, _tweened.y); }
    void stopTween();
    Point speedOfHand() const;
    void glide(int millis);
    void endGlide();

    void updateCameraZoom(double scaleMul, double scaleAdd, double focusX, double focusY);
    void showZoom(double wanted, const Point& focus);
    void checkElasticZoom();
    void stepZoom();

    Ref<SynchronizedTime> _clock;
    Ref<ScreenInteractionService> _interaction;
    Ref<Camera> _camera;
    std::vector<Ref<LayerRenderer>> _layers;
    int _width = 0, _height = 0;
    Point _focus;

    double _chosenZoom = 1, _leastZoom = 0.4, _greatestZoom = 1.1;  // at a device scale of 1
    double _ownMinScale = 0.4;                                      // the stage may need more to be covered
    double _minScale = 0.4, _maxScale = 1.1;
    bool _zoomin = false, _zoomout = false;
    bool _isElastic = false;  // the steps pull the zoom back from a limit
    bool _minZoomReached = false, _maxZoomReached = false;

    struct DragStep {
        Point way;  // pixels of the stage
        std::int64_t time;
    };
    std::vector<DragStep> _lastSteps;
    Point _speed;  // of a glide: pixels of the stage a millisecond
    Point _tweened;
    Ref<Tween> _tween;
    bool _cameraLock = false;
    bool _isRendered = false;

    BrinvaleSignal<bool> _onStarted;
    BrinvaleSignal<double, double, double> _onCameraUpdate;
};

}  // namespace brinvale
