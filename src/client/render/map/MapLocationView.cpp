/*
 * Shows places as landmarks: a view finds its picture by the atlas and its model, and reads
 * position and lock from the model at each drawing. The model's mouse events set a spring going
 * that changes the scale, by a ticker that removes itself when the target is reached. The list
 * keeps one view for each model, told apart by address, and searches by the models' rectangles,
 * not by the pictures.
 */
#include "client/render/map/MapLocationView.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/model/map/MapLocationModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "engine/Engine.h"

namespace brinvale {

void drawIfSeen(const RenderData& data, const Texture& texture, const Point& iso, double scaleX, double scaleY,
                double alpha) {
    // The signed scale puts the middle on the other side when mirrored: with a pivot of 10 and x
    // 100 it is 90 at scale 1 and 110 at -1. The size needs the scale without its sign.
    const Point middle{iso.x - texture.pivotX() * scaleX, iso.y - texture.pivotY() * scaleY};
    const double width = texture.width() * std::abs(scaleX), height = texture.height() * std::abs(scaleY);
    if (data.view.overlaps({middle.x - width / 2, middle.y - height / 2, width, height}))
        data.context.draw(texture, iso.x, iso.y, scaleX, scaleY, 0, {.alpha = alpha});
}

void MapLocationView::init() {
    _model->addEventListener(MapLocationModelEvent::MOUSE_OVER, on<&MapLocationView::playOver>(this));
    _model->addEventListener(MapLocationModelEvent::MOUSE_OUT, on<&MapLocationView::playOut>(this));
}

void MapLocationView::swapTheme(std::string_view atlas) {
    const auto find = [atlas](const std::string& name) {
        return Engine::instance().textures().find(std::string(atlas) + "_" + name);
    };
    // Assigned even when nothing is found, so a place missing from the new atlas vanishes and
    // doesn't keep its old picture.
    _texture = find(_model->texture());
    if (!_texture && _model->objectType() == ObjectType::SHIPWRECK) _texture = find("shipwreck");
    if (!_texture)
        log.warn("MapLocationView.updateTexture: Missing texture {0} from atlas {1}", {_model->texture(), atlas});
}

void MapLocationView::render(const RenderData& data, const Texture* padlock) const {
    if (!_texture) return;
    const Point middle{_model->isoX(), _model->isoY()};
    drawIfSeen(data, *_texture, middle, _scale, _scale);
    if (padlock && _model->isLocked()) drawIfSeen(data, *padlock, middle, _scale, _scale);
}

void MapLocationView::springTo(double target) {
    _target = target;
    // Only the speed starts afresh. The scale stays as it is, so a spring turned round midway goes
    // on from there without a jump.
    _step = 0;
    context().synchronizedTime().addTicker(on<&MapLocationView::stepSpring>(this));
}

void MapLocationView::stepSpring() {
    constexpr double FLEX = 0.7, DRAG = 0.2;  // what a frame keeps of the step, and adds of the way that is left
    // From 0.9 to 1.1 the first step is 0.04, giving 0.94; the next is 0.028 + 0.032, giving 1.0.
    // The fourth frame reaches about 1.113, so it swings past the target before it settles.
    _step = _step * FLEX + (_target - _scale) * DRAG;
    _scale += _step;
    // Compared in hundredths, so a target has to be a whole number of hundredths, or the ticker
    // would never stop.
    if (roundHalfUp(_scale * 100) / 100 != _target) return;
    _scale = _target;
    context().synchronizedTime().removeTicker(on<&MapLocationView::stepSpring>(this));
}

void MapLocationViews::add(const Ref<MapLocationModel>& place, std::string_view atlas) {
    if (!viewOf(*place)) _views.emplace_back(make<MapLocationView>(place))->swapTheme(atlas);
}

void MapLocationViews::remove(const MapLocationModel& place) {
    std::erase_if(_views, [&](const auto& view) { return &view->model() == &place; });
}

MapLocationView* MapLocationViews::viewOf(const MapLocationModel& place) const {
    const auto found = std::ranges::find(_views, &place, [](const auto& view) { return &view->model(); });
    return found == _views.end() ? nullptr : found->get();
}

MapLocationModel* MapLocationViews::placeAt(const Point& iso) const {
    for (const auto& view : _views)
        if (isWithinEdges(iso, view->model())) return &view->model();
    return nullptr;
}

}  // namespace brinvale
