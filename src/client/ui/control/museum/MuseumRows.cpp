/*
 * Fills the rows of the museum's lists and turns their buttons into requests to the window. A row
 * hands its item to the base class first, since the button callbacks and later refreshes read it
 * back through data(). Then it either shows a ship through showShip() or clears the shared parts
 * through showNoShip(). The rows decide nothing themselves: a click sends a boxed MuseumRequest
 * with the signal, the row's index and, if there is one, its ship.
 */
#include "client/ui/control/museum/MuseumRows.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/settings/ContentSettings.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/vessels/VesselsModelEvent.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/StarsFil.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/museum/Museum.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/ship/ModelRenderers.h"

namespace brinvale {

const char* stateName(MuseumWindowSignal signal) {
    // The names stand in the order of the enum, whose value is the index: DETAILS is 2 and gives
    // "SHIP_DETAIL". A new signal needs its name at the same place here, or the lookup gives a
    // wrong name or reads past the end.
    constexpr const char* NAMES[] = {"default",        "ADD_SHIP",     "SHIP_DETAIL",
                                     "UPGRADE_MUSEUM", "UPGRADE_SHIP", "MUSEUM_CONFIRMATION"};
    return NAMES[static_cast<int>(signal)];
}

MuseumRow::MuseumRow() {
    bind("grpStars", _grpStars);
    bind("imgNew", _imgNew);
    bindOptional("imgShip", _imgShip);
    bindOptional("lblDefId", _lblDefId);
}

void MuseumRow::showShip(const ShipModel& ship, int level, const std::string& forTesters) {
    // There is a star for each level the ship can reach, and as many are filled as the caller
    // says. Exhibits pass level(), candidates upgradeLevel().
    fillWithMultiTexture(*_grpStars, 1, 1, ship.totalLevels()).fill(level, 0);
    _imgNew->setVisible(ship.definition().versionId() == context().contentSettings().newContentVersion());
    if (_lblDefId) {
        _lblDefId->setText(forTesters);
        _lblDefId->setVisible(context().sessionData().isTester());
    }
    // The row holds on to the thumbnail, so that the next ship replaces it and showNoShip() can
    // drop it.
    _picture = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship.textureShop());
}

void MuseumRow::showNoShip() {
    _picture = nullptr;
    _imgNew->setVisible(false);
    if (_lblDefId) _lblDefId->setVisible(false);
}

void MuseumRow::mapRequest(const Ref<IHaveInteraction>& button, MuseumWindowSignal signal, bool clicks) {
    // Index and item are read when the click comes, not when the button is mapped. One mapping
    // made in create() therefore stays right when the row is given another item. An item that
    // isn't a ShipModel itself, such as a MuseumVO, sends no ship, and the index has to tell which
    // row it was.
    mapButton(button, on(this, stateName(signal), [this, signal, clicks] {
                  if (clicks) playFx(FxKey::UI_CLICKED);
                  tellWindow(boxed(MuseumRequest{signal, index(), data().asObject<ShipModel>()}));
              }));
}

MuseumRenderer::MuseumRenderer() {
    bind("lblName", _lblName);
    bind("btnAdd", _btnAdd);
    bind("btnAddSlots", _btnAddSlots);
    bind("btnDetails", _btnDetails);
}

void MuseumRenderer::create() {
    mapRequest(_btnAdd, MuseumWindowSignal::ADD_TO_MUSEUM, true);
    mapRequest(_btnDetails, MuseumWindowSignal::DETAILS, true);
    mapRequest(_btnAddSlots, MuseumWindowSignal::UPGRADE_MUSEUM);
}

void MuseumRenderer::setData(const Value& item) {
    MuseumRow::setData(item);
    // Whatever the row showed before is cleared first, as the placeholders below return without
    // setting a picture.
    showNoShip();
    if (const auto* exhibit = unboxed<MuseumVO>(item)) {
        const ShipModel& ship = *exhibit->ship;
        view()->setCurrentState("default");
        _lblName->setText(localized(ship.nameLoc()));
        return showShip(ship, ship.level(), exhibit->instId + " (" + ship.defId() + ")");
    }
    // A placeholder's text is also the name of the view's state, so "ADD_SHIP" and "MORE_SLOTS"
    // must exist in the layout under these names.
    if (item.isText()) view()->setCurrentState(item.asText());
    if (item != Value(UPGRADE_MUSEUM_SLOT)) return;
    const auto museum = context().buildablesModel().getBuildingByType(BuildingType::MUSEUM);
    // The button tells how many places the upgrade adds: from 6 to 8 slots it says 2. Without a
    // museum or a further upgrade the number isn't filled in.
    if (const auto upgrade = museum ? DTOUtil::getUpgradeMuseumDTO(*museum) : nullptr)
        FactSheet(*view()).fill("btnAddSlots", {upgrade->newSlots - upgrade->currentSlots});
}

