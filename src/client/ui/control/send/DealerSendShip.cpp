/*
 * Lists a dealer's trades and shows what the chosen ship can carry for the picked one. Everything
 * turns on _index: a tapped row sets it through setIndex(), the back button clears it, and
 * updateView() uses it to decide between showChoice() and showTrade(). The last pick also goes
 * into ProcessState, which all dealer windows share, and showPlace() reads it when a dealer is
 * shown. The rows hold no state of the trade themselves; listTrades() builds their items anew on
 * each update.
 */
#include "client/ui/control/send/DealerSendShip.h"

#include <fmt/format.h>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/game/rules/VoyageRules.h"
#include "client/game/utils/Utils.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/map/DealerModel.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

// Picks the view state for a trip. The first four are told by the trip's own state; for the rest
// canSend() decides, and a trip that can't be sent then is taken to lack sailors.
const char* dealerState(const Trip& trip) {
    switch (trip.state) {
        case Trip::NO_SHIP:
            return "MISSING_SHIP_TRADE";
        case Trip::STORAGE_FULL:
            return "STORAGE_FULL_TRADE";
        case Trip::NO_SAILORS_OR_MATERIAL:
            return "MISSING_MATERIAL_SAILOR";
        case Trip::NO_MATERIAL:
            return "MISSING_MATERIALS";
        default:
            return trip.canSend() ? "TRADE" : "BUY_SAILORS";
    }
}

}  // namespace

void DealerSendShip::init() {
    BaseSendShip::init();
    bind("lstMaterials", _lstMaterials);
    bind("imgMaterial", _imgMaterial);
    bind("lblMaterialNumber", _lblMaterialNumber);
    bind("imgProfit", _imgProfit);
    bind("lblProfitNumber", _lblProfitNumber);
    bind("btnBack", _btnBack);
    bindOptional("lblMaterial", _lblMaterial);
    bindOptional("lblProfit", _lblProfit);
    bindOptional("lblRatio", _lblRatio);
    bindOptional("imgDealer", _imgDealer);
}

void DealerSendShip::start() {
    BaseSendShip::start();
    mapButton(_btnBack, on<&DealerSendShip::onBtnBack>(this));
    _lstMaterials->setControlClass(rowOf<DealerRenderer>);
    mapRows(*_lstMaterials, on<&DealerSendShip::setIndex>(this));
}

DealerModel& DealerSendShip::dealer() const { return locationAs<DealerModel>(); }

// Needs a picked trade: NO_TRADE is -1 and is no position in the list. showTrade() is reached only
// with one picked.
const DealerTradeDefinition& DealerSendShip::trade() const { return dealer().getAllTrades().at(_index); }

void DealerSendShip::showPlace() {
    _portrait = Thumbnail::into(_imgDealer, Thumbnail::UI, dealer().dealerTexture());
    showTravelTime();
    const int trades = dealer().definition().totalTrades();
    // A reference, so the assignment below also changes what the next dealer starts with.
    int& last = ProcessState::of<LastTrade>().index;
    if (trades == 1) last = 0;
    // With three trades, a last pick of 2 is taken over, while 3 gives NO_TRADE. The shared value
    // keeps its 3 for a dealer with more trades. A last pick of NO_TRADE passes through as it is.
    _index = last < trades ? last : NO_TRADE;
}

Trip DealerSendShip::updateView() {
    listTrades();
    return _index == NO_TRADE ? showChoice() : showTrade();
}

void DealerSendShip::listTrades() {
    Value::List items;
    for (const DealerTradeDefinition& offer : dealer().getAllTrades()) {
        // Worked out with no sailors and an empty storage, because only the captain's bonus is
        // read from this trip.
        const Trip trip = TripRules::toDealer(means(offer.inputId), {Errand::BARTER, 0, offer.inputAmount}, {}, false);
        // The count of items so far is the position of the row being added: two rows in the list
        // make this one index 2. The item points at the offer without copying it, so the dealer's
        // trades must outlive the rows.
        items.push_back(boxed(DealerRenderer::Item{&offer, context().buildablesModel().storageBuilt(),
                                                   trip.capacityUsedBonus > 0, std::ssize(items) == _index}));
    }
    _lstMaterials->setDataProvider(ListProvider::of(items));
}

