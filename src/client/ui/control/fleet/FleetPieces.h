#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/game/enum/ObjectType.h"
#include "client/ui/BaseViewController.h"

// What the fleet bar and the fleet list have in common.

namespace brinvale {

class ListControl;
class MapLocationModel;
class ShipModel;

/// The base of both. They belong to the map: they close with it, and the ships lose their focus then.
class FleetView : public BaseViewController {
public:
    void init() override;
    void start() final;
    void close() override;

protected:
    /// In place of start(); it isn't called in the city, where the window closes again.
    virtual void startOnMap() = 0;
    /// Scrolls no further than it takes to show all of the ship's row.
    void bringIntoView(const Ref<ShipModel>& ship) const;

    Component<IHaveInteraction> _btnClose;
    Component<ListControl> _lstShips;
    Component<IBaseControl> _grpRoot;
    Component<IHaveText> _lblCapacity;
};

/// What a ship is shown to carry.
struct FleetLoad {
    ObjectType type;
    std::string defId{};
    double amount = 0;

    /// The goods or the sailors that it takes to a contract or an outpost.
    static FleetLoad deliveredBy(const ShipModel& ship, const MapLocationModel& place);
};

/// The kind of a place in the views' states: "DESTINATION" where something is fetched or traded, "SHIPWRECK" where a
/// chest lies, "CONTRACTOR", "SOCIAL", "GLOBAL", "OUTPOST", and "EMPTY" for none.
std::string destinationState(const MapLocationModel* place);
bool isContractOfRandomFriend(const MapLocationModel* place);

std::int32_t totalCapacity(const std::vector<Ref<ShipModel>>& ships);
void showShipStars(Group& row, const ShipModel& ship);

/// In gems, now; 0 when its voyage can't be hurried.
std::int32_t speedUpPrice(const ShipModel& ship);
/// The price as the player is told it.
std::string speedUpText(const ShipModel& ship);
/// Brings it home for the price of the moment at which the player agrees. Beginners are neither asked nor charged.
void speedUpShip(ShipModel& ship);

bool canCallBack(const ShipModel& ship);
/// Does nothing once that is too late.
void callBack(ShipModel& ship);

}  // namespace brinvale
