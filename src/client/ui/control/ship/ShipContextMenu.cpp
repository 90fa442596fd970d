/*
 * Fills and runs the menu for one ship. setData keeps the ship, copies its crew and capacity
 * levels into the shown ones and draws labels, captain, stars and depot button. When the ship's
 * level changes later, awaitNextStar and fillNextStar take turns through the synchronized clock
 * until the shown levels have caught up. The depot, upgrade and tavern handlers send a command or
 * open another window and then close the menu, while sailing only dispatches the ship.
 */
#include "client/ui/control/ship/ShipContextMenu.h"

#include "base/Numbers.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/vessels/VesselsModelEvent.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/CaptainFacts.h"
#include "client/ui/control/pieces/ShipActions.h"
#include "client/ui/control/shop/ShopData.h"

namespace brinvale {

void ShipContextMenu::init() {
    bind("lblName", _lblName);
    bind("grpStars", _grpStars);
    bind("lblTax", _lblTax);
    bind("lblCapacity", _lblCapacity);
    bind("lblSlotUsage", _lblSlotUsage);
    bind("btnSail", btnSail);
    bind("btnUpgrade", btnUpgrade);
    bind("btnDepot", _btnDepot);
    bind("btnDepotMarked", _btnDepotMarked);
    bind("tooltipPermaSail", _tooltipPermaSail);
    bind("btnAdd", _btnAdd);
    bind("btnSwitch", _btnSwitch);
    // A view may lack this button, so showCaptain tests it for null.
    bindOptional("btnInteraction", _btnInteraction);
    bind("imgCaptain", _imgCaptain);
    bind("lblNameCaptain", _lblNameCaptain);
    bind("lblProgress", _lblProgress);
    bind("grpBackground", _grpBackground);
    addTrait(KeyboardTrait::closing());
}

void ShipContextMenu::start() {
    ViewController::start();
    mapButton(_btnDepot, on<&ShipContextMenu::toDepot>(this));
    mapButton(_btnDepotMarked, on<&ShipContextMenu::toDepot>(this));
    mapButton(btnSail, on<&ShipContextMenu::sail>(this));
    mapButton(btnUpgrade, on<&ShipContextMenu::upgrade>(this));
    for (const auto& button : {_btnAdd, _btnSwitch, _btnInteraction})
        mapButton(button, on<&ShipContextMenu::openTavern>(this));
    mapListener(context().playerModel(), PlayerModelEvent::LEVEL_CHANGED, on<&ShipContextMenu::refreshHint>(this));
    for (const auto event : {VesselsModelEvent::SHIP_ACTIVATED, VesselsModelEvent::SHIP_ADDED})
        mapListener(context().vesselsModel(), event, on<&ShipContextMenu::refreshDepotButton>(this));
    // The menu lies on beneath the shop, where its ship may be taken out of service.
    mapListener(context().vesselsModel(), VesselsModelEvent::SHIP_STATE_CHANGED, on(this, "left", [this] {
                    // The event comes from the fleet's model and may concern another ship, so the
                    // menu asks its own.
                    if (_ship && !_ship->isActive()) close();
                }));
}

void ShipContextMenu::stop() {
    // The trigger from awaitNextStar sits on the clock, so it is taken off here, or the clock
    // could still call a stopped menu.
    if (auto* clock = serviceOfRun<SynchronizedTime>()) clock->removeTrigger(on<&ShipContextMenu::fillNextStar>(this));
    ViewController::stop();
}

void ShipContextMenu::setData(const ShipWindowData& data) {
    _ship = data.ship;
    // Dropped first, because showCaptain may be skipped or return early, and then nothing else
    // would replace the portrait of the ship before.
    _portrait = nullptr;
    if (!_ship) return;
    playFx(FxKey::EMPTY_SHIP_CLICK);
    const bool hasFreeCaptain = context().vesselsModel().unassignedCaptainCount() > 0;
    // With no tavern, no free captain and none aboard, the captain's parts keep the visibility
    // they have.
    if (context().buildablesModel().tavernBuilt() || hasFreeCaptain || _ship->captain()) showCaptain();
    btnUpgrade->setVisible(_ship->level() < _ship->totalLevels());
    _lblName->setText(localized(_ship->nameLoc()));
    // Both shown levels must be set before showValues(), which reads its numbers through them.
    _sailorsLevel = _ship->sailorsLevel();
    _capacityLevel = _ship->capacityLevel();
    showValues();

    _stars = fillWithMultiTexture(*_grpStars, 1, -3, _ship->totalLevels());
    _stars->fill(_ship->level(), 0);
    // Mapped once _stars exists, since the steps that follow a level change fill it.
    mapListener(*_ship, ShipModelEvent::LEVEL_CHANGED, on<&ShipContextMenu::awaitNextStar>(this));

    refreshDepotButton();
    refreshHint();
    // Worked out once and kept, so that toDepot() does what the state on the screen promised, even
    // if the fleet has changed since.
    _isMarked = isWeakest();
    setState(_isMarked ? "MARK_WEAKEST" : "default");
}

void ShipContextMenu::showCaptain() {
    const CaptainModel* captain = _ship->captain();
    _btnAdd->setVisible(!captain);
    // These parts show exactly when the add button does not.
    for (const Ref<IBaseControl>& part : std::initializer_list<Ref<IBaseControl>>{
             _btnSwitch, _btnInteraction, _imgCaptain, _lblProgress, _lblNameCaptain, _grpBackground})
        if (part) part->setVisible(captain != nullptr);
    if (!captain) return;
    _portrait = Thumbnail::into(_imgCaptain, Thumbnail::CAPTAIN, captain->texture());
    _lblProgress->setText(toText(captain->charges()) + "x");
    showCaptainName(*_lblNameCaptain, captain->definition());
}

void ShipContextMenu::showValues() {
    _lblTax->setText(toText(_ship->getSailors(_sailorsLevel)));
    _lblCapacity->setText(toText(_ship->getCapacity(_capacityLevel)));
    _lblSlotUsage->setText(toText(_ship->slotUsage()));
}

void ShipContextMenu::refreshDepotButton() {
    _btnDepot->setVisible(context().gameValue().showDepotButton(context().vesselsModel().totalShips()));
}

// The listener for the player's level can call this before a ship is set. The hint still shows at
// SHIP_CONTEXT_TOOLTIP_LEVEL itself and goes one level above it.
void ShipContextMenu::refreshHint() {
    if (_ship) _tooltipPermaSail->setVisible(context().playerModel().level() <= GameValue::SHIP_CONTEXT_TOOLTIP_LEVEL);
}

/// The slots are full, and a ship of its size that carries more lies in the depot.
bool ShipContextMenu::isWeakest() const {
    const VesselsModel& fleet = context().vesselsModel();
    const auto rival = fleet.getStrongestInactiveShip(_ship->slotUsage());
    // The comparison is strict: with all slots taken, a ship that carries 40 is marked for a rival
    // of 60, but not for one of 40.
    return fleet.getSlotUsage() == context().gameValue().shipSlots() &&
           fleet.getWeakestActiveShip(_ship->slotUsage()) == _ship && rival && rival->capacity() > _ship->capacity();
}

// Sets one trigger for one star. fillNextStar calls it again, so the chain ends by itself once the
// shown levels add up to the ship's level.
void ShipContextMenu::awaitNextStar() {
    if (_ship->definition().levelOf(_capacityLevel, _sailorsLevel) < _ship->level())
        context().synchronizedTime().addTrigger(on<&ShipContextMenu::fillNextStar>(this), UPGRADE_STAR_ANIMATION_TIME);
}

void ShipContextMenu::fillNextStar() {
    // Crew goes first. With separated upgrades, shown levels 3 and 3 on the way to 4 and 4 take
    // two steps: crew to 4, then capacity to 4. Otherwise a single step raises both.
    const bool isOfCrew = _sailorsLevel < _ship->sailorsLevel();
    if (isOfCrew) ++_sailorsLevel;
    if (!isOfCrew || !_ship->definition().separatedUpgrade()) ++_capacityLevel;
    _stars->fill(1, 0).flashLastStar();
    showValues();
    awaitNextStar();
}

void ShipContextMenu::toDepot() {
    playFx(FxKey::UI_CLICKED);
    if (_isMarked) {
        // The braces matter: with parentheses this line would declare a local pointer named _ship,
        // and no command would be built.
        DeactivateShipCommand{*_ship};
        context().ui().show(UIView::SHOP_SHIPS, WindowLayer::WINDOW,
                            ShopShipsConfig{.state = ShopShipsState::MY_SHIPS, .slotUsage = _ship->slotUsage()});
    } else {
        SendShipToDepotCommand(*_ship, false);
    }
    close();
}

// Does not close the menu itself, unlike the other buttons.
void ShipContextMenu::sail() {
    playFx(FxKey::UI_CLICKED);
    context().sharedDispatcher().goToMap.dispatch(_ship.get());
}

void ShipContextMenu::upgrade() {
    playFx(FxKey::UI_CLICKED);
    openShipUpgrade(*_ship);
    close();
}

void ShipContextMenu::openTavern() {
    playFx(FxKey::UI_CLICKED);
    openTavernFor(*_ship);
    close();
}

}  // namespace brinvale
