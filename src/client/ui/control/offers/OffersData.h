#pragma once

#include "base/Object.h"

// What the offers' windows are opened with.
namespace brinvale {

class ItemsOfferCargoModel;
class ShipModel;

/// For UIView::SHIPS_OFFER and UIView::OFFER_COUNTDOWN.
struct OfferShipData {
    Ref<ShipModel> ship;
};

/// For UIView::ITEMS_OFFER_MOBILE, UIView::ITEMS_OFFER and UIView::ITEMS_OFFER_SPOILER.
struct OfferChestData {
    Ref<ItemsOfferCargoModel> chest;
};

}  // namespace brinvale
