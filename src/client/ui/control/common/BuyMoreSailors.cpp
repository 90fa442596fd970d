/*
 * Offers a sailor for each free bed and prices them in gems. Nothing is stored between steps:
 * label, price and purchase each ask the sailors model for the room there is now. A press of the
 * button goes through ask() and the gem payment to buy(), which sends the command.
 */
#include "client/ui/control/common/BuyMoreSailors.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "ui/controls/Button.h"

namespace brinvale {

namespace {

int emptyBeds() {
    return toInt32(context().sailorsModel().sailorsCapacity() - context().sailorsModel().sailorsCount());
}

}  // namespace

void BuyMoreSailors::init() {
    bind("lblAmount", _lblAmount);
    bind("btnBuy", _btnBuy);
    addTrait(KeyboardTrait::closing());
}

void BuyMoreSailors::start() {
    BaseViewController::start();
    mapButton(_btnBuy, on<&BuyMoreSailors::ask>(this));
    mapListener(context().sailorsModel(), SailorsModelEvent::COUNT_UPDATED, on<&BuyMoreSailors::refresh>(this));
    refresh();
}

void BuyMoreSailors::refresh() {
    if (emptyBeds() <= 0) return close();
    _lblAmount->setText(toText(emptyBeds()));
    _btnBuy->setText(toText(BussinessEquation::gemsForSailors(emptyBeds())));
}

// The number offered is captured for buy(), as the beds may fill before the payment is settled. A
// false answer from payWithGems() closes the window.
void BuyMoreSailors::ask() {
    const int sailors = emptyBeds();
    if (!payWithGems(BussinessEquation::gemsForSailors(sailors), id().modelName(),
                     on(this, "buy", [this, sailors] { buy(sailors); })))
        close();
}

/// Some may have come by themselves while the player was asked.
void BuyMoreSailors::buy(int agreedSailors) {
    // If 10 were agreed and 7 beds are left, 7 are bought at the price for 7; with none left
    // nothing is sent.
    const int sailors = std::min(agreedSailors, emptyBeds());
    if (sailors > 0) BuyMoreSailorsCommand{sailors, BussinessEquation::gemsForSailors(sailors)};
    // refresh() may have closed the window by now.
    if (started()) close();
}

}  // namespace brinvale
