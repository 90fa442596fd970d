/*
 * Places display objects within their parents, draws them through masks and filters, and finds
 * them under a point. Coordinates go from an object's own through its parents' to the stage.
 * render() combines the transforms and tints, narrows the painter's mask, and draws either
 * directly or by way of a cached, filtered picture. That cache holds only until changed() is
 * called on the object or on something below it, so whatever alters the look has to end there.
 */
#include "engine/display/DisplayObject.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/display/DisplayFilter.h"
#include "engine/display/Raster.h"
#include "engine/display/Stage.h"

namespace brinvale {

namespace {

constexpr double DEGREE = std::numbers::pi / 180;
// Longest side of a filtered picture in pixels; an area 8192 units wide is drawn at half scale and
// stretched.
constexpr double LARGEST_RASTER = 4096;

}  // namespace

/// What the filters have made of an object, until something in it changes.
struct DisplayObject::Filtered {
    Picture picture;
    Rect area;
    double scale;
};

Ref<Sprite> DisplayObject::parent() const { return _parent.lock(); }

void DisplayObject::removeFromParent() {
    // The local reference keeps the parent alive during the call.
    if (const auto parent = _parent.lock()) parent->removeChild(*this);
}

Ref<Stage> DisplayObject::stage() {
    Ref<DisplayObject> top = refOf(this);
    while (top && top->parent()) top = top->parent();
    return std::dynamic_pointer_cast<Stage>(top);
}

Transform DisplayObject::transform() const {
    if (_rotation == 0) return {_scaleX, 0, 0, _scaleY, _x, _y};
    // Scaling comes first, along the object's own axes, and moving last, so that the position
    // isn't turned or scaled.
    return Transform::scale(_scaleX, _scaleY).then(Transform::rotate(_rotation * DEGREE)).then(Transform::move(_x, _y));
}

void DisplayObject::setTransform(const Transform& transform) {
    const double determinant = transform.a * transform.d - transform.b * transform.c;
    _x = transform.tx;
    _y = transform.ty;
    _scaleX = std::hypot(transform.a, transform.b);
    // Mirroring shows only in the determinant's sign and is put on the vertical scale. A
    // horizontal flip thus comes back as scales 1 and -1 with a rotation of 180 degrees, which is
    // the same picture.
    _scaleY = std::copysign(std::hypot(transform.c, transform.d), determinant);
    _rotation = std::atan2(transform.b, transform.a) / DEGREE;
    changed();
}

double DisplayObject::width() const { return transform().bounds(bounds()).width; }

double DisplayObject::height() const { return transform().bounds(bounds()).height; }

void DisplayObject::setWidth(double width) {
    // The object's own width is unscaled, so the new factor replaces the old: 200 for a width of
    // 50 gives 4. The check avoids dividing by zero.
    if (const double own = bounds().width; own > 0) setScaleX(width / own);
}

void DisplayObject::setHeight(double height) {
    if (const double own = bounds().height; own > 0) setScaleY(height / own);
}

void DisplayObject::setMask(Ref<DisplayObject> mask) {
    // The old mask is released before the new one is marked, so setting the same one again leaves
    // it marked.
    if (_mask) _mask->_isMask = false;
    _mask = std::move(mask);
    if (_mask) _mask->_isMask = true;
    changed();
}

void DisplayObject::setFilters(std::vector<Ref<DisplayFilter>> filters) {
    _filters = std::move(filters);
    changed();
}

DisplayObject::Signals& DisplayObject::signals() {
    if (!_signals) _signals = std::make_unique<Signals>();
    return *_signals;
}

Transform DisplayObject::toStage() const {
    Transform place = transform();
    for (auto above = parent(); above; above = above->parent()) place = place.then(above->transform());
    return place;
}

void DisplayObject::changed() {
    _filtered.reset();
    // Ancestors' filtered pictures contain this object, so they are outdated as well.
    for (auto above = parent(); above; above = above->parent()) above->_filtered.reset();
}

void DisplayObject::render(Painter& painter, const Transform& parent, const Tint& tint) {
    if (!_visible || _isMask || _alpha <= 0) return;
    const Transform place = transform().then(parent);
    Tint faded = tint;
    faded.alpha *= _alpha;

    const auto before = painter.mask();
    if (_mask) {
        // The mask may hang elsewhere in the tree, so its area goes by way of the stage into this
        // object's coordinates, then to where the painter draws. That may be a filter's raster
        // instead of the stage.
        const Transform fromMask = _mask->toStage().then(toStage().inverse()).then(place);
        const Rect area = fromMask.bounds(_mask->bounds());
        painter.setMask(before ? before->intersection(area) : area);
    }
    if (_filters.empty())
        draw(painter, place, faded);
    else
        drawFiltered(painter, place, faded);
    // Siblings drawn next must not inherit this mask.
    painter.setMask(before);
}

void DisplayObject::drawFiltered(Painter& painter, const Transform& place, const Tint& tint) {
    double reach = 0;
    // Reaches add up, because a filter works on what the one before it has spread.
    for (const auto& filter : _filters) reach += filter->reach();
    Rect area = bounds();
    if (area.isEmpty()) return;
    area = {area.x - reach, area.y - reach, area.width + 2 * reach, area.height + 2 * reach};

    const double scale = std::min(std::sqrt(std::abs(place.a * place.d - place.b * place.c)),
                                  LARGEST_RASTER / std::max(area.width, area.height));
    if (scale <= 0) return;
    // An ancestor that merely moves leaves the scale alone, so the picture is used again.
    if (!_filtered || _filtered->scale != scale) {
        Raster raster(static_cast<int>(std::ceil(area.width * scale)),
                      static_cast<int>(std::ceil(area.height * scale)));
        RasterPainter inside(raster);
        // Drawn without the tint, which is applied to the finished picture below; a parent's
        // fading therefore needs no new raster.
        draw(inside, Transform::move(-area.x, -area.y).then(Transform::scale(scale, scale)), {});
        for (const auto& filter : _filters) filter->apply(raster, scale);
        // Whole pixels were rounded up, so the area grows to match: 10.5 units at scale 1 take 11
        // pixels and are shown 11 wide, not squeezed.
        area.width = raster.width() / scale;
        area.height = raster.height() / scale;
        _filtered = std::make_shared<Filtered>(Filtered{raster.picture(), area, scale});
    }
    painter.draw(_filtered->picture, _filtered->area, place, tint);
}

bool DisplayObject::isMaskedAt(const Point& point) const {
    return _mask && !_mask->bounds().contains(_mask->fromStage(toStage(point)));
}

DisplayObject::Found DisplayObject::find(const Point& point) {
    // A point outside the mask counts for no ancestor either.
    if (!_visible || _isMask || !covers(point) || isMaskedAt(point)) return {};
    return _mouseEnabled ? Found{this, false} : Found{nullptr, true};
}

void DisplayObject::onDispose() {
    removeFromParent();
    _mask.reset();
    Object::onDispose();
}

}  // namespace brinvale
