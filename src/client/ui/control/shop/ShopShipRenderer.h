#pragma once

#include "client/ui/control/shop/ShipCard.h"

namespace brinvale {

struct ShipDTO;

/// A ship that is for sale, and is bought on the spot. Its item is a boxed ShipDTO.
class ShopShipRenderer : public ShipCard {
public:
    ShopShipRenderer();
    void create() override;
    void setData(const Value& item) override;

    /// nullptr for a card without a ship.
    const ShipDTO* itemDTO() const;

private:
    void showAvailability(const ShipDTO& offer);
    void buyForMaterials();
    void buyForGems();
    void animateBoughtStamp();

    Component<IBaseControl> _grpNameBackground, _imgNew, _lblNew;
    Component<IBaseControl> _imgStamp;
    Component<IHaveText> _lblAmount, _lblTaxNumber, _lblCapacityNumber, _lblLevel, _lblRequirement;
    Component<IHaveInteraction> _btnBuy, _btnGemBuy;
};

}  // namespace brinvale
