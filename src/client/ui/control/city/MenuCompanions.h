#pragma once

#include "client/ui/control/city/BuildingBubble.h"

// The two windows that open and close with the building menu. Taps go through both.
namespace brinvale {

class Tween;

/// Sets the building off from the city: the menu's ring, a shade out to the world's edges, and arrows where it can be
/// moved.
class BuildingOverlay : public BuildingBubble {
public:
    void init() override;
    /// The scale is UI units for one of the world.
    void updateSize(const IBaseControl& menu, double ringSize, double scale);
    void show();
    void hide() { fade(0); }

private:
    void fill() override;
    void fade(double alpha);

    Component<Group> _grpRoot;
    Component<IBaseControl> _imgCenter, _imgLeft, _imgRight, _imgTop, _imgBottom, _imgRing, _grpArrows;
};

/// The places between which the hand glides, as children of the menu's root.
struct BuildingHandData {
    Ref<IBaseControl> from, to;
};

/// Shows how a production is started, three times at most.
class BuildingHand : public ViewController<BuildingHandData> {
public:
    void init() override;
    void stop() override;
    void updateSize(const IBaseControl& menu);
    void show();
    void hide();

private:
    void setData(const BuildingHandData& data) override;
    Point placeOver(const IBaseControl& control) const;

    Component<IBaseControl> _grpRoot, _imgHand;
    Ref<Tween> _pass;
    int _showCount = 0;
};

}  // namespace brinvale
