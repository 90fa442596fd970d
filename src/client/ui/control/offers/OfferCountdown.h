#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/offers/OffersData.h"

namespace brinvale {

class Countdown;

/// Hangs below the ship of an offer for as long as that lies at its berth, and tells how long it will stay.
class OfferCountdown : public ViewController<OfferShipData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const OfferShipData& data) override;
    void onShipStateChanged();

    Component<IHaveText> _lblText, _lblTime;
    Component<IBaseControl> _imgTime;
    Ref<Countdown> _countdown;
};

}  // namespace brinvale
