/*
 * Draws one card of the tavern's list and runs its buttons. setData takes the item, fills in
 * portrait, name and bonus according to its kind, then hands over to updateView, which picks the
 * state that depends on stock, earlier hires and assignment. The model events created in create()
 * call updateView again, so it reads those facts afresh each time. The ship to be manned and the
 * list of those already hired come from the context that the rows share. A card can be given
 * another item, so portrait, stamp and badge are reset when that happens.
 */
#include "client/ui/control/tavern/TavernRenderer.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/command/fleet/CaptainCommands.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/config/SessionData.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/game/enum/SourceType.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Desaturate.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/CaptainFacts.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/pieces/ShipActions.h"
#include "client/ui/control/tavern/Tavern.h"

namespace brinvale {

namespace {

// Looks in both the rotation and the event's captains. One who stands in both counts 2, which is
// still above 0.
bool isForHire(const Ref<CaptainDefinition>& captain) {
    const VesselsModel& fleet = context().vesselsModel();
    return std::ranges::count(fleet.rotatedCaptains(), captain) + std::ranges::count(fleet.eventCaptains(), captain) >
           0;
}

// The reward is checked first, so a captain who was given gets GIFT even if his definition has a
// gem price. Otherwise a gem price above 0 means GEM, and 0 means COIN.
const char* sourceStateOf(const CaptainModel& captain) {
    if (captain.sourceType() == SourceType::REWARD) return "GIFT";
    return captain.definition().gemPrice() > 0 ? "GEM" : "COIN";
}

}  // namespace

TavernRenderer::TavernRenderer() {
    bind("imgCaptain", _imgCaptain);
    bind("imgBacklight", _imgBacklight);
    bind("imgBonus", _imgBonus);
    bind("imgStamp", _imgStamp);
    bind("imgNotification", _imgNotification);
    bind("imgInfo", _imgInfo);
    bind("lblName", _lblName);
    bind("lblInfo", _lblInfo);
    bind("lblCharge", _lblCharge);
    bind("lblBonusAmount", _lblBonusAmount);
    bind("lblMoreCaptains", _lblMoreCaptains);
    bind("lblCaptainStatus", _lblCaptainStatus);
    bind("btnBuy", _btnBuy);
    bind("btnGemBuy", _btnGemBuy);
    bind("btnUse", _btnUse);
    bind("btnSwitch", _btnSwitch);
    bind("btnRemove", _btnRemove);
    bind("btnView", _btnView);
}

void TavernRenderer::create() {
    // The handler outlives create(), so it keeps its own copy of the action. The actions ask for
    // offer(), captain() and tavern() when pressed, not here, and so act on whatever item the card
    // holds by then.
    const auto map = [this](const Ref<IHaveInteraction>& button, auto action) {
        mapButton(button, on(this, "pressed", [action] { playFx(FxKey::UI_CLICKED), action(); }));
    };
    map(_btnBuy, [this] { buy(offer(), price()); });
    map(_btnGemBuy, [this] { buyForGems(); });
    // This and the switch below dereference the shared ship, so they need one. The USE and SWITCH
    // states are picked in setChooseCaptain, which runs only when a ship is set.
    map(_btnUse, [this] { AssignCaptainCommand(*captain(), *tavern().ship, false); });
    map(_btnSwitch, [this] { AssignCaptainCommand(*captain(), *tavern().ship, true); });
    map(_btnRemove, [this] { remove(); });
    map(_btnView, [this] { viewShip(); });
    // Stock decides between "default" and "MATERIAL_NEEDED", and an unassigned captain changes
    // state and status text. Neither brings a new item, so the card has to listen for both.
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&TavernRenderer::updateView>(this));
    mapListener(context().vesselsModel(), VesselsModelEvent::CAPTAIN_UNASSIGN, on<&TavernRenderer::updateView>(this));
}

