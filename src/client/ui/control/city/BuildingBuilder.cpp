/*
 * Carries a building from being picked up to being put down. At most one placement runs at a time:
 * starting another, or closing, settles the present one first. During a drag the pointer's moves
 * are only noted, and a ticker turns the latest into a tile. A placement ends by sending a
 * command, by undoing the move or by simply letting go, and each way passes through
 * setNotBuilding, which announces the end.
 */
#include "client/ui/control/city/BuildingBuilder.h"

#include "client/command/city/BuildingCommands.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/settings/GridSettings.h"
#include "client/game/utils/Utils.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/render/city/CityScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

void BuildingBuilder::startPlacement(BuildingModel& building) {
    // Starting the same building again keeps the first start tile, so a cancel still leads back
    // there.
    if (&building == _building.get()) return;
    settlePlacement();
    _building = refOf(&building);
    _startTileX = building.tileX();
    _startTileY = building.tileY();
    context().sharedDispatcher().placementStarted.dispatch();
    // A building off the grid has no tile to choose, so its command goes out at once. This comes
    // after placementStarted, so that the end has its beginning.
    if (!building.isOnGrid()) return finishPlacement();
    context().buildablesModel().setPosition(building.objectId(), _startTileX, _startTileY, false);
}

bool BuildingBuilder::wasMoved() const {
    return _building && (_building->tileX() != _startTileX || _building->tileY() != _startTileY);
}

void BuildingBuilder::onMouseDown(const IInteractable* thing, const Point& pointer) {
    if (!_building || thing != _building.get() || _isDragging) return;
    _isDragging = true;
    _pointer = pointer;
    const Point iso = context().cityScreen().getIsoPosition(pointer.x, pointer.y);
    // The distance from pointer to building stays fixed through the drag, so it doesn't jump to
    // the pointer. With the building at (100, 50) and the pointer at (90, 45) the grip is (10, 5);
    // a pointer at (200, 80) then means (210, 85).
    _grip = {_building->isoX() - iso.x, _building->isoY() - iso.y};
    context().cityScreen().setCameraLock(true);
    context().buildablesModel().showUnlockedBuildareaGrid(true);
    mapSignal(context().uiFactory().framework().stage().moved, on<&BuildingBuilder::follow>(this));
    context().synchronizedTime().addTicker(on<&BuildingBuilder::step>(this));
}

// Several moves between two ticks cost one change of position, made in step().
void BuildingBuilder::follow(double x, double y) { _pointer = {x, y}; }

void BuildingBuilder::step() {
    const GridSettings& grid = context().gridSettings();
    const Point iso = context().cityScreen().getIsoPosition(_pointer.x, _pointer.y);
    // A building's point is the near corner of its tile. From the middle of that tile it takes the same way to the next
    // on every side, and a finger that trembles moves nothing.
    const Vector2D tile = Utils::isoToTwoD(iso.x + _grip.x, iso.y + _grip.y - grid.tileHeightHalf(),
                                           grid.tileWidthHalf(), grid.tileHeightHalf(), grid.offsetX(), grid.offsetY());
    context().buildablesModel().setPosition(_building->objectId(), toInt32(tile.x), toInt32(tile.y), true);
}

void BuildingBuilder::onMouseUp() {
    // Runs more than once for each placement, through putDown and setNotBuilding, so only the
    // first call after a drag undoes anything. The building must still be set here.
    if (!std::exchange(_isDragging, false)) return;
    context().cityScreen().setCameraLock(false);
    context().buildablesModel().showUnlockedBuildareaGrid(false);
    unmapSignal(context().uiFactory().framework().stage().moved, on<&BuildingBuilder::follow>(this));
    context().synchronizedTime().removeTicker(on<&BuildingBuilder::step>(this));
    // A colliding building keeps its type, which settlePlacement reads later.
    if (_building->collisionType() == BuildingModel::NOT_COLLIDING)
        _building->setCollisionType(BuildingModel::NONE_COLLISION);
}

void BuildingBuilder::finishPlacement() {
    if (!_building) return;
    putDown();
    if (_building->isNew())
        NewBuildingPlacementCommand{*_building};
    else
        MoveBuildingPlacementCommand{*_building};
    setNotBuilding();
}

void BuildingBuilder::cancelPlacement() {
    if (!_building) return;
    putDown();
    // A new building has no earlier place to return to, so it is removed.
    if (_building->isNew())
        context().buildablesModel().removeBuilding(_building->objectId());
    else
        context().buildablesModel().setPosition(_building->objectId(), _startTileX, _startTileY, false);
    setNotBuilding();
}

void BuildingBuilder::settlePlacement() {
    if (!_building) return;
    // Read before putDown resets the collision type. A new building is dropped even where it fits,
    // as nobody confirmed it.
    if (_building->isNew() || _building->collisionType() == BuildingModel::COLLIDING) return cancelPlacement();
    // Dragged from tile (4, 7) and back to it, a building counts as not moved, and no command is
    // sent.
    wasMoved() ? finishPlacement() : setNotBuilding();
}

void BuildingBuilder::putDown() {
    playFx(FxKey::BUILDING_PLACED);
    onMouseUp();
    _building->setCollisionType(BuildingModel::NONE_COLLISION);
}

void BuildingBuilder::setNotBuilding() {
    onMouseUp();
    _building = nullptr;
    // Sent last, so a listener that starts another placement finds this one over.
    context().sharedDispatcher().placementFinished.dispatch();
}

void BuildingBuilder::close() {
    // When the whole run ends, nobody is left to tell.
    if (!context().ui().isDisposed()) settlePlacement();
    BaseViewController::close();
}

}  // namespace brinvale
