/*
 * Turns what the stage reports in device pixels into signals in UI units, divided by the device
 * scale. init connects the handlers to the stage and onDispose takes the same ones off. The scale
 * is worked out again when the stage is resized, when the package config or the maximum changes,
 * and during the frames after waking up; fitRoot then lets the back-end follow. Hit tests work in
 * the same units.
 */
#include "ui/base/UIFramework.h"

#include <algorithm>
#include <cmath>

#include "ui/base/Position.h"
#include "ui/base/TweenData.h"
#include "ui/base/UIError.h"
#include "ui/base/UIGroup.h"
#include "ui/base/UIHitZone.h"
#include "ui/base/UITextFormat.h"
#include "ui/base/layout/GroupLayouts.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/config/UIPackageConfig.h"
#include "ui/controls/ControlClasses.h"
#include "ui/lists/ListClasses.h"
#include "ui/pkg/UIPackageLoader.h"

namespace brinvale {

void UIFramework::init() {
    for (const ClassTable* table :
         {&Position::classTable(), &UILayoutData::classTable(), &FillLayoutData::classTable(), &UILayout::classTable(),
          &HorizontalLayout::classTable(), &VerticalLayout::classTable(), &TiledLayout::classTable(),
          &TweenData::classTable(), &UITextFormat::classTable()})
        _classMap.set(table->name(), table);
    addControlClasses(_classMap);
    addListClasses(_classMap);

    // The stage comes from outside and may outlive the framework, so each handler added here needs
    // its counterpart in onDispose.
    _stage->frame.add(on<&UIFramework::onFrame>(this));
    _stage->resized.add(on<&UIFramework::calculateDeviceScale>(this));
    _stage->activated.add(on<&UIFramework::onActivate>(this));
    _stage->deactivated.add(on<&UIFramework::onDeactivate>(this));
    _stage->pressed.add(on<&UIFramework::onPressed>(this));
    _stage->moved.add(on<&UIFramework::onMoved>(this));
    _stage->released.add(on<&UIFramework::onReleased>(this));
    _stage->wheeled.add(on<&UIFramework::onWheeled>(this));
}

void UIFramework::onDispose() {
    _stage->frame.remove(on<&UIFramework::onFrame>(this));
    _stage->resized.remove(on<&UIFramework::calculateDeviceScale>(this));
    _stage->activated.remove(on<&UIFramework::onActivate>(this));
    _stage->deactivated.remove(on<&UIFramework::onDeactivate>(this));
    _stage->pressed.remove(on<&UIFramework::onPressed>(this));
    _stage->moved.remove(on<&UIFramework::onMoved>(this));
    _stage->released.remove(on<&UIFramework::onReleased>(this));
    _stage->wheeled.remove(on<&UIFramework::onWheeled>(this));
    if (_tooltipLayer) _tooltipLayer->dispose();
    _tooltipLayer = nullptr;
    _frame.removeAll();
    _mouseDown.removeAll();
    _mouseMove.removeAll();
    _mouseUp.removeAll();
    _mouseClick.removeAll();
}

Ref<UIPackageLoader> UIFramework::newPackageLoader() { return make<UIPackageLoader>(*this); }

Ref<UIGroup> UIFramework::initTooltipLayer() {
    if (_tooltipLayer) throw UIError("Tooltip layer should not be initialized twice.");
    _tooltipLayer = createGroup();
    return _tooltipLayer;
}

void UIFramework::addFrameListener(const Callback<>& listener) {
    if (!isDisposed()) _frame.add(listener);
}

// A zone is listed once, or one turn of the wheel would reach it twice. A dead entry locks to null
// and matches nothing.
void UIFramework::addWheelListener(UIHitZone& zone) {
    for (const auto& known : _wheelZones)
        if (known.lock().get() == &zone) return;
    _wheelZones.push_back(weakOf(&zone));
}

void UIFramework::removeWheelListener(UIHitZone& zone) {
    // Sweeps out dead entries as well; until then onWheeled passes over them.
    std::erase_if(_wheelZones, [&](const auto& other) { return other.expired() || other.lock().get() == &zone; });
}

// Pointer

void UIFramework::onPressed(double x, double y, bool down) {
    _mouseDown.dispatch(x / deviceScale(), y / deviceScale(), down);
}

void UIFramework::onMoved(double x, double y, bool down) {
    _mouseMove.dispatch(x / deviceScale(), y / deviceScale(), down);
}

void UIFramework::onReleased(double x, double y, bool down) {
    // Converted once, so that the click gets the same point as the release even if a listener in
    // between changes the scale.
    const UIPoint point{x / deviceScale(), y / deviceScale()};
    _mouseUp.dispatch(point.x, point.y, down);
    _mouseClick.dispatch(point.x, point.y);
}

/// The last zone to come lies on top, but all that the pointer is over hear the wheel.
void UIFramework::onWheeled(double x, double y, double delta) {
    const UIPoint point{x / deviceScale(), y / deviceScale()};
    // A copy, since a zone that hears the wheel may add or remove others, which would break the
    // iteration. One that dies on the way no longer locks and is skipped.
    const auto zones = _wheelZones;
    for (auto zone = zones.rbegin(); zone != zones.rend(); ++zone)
        if (const auto held = zone->lock(); held && held->hitTest(point)) held->nativeWheel(delta);
}

bool UIFramework::hitTest(const IBaseControl& view, double deviceX, double deviceY) const {
    return hitTestScaled(view, deviceX / deviceScale(), deviceY / deviceScale());
}

bool UIFramework::hitTestScaled(const IBaseControl& view, double x, double y) const {
    // Edges count as inside: a view at 10 that is 20 wide is hit from 10 to 30. Children that
    // stick out of this box aren't found.
    const double left = view.x(), top = view.y();
    if (x < left || x > left + view.width() || y < top || y > top + view.height()) return false;
    if (!view.visible() || view.alpha() == 0) return false;

    const auto* group = dynamic_cast<const ICanHaveChildren*>(&view);
    const auto* skinned = dynamic_cast<const IHaveSkin*>(&view);
    // A plain control or a skinned group is hit anywhere in its box, a group without a skin only
    // where a child is hit.
    if (!group || (skinned && skinned->skin())) return true;
    if (group->numChildren() == 0) return false;

    // The children may lie in inner groups, which a padding or scrolling has moved.
    UIPoint inside{x - left, y - top};
    // Climbs from the first child's parent to the view, taking all children to share that parent.
    // For a point at 50, 40 and a view at 10, 10, inside starts as 40, 30; an inner group at 5,
    // -20 makes it 35, 50.
    for (auto inner = group->getChildAt(0)->parent(); inner && inner->nativePart() != view.nativePart();
         inner = inner->parent())
        inside = {inside.x - inner->x(), inside.y - inner->y()};
    for (int i = 0; i < group->numChildren(); ++i)
        if (hitTestScaled(*group->getChildAt(i), inside.x, inside.y)) return true;
    return false;
}

// Stage

double UIFramework::stageWidth() const { return std::trunc(_stage->width()); }
double UIFramework::stageHeight() const { return std::trunc(_stage->height()); }

/// A minimised window and a package without a sensible design height leave the scale as it was.
void UIFramework::calculateDeviceScale() {
    // With a design of 800 by 600 and a stage of 1200 by 1200, the height allows 2 but the width
    // only 1.5, so 1.5 wins.
    double scale = stageHeight() / _designHeight;
    // A window that is more upright than the design would cut its sides off.
    if (_packageConfig) scale = std::min(scale, stageWidth() / _packageConfig->width());
    // A stage height of 0 gives a scale of 0, which would later be divided by. The root is fitted
    // even then, as the stage's size may have changed.
    if (std::isfinite(scale) && scale > 0) _computedScale = std::min(scale, _maxDeviceScale);
    fitRoot();
}

void UIFramework::setDeviceScale(double scale) {
    // Kept apart from the computed scale, which goes on following the stage, so AUTOMATIC needs no
    // new calculation. The maximum doesn't limit this one.
    _explicitScale = scale;
    fitRoot();
}

void UIFramework::setMaxDeviceScale(double scale) {
    if (scale == _maxDeviceScale) return;
    _maxDeviceScale = scale;
    calculateDeviceScale();
}

void UIFramework::setPackageConfig(const Ref<UIPackageConfig>& config) {
    _packageConfig = config;
    // Without a config the last design height stays in use, but the width no longer limits the
    // scale.
    if (!config) return;
    _designHeight = config->height();
    calculateDeviceScale();
}

void UIFramework::onActivate() {
    _isActive = true;
    _framesToWatch = 60;
    // No real stage has this size, so the first watched frame calculates the scale in any case.
    _lastStageWidth = _lastStageHeight = 0;
    addFrameListener(on<&UIFramework::watchStageSize>(this));
}

void UIFramework::watchStageSize() {
    // Counting from 60, the first 59 calls compare sizes and the 60th only takes the listener off.
    if (--_framesToWatch <= 0) return removeFrameListener(on<&UIFramework::watchStageSize>(this));
    if (stageWidth() == _lastStageWidth && stageHeight() == _lastStageHeight) return;
    _lastStageWidth = stageWidth();
    _lastStageHeight = stageHeight();
    calculateDeviceScale();
}

const ClassTable& UIFramework::classTable() {
    static const ClassTable table =
        ClassTable::of<UIFramework>("UIFramework", Object::classTable())
            .property("packageConfig", "UIPackageConfig", &UIFramework::packageConfig, &UIFramework::setPackageConfig)
            .property("maxDeviceScale", "Float", &UIFramework::maxDeviceScale, &UIFramework::setMaxDeviceScale)
            .property("deviceScale", "Float", &UIFramework::deviceScale, &UIFramework::setDeviceScale)
            .writeOnly("root", "{ }", &UIFramework::setRoot);
    return table;
}

}  // namespace brinvale
