#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/map/MapData.h"

namespace brinvale {

class CaptainModel;
class Thumbnail;
class Tween;

/// The ship that is chosen for sending, with its captain; it leads to the tavern for another.
class SendShipInfo : public ViewController<SendShipInfoData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const SendShipInfoData& data) override;
    void updateLevel();
    void updateCaptain();
    void showCaptain(const CaptainModel& captain);
    void openTavern();

    Component<Label> _lblShipName, _lblPeople, _lblSize, _lblSlotUsage, _lblCharge, _lblName, _lblBonusAmount, _lblInfo;
    Component<Image> _imgShip, _imgCaptain, _imgBonus;
    Component<IHaveInteraction> _btnAdd, _btnSwitch;
    Ref<Thumbnail> _shipPicture, _captainPicture;
};

/// One line that tells a beginner what to do on the map. It fades in, and goes while a place's window is open.
class SendShipHint : public ViewController<SendShipHintData> {
public:
    void init() override { bind("lblText", _lblText); }
    void start() override;
    void stop() override;

private:
    void setData(const SendShipHintData& data) override;
    void makeRoom();

    Component<Label> _lblText;
    Ref<Tween> _fade;
};

}  // namespace brinvale
