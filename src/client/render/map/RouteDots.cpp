/*
 * Draws the shown routes as dots, and places the dots anew only when the routes have changed. For
 * this, render compares the routes with those noted in _routes, by their order and by the address
 * of their points.
 */
#include "client/render/map/RouteDots.h"

#include <algorithm>
#include <cmath>

#include "client/model/map/MapLocationModel.h"
#include "client/render/map/MapLocationView.h"

namespace brinvale {

template <class Visit>
void RouteDots::forEachRoute(Visit visit) const {
    for (const MapLocationViews* places : _places)
        for (const auto& view : *places)
            if (view->model().drawPath()) visit(view->model().points());
}

void RouteDots::render(const RenderData& data, const Texture& dot) {
    if (haveRoutesChanged()) placeDots();
    for (const Vector2D& point : _dots) drawIfSeen(data, dot, {point.x, point.y});
}

bool RouteDots::haveRoutesChanged() const {
    std::size_t count = 0;
    bool areSame = true;
    forEachRoute([&](std::span<const Vector2D> points) {
        // The count is tested first, so that a longer list isn't read past the end of _routes.
        // Routes that are gone from the end show in the last comparison.
        areSame &= count < _routes.size() && _routes[count] == points.data();
        ++count;
    });
    return !areSame || count != _routes.size();
}

void RouteDots::placeDots() {
    constexpr double ROOM = 26;  // on its own, a route has its dots farther apart
    _routes.clear();
    _dots.clear();
    forEachRoute([this](std::span<const Vector2D> points) {
        _routes.push_back(points.data());
        // Only dots of earlier routes push a point out, so a route doesn't thin itself. The first
        // route keeps all its points, and a later point 10 units from one of them is dropped.
        const std::size_t ofOthers = _dots.size();
        for (const Vector2D& point : points) {
            const auto isNear = [&](const Vector2D& dot) {
                return std::hypot(dot.x - point.x, dot.y - point.y) < ROOM;
            };
            if (std::ranges::none_of(std::span(_dots).first(ofOthers), isNear)) _dots.push_back(point);
        }
    });
}

}  // namespace brinvale
