/*
 * Ties the view ids of the offers' windows to the controller classes that run them, by one call on
 * the table it is given; a view id left out here gets no controller from this function.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/offers/ItemsOffer.h"
#include "client/ui/control/offers/ItemsOfferOpened.h"
#include "client/ui/control/offers/OfferCountdown.h"
#include "client/ui/control/offers/ShipsOffer.h"

namespace brinvale {

void addOffersWindows(WindowTable& table) {
    table.map<ItemsOffer>(UIView::ITEMS_OFFER);
    table.map<ItemsOfferMobile>(UIView::ITEMS_OFFER_MOBILE);
    table.map<ItemsOfferOpened>(UIView::ITEMS_OFFER_OPENED);
    table.map<ItemsOfferSpoiler>(UIView::ITEMS_OFFER_SPOILER);
    table.map<OfferCountdown>(UIView::OFFER_COUNTDOWN);
    table.map<ShipsOffer>(UIView::SHIPS_OFFER);
}

}  // namespace brinvale
