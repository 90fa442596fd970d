/*
 * Works out the rectangle of light around whatever the guide points at. holeAround() tells the
 * kind of target by casting and passes it on to one of three helpers: for things in the city or on
 * the map, for windows, or for controls. World targets go through the screen's camera, the others
 * through their own bounds, and both paths end in holeAt() in UI units. Nothing is kept between
 * calls, so a moving target has to be asked about again.
 */
#include "client/ui/control/guide/GuideHole.h"

#include <algorithm>
#include <cmath>

#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/map/MapLocationModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/render/city/CityScreen.h"
#include "client/render/map/MapScreen.h"
#include "client/ui/BaseViewController.h"
#include "client/ui/UIService.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"
#include "ui/controls/Button.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

constexpr double WINDOW_HOLE_FACTOR = 1.5;  // an oval this much larger takes in the corners
constexpr double BUTTON_HOLE_MARGIN = 40;   // at the least, on every screen
constexpr double LIST_HOLE_DEPTH = 70;

// Size and centre are cut to whole numbers first, then the corner is floored. A centre of (100.7,
// 50.2) with a size of 45.9 by 30 gives width 45, x = floor(100 - 22.5) = 77 and y = 35. Whole
// numbers also let a caller compare two holes and skip those that have not changed.
Rect holeAt(const Point& centre, double width, double height) {
    width = std::trunc(width), height = std::trunc(height);
    return {std::floor(std::trunc(centre.x) - width / 2), std::floor(std::trunc(centre.y) - height / 2), width, height};
}

/// The size is the world's.
Rect holeInWorld(const BaseScreen& screen, const Vector2D& iso, int width, int height) {
    // Zoom and stage size are both divided by the device scale, so the centre comes out in UI
    // units. The hole grows with the zoom: a width of 200 at camera zoom 1 and device scale 2
    // becomes 100.
    const UIFramework& framework = context().uiFactory().framework();
    const double scale = framework.deviceScale(), zoom = screen.cameraZoom() / scale;
    const Vector2D centre =
        Utils::isoToScreen(iso, screen.cameraX(), screen.cameraY(), zoom, std::trunc(framework.stageWidth() / scale),
                           std::trunc(framework.stageHeight() / scale));
    return holeAt({centre.x, centre.y}, width * zoom, height * zoom);
}

std::optional<Rect> holeOnWindow(const BaseViewController& window, double width, double height) {
    if (!context().ui().isShown(window.id())) return std::nullopt;
    // The bounds are read without a check, so the test for a shown window has to stay ahead of
    // this.
    const UIRectangle box = *window.viewBounds();
    // For these three the size asked for gives way to that of the whole window: a box of 400 by
    // 300 ends as an oval of 600 by 450.
    for (const UIView* whole : {&UIView::DAILY_QUESTS, &UIView::SHIPTREASURE_CARGO, &UIView::STORAGE})
        if (window.id().is(*whole)) width = box.width, height = box.height;
    return holeAt({box.x + box.width / 2, box.y + box.height / 2}, width * WINDOW_HOLE_FACTOR,
                  height * WINDOW_HOLE_FACTOR);
}

// The first cast that fits decides how the size is read. A button is covered with 20 units to
// spare on each side even if no size is given: 100 by 50 becomes 140 by 90. A label has its hole
// centred on its left edge, a list near its top, and a group takes its own size whatever was
// asked.
std::optional<Rect> holeOnControl(const IBaseControl& control, double width, double height) {
    const Point corner = control.localToGlobal({});
    const Point middle{corner.x + control.width() / 2, corner.y + control.height() / 2};
    if (dynamic_cast<const Button*>(&control))
        return holeAt(middle, std::max(width, control.width() + BUTTON_HOLE_MARGIN),
                      std::max(height, control.height() + BUTTON_HOLE_MARGIN));
    if (dynamic_cast<const Label*>(&control))
        return holeAt({corner.x, middle.y}, width * WINDOW_HOLE_FACTOR, height * WINDOW_HOLE_FACTOR);
    if (dynamic_cast<const ListControl*>(&control))
        return holeAt({middle.x, corner.y + LIST_HOLE_DEPTH}, width, height);
    if (dynamic_cast<const Group*>(&control)) return holeAt(middle, control.width(), control.height());
    return std::nullopt;
}

}  // namespace

// World targets get the size as it was given, since holeInWorld() scales it with the zoom. A
// disposed target is turned away before its position is read.
std::optional<Rect> holeAround(const Object& target, int width, int height) {
    if (target.isDisposed()) return std::nullopt;
    const BaseScreen& city = context().cityScreen();
    if (const auto* boat = dynamic_cast<const BoatModel*>(&target))
        return holeInWorld(city, {boat->isoX(), boat->isoY()}, width, height);
    if (const auto* ship = dynamic_cast<const ShipModel*>(&target))
        return holeInWorld(city, {ship->isoX(), ship->isoY()}, width, height);
    if (const auto* building = dynamic_cast<const BuildingModel*>(&target))
        return holeInWorld(city, {building->horizontalCenter(), building->verticalCenter()}, width, height);
    if (const auto* place = dynamic_cast<const MapLocationModel*>(&target))
        return holeInWorld(context().mapScreen(), {place->isoX(), place->isoY()}, width, height);

    const double scale = context().uiFactory().framework().deviceScale();
    // Windows and controls are measured in UI units already, so here the size is divided by the
    // device scale: 300 at a scale of 2 is 150.
    const double wide = std::trunc(width / scale), high = std::trunc(height / scale);
    if (const auto* window = dynamic_cast<const BaseViewController*>(&target)) return holeOnWindow(*window, wide, high);
    if (const auto* control = dynamic_cast<const IBaseControl*>(&target)) return holeOnControl(*control, wide, high);
    return std::nullopt;
}

}  // namespace brinvale
