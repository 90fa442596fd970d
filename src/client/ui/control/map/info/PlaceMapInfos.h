#pragma once

#include "client/ui/control/map/info/TimedMapInfo.h"

// The overlays of the places that have no contracts.

namespace brinvale {

class HometownMapInfo : public MapLocationInfo {
public:
    HometownMapInfo() : MapLocationInfo(Stays::ALWAYS) {}

private:
    void fill() override;
};

/// Shows the site's material, and how much of it a trip brings.
class UpgradeableMapInfo : public TimedMapInfo {
public:
    void init() override;
    void start() override;

private:
    void fill() override;
    void update() override;
    void tick() override;
    bool isFinished() const override;
    void onConfirmed();
    void onRenewed();
    void chooseEnd();
    void showYield() override;

    Component<Image> _imgMat1;
};

class DealerMapInfo : public TimedMapInfo {
public:
    void init() override;
    void start() override;

private:
    void fill() override;
    void update() override;

    Component<Image> _imgMat1;
};

class MarketplaceMapInfo : public MapLocationInfo {
public:
    void start() override;
    void init() override;

private:
    void fill() override { showTravelTime(); }
};

class ShipwreckMapInfo : public MapLocationInfo {
public:
    ShipwreckMapInfo() : MapLocationInfo(Stays::WITH_NEWS) {}
    void init() override;
    void start() override;

private:
    void fill() override { showTravelTime(); }
};

class ShiptreasureMapInfo : public TimedMapInfo {
public:
    ShiptreasureMapInfo() : TimedMapInfo(Stays::WITH_NEWS) {}

private:
    void fill() override;
};

/// While the outpost is pointed at or highlighted, the fog that it will lift grows thin.
class OutpostMapInfo : public TimedMapInfo {
public:
    OutpostMapInfo() : TimedMapInfo(Stays::ALWAYS) {}
    void start() override;
    void stop() override;

private:
    void fill() override;
    void update() override;
    void tick() override;
    bool isFinished() const override;
    void setPointedAt(bool isPointedAt);
    void thinFog();
    void thickenFog();

    bool _isPointedAt = false;
};

class CrossroadMapInfo : public TimedMapInfo {
public:
    CrossroadMapInfo() : TimedMapInfo(Stays::ALWAYS) {}
    void start() override;

private:
    void fill() override { setCountdown(nextEnd()); }
};

/// Follows a tester's placeholder, and tells its upper left corner.
class MapEditorLocationMapInfo : public MapLocationInfo {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void fill() override;
    void follow();

    Component<Label> _lblTime;
};

}  // namespace brinvale
