#pragma once

#include "client/ui/BaseViewController.h"

// The HUD's traits for what lasts only a while: each is a button with a countdown.

namespace brinvale {

class ColumnPlace;
class Countdown;
class EventModel;
class GiftDefinition;
class Tween;

/// The next gift of the game data: announced with a countdown, then to be claimed until its end.
class GiftHUDControl : public BaseViewController {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void search();
    void refresh();
    void showTime(const std::string& time);
    void startPulse();
    void endPulse();
    void forgetTimes();

    Component<IHaveInteraction> _btnGift;
    Component<IBaseControl> _grpGift, _imgGift, _grpGiftBackground, _imgGiftBackground;
    Component<IHaveText> _lblGiftTime, _tooltipBirthday;
    Ref<ColumnPlace> _place;
    Ref<GiftDefinition> _gift;
    Ref<Countdown> _countdown;
    Ref<Tween> _pulse;
};

/// Shown while a product of the gem shop is on sale.
class SummerSaleHUDControl : public BaseViewController {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void check();

    Component<IBaseControl> _grpSummerSale;
    Component<IHaveInteraction> _btnSummerSale;
    Component<IHaveText> _lblSaleTime;
    Ref<Countdown> _countdown;
};

/// Shown in the city while a special pack is offered. The window of a pack that the player hasn't seen opens by itself.
class SpecialPackHUDControl : public BaseViewController {
public:
    /// It is told whenever the window is asked for.
    explicit SpecialPackHUDControl(Callback<> onOpened) : _onOpened(std::move(onOpened)) {}
    void init() override;
    void start() override;
    void stop() override;

    /// Shows or hides the button, as is due.
    void check();
    /// The same with the next frame, when what is changing now has settled.
    void checkSoon();

private:
    void open();

    Callback<> _onOpened;
    Component<IHaveInteraction> _btnSpecialPack;
    Component<IBaseControl> _imgLightSpecialPack;
    Component<IHaveText> _lblSpecialPackTime;
    Ref<Countdown> _countdown;
    bool _isShowing = false;
};

/// Shown while an event runs whose ship is upgraded for tokens.
class ShipTokenUpgradeControl : public BaseViewController {
public:
    void init() override;
    void start() override;
    void stop() override;

    // For the personal guide: what it points at, and what it presses.
    Component<IBaseControl> grpPersonalGuide;
    Component<IHaveInteraction> btnShipTokenUpgrade;

private:
    void refresh();
    void open();

    Component<IHaveText> _lblEventEndTime;
    Ref<EventModel> _event;
    Ref<Countdown> _countdown;
};

}  // namespace brinvale