void TavernRenderer::setData(const Value& item) {
    // Must come before the base class stores the new item, or there would be nothing to compare
    // with. The same item set again keeps its portrait and badge. Another one must drop the
    // portrait, since the drawing methods make one only where none is left.
    if (item != data()) {
        clearNotification();
        _portrait = nullptr;
        _imgStamp->setVisible(false);
    }
    BaseListController::setData(item);
    if (item.isNone()) return;

    if (const auto offered = offer()) {
        // The bonus of an offer is worked out for the same level that price() uses, so the two
        // figures on a card belong together. An owned captain brings his own.
        const int level = context().vesselsModel().cptRotPlayerLevel();
        setNameAndAvatar(*offered, offered->charges(), offered->getBonusAmount(level));
    } else if (const auto own = captain()) {
        view()->setCurrentState(sourceStateOf(*own));
        setNameAndAvatar(own->definition(), own->charges(), own->bonusAmount());
    } else {
        showMoreCaptains();
    }
    updateView();
}

void TavernRenderer::setViewVisible(bool visible) {
    BaseListController::setViewVisible(visible);
    if (!visible) clearNotification();
}

void TavernRenderer::destroy() {
    _portrait = nullptr;
    clearNotification();
}

Ref<CaptainDefinition> TavernRenderer::offer() const { return data().asObject<CaptainDefinition>(); }

Ref<CaptainModel> TavernRenderer::captain() const { return data().asObject<CaptainModel>(); }

const TavernContextData& TavernRenderer::tavern() const { return *unboxed<TavernContextData>(rowContext()); }

// Needs an offer on the card, as does isSoldOut(); for an owned captain offer() is null.
PriceData TavernRenderer::price() const { return offer()->shopPrice(context().vesselsModel().cptRotPlayerLevel()); }

// Without a list nobody counts as hired. If the list holds "a" and "b", an offer with the id "b"
// is counted once and so is sold out.
bool TavernRenderer::isSoldOut() const {
    const auto* hired = tavern().cptPreviousDefIds;
    return hired && std::ranges::count(*hired, offer()->defId()) > 0;
}

// What it shows

void TavernRenderer::setNameAndAvatar(const CaptainDefinition& captain, int charges, int bonusAmount) {
    if (!_portrait) _portrait = Thumbnail::into(_imgCaptain, Thumbnail::CAPTAIN, captain.texture());
    const std::uint32_t rarity = CaptainModel::getCaptainColor(captain);
    _imgBacklight->setColor(rarity);
    _lblName->setTextColor(toInt32(rarity));
    _lblName->setText(localized(captain.nameLoc()) +
                      (context().sessionData().isTester() ? "   ID:" + captain.defId() : ""));
    FactSheet(*view()).fill("lblCharge", {charges});

    showCaptainBonus(*_imgBonus, *_lblBonusAmount, captain, bonusAmount);
    _lblInfo->setText(captainBonusText(captain.bonusType(), captain.bonusObjectId()));
}

void TavernRenderer::showMoreCaptains() {
    view()->setCurrentState(MORE_CAPTAINS);
    const auto tavern = context().buildablesModel().getBuildingByType(BuildingType::TAVERN);
    _lblMoreCaptains->setVisible(tavern != nullptr);
    // Without that building there is no name for the sentence. The return leaves the picture
    // unmade as well.
    if (!tavern) return;
    FactSheet(*view()).fill("lblMoreCaptains", {withinSentence(localized(tavern->definition().nameLoc()))});
    if (!_portrait) _portrait = Thumbnail::into(_imgCaptain, Thumbnail::SHIP, "harbour_ship_SHOP");
}

void TavernRenderer::updateView() {
    // offer() is tested first because isSoldOut() dereferences it. The empty list in the other
    // case takes the grey away again when a card is given a new item.
    _imgBonus->setFilters(offer() && isSoldOut() && context().useGpuFramework() ? desaturateFilters() : Value::List());
    _lblCaptainStatus->setVisible(captain() != nullptr);
    if (offer()) setCaptain();
    if (captain()) tavern().ship ? setChooseCaptain() : setMyCaptain();
}

