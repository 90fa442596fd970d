#pragma once

#include "client/ui/BaseViewController.h"

namespace brinvale {

class Countdown;
class ProductPicture;
class SpecialPackDefinition;
class StorePrice;
class Thumbnail;

/// Offers the pack of gems and a ship that the model has chosen. It shows whichever is current, and closes without one.
class SpecialPack : public BaseViewController {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void refresh();
    /// False, after a warning, for a pack that lacks its gems or its ship.
    bool showRewards();
    void showPrices();
    void showTime(const std::string& time);
    void buy();
    void visitPortal();

    Component<IHaveInteraction> _btnBuy, _btnBuyPortal;
    Component<IHaveText> _lblTitle, _lblText, _lblCountdown, _lblAmount, _lblPrice, _lblHigherPrice, _lblPortalBonus,
        _lblId, _lblShipName, _lblTax, _lblCapacity, _lblSlotUsage;
    Component<Image> _imgGems, _imgShip;
    Component<Group> _grpStars;
    Ref<SpecialPackDefinition> _pack;
    Ref<ProductPicture> _gemsPicture;
    Ref<Thumbnail> _shipPicture;
    Ref<Countdown> _countdown;
    Ref<StorePrice> _storePrice;
};

}  // namespace brinvale
