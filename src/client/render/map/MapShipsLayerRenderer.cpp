/*
 * Keeps a view for each ship that is under way, and draws it. Ships come in through init and the
 * fleet's event. From then on handleState launches or drops a view at each change of state, and
 * launch starts it at the point of the voyage that the synchronized clock gives. The order of
 * _views, which updateFocus sets, is the order of drawing.
 */
#include "client/render/map/MapShipsLayerRenderer.h"

#include <algorithm>
#include <cmath>

#include "client/config/GameContext.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/PassOn.h"
#include "client/render/Space.h"
#include "client/render/map/ShipMapView.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

void MapShipsLayerRenderer::init() {
    VesselsModel& fleet = context().vesselsModel();
    // The event brings later ships, and the call below those that the fleet has already.
    passOn<&MapShipsLayerRenderer::addShips>(fleet, VesselsModelEvent::SHIP_ADDED, &VesselsModelEvent::ships, this);
    addShips(fleet.getShips());
}

void MapShipsLayerRenderer::addShips(const std::vector<Ref<ShipModel>>& ships) {
    for (const auto& ship : ships) {
        ship->addEventListener(ShipModelEvent::STATE_CHANGED, on<&MapShipsLayerRenderer::onStateChanged>(this));
        handleState(*ship);
    }
}

void MapShipsLayerRenderer::onStateChanged(const Event& event) { handleState(dynamic_cast<ShipModel&>(*event.target)); }

void MapShipsLayerRenderer::handleState(ShipModel& ship) {
    // TO_DEPOT falls through both branches, so a view that is there sails on. In other states the
    // ship loses its view.
    if (ship.state() == ShipModel::FROM_DOCKS || ship.state() == ShipModel::AT_SEA)
        launch(ship);
    else if (ship.state() != ShipModel::TO_DEPOT)
        std::erase_if(_views, [&](const auto& view) { return &view->model() == &ship; });
}

void MapShipsLayerRenderer::launch(ShipModel& ship) {
    // A ship comes here both from the docks and at sea, and viewOf keeps it from getting a second
    // view. ShipMapView reads the path unchecked, so a ship without one must stop here.
    if (viewOf(ship.objectId()) || !ship.getPath() || ship.getPath()->points().size() < 2) return;
    const std::int64_t passed = context().synchronizedTime().timestamp() - ship.sentTimestamp();
    if (passed >= ship.travelTime()) return;

    const Ref<ShipMapView> view = _views.emplace_back(make<ShipMapView>(refOf(&ship)));
    // With a travel time of 600 and 400 passed, the ship is 100 into its way home. With 200 passed
    // it is still on its way out, and the view turns home by itself.
    if (const int half = ship.travelTime() / 2; passed > half)
        view->setSailToCity(double(passed - half));
    else
        view->setSailToDestination(double(passed));
}

void MapShipsLayerRenderer::updateFocus(double delay) {
    for (const auto& view : _views) view->updateFocus(delay);
    // false sorts before true, so the ship in focus comes last and is drawn over the others. The
    // stable sort keeps the rest from changing places.
    std::ranges::stable_sort(_views, {}, [](const auto& view) { return view->model().isFocusedIn(); });
}

void MapShipsLayerRenderer::render(const RenderData& data) {
    const glm::mat4 camera = space::cameraMatrix();
    for (const auto& view : _views) {
        if (view->state() == ShipMapView::IDLE || (_hidesShips && !view->model().isFocusedIn())) continue;
        view->render(data.context, camera, data.deltaTime, data.view);
    }
}

ShipMapView* MapShipsLayerRenderer::viewOf(std::string_view objectId) const {
    const auto found =
        std::ranges::find_if(_views, [objectId](const auto& view) { return view->model().objectId() == objectId; });
    return found == _views.end() ? nullptr : found->get();
}

std::optional<Point> MapShipsLayerRenderer::getShipPosition(std::string_view objectId) const {
    const ShipMapView* view = viewOf(objectId);
    return view ? std::optional(Point{view->isoX(), view->isoY()}) : std::nullopt;
}

ShipMapView* MapShipsLayerRenderer::getShipAtIso(const Point& iso) const {
    // This is 30 * 1.5 = 45 units of the world, also for a ship that has grown in focus.
    constexpr double REACH = ShipMapView::BOUNDS_SIZE * ShipMapView::DEFAULT_SCALE;
    for (const auto& view : _views)
        if (std::hypot(view->isoX() - iso.x, view->isoY() - iso.y) < REACH) return view.get();
    return nullptr;
}

}  // namespace brinvale