void TavernRenderer::setCaptain() {
    if (isSoldOut()) return view()->setCurrentState("SOLD_OUT");
    const PriceData asked = price();
    // An exact amount is enough: a price of 200 is missing something at a stock of 150, but not at
    // 200.
    const bool isMissing = asked.amount > stockOf(asked.defId), isForGems = asked.defId == Material::GEM;
    showAmount(*view(), "Mat", &asked, isMissing);
    // Who lacks gems is led to the shop.
    view()->setCurrentState(isMissing && !isForGems ? "MATERIAL_NEEDED" : "default");
    _btnBuy->setVisible(!isForGems);
    _btnGemBuy->setVisible(isForGems);
}

void TavernRenderer::setMyCaptain() {
    const bool isAboard = captain()->assignedToShip();
    view()->setCurrentState(isAboard ? "IN_USE" : "READY");
    view()->setCurrentState("NON_DISSMISABLE");
    _lblCaptainStatus->setText(localized(isAboard ? "KTCP010" : "KTCP011"));
}

void TavernRenderer::setChooseCaptain() {
    const CaptainModel* present = tavern().ship->captain();
    // Three cases: this captain commands the ship (REMOVE), somebody else does (SWITCH), or nobody
    // does (USE). captain() is not null here, so a ship without a captain can't match the first.
    view()->setCurrentState(present == captain().get() ? "REMOVE" : present ? "SWITCH" : "USE");
    _lblCaptainStatus->setText(localized(captain()->assignedToShip() ? "KTCP010" : "KTCP015"));
}

void TavernRenderer::setNotification() {
    const auto shown = data().asObject<INotification>();
    const bool hasBadge = shown && context().notificationModel().hasNotification(*shown);
    _imgNotification->setVisible(hasBadge && offer());
    _imgInfo->setVisible(hasBadge && captain());
    // Remembered apart from the item, so that clearNotification() still knows which badge was
    // shown.
    if (hasBadge) _badged = shown;
}

void TavernRenderer::clearNotification() {
    // The exchange empties the field first, so a second call, say from destroy() after the card
    // was hidden, does nothing. The model is checked for null and disposal because a card may be
    // destroyed late.
    const auto seen = std::exchange(_badged, nullptr);
    auto* badges = serviceOfRun<NotificationModel>();
    if (seen && badges && !badges->isDisposed()) badges->removeNotification(*seen);
}

// What its buttons do

void TavernRenderer::buyForGems() {
    // The offer may be drawn anew while the player is asked, and this card given to somebody else.
    payWithGems(price().amount, "buyCaptain", on(this, "buy", [this, offered = offer(), asked = price()] {
                    // Captain and price are those of the moment the button was pressed. If he has
                    // left both lists by the time the player has answered, no purchase is sent.
                    if (isForHire(offered)) buy(offered, asked);
                }));
}

void TavernRenderer::buy(const Ref<CaptainDefinition>& offered, const PriceData& asked) {
    BuyCaptainCommand(*offered, asked.defId, asked.amount);
    if (isCreated() && offer() == offered) animateBoughtStamp();  // a hire for a ship has closed the tavern
}

void TavernRenderer::animateBoughtStamp() { stamp(_imgStamp); }

void TavernRenderer::remove() {
    // An assigned captain is taken off the ship at once, whereas one without a ship is first asked
    // about in the SellCaptain popup.
    if (captain()->assignedToShip())
        RemoveCaptainCommand{*tavern().ship};
    else
        context().ui().show(UIView::SELL_CAPTAIN, WindowLayer::POPUP, SellCaptainData{captain()});
}

void TavernRenderer::viewShip() {
    // The ship is fetched before the signal, which asks the tavern to close and may take this card
    // with it. After that only the local is used.
    const auto ship = context().vesselsModel().getShip(captain()->shipId());
    tellWindow({});
    if (ship) showShip(*ship);
}

}  // namespace brinvale