MuseumDetailsRenderer::MuseumDetailsRenderer() {
    bind("modelShip", _modelShip);
    bind("lblShipName", _lblShipName);
    bind("lblTax", _lblTax);
    bind("lblTaxMax", _lblTaxMax);
    bind("lblCapacity", _lblCapacity);
    bind("lblCapacityMax", _lblCapacityMax);
    bind("lblAbout", _lblAbout);
}

void MuseumDetailsRenderer::create() {
    // The windows open now, whichever they are, are the measure for onWindowsChanged().
    _windowsAtFirst = context().ui().countShownViews(WindowLayer::WINDOW);
    for (const auto event : {UIServiceEvent::SHOW_VIEW, UIServiceEvent::HIDE_VIEW})
        mapListener(context().ui(), event, on<&MuseumDetailsRenderer::onWindowsChanged>(this));
    // The museum's texts may arrive after the page is shown, so the story is filled in again then.
    mapListener(context().localization(), LocalizationEvent::UPDATED, on<&MuseumDetailsRenderer::showStory>(this));
}

void MuseumDetailsRenderer::setData(const Value& item) {
    MuseumRow::setData(item);
    const auto* exhibit = unboxed<MuseumVO>(item);
    _modelShip->setData(exhibit ? exhibit->ship : nullptr);
    // Called before the early return, so that a row without an exhibit loses the old story too.
    showStory();
    if (!exhibit) return showNoShip();
    const ShipModel& ship = *exhibit->ship;
    showShip(ship, ship.level(), "DefId: " + ship.defId());
    _lblShipName->setText(localized(ship.nameLoc()));
    _lblTax->setText(toText(ship.sailors()));
    _lblTaxMax->setText("(" + toText(ship.maxSailors()) + ")");
    _lblCapacity->setText(toText(ship.capacity()));
    _lblCapacityMax->setText("(" + toText(ship.maxCapacity()) + ")");
}

void MuseumDetailsRenderer::showStory() {
    const auto* exhibit = unboxed<MuseumVO>(data());
    // The exhibit is tested first, because the localization event can come while the row has no
    // item. Until the museum's texts are loaded, the label stays empty.
    const bool hasStory = exhibit && context().localization().isLocaLoaded(LocalizationId::MUSEUM);
    _lblAbout->setText(hasStory ? localized(exhibit->ship->definition().descLoc()) : "");
}

/// The 3D ship would be drawn over a window that lies on the museum.
void MuseumDetailsRenderer::onWindowsChanged() {
    // Only the 3D renderer is hidden; any other keeps its visibility. With 1 window at first, a
    // second one makes 2 <= 1 false and hides the ship, and closing it brings the ship back.
    if (dynamic_cast<Brinvale3DModelRenderer*>(&*_modelShip))
        _modelShip->setVisible(context().ui().countShownViews(WindowLayer::WINDOW) <= _windowsAtFirst);
}

MuseumAddShipsRenderer::MuseumAddShipsRenderer() {
    bind("lblName", _lblName);
    bind("btnPlace", _btnPlace);
    bind("btnUpgrade", _btnUpgrade);
}

void MuseumAddShipsRenderer::create() {
    mapRequest(_btnPlace, MuseumWindowSignal::MUSEUM_CONFIRMATION);
    mapRequest(_btnUpgrade, MuseumWindowSignal::UPGRADE_SHIP);
    // An upgrade can make the ship fit for the museum while the list is open, and refresh() then
    // swaps the state of the row.
    mapListener(context().vesselsModel(), VesselsModelEvent::SHIP_LEVEL_CHANGED,
                on<&MuseumAddShipsRenderer::refresh>(this));
}

void MuseumAddShipsRenderer::setData(const Value& item) {
    MuseumRow::setData(item);
    refresh();
}

void MuseumAddShipsRenderer::refresh() {
    const auto ship = data().asObject<ShipModel>();
    // The level event can reach a row whose item is no ship.
    if (!ship) return showNoShip();
    // The state decides what the row offers: a ship that can be stored gets "default", any other
    // "UPGRADE".
    view()->setCurrentState(Museum::canBeStored(*ship) ? "default" : "UPGRADE");
    showShip(*ship, ship->upgradeLevel(), ship->objectId());
    _lblName->setText(localized(ship->nameLoc()));
    const FactSheet sheet(*view());
    sheet.fill("lblTaxNumber", {ship->sailors()});
    sheet.fill("lblCapacityNumber", {ship->capacity()});
    sheet.gain("lblXp", ship->definition().museumXp());
}

}  // namespace brinvale
