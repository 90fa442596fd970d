#pragma once

#include "client/ui/control/shop/ShipCard.h"

namespace brinvale {

class ShipModel;

/// One of the player's ships, to be put into service, sent to the depot or unloaded. Its item is the ShipModel.
class ShopMyShipRenderer : public ShipCard {
public:
    ShopMyShipRenderer();
    void create() override;
    void start() override;
    void setData(const Value& item) override;

    /// None for a card without a ship.
    Ref<ShipModel> ship() const;

private:
    void refresh();
    void showCargo(const ShipModel& ship);
    void use();
    void remove();
    void collect();

    Component<IHaveText> _lblTaxNumber, _lblCapacityNumber, _lblAmount;
    Component<Image> _imgMaterial;
    Component<IBaseControl> _grpShipActive, _imgGreenCheck;
    Component<IHaveInteraction> _btnUse, _btnRemove, _btnCollect;
};

}  // namespace brinvale
