/*
 * Declares the window that sends ships to an upgradeable site as a special case of the general
 * send window: the constructor hands the base its sounds and its habits for closing and sending,
 * and the overrides supply what differs, namely how the place is shown, which trip results from
 * the view and how a ship casts off.
 */
#pragma once

#include "client/ui/control/send/BaseSendShip.h"

namespace brinvale {

class UpgradeableModel;
struct MapModelEvent;

/// Fetches a site's material, and confirms its level when that is emptied.
class UpgradeableSendShip : public BaseSendShip {
public:
    UpgradeableSendShip()
        : BaseSendShip({.openSound = FxKey::DESTINATION_OPEN,
                        .closeSound = FxKey::DESTINATION_CLOSE,
                        .isBesidePlace = true,
                        .isClosedByOk = true,
                        .clicksOnSend = true}) {}
    void init() override;
    void start() override;

private:
    UpgradeableModel& site() const;
    void showPlace() override;
    Trip updateView() override;
    void showLevel();
    void castOff(ShipModel& ship, const Trip& trip) override;
    void confirm();
    void onLocationsUpdated(const MapModelEvent& event);

    Component<IHaveText> _lblLevel, _lblRemainingAmount, _lblProfit, _lblCapacity, _lblFlavourText, _lblProgress,
        _lblXp;
    Component<Image> _imgDestination, _imgProfit, _imgBigProfit;
    Component<IHaveInteraction> _btnConfirm;
};

}  // namespace brinvale
