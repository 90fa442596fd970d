/*
 * Shows a ship in a window in one of two ways, as a turning 3D model or as a flat picture. The 3D
 * renderer loads a scene, hangs its component on the interface's own node and, since that lies
 * outside the window's element tree, copies place, scale, mask and visibility to it on every tick.
 * Presses and moves turn the model through the rotation object, and zooming changes a scale of its
 * own. The 2D renderer lets a thumbnail fill a helper image and polls until the picture is there.
 * In both, setData() drops the earlier ship first.
 */
#include "client/ui/control/ship/ModelRenderers.h"

#include <algorithm>
#include <cmath>

#include "base/ClassTable.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/model/vessels/ShipModel.h"
#include "client/outer_ui/OuterUI.h"
#include "client/render/Space.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/touch/UIInteractionService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/ship/G3DSceneComponent.h"
#include "engine/GuiComponent.h"
#include "engine/Node.h"
#include "engine/display/Stage.h"
#include "engine/scene3d/Scene3D.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"
#include "ui/gpu/GpuFramework.h"

namespace brinvale {

namespace {

/// The wheel counts only over the model; a pinch counts anywhere.
class ModelRendererInteraction : public UIInteractionService {
public:
    ModelRendererInteraction(Ref<Stage> stage, Weak<Brinvale3DModelRenderer> target)
        : UIInteractionService(std::move(stage)), _target(std::move(target)) {}

private:
    bool isBlocked(double stageX, double stageY) const override {
        const auto target = _target.lock();
        if (!target) return false;
        // The pointer comes in stage pixels and the area is in UI units. At a device scale of 2, a
        // pointer at 300, 200 is tested as 150, 100.
        const double scale = target->framework().deviceScale();
        return !target->visibleArea().contains(Point{stageX / scale, stageY / scale});
    }

