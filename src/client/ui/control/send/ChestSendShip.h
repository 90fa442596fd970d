#pragma once

#include "client/ui/control/send/BaseSendShip.h"

namespace brinvale {

struct MapModelEvent;
struct OutpostsModelEvent;

/// What the windows of wrecks and treasures share: one ship fetches a closed chest, and the window goes with its place.
class ChestSendShip : public BaseSendShip {
protected:
    ChestSendShip(std::string chestId, std::string placeId);

    Trip updateView() override;

private:
    void showPlace() override;

    Ref<Thumbnail> _chest, _island;
    Component<Image> _imgChest, _imgIsland;
};

class ShipwreckSendShip : public ChestSendShip {
public:
    ShipwreckSendShip() : ChestSendShip("imgChest", "imgShipwreck") {}
    void start() override;

private:
    void castOff(ShipModel& ship, const Trip& trip) override;
    void onUpdated(const MapModelEvent& event);
    void onGone(const MapModelEvent& event);
};

class ShiptreasureSendShip : public ChestSendShip {
public:
    ShiptreasureSendShip() : ChestSendShip("imgGift", "imgShipTreasure") {}
    void start() override;

private:
    Trip updateView() override;
    void castOff(ShipModel& ship, const Trip& trip) override;
    void onHidden(const OutpostsModelEvent& event);
};

}  // namespace brinvale