// Stands in until a trade is picked. The crew's cost is known by then, but the load depends on the
// trade, hence the "?"; nothing is marked as lacking. The NO_TRADE trip tells the caller why no
// ship can go.
Trip DealerSendShip::showChoice() {
    const bool hasStorage = storage().capacity > 0;
    setState(hasStorage ? "default" : "BUILD_STORAGE");
    showCrew(toText(VoyageRules::sailorsCost(dealer().sailors(), means().captain)), false);
    showLoad(Material::COIN, "?", false);
    if (hasStorage) showCaptainUsage();
    return {Trip::NO_TRADE};
}

Trip DealerSendShip::showTrade() {
    const DealerTradeDefinition& picked = trade();
    const Trip trip =
        TripRules::toDealer(means(picked.inputId), {Errand::BARTER, dealer().sailors(), picked.inputAmount}, storage(),
                            Material::isCommodity(context().definitions(), picked.inputId));
    // Without a ship there is no load to count. The number labels then fall back to the amounts of
    // a single exchange: a trade of 10 for 3 shows 10 and 3.
    const bool hasShip = trip.state != Trip::NO_SHIP;
    setState(dealerState(trip));
    showCrew(toText(trip.sailors), trip.lacksSailors());
    showLoad(picked.inputId, hasShip ? Utils::formatNumber(trip.load()) : "?", trip.lacksMaterial());
    showMissing(trip, picked.inputId);
    if (trip.canSend()) showCaptainUsage();

    if (_lblRatio) _lblRatio->setText(fmt::format("{}:{}", picked.inputAmount, picked.outputAmount));
    if (picked.inputType == ObjectType::MATERIAL) {
        _imgMaterial->setSkin(materialIcon(picked.inputId));
        fillText(_lblMaterial, {materialName(picked.inputId)});
        _lblMaterialNumber->setText(Utils::formatNumber(hasShip ? trip.load() : picked.inputAmount));
    }
    if (picked.outputType == ObjectType::MATERIAL) {
        _imgProfit->setSkin(materialIcon(picked.outputId));
        fillText(_lblProfit, {materialName(picked.outputId)});
        // The yield is worked out from the load and not from the ship's capacity, so it matches
        // the amount shown on the input side.
        _lblProfitNumber->setText(Utils::formatNumber(hasShip ? picked.unitsFor(trip.load()) : picked.outputAmount));
    }
    return trip;
}

void DealerSendShip::castOff(ShipModel& ship, const Trip& trip) {
    DealerSendShipCommand(ship, dealer(), trade(), trip.load(), trip.sailors);
}

void DealerSendShip::setIndex(const Value& index) {
    // Tapping the picked row again changes nothing and saves a refresh.
    if (index.asInt() == _index) return;
    _index = ProcessState::of<LastTrade>().index = index.asInt();
    refresh();
}

void DealerSendShip::onBtnBack() {
    playFx(FxKey::UI_CLICKED);
    // Clears the pick for this window only. LastTrade keeps it, so the trade is picked again when
    // a dealer is next opened.
    _index = NO_TRADE;
    refresh();
}

DealerRenderer::DealerRenderer() {
    bind("btnMaterial", _btnMaterial);
    bind("imgInput", _imgInput);
    bind("imgMaterial", _imgMaterial);
    bind("imgCaptain", _imgCaptain);
}

void DealerRenderer::create() {
    // The index is read at the moment of the tap, not when the row is created.
    mapButton(_btnMaterial, on(this, "pick", [this] { tellWindow(index()); }));
}

void DealerRenderer::setData(const Value& value) {
    BaseListController::setData(value);
    const Item* item = unboxed<Item>(value);
    if (!item) return;
    const DealerTradeDefinition& trade = *item->trade;
    const bool givesMaterial = trade.outputType == ObjectType::MATERIAL;
    view()->setCurrentState(item->isSelected ? "SELECTED" : "default");
    // Without a storage no trade can be picked, which goes with the BUILD_STORAGE state of
    // showChoice().
    _btnMaterial->setEnabled(item->storageExist);
    _imgCaptain->setVisible(givesMaterial && item->usesCaptain);
    // The icons and the name below are made from a material's id, so a trade that gives something
    // else must not reach them.
    if (!givesMaterial) return;
    _imgInput->setSkin(materialIcon(trade.inputId));
    _imgMaterial->setSkin(materialIcon(trade.outputId));
    FactSheet(*view()).fill("lblName", {materialName(trade.outputId)});
}

}  // namespace brinvale
