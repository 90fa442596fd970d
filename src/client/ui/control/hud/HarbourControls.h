#pragma once

#include <string_view>

#include "client/ui/BaseViewController.h"

// The HUD's traits for what is on the harbour's water.

namespace brinvale {

class ColumnPlace;
class Countdown;
class LighthouseButton;
class MainHUDControl;
class ShipModel;

/// Shows the lighthouse while ships sail in or wait for a berth. While it is held, the camera follows the next to moor.
class LighthouseHUDControl : public BaseViewController {
public:
    explicit LighthouseHUDControl(const MainHUDControl& hud) : _hud(hud) {}
    void init() override;
    void start() override;
    void stop() override;

    void refresh();

private:
    void startFollowing();
    void follow();
    void stopFollowing();

    const MainHUDControl& _hud;  // holds this
    Component<LighthouseButton> _btnLighthouse;
    Component<IBaseControl> _grpInfoLighthouse;
    Component<IHaveText> _lblInfoLighthouse, _tooltipLighthouse;
    Ref<ShipModel> _followed;
};

/// The special box: the button of the lost treasure. The city shows it for as long as the treasure floats there.
class LostTreasureHUDControl : public BaseViewController {
public:
    void init() override;
    void start() override;
    void stop() override;

    void setShown(bool isShown);
    /// With a state of the LostTreasureModel.
    void mark(std::string_view state);
    void open();

private:
    Component<IHaveInteraction> _btnSpecialBox;
    Component<IBaseControl> _grpSpecialBox, _imgSpecialBox, _imgLightSpecialBox;
    Component<IBaseControl> _imgInfoSpecialBox, _imgUnlockSpecialBox, _grpSpecialBoxTime;
    Component<IHaveText> _lblSpecialBoxTime;
    Ref<ColumnPlace> _place;
    Ref<Countdown> _countdown;
};

}  // namespace brinvale
