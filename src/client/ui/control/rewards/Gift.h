/*
 * Declares the window for one gift: init binds the components, start maps the button, and setData
 * fills in the texts and hands each reward to showGoods or showShip.
 */
#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/rewards/RewardsData.h"

namespace brinvale {

class ProductPicture;
class ShipDefinition;
class Thumbnail;

/// A present of gems, a ship, or both. Only its button collects it.
class Gift : public ViewController<GiftData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const GiftData& data) override;
    void showGoods(std::int32_t amount);
    void showShip(const ShipDefinition& ship);
    void onBtnCollect();

    Component<IHaveText> _lblTitle, _lblHeader, _lblFlavour, _lblAmount, _lblTax, _lblCapacity, _lblShipName;
    Component<Image> _imgGems, _imgShip;
    Component<Group> _grpStars, _grpShip;
    Component<IHaveInteraction> _btnCollect;
    // Empty until a material reward is shown, as the ship's picture is until a ship is. stop
    // empties both.
    Ref<ProductPicture> _goodsPicture;
    Ref<Thumbnail> _shipPicture;
};

}  // namespace brinvale
