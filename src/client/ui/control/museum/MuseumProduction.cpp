/*
 * Shows the coins that the museum has earned and lets the player take them. Model events, a call
 * each second, changes of state and the pointer all end in refresh(), which reads the museum model
 * anew and keeps no copy of its numbers. A tap on the button or on the building leads to
 * collect(), which stops the updates, turns the bubble into a flying "+amount" and claims the
 * coins.
 */
#include "client/ui/control/museum/MuseumProduction.h"

#include "base/Numbers.h"
#include "client/command/city/MuseumCommands.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/utils/Utils.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "tween/Tween.h"

namespace brinvale {

void MuseumProduction::init() {
    bindOptional("lblFirst", _lblFirst);
    bindOptional("lblSecond", _lblSecond);
    bindOptional("grpWaiting", _grpWaiting);
    bind("lblValue", _lblValue);
    bind("btnApply", _btnApply);
    addTrait(make<FadeBelowHud>());
    addTrait(make<FadeBelowHud>("grpTime"));
    addTrait(make<InvisibleOnBuilder>());
}

void MuseumProduction::start() {
    BuildingBubble::start();
    const auto refresher = on<&MuseumProduction::refresh>(this);
    for (const auto event :
         {MuseumModelEvent::MUSEUM_UPGRADE, MuseumModelEvent::SHIPS_ADDED, MuseumModelEvent::PRODUCTION_UPDATE})
        mapListener(context().museumModel(), event, refresher);
    mapSignal(context().sharedDispatcher().interactableClicked, on<&MuseumProduction::onClicked>(this));
    mapButton(_btnApply, on<&MuseumProduction::collect>(this));
}

void MuseumProduction::setMouseOver(bool isOver) {
    _isMouseOver = isOver;
    refresh();
}

void MuseumProduction::refresh() {
    // The pointer may move while the bubble is stopped; its flag is kept, but the view is left
    // alone.
    if (!started()) return;
    const MuseumModel& museum = context().museumModel();
    setState(_isMouseOver ? "OVER" : "N_OVER");
    // Finished is tested first, so a finished museum that still has coins shows "FINISHED", not
    // "PRODUCT".
    setState(museum.isFinished() ? "FINISHED" : museum.hasProduction() ? "PRODUCT" : "default");
    fillText(_lblFirst, {museum.productionAmount(), museum.maxProductAmount()});
    // A time that has run out counts as zero: -3 seconds are shown as 0.
    fillText(_lblSecond, {Utils::createTimeString(0, std::max<std::int64_t>(museum.remainingSeconds(), 0))});
}

void MuseumProduction::onClicked(IInteractable& thing) {
    // The signal tells of clicks on other things too, so the very object is compared.
    if (&thing == building()) collect();
}

void MuseumProduction::collect() {
    if (!context().museumModel().hasProduction()) return;
    stop();  // nothing changes the bubble while it flies off
    playFx(FxKey::COINS_TAKE);
    setState("N_OVER");
    view()->root()->setVisible(true);
    _btnApply->setVisible(false);
    if (_grpWaiting) _grpWaiting->setVisible(false);
    // The amount is read before the claim below, which is about to take these coins.
    _lblValue->setText("+" + toText(context().museumModel().productionAmount()));
    _lblValue->setVisible(true);

    context().ui().removeViewTarget(id());
    ClaimMuseumProductionCommand(true);
    if (const auto fade = context().ui().animateY(id())) fade->setOnComplete(on<&MuseumProduction::close>(this));
}

}  // namespace brinvale
