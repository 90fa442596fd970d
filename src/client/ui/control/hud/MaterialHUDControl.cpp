/*
 * Keeps the stock counters on the HUD in step with the material and sailor models. init() gives
 * each counter its key, label and icon; start() listens to both models and fills the counters
 * once; after that an event leads to a fresh read of the model and a count to the new amount.
 * Sailors are handled apart, since their capacity also decides which crew button shows.
 */
#include "client/ui/control/hud/MaterialHUDControl.h"

#include <cmath>

#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/service/payment/IPaymentService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/hud/HudPieces.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/CountingLabel.h"
#include "client/ui/control/pieces/Motions.h"

namespace brinvale {

void MaterialHUDControl::init() {
    const std::pair<std::string_view, const char*> materials[] = {{Material::FISH, "Fish"},   {Material::WOOD, "Wood"},
                                                                  {Material::STONE, "Stone"}, {Material::IRON, "Iron"},
                                                                  {Material::COIN, "Coin"},   {Material::GEM, "Gem"}};
    // Goes by the array's size, so _materials and this table must keep the same length, now six.
    // The second entry makes the control names: Fish binds lblFish and imgFish.
    for (std::size_t i = 0; i < _materials.size(); ++i)
        bindCounter(_materials[i], materials[i].first, materials[i].second);
    bindCounter(_sailors, "sailor", "Sailor");
    bind("btnGems", _btnGems);
    bind("btnSailor", _btnSailor);
    bind("imgSailorPlus", _imgSailorPlus);
    bind("imgBtnSailor", _imgBtnSailor);
    bindOptional("tooltipSailors", _tooltipSailors);
}

void MaterialHUDControl::bindCounter(Counter& counter, std::string_view key, const std::string& name) {
    counter.key = key;
    bind("lbl" + name, counter.label);
    bind("img" + name, counter.icon);
}

void MaterialHUDControl::start() {
    BaseViewController::start();
    mapButton(_btnGems, on(this, "gems", [] { context().paymentService().buyGemsWindow(); }));
    mapButton(_btnSailor, on(this, "crew", [] { context().ui().show(UIView::BUY_MORE_SAILORS, WindowLayer::POPUP); }));
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED,
                on<&MaterialHUDControl::refreshMaterials>(this));
    for (const std::string_view type : {SailorsModelEvent::COUNT_UPDATED, SailorsModelEvent::PRODUCTION_UPDATED})
        mapListener(context().sailorsModel(), type, on<&MaterialHUDControl::onSailors>(this));
    refreshMaterials();
    refreshSailors(false);
}

void MaterialHUDControl::stop() {
    for (Counter& counter : _materials) counter.amount = nullptr;
    _sailors.amount = nullptr;
    BaseViewController::stop();
}

// The CountingLabel is made on first use, so a count after stop(), which drops it, makes a new
// one. The icon bumps only if the caller wants it and countTo() returns true.
void MaterialHUDControl::countTo(Counter& counter, double amount, bool bumps) {
    if (!counter.amount) counter.amount = make<CountingLabel>(counter.label, 0);
    if (counter.amount->countTo(amount) && bumps) bump(counter.icon);
}

void MaterialHUDControl::refreshMaterials() {
    for (Counter& counter : _materials) countTo(counter, stockOf(counter.key), true);
}

// A sailor who is born changes the count without a bump; other sailor events ask for one.
void MaterialHUDControl::onSailors(const SailorsModelEvent& event) { refreshSailors(!event.isBorn); }

void MaterialHUDControl::refreshSailors(bool bumps) {
    const SailorsModel& sailors = context().sailorsModel();
    // The model's count can hold a fraction, which is cut off: 19.6 shows as 19.
    countTo(_sailors, std::floor(sailors.sailorsCount()), bumps);
    fillTooltip(_tooltipSailors, "lblSailorRegen", sailors.sailorsRegen());
    fillTooltip(_tooltipSailors, "lblSailorTotal", sailors.sailorsCapacity());

    // Compares the count before rounding: with a capacity of 20, 19.6 still has room and the buy
    // button stays. From 20 on it gives way to _imgBtnSailor.
    const bool hasRoom = sailors.sailorsCount() < sailors.sailorsCapacity();
    _btnSailor->setVisible(hasRoom);
    _imgSailorPlus->setVisible(hasRoom);
    _imgBtnSailor->setVisible(!hasRoom);
}

}  // namespace brinvale
