/*
 * Holds three helpers for the windows that send a ship: a hint to choose a ship, an offer to buy
 * missing sailors, and the placing of a window beside a map location. The placing turns map
 * coordinates into UI units, lets cornerBeside() pick a side, and then clamps the corner so that
 * the HUD stays free. It remembers the location weakly and repeats the work when the fleet bar or
 * the stage changes.
 */
#include "client/ui/control/behaviour/SendShipTraits.h"

#include <algorithm>
#include <cmath>

#include "client/config/GameContext.h"
#include "client/model/map/MapLocationModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/IWorldScreen.h"
#include "client/ui/UIService.h"
#include "client/ui/control/common/CommonData.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "ui/UIFactory.h"

namespace brinvale {

namespace {

constexpr double STAGE_MARGIN = 50;
constexpr double MARGIN_BELOW_CHOSEN_SHIP = 180;
/// What the HUD and the chosen ship take at the upper and the lower edge, in UI units.
constexpr double HUD_ROOM_ABOVE = 124, HUD_ROOM_BELOW = 180;
/// Above the fleet bar a small screen has no more to give.
constexpr double LEAST_ROOM_ABOVE = 84;

struct OpenWindowPurchaseSailorsTask : Task {
    explicit OpenWindowPurchaseSailorsTask(int missing) : Task("open_window_purchase_sailors") {
        set("amount", missing);
    }
};

}  // namespace

void TraitChooseShipFirst::start() {
    BaseViewController::start();
    if (_btnSendDisabled) mapSignal(_btnSendDisabled->onMouseUp(), on<&TraitChooseShipFirst::hint>(this));
}

void TraitChooseShipFirst::hint() {
    if (context().ui().isAnyShown(UIView::SELECT_DESTINATION_HINT)) return;  // it says the same
    context().ui().showAt(UIView::TEXT_HINT, WindowLayer::LAST_WORLD_LAYER, *viewBounds(), TextHintData{{"MUI004"}});
}

void OpensBuySailors::start() {
    BaseViewController::start();
    mapButton(_btnBuy, on<&OpensBuySailors::offer>(this));
}

// The count is stored on each call, for offer() to pass on. The report goes out once in this
// object's life: after 0, 5, 0, 3 it has been sent for the 5 alone, as the flag is not touched
// while nothing is missing.
void OpensBuySailors::setMissingSailors(int missing) {
    _missingSailors = missing;
    if (missing > 0 && !std::exchange(_hasReported, true))
        context().communicationStack().addTask(OpenWindowPurchaseSailorsTask(missing));
}

void OpensBuySailors::offer() {
    context().ui().show(UIView::BUY_SAILORS, WindowLayer::WINDOW2, BuySailorsData{_missingSailors, true});
}

void PositionToMapLocation::start() {
    BaseViewController::start();
    if (auto* map = MapScreenUIControl::current())
        mapSignal(map->onFleetBar, on<&PositionToMapLocation::placeAgain>(this));
    mapSignal(
        context().uiFactory().framework().stage().resized, on(this, "resized", [this] {
            context().synchronizedTime().nextFrame(on<&PositionToMapLocation::placeAgain>(this));  // after the map
        }));
}

// Does nothing before the first place(), or once the location is gone.
void PositionToMapLocation::placeAgain() {
    if (const auto location = _location.lock()) place(*location);
}

void PositionToMapLocation::place(const MapLocationModel& location) {
    _location = weakOf(&location);
    const IWorldScreen* map = context().ui().currentScreen();
    if (!map) return;
    const UIFramework& framework = context().uiFactory().framework();
    const Point stage{framework.stageWidth(), framework.stageHeight()};
    const double zoom = map->cameraZoom(), scale = framework.deviceScale();
    // Stage pixels are measured from the camera at the middle, then divided by the device scale.
    // With left 1000, camera 900, zoom 0.5, a stage 1200 wide and scale 2, x is (100 * 0.5 + 600)
    // / 2 = 325.
    const Rect area{((location.left() - map->cameraX()) * zoom + stage.x / 2) / scale,
                    ((location.top() - map->cameraY()) * zoom + stage.y / 2) / scale,
                    (location.right() - location.left()) * zoom / scale,
                    (location.bottom() - location.top()) * zoom / scale};
    const double topMargin = context().vesselsModel().getSendShipData() ? MARGIN_BELOW_CHOSEN_SHIP : STAGE_MARGIN;

    IBaseControl& root = *view()->root();
    const Point corner = cornerBeside(area, {root.width(), root.height()}, stage, scale, topMargin);
    // The place may have left the screen since it was tapped.
    root.setX(std::max(std::min(corner.x, stage.x / scale - STAGE_MARGIN - root.width()), STAGE_MARGIN));
    const auto* control = MapScreenUIControl::current();
    const double bar = control ? control->fleetBarHeight() : 0;
    // Without a fleet bar 180 units stay free below and 124 above. A bar of 200 raises the first
    // to 200 and lowers the second to 84.
    root.setY(std::max(std::min(corner.y, stage.y / scale - std::max(bar, HUD_ROOM_BELOW) - root.height()),
                       bar > 0 ? LEAST_ROOM_ABOVE : HUD_ROOM_ABOVE));
}

// Left is tried before right, and below before above; if neither passes, that coordinate keeps its
// starting margin. At scale 1, an area starting at 400 and a window 300 wide compare 350 with 300,
// so the window goes left, to x = 100.
Point PositionToMapLocation::cornerBeside(const Rect& area, Point size, Point stage, double deviceScale,
                                          double topMargin) {
    // The margin is in stage pixels already, while edge and extent are in UI units and have to be
    // multiplied first.
    const auto hasRoom = [&](double margin, double edge, double extent) {
        return std::abs(margin - edge * deviceScale) > extent * deviceScale;
    };
    Point corner{STAGE_MARGIN, topMargin};
    if (hasRoom(STAGE_MARGIN, area.x, size.x))
        corner.x = area.x - size.x;
    else if (hasRoom(stage.x - STAGE_MARGIN, area.right(), size.x))
        corner.x = area.right();
    if (hasRoom(stage.y - STAGE_MARGIN, area.bottom(), size.y))
        corner.y = area.bottom();
    else if (hasRoom(topMargin, area.y, size.y))
        corner.y = area.y - size.y;
    return corner;
}

}  // namespace brinvale
