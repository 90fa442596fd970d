/*
 * Declares the window that crews an outpost. It holds no state of its own beside its controls: the
 * outpost and the trip are asked for anew at each redraw.
 */
#pragma once

#include "client/ui/control/send/BaseSendShip.h"

namespace brinvale {

class OutpostModel;

/// Brings an outpost its crew, and discovers it when that is complete.
class OutpostSendShip : public BaseSendShip {
public:
    OutpostSendShip()
        : BaseSendShip({.openSound = FxKey::OUTPOST_DESTINATION_OPEN,
                        .isBesidePlace = true,
                        .isClosedByOk = true,
                        .clicksOnSend = true}) {}
    void init() override;
    void start() override;

private:
    OutpostModel& outpost() const;
    void showPlace() override;
    Trip updateView() override;
    void castOff(ShipModel& ship, const Trip& trip) override;
    // Bound to btnDiscover; closes the window even if there is nothing to confirm.
    void discover();

    Component<IHaveText> _lblFlavour, _lblProgressValue, _lblDeliver, _lblDeliverValue, _lblXp, _lblMissingLevel;
    Component<IHaveInteraction> _btnDiscover;
};

}  // namespace brinvale
