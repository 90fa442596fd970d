#pragma once

#include "client/ui/BaseViewController.h"
#include "engine/Geometry.h"

namespace brinvale {

class BuildingModel;
class IInteractable;

/// Moves a building over the tiles with the finger, and ends that as a purchase, a move, or nothing at all. It is a
/// window with nothing in it, so that it goes when the city does.
class BuildingBuilder : public BaseViewController {
public:
    /// One that stands off the grid has its place already: a new one is bought at once.
    void startPlacement(BuildingModel& building);
    /// Buys a new building, or tells the server of the move. Whoever calls has seen that the place is free.
    void finishPlacement();
    /// Takes a new building away, and puts any other back.
    void cancelPlacement();
    /// The player turns to something else. A building that was moved stays if it may, and one that wasn't paid goes.
    void settlePlacement();

    /// A press on the building picks it up; the point is the stage's.
    void onMouseDown(const IInteractable* thing, const Point& pointer);
    void onMouseUp();

    /// nullptr while none is being placed.
    BuildingModel* building() const { return _building.get(); }
    bool wasMoved() const;

    void close() override;

private:
    void follow(double x, double y);
    void step();
    void putDown();
    void setNotBuilding();

    Ref<BuildingModel> _building;
    int _startTileX = 0, _startTileY = 0;
    Point _pointer;
    Point _grip;  // from the finger to the building, in the world
    bool _isDragging = false;
};

}  // namespace brinvale
