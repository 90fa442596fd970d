#pragma once

#include "client/ui/control/behaviour/SendShipTraits.h"

namespace brinvale {

/// Sells the sailors whom a trip lacks, or lets the ship sail without them. The window below it does the sending.
class BuySailors : public ViewController<BuySailorsData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const BuySailorsData& data) override;
    int gemsRequired() const;
    void buy();
    void purchase();
    void sail();

    Component<IHaveInteraction> _btnBuy, _btnSail;
    Component<IHaveText> _lblAmount, _lblInfo;
};

}  // namespace brinvale
