#pragma once

#include <span>

#include "client/ui/control/BaseController.h"

namespace brinvale {

class BoatModel;
class BuildingModel;
class ShipModel;
struct BuildablesModelEvent;
struct VesselsModelEvent;

/// Decides which bubble hangs over what, from when it is made until its stop(). A thing has at most one of a kind.
class CityBubbles : public BaseController {
public:
    /// So many arrows point at upgrades that the player can pay for.
    static constexpr std::size_t TOTAL_BUILDING_UPGRADE_NOTIFICATION = 3;

    void init() override;

private:
    void watch(BuildingModel& building);
    void watch(BoatModel& boat);
    void onBuildingsAdded(const BuildablesModelEvent& event);
    void onBuildingsUpgraded(const BuildablesModelEvent& event);
    void onBoatsAdded(const VesselsModelEvent& event);
    void onShipStateChanged();

    void processBuilding(BuildingModel& building);
    void processBigWorkshop(BuildingModel& building);
    void processBoat(BoatModel& boat);
    void processBoatDocks();
    void processBuildAreas();
    void processLighthouse();
    void processOfferShips(std::span<const Ref<ShipModel>> ships);
    void processUpgradeNotifications();
    void offerBigWorkshop();
};

}  // namespace brinvale
