/*
 * Shows a caption and a running clock for one offered ship, and closes itself once that ship's
 * state is anything but AT_DOCKS. The end time comes from the offers model.
 */
#include "client/ui/control/offers/OfferCountdown.h"

#include "client/config/GameContext.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "client/ui/control/pieces/Countdown.h"

namespace brinvale {

void OfferCountdown::init() {
    bind("lblText", _lblText);
    bind("lblTime", _lblTime);
    bind("imgTime", _imgTime);
    addTrait(make<FadeBelowHud>());
    addTrait(make<ToggleVisibilityOnUI>(std::vector{UIView::SHIPS_OFFER}));
}

void OfferCountdown::start() {
    ViewController::start();
    addTrait(make<InvisibleOnBuilder>(std::vector<Ref<IBaseControl>>{_lblTime, _imgTime}));
}

void OfferCountdown::stop() {
    // Released before the base class stops, since the countdown was made to write into this view's
    // time label.
    _countdown = nullptr;
    ViewController::stop();
}

void OfferCountdown::setData(const OfferShipData& data) {
    mapListener(*data.ship, ShipModelEvent::STATE_CHANGED, on<&OfferCountdown::onShipStateChanged>(this));
    _lblText->setText(localized("KTVO003"));
    _countdown = make<Countdown>(_lblTime, context().offersModel().getEndTime(*data.ship), Callback<>(),
                                 Countdown::Style::COLONS);
}

void OfferCountdown::onShipStateChanged() {
    // The new state is read from the ship itself, so one check covers sailing off, being bought or
    // whatever else moves it from the docks.
    if (data().ship->state() != ShipModel::AT_DOCKS) close();
}

}  // namespace brinvale
