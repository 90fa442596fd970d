/*
 * Shows the museum as one window with three lists: the exhibits, their details, and the ships that
 * could be added. enter() switches between them and keeps the visible one in _currentList, which
 * the page buttons and the slider follow. The models' events rebuild the lists through
 * listExhibits() and listCandidates(), while taps inside the rows arrive as requests in
 * onRequest(). Where the game is drawn by a display list, a blurred screenshot serves as the
 * background from onScreenshot() until stop().
 */
#include "client/ui/control/museum/Museum.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/command/city/MuseumCommands.h"
#include "client/command/player/PlayerCommands.h"
#include "client/config/GameContext.h"
#include "client/game/enum/BuildingType.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/vessels/VesselsModelEvent.h"
#include "client/service/app/IAppService.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/building/BuildingData.h"
#include "client/ui/control/pieces/CardRow.h"
#include "client/ui/control/shop/ShopData.h"
#include "engine/display/Stage.h"
#include "ui/UIFactory.h"
#include "ui/gpu/GpuFramework.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"
#include "ui/lists/ScrollerSlider.h"

namespace brinvale {

namespace {

/// The one that draws the museum beside a display list; nullptr when there is none, or no longer.
GpuFramework* museumFramework() {
    UIFactory* factory = GameContext::exists() ? context().gpuUi() : nullptr;
    return factory ? dynamic_cast<GpuFramework*>(&factory->framework()) : nullptr;
}

}  // namespace

bool Museum::canBeStored(const ShipModel& ship) {
    return ship.upgradeLevel() >= STORABLE_LEVEL && !ship.definition().separatedUpgrade();
}

// Sorts downwards by shop order, then by definition id: (5, 10) comes before (5, 7), and that
// before (3, 99). The strict comparison is what the standard sort requires; two equal ships must
// not each come before the other.
bool Museum::museumShipSort(const MuseumVO& a, const MuseumVO& b) {
    const auto rank = [](const MuseumVO& item) {
        return std::pair(item.ship->definition().shopOrderId(), item.ship->defId());
    };
    return rank(a) > rank(b);
}

// Sorts upwards, against the order of the exhibits. Ships with the same shop order keep their
// order in the fleet, thanks to the stable sort.
bool Museum::museumAddShipSort(const Ref<ShipModel>& a, const Ref<ShipModel>& b) {
    return a->definition().shopOrderId() < b->definition().shopOrderId();
}

bool Museum::needsBlur() {
    if (GameContext::exists()) return !context().useGpuFramework();
    log.info("Museum.needsBlur() - GameContext does not exists! Skipping.");
    return false;
}

void Museum::init() {
    bind("lstMuseumShips", _lstMuseumShips);
    bind("lstMuseumShipsDetails", _lstMuseumShipsDetails);
    bind("lstAddShips", _lstAddShips);
    bindOptional("sldMuseumShips", _sldMuseumShips);
    bind("lblShips", _lblShips);
    bind("lblEmptyShips", _lblEmptyShips);
    bind("grpEmptyShips", _grpEmptyShips);
    bind("btnAddShip", _btnAddShip);
    bind("btnBack", _btnBack);
    addTrait(KeyboardTrait::closing()->prevNextButtons());
    _pageButtons = addTrait(make<PageButtons>());
}

void Museum::start() {
    using enum MuseumWindowSignal;
    BaseViewController::start();
    playFx(FxKey::UI_OPEN);
    mapButton(_btnBack, on(this, "back", [this] { playFx(FxKey::UI_CLICKED), enter(DEFAULT); }));
    mapButton(_btnAddShip, on(this, "add", [this] { playFx(FxKey::UI_CLICKED), enter(ADD_TO_MUSEUM); }));

    // The renderer and the row class are set before listExhibits() hands over the first data, so
    // that no list has to build rows without them.
    const auto prepare = [&](ListControl& list, RowClass row, const std::string& model) {
        mapRows(list, on<&Museum::onRequest>(this));
        list.setModelRenderer(model);
        list.setControlClass(row);
    };
    prepare(*_lstMuseumShips, rowOf<MuseumRenderer>, "museumRenderer");
    prepare(*_lstMuseumShipsDetails, rowOf<MuseumDetailsRenderer>, "museumShipDetail");
    prepare(*_lstAddShips, rowOf<MuseumAddShipsRenderer>, "museumAddShipRenderer");

    for (const auto event : {MuseumModelEvent::SHIPS_ADDED, MuseumModelEvent::MUSEUM_UPGRADE})
        mapListener(context().museumModel(), event, on<&Museum::listExhibits>(this));
    // These events may come while another list is visible; listCandidates() then returns at once,
    // and enter() calls it again when its list is opened.
    for (const auto event :
         {VesselsModelEvent::SHIP_ADDED, VesselsModelEvent::SHIP_REMOVED, VesselsModelEvent::SHIP_ACTIVATED})
        mapListener(context().vesselsModel(), event, on<&Museum::listCandidates>(this));
    if (const auto building = context().buildablesModel().getBuildingByType(BuildingType::MUSEUM))
        mapListener(*building, BuildingModelStateEvent::STATE_CHANGED, on<&Museum::onBuildingChanged>(this));
    listExhibits();
    enter(DEFAULT);

    // The window hides itself so that it isn't in its own background picture. It stays hidden
    // until onScreenshot() is called.
    if (needsBlur()) {
        view()->root()->setVisible(false);
        context().appService().getScreenshot(on<&Museum::onScreenshot>(this));
    }
    LoadAdditionalLocalizationCommand{LocalizationId::MUSEUM};
}

void Museum::stop() {
    // The exchange stands before the test of the framework, so the picture is let go even when the
    // framework is gone. The UI is toggled back only if a blur had been shown, since
    // onScreenshot() toggled it only then. The services are looked up with find() because they may
    // no longer exist.
    if (GpuFramework* framework = museumFramework(); std::exchange(_screenshot, nullptr) && framework) {
        framework->clearBlur();
        if (auto* ui = context().find<UIService>()) ui->toggleUIVisible(context().find<UIFactory>());
    }
    BaseViewController::stop();
}

void Museum::listExhibits() {
    const MuseumModel& museum = context().museumModel();
    std::vector<MuseumVO> exhibits = museum.items();
    std::ranges::stable_sort(exhibits, museumShipSort);
    _lblShips->setText(toText(museum.itemsCount()) + "/" + toText(museum.capacity()));
    _btnAddShip->setEnabled(museum.itemsCount() < museum.capacity());

    Value::List places;
    for (const MuseumVO& exhibit : exhibits) places.push_back(boxed(exhibit));
    // The details get their rows before the placeholders are added, as only real ships have
    // details. Up to there both lists hold the same sorted ships, so an index means the same ship
    // in both. With 3 exhibits, a capacity of 5 and an upgrade on offer, the details have 3 rows
    // and the main list 3 + 2 + 1 = 6.
    _lstMuseumShipsDetails->setDataProvider(make<ListProvider>(places));
    for (int i = museum.itemsCount(); i < museum.capacity(); ++i) places.push_back(MuseumRenderer::ADD_SHIP);
    if (const auto building = buildingToUpgrade(); building && !building->isInUpgrade())
        places.push_back(MuseumRenderer::UPGRADE_MUSEUM_SLOT);
    fitCards(*_lstMuseumShips, static_cast<int>(places.size()));
    _lstMuseumShips->setDataProvider(make<ListProvider>(std::move(places)));
    _pageButtons->follow(_currentList);
}

void Museum::listCandidates() {
    if (_currentList != _lstAddShips.ref()) return;
    const VesselsModel& fleet = context().vesselsModel();
    // No ship is given away while the whole fleet could be in service.
    const bool hasShipsToSpare = fleet.getSlotUsage(false) > context().gameValue().shipSlots();
    std::vector<Ref<ShipModel>> ships;
    // The upgrade level isn't asked for here, so ships below STORABLE_LEVEL are listed too;
    // store() is where canBeStored() turns them down.
    for (const auto& ship : fleet.getShips())
        if (hasShipsToSpare && !ship->definition().separatedUpgrade() && ship->state() == ShipModel::IDLE)
            ships.push_back(ship);
    std::ranges::stable_sort(ships, museumAddShipSort);
    _lblEmptyShips->setText(localized(hasShipsToSpare ? "KTM003" : "KTM022"));
    _grpEmptyShips->setVisible(ships.empty());
    fitCards(*_lstAddShips, static_cast<int>(ships.size()));
    _lstAddShips->setDataProvider(ListProvider::of(ships));
    _pageButtons->follow(_currentList);
}

void Museum::onBuildingChanged(const BuildingModelStateEvent& event) {
    if (event.newState == BuildingModel::UPGRADING) close();
}

// Gives nullptr when no museum building can be upgraded, which callers have to check. A building
// that is being upgraded isn't ruled out here; listExhibits() does that itself.
Ref<BuildingModel> Museum::buildingToUpgrade() {
    for (const auto& building : context().buildablesModel().getBuildings())
        if (building->buildingType() == BuildingType::MUSEUM && building->upgradeAvailable()) return building;
    return nullptr;
}

void Museum::enter(MuseumWindowSignal state) {
    using enum MuseumWindowSignal;
    // Any signal other than DETAILS and DEFAULT leads to the list of ships to add.
    const auto& list = state == DETAILS ? _lstMuseumShipsDetails : state == DEFAULT ? _lstMuseumShips : _lstAddShips;
    if (list.ref() == _currentList) return;
    // _currentList has to change before listCandidates() runs below, which does nothing unless its
    // own list is the current one.
    if (std::exchange(_currentList, list.ref())) log.info("State {0}", {stateName(state)});
    setState(stateName(state));
    // Only listCandidates() may show the hint again, so it can't linger over the other two lists.
    _grpEmptyShips->setVisible(false);
    listCandidates();
    if (_sldMuseumShips) _sldMuseumShips->setControlList(_currentList);
    _pageButtons->follow(_currentList);
}

void Museum::onRequest(const Value& boxedRequest) {
    using enum MuseumWindowSignal;
    // The box is opened without a check: rows must send nothing but a MuseumRequest.
    const MuseumRequest request = *unboxed<MuseumRequest>(boxedRequest);
    UIService& ui = context().ui();
    switch (request.signal) {
        case DETAILS:
            enter(DETAILS);
            // The page is set after enter(), when the details are already the visible list.
            _lstMuseumShipsDetails->setPage(request.index);
            return _lstMuseumShipsDetails->updateData(true);
        case UPGRADE_MUSEUM:
            if (const auto building = buildingToUpgrade())
                ui.show(UIView::BUILDING_UPGRADE, WindowLayer::WINDOW2, BuildingWindowData{building});
            return stepAsideFor(UIView::BUILDING_UPGRADE);
        case UPGRADE_SHIP:
            ui.show(UIView::SHOP_SHIPS, WindowLayer::WINDOW, ShopShipsConfig{.details = request.ship});
            // Comes after show(), because stepAsideFor() looks for the controller of a window that
            // is already open.
            return stepAsideFor(UIView::SHOP_SHIPS);
        case MUSEUM_CONFIRMATION:
            return ui.show(UIView::MUSEUM_CONFIRMATION, needsBlur() ? WindowLayer::GPU_ALERT : WindowLayer::ALERT,
                           MuseumConfirmationData{on(this, "store", [this, request] { store(request.ship); })});
        default:
            return enter(request.signal);
    }
}

void Museum::store(const Ref<ShipModel>& ship) {
    const MuseumModel& museum = context().museumModel();
    // Everything is tested again, since the ship may have left or the museum filled up while the
    // confirmation was open. The window returns to the exhibits whether or not the ship was
    // stored.
    if (canBeStored(*ship) && ship->state() == ShipModel::IDLE && museum.itemsCount() < museum.capacity())
        StoreShipInMuseumCommand{*ship};
    enter(MuseumWindowSignal::DEFAULT);
}

void Museum::onScreenshot(const Ref<Bitmap>& picture) {
    // The picture arrives by callback, perhaps after the window has closed. If it is still open,
    // the content is shown before the picture is tested, or a failed screenshot would leave the
    // window hidden for good.
    if (!started()) return;
    showContent();
    GpuFramework* framework = museumFramework();
    if (!picture || !framework) return;
    // Marks the blur as shown, which is how stop() knows that it has something to undo.
    _screenshot = picture;
    framework->showBlur(*picture);
    context().ui().toggleUIVisible(&context().uiFactory());
    mapSignal(context().nativeStage().onResize(), on(this, "resize", [] { museumFramework()->updateBlur(); }));
}

void Museum::stepAsideFor(const UIView& window) {
    const auto other = context().ui().controllerFor(window);
    // If the other window didn't open, nothing would ever signal its closing, so the museum stays
    // visible.
    if (!other) return;
    view()->root()->setVisible(false);
    mapSignal(other->onClosed(), on<&Museum::showContent>(this));
}

void MuseumConfirmation::init() {
    bind("btnConfirm", _btnConfirm);
    addTrait(KeyboardTrait::closing({"btnNo"}));
}

void MuseumConfirmation::start() {
    ViewController::start();
    mapButton(_btnConfirm, on<&MuseumConfirmation::confirm>(this));
}

void MuseumConfirmation::confirm() {
    playFx(FxKey::UI_CLOSE);
    // Runs the callback from Museum::onRequest(), which holds the ship, before close() ends this
    // window.
    data().store();
    close();
}

}  // namespace brinvale
