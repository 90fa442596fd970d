/*
 * Asks a player whose trip lacks sailors to buy them with gems or to sail without them. Both ways
 * end in triggerBtnSend, on which the send window below starts the ship, so this window knows only
 * the missing number and never the ship or the place. The price is worked out from that number
 * whenever it is needed.
 */
#include "client/ui/control/send/BuySailors.h"

#include "base/Numbers.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/GemPayment.h"

namespace brinvale {

void BuySailors::init() {
    bind("btnBuy", _btnBuy);
    bind("btnSail", _btnSail);
    bind("lblAmount", _lblAmount);
    bind("lblInfo", _lblInfo);
    addTrait(KeyboardTrait::closing());
}

void BuySailors::start() {
    ViewController::start();
    mapButton(_btnBuy, on<&BuySailors::buy>(this));
    mapButton(_btnSail, on<&BuySailors::sail>(this));
}

void BuySailors::setData(const BuySailorsData& data) {
    setState(data.forCrew ? "FOR_CREW" : "default");
    _lblAmount->setText(toText(gemsRequired()));
    fillText(_lblInfo, {data.missingSailors});
}

int BuySailors::gemsRequired() const { return BussinessEquation::gemsForSailors(data().missingSailors); }

void BuySailors::buy() {
    playFx(FxKey::UI_CLICKED);
    // The purchase is passed on as a callback. If payWithGems() answers false, the window closes
    // and nothing is sent from here.
    if (!payWithGems(gemsRequired(), id().modelName(), on<&BuySailors::purchase>(this))) close();
}

void BuySailors::purchase() {
    BuySailorsCommand{data().missingSailors, gemsRequired()};
    // False keeps the check for missing sailors in BaseSendShip::send(), whereas sail() passes
    // true to skip it.
    context().sharedDispatcher().triggerBtnSend.dispatch(false);
    close();
}

void BuySailors::sail() {
    context().sharedDispatcher().triggerBtnSend.dispatch(true);
    close();
}

}  // namespace brinvale