    Weak<Brinvale3DModelRenderer> _target;
};

// Gives null when the framework doesn't draw through the GPU, so callers have to check.
GuiComponent* guiOf(UIFramework& framework) {
    const auto* gpu = dynamic_cast<GpuFramework*>(&framework);
    return gpu ? gpu->gui().get() : nullptr;
}

}  // namespace

void Brinvale3DModelRenderer::init() {
    ModelRenderer::init();
    const auto node = make<Node>();
    _component = node->setComponent(make<G3DSceneComponent>());
    _rotation = make<G3DSceneRotation>();
    if (const GuiComponent* gui = guiOf(framework()); gui && gui->node()) gui->node()->addChild(node);
    // The ship is drawn over the windows and would cover an error screen, so it is taken away for
    // good when one is shown.
    if (auto* outer = OuterUI::instance())
        outer->showErrorSignal.add(on<&Brinvale3DModelRenderer::destroyComponent>(this));
    context().synchronizedTime().addTicker(on<&Brinvale3DModelRenderer::update>(this));

    // Zooming listens to the stage, while dragging uses the pointer signals of the interface
    // below.
    _zoomInput = make<ModelRendererInteraction>(refOf(&context().nativeStage()), weakOf(this));
    _zoomInput->setMainTarget(this);
    UIFramework& pointer = context().uiFactory().framework();
    pointer.onMouseDown().add(on<&Brinvale3DModelRenderer::onPress>(this));
    pointer.onMouseMove().add(on<&Brinvale3DModelRenderer::onMove>(this));
    pointer.onMouseUp().add(on<&Brinvale3DModelRenderer::onRelease>(this));
}

void Brinvale3DModelRenderer::setData(const Value& value) {
    dropScene();
    _ship = value.asObject<ShipModel>();
    // Once the component has been destroyed, a new ship is noted but not loaded.
    if (!_ship || !_component) return;
    // Must come before setOffset(), which passes the scale on to the component.
    fitShip();
    setOffset(0, 0.75);
    _handle = context().assetStorage().getCityShipScene3d(_ship->modelName());
    _handle->addObserver(this, on<&Brinvale3DModelRenderer::onScene>(this));
}

void Brinvale3DModelRenderer::onScene() {
    // The starting angle is set before the scene is, so the first picture already has it. The tilt
    // from an earlier ship remains.
    _rotation->setTarget(_component);
    _component->setScene(_handle->asset<Scene3D>());
    update();
}

void Brinvale3DModelRenderer::dropScene() {
    if (_component) _component->setScene(nullptr);
    // The handle is cleared as the observer is removed, so this can be called again without harm.
    // Were the observer left in place, a scene that arrives late could replace the new ship's.
    if (_handle) std::exchange(_handle, nullptr)->removeObserver(this);
}

void Brinvale3DModelRenderer::destroyComponent() {
    // Needs the component, so it runs before that is given up. A second call, as when an error is
    // followed by disposal, finds nothing left to do.
    dropScene();
    const auto component = std::exchange(_component, nullptr);
    if (const auto node = component ? component->node() : nullptr) node->removeFromParent();
}

void Brinvale3DModelRenderer::onDispose() {
    if (_zoomInput) _zoomInput->dispose();
    destroyComponent();
    ModelRenderer::onDispose();
}

// Its place

void Brinvale3DModelRenderer::setOffset(double x, double y) {
    _offsetX = x, _offsetY = y;
    update();
}

void Brinvale3DModelRenderer::setNativeWidth(double width) {
    ModelRenderer::setNativeWidth(width);
    _width = width;
    // Only works out the scale; the next tick brings it to the component.
    fitShip();
}

void Brinvale3DModelRenderer::setNativeHeight(double height) {
    ModelRenderer::setNativeHeight(height);
    _height = height;
    fitShip();
}

// Fits the ship's length to 80 % of the width and its height to 80 % of the height, then takes the
// mean. With bounds of -3 to 5 along y, the length is 8, and a width of 200 gives 20; a height
// that gives 8 makes the scale 14. The tighter side may thus be exceeded, and the mask cuts off
// what sticks out. A length of 0 counts as a fit of 1.
void Brinvale3DModelRenderer::fitShip() {
    if (!_ship) return;
    const glm::vec3 extent = glm::abs(_ship->definition().minBounds()) + glm::abs(_ship->definition().maxBounds());
    const auto fit = [](double room, double length) { return length > 0 ? room * 0.8 / length : 1; };
    _shipScale = (fit(_width, extent.y) + fit(_height, extent.z)) / 2;
}

Rect Brinvale3DModelRenderer::area() const {
    const UIPoint corner = localToGlobal({0, 0});
    return {corner.x, corner.y, width(), height()};
}

// The part of the area that lies within the parent. It serves both as the mask and as the place
// where a press counts.
Rect Brinvale3DModelRenderer::visibleArea() const {
    const auto frame = parent();
    if (!frame) return area();
    const UIPoint corner = frame->localToGlobal({0, 0});
    return area().intersection({corner.x, corner.y, frame->width(), frame->height()});
}

void Brinvale3DModelRenderer::update() {
    if (!_component) return;
    const Rect place = area();
    const double pixels = framework().deviceScale();
    // Aims at the middle of the area: x 100 and width 200 without an offset give 200. The vertical
    // axis runs the other way, hence the minus signs below.
    _component->posX = place.x + place.width / 2 + place.width * _offsetX;
    _component->posY = -place.y / space::COMPENSATION_FACTOR - place.height / 2 - place.height * _offsetY - 150;
    _component->scale = _shipScale * _userScale;
    const Rect seen = visibleArea();
    // The mask is wanted in stage pixels, so UI units are multiplied here, the reverse of what
    // isBlocked() does.
    _component->renderMask = Rect{seen.x * pixels, seen.y * pixels, seen.width * pixels, seen.height * pixels};
    _component->visible = isOnScreen();
}

bool Brinvale3DModelRenderer::isOnScreen() const {
    const GuiComponent* gui = guiOf(framework());
    // Climbs from this element to the root of the interface. A hidden ancestor ends the climb, and
    // so does a missing parent, which means that the window is off the display list.
    auto element = std::dynamic_pointer_cast<GuiElement>(nativePart());
    for (; gui && element && element->isVisible(); element = element->parent())
        if (element == gui->root()) return true;
    return false;
}

// The player's hand

void Brinvale3DModelRenderer::zoom(double scaleMul, double scaleAdd, double, double) {
    // A sum takes precedence over a factor, and a quarter of it counts: adding 1 to a scale of 1
    // gives 1.25. Both ways stay within the same limits.
    _userScale = std::clamp(scaleAdd != 0 ? _userScale + scaleAdd / 4 : _userScale * scaleMul, MIN_SCALE, MAX_SCALE);
}

void Brinvale3DModelRenderer::onPress(double x, double y) {
    // Only a press on the visible part starts a drag; later moves may leave it.
    if (_ship && isOnScreen() && visibleArea().contains(Point{x, y})) _isPressed = true;
}

void Brinvale3DModelRenderer::onMove(double x, double y, bool isDown) {
    if (!_isPressed) return;
    // The button was let go where no release was reported, so the drag ends now.
    if (!isDown) return onRelease();
    const std::int64_t now = platform().clock().millis();
    if (!_drag) _drag = Drag{{x, y}, {x, y}, now, 0};
    const int direction = (x > _drag->last.x) - (x < _drag->last.x);
    // A change of direction moves the anchor to the last point and restarts the clock, so a
    // release measures only the final stretch. Moves to x 100, 110 and 120 set the anchor at 100,
    // then turn the ship by 0.75 and by 1.5 degrees.
    if (direction != _drag->direction) _drag = Drag{_drag->last, _drag->last, now, direction};
    _drag->last = {x, y};

    // Each move adds the whole way from the anchor, so a long drag turns the ship ever faster.
    _rotation->setRotationZ(_rotation->rotationZ() + (x - _drag->anchor.x) * 30 / 400);
    _rotation->setRotationX(
        std::clamp(_rotation->rotationX() + (y - _drag->anchor.y) * 6 / 260, MIN_VERTICAL_ANGLE, MAX_VERTICAL_ANGLE));
}

void Brinvale3DModelRenderer::onRelease() {
    // The signal also comes for presses that began elsewhere, and onMove() may have ended the drag
    // already; both are ignored here.
    if (!std::exchange(_isPressed, false)) return;
    const auto drag = std::exchange(_drag, std::nullopt);
    const double distance = drag ? std::hypot(drag->last.x - drag->anchor.x, drag->last.y - drag->anchor.y) : 0;
    const std::int64_t duration = drag ? platform().clock().millis() - drag->anchorTime : 0;
    // A press that hasn't moved is a click. A duration of 0 is treated alike, which also keeps the
    // division below from dividing by 0.
    if (distance == 0 || duration == 0) return _rotation->clicked();
    // The speed counts the whole distance, but its sign comes from the last horizontal direction:
    // 120 units to the left in 60 ms give -2.
    _rotation->startSpin(distance / double(duration) * (drag->direction < 0 ? -1 : 1));
}

const ClassTable& Brinvale3DModelRenderer::classTable() {
    // Built at the first call and then shared, so that the class can be created by its name.
    static const ClassTable table =
        ClassTable::of<Brinvale3DModelRenderer>("Brinvale3DModelRenderer", ModelRenderer::classTable())
            .creatable(madeWithFactory<Brinvale3DModelRenderer>);
    return table;
}

// On the display list

void Brinvale2DModelRenderer::setData(const Value& value) {
    _thumbnail = nullptr;
    const auto ship = value.asObject<ShipModel>();
    // Without a ship there is nothing to wait for, so a poll left from the earlier one ends.
    if (!ship) return context().synchronizedTime().removeTicker(on<&Brinvale2DModelRenderer::poll>(this));
    if (!_loading) _loading = framework().createImage();
    // The image is reused, and poll() would otherwise take the earlier ship's picture for the new
    // one.
    _loading->setSkin(nullptr);
    _thumbnail = make<Thumbnail>(Thumbnail::SHIP, ship->textureShop(), toInt32(width()), toInt32(height()), _loading);
    context().synchronizedTime().addTicker(on<&Brinvale2DModelRenderer::poll>(this));
}

// Waits for the picture to appear in the helper image, hands it to the base class as its data and
// then stops itself.
void Brinvale2DModelRenderer::poll() {
    if (!_loading->skin()) return;
    ModelRenderer::setData(_loading->skin());
    context().synchronizedTime().removeTicker(on<&Brinvale2DModelRenderer::poll>(this));
}

void Brinvale2DModelRenderer::onDispose() {
    _thumbnail = nullptr;
    // The helper image was created here and exists only after a first ship.
    if (_loading) _loading->dispose();
    ModelRenderer::onDispose();
}

const ClassTable& Brinvale2DModelRenderer::classTable() {
    static const ClassTable table =
        ClassTable::of<Brinvale2DModelRenderer>("Brinvale2DModelRenderer", ModelRenderer::classTable())
            .creatable(madeWithFactory<Brinvale2DModelRenderer>);
    return table;
}

}  // namespace brinvale
