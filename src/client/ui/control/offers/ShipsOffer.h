#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/offers/OffersData.h"

namespace brinvale {

class Countdown;
class ShipDefinition;
class Thumbnail;
struct PriceDefinition;

/// Sells the ship of a merchant or of a vintage offer, at what its first level costs. It stays when the offer ends.
class ShipsOffer : public ViewController<OfferShipData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const OfferShipData& data) override;
    void showShip(const ShipDefinition& ship);
    void updatePrice();
    void onBtnBuy();
    void onBtnGemBuy();
    void buy(ShipModel& ship, bool forGems);

    const PriceDefinition& price() const;

    Component<IHaveText> _lblTitle, _lblCountdown, _lblRequirement, _lblDefId, _lblShipName, _lblXp;
    Component<IHaveText> _lblTax, _lblTaxMax, _lblCapacity, _lblCapacityMax, _lblSlotUsage, _lblMat1;
    Component<IHaveInteraction> _btnBuy, _btnGemBuy;
    Component<Image> _imgShip;
    Component<IBaseControl> _imgNew;
    Component<Group> _grpStars;
    Ref<Thumbnail> _picture;
    Ref<Countdown> _countdown;
};

}  // namespace brinvale
