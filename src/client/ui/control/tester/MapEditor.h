#pragma once

#include <vector>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/map/MapData.h"

namespace brinvale {

class Group;
class Label;
class ToggleButton;

/// Lets a tester switch clouds of the fog, and try out where a place might lie. It changes only what this run shows.
class MapEditor : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void mapSwitch(ToggleButton& button, bool& flag);
    void switchFog();
    void placeLocation();

    Component<ToggleButton> _btnFogEdit, _btnLocationRemove;
    Component<IHaveInteraction> _btnResetFog, _btnPlaceLocation;
};

/// Writes its key on every cloud that no outpost has lifted. The window's origin lies on the map's.
class FogInfo : public ViewController<FogInfoData> {
public:
    void init() override;
    void start() override;

private:
    struct Key {
        Ref<Label> label;
        Ref<FogModel> cell;
    };

    void setData(const FogInfoData& data) override;
    void placeKeys();

    Component<Group> _grpRoot;
    Component<Label> _lblText;
    std::vector<Key> _keys;
    double _scale = 0;  // for which they are placed
};

}  // namespace brinvale
