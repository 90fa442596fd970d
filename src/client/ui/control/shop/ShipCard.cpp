/*
 * Fills what all ship cards share and drops it again when the item changes or the card goes. A
 * subclass calls setData() first, which clears the former picture and notification, then
 * showShip() and showBadge() for the new item. The notification is told that it was seen while the
 * card is visible, and is hidden when it isn't.
 */
#include "client/ui/control/shop/ShipCard.h"

#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/utils/RemoveSeenNotification.h"

namespace brinvale {

ShipCard::ShipCard(const std::string& badgeId) {
    bind("imgShip", _imgShip);
    bind("lblName", _lblName);
    bindOptional("lblDefId", _lblDefId);
    bind("grpStars", _grpStars);
    bind(badgeId, _badge);
    bindOptional("btnDetails", _btnDetails);
    bindOptional("btnDetailsFull", _btnDetailsFull);
}

void ShipCard::create() {
    mapButton(_btnDetails, on<&ShipCard::askForDetails>(this));
    mapButton(_btnDetailsFull, on<&ShipCard::askForDetails>(this));
}

void ShipCard::setData(const Value& item) {
    BaseListController::setData(item);
    clear();
}

void ShipCard::setViewVisible(bool visible) {
    BaseListController::setViewVisible(visible);
    if (_notification) visible ? _notification->seen() : _notification->hide();
}

void ShipCard::showShip(const ShipDefinition& ship, const std::string& forTesters) {
    _thumbnail = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship.textureShop());
    _lblName->setText(localized(ship.nameLoc()));
    FactSheet(*view()).fill("lblSlotUsageNumber", {ship.slotUsage()});
    // The label is optional, and only a tester's session writes to it.
    if (_lblDefId && context().sessionData().isTester()) _lblDefId->setText(forTesters);
}

void ShipCard::showBadge(Ref<const INotification> target) {
    _notification = RemoveSeenNotification::forTarget(std::move(target), {_badge.ref()});
    // A card that is filled in a visible window counts as seen at once; otherwise that is left to
    // setViewVisible().
    if (_notification && view()->root()->visible()) _notification->seen();
}

void ShipCard::clear() {
    _thumbnail = nullptr;
    // The member is emptied before hide() runs, so a second clear() finds nothing to hide.
    if (const auto notification = std::exchange(_notification, nullptr)) notification->hide();
}

void ShipCard::askForDetails() {
    playFx(FxKey::UI_CLICKED);
    tellWindow(refOf(this));
}

}  // namespace brinvale
