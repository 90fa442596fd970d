#pragma once

#include "client/model/shop/ShopDTOs.h"
#include "client/ui/BaseViewController.h"

namespace brinvale {

class BoatDefinition;
class Thumbnail;

/// Sells one more fishing boat, for the berth of its offer.
class ShopBoatDetails : public ViewController<BoatDTO> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const BoatDTO& offer) override;
    /// None while the next boat has no price, or one that the player can't pay.
    Ref<BoatDefinition> affordableBoat() const;
    void buy();

    Component<Image> _imgBoat;
    Component<IHaveInteraction> _btnBuy;
    Ref<Thumbnail> _thumbnail;
};

}  // namespace brinvale
