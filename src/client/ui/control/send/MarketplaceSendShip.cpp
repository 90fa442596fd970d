/*
 * Runs the sale of a shipload: the left choice is a material, the right one is what it is paid in,
 * and the two indices together name one exchange. Each change of the offer rebuilds _offer, turns
 * the exchange that the marketplace remembers back into indices and then redraws. Taps go through
 * select(), which writes the indices and the memory together, and updateView() draws both lists
 * and the trip from them. A small second window explains a material that is still locked.
 */
#include "client/ui/control/send/MarketplaceSendShip.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/events/EventsModel.h"
#include "client/model/map/MarketplaceModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/send/MarketplaceRows.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

/// The tap that opens the info must not close it.
constexpr std::int64_t MARKET_INFO_LEAST_MILLIS = 200;

// The cases name what stops a sale. States without a case end in the default, where canSend()
// decides: a new obstacle added to Trip would show as BUY_SAILORS until it gets its own case.
const char* marketplaceState(const Trip& trip) {
    switch (trip.state) {
        case Trip::NO_SHIP:
            return "INFO";
        case Trip::NO_SAILORS_OR_MATERIAL:
            return "MISSING_MATERIAL_SAILOR";
        case Trip::NO_MATERIAL:
            return "MISSING_MATERIAL";
        default:
            return trip.canSend() ? "SEND" : "BUY_SAILORS";
    }
}

// The captain's bonus is tested first, so it wins over a hold that isn't full. Without a bonus and
// with a hold of 100, a load of 40 is HALF_EMPTY, while 0 and 100 are both PLAIN.
int colourOfMarketLoad(const Trip& trip, double hold) {
    constexpr int BY_CAPTAIN = 0xF9CF01, HALF_EMPTY = 0xEC3F51, PLAIN = 0xFFFFFF;
    if (trip.capacityUsedBonus > 0) return BY_CAPTAIN;
    return trip.capacityUsed > 0 && trip.capacityUsed < hold ? HALF_EMPTY : PLAIN;
}

/// Without a load the window shows what one unit brings.
double marketLoadShown(const Trip& trip) { return std::max(trip.load(), 1); }

}  // namespace

// Parts bound as optional may be absent from a skin, so showExchange() tests those labels and the
// captain's picture before it uses them.
void MarketplaceSendShip::init() {
    BaseSendShip::init();
    bind("lstMaterials", _lstMaterials);
    bind("lstProfit", _lstProfit);
    bind("imgMaterial", _imgMaterial);
    bind("lblMaterialNumber", _lblMaterialNumber);
    bind("imgProfit", _imgProfit);
    bind("lblProfitNumber", _lblProfitNumber);
    bind("grpInfo", _grpInfo);
    bind("lblInfo", _lblInfo);
    bindOptional("lblMaterial", _lblMaterial);
    bindOptional("lblProfit", _lblProfit);
    bindOptional("lblRatio", _lblRatio);
    bindOptional("imgCaptain", _imgCaptain);
    bindOptional("btnInfo", _btnInfo);
    bindOptional("btnBack", _btnBack);
}

void MarketplaceSendShip::start() {
    BaseSendShip::start();
    // Both lists are wired alike; they differ in their row class and in the method that receives
    // the tapped index.
    const auto prepare = [this](ListControl& list, RowClass row, const Callback<const Value&>& onPicked) {
        list.setControlClass(row);
        mapRows(list, onPicked);
        mapSignal(list.onScrollPositionChanged(), on<&MarketplaceSendShip::rememberScrolling>(this));
    };
    prepare(*_lstMaterials, rowOf<MarketplaceInputRenderer>, on<&MarketplaceSendShip::setInputIndex>(this));
    prepare(*_lstProfit, rowOf<MarketplaceOutputRenderer>, on<&MarketplaceSendShip::setOutputIndex>(this));
    mapButton(_btnBack, on<&MarketplaceSendShip::onBtnBack>(this));
    mapButton(_btnInfo, on<&MarketplaceSendShip::onBtnInfo>(this));
    // This hears clicks on the whole stage, also the one on btnInfo itself, which is why
    // onStageClick() looks at the time.
    mapSignal(context().uiFactory().framework().onMouseClick(), on<&MarketplaceSendShip::onStageClick>(this));

    EventsModel& events = context().eventsModel();
    mapListener(events, EventsModelEvent::EVENTS_ACTIVATED, on<&MarketplaceSendShip::onOfferChanged>(this));
    mapListener(events, EventsModelEvent::EVENTS_DEACTIVATED, on<&MarketplaceSendShip::onEventsDeactivated>(this));
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&MarketplaceSendShip::onOfferChanged>(this));
}

MarketplaceModel& MarketplaceSendShip::marketplace() const { return locationAs<MarketplaceModel>(); }

// Null means that nothing is picked. Only the input index is tested, so the two must be set as a
// pair: a real input beside an output of NONE would reach at() with -1.
const MarketplaceOutputDefinition* MarketplaceSendShip::exchange() const {
    return _inputIndex == NONE ? nullptr : _offer.inputs().at(_inputIndex).exchanges.at(_outputIndex);
}

// The captain is the one kept by setInputOutput(), not the one means() brings, so the rows and the
// picked trip reckon with the same bonus until the offer is listed again.
Trip MarketplaceSendShip::tripFor(const MarketplaceOutputDefinition& exchange) const {
    TripMeans has = means(exchange.inputId);
    has.captain = _captain;
    return TripRules::toMarketplace(has, {Errand::SELL, marketplace().sailors(), exchange.inputKoef});
}

void MarketplaceSendShip::showPlace() {
    // Both positions are copied before the lists are refilled, because refilling may signal a
    // scroll and rememberScrolling() would then write over them.
    const int materialsScroll = marketplace().materialsScroll, profitScroll = marketplace().profitScroll;
    showTravelTime();
    onOfferChanged();
    _lstMaterials->setScrollPosition(materialsScroll);
    _lstProfit->setScrollPosition(profitScroll);
}

// A position of 0 is not stored, so a list that jumps to its top while it is refilled doesn't wipe
// out the remembered place.
void MarketplaceSendShip::rememberScrolling() {
    if (const int position = _lstMaterials->scrollPosition()) marketplace().materialsScroll = position;
    if (const int position = _lstProfit->scrollPosition()) marketplace().profitScroll = position;
}

// Finds the remembered exchange in the fresh offer. The indices stay NONE if nothing is
// remembered, if its material is no longer offered or if that material is locked.
void MarketplaceSendShip::setInputOutput() {
    _captain = means().captain;
    _offer.update(marketplace().definition());
    _inputIndex = _outputIndex = NONE;

    const MarketplaceOutputDefinition* remembered = marketplace().selectedOutput;
    if (!remembered) return;
    const auto& inputs = _offer.inputs();
    const auto input = std::ranges::find(inputs, remembered->inputId, &MarketOffer::Input::materialId);
    if (input == inputs.end()) return;
    if (isLocked(*input)) {
        // Relisting happens on events and material updates too, so the flag keeps the popup from
        // coming up again each time. A tap on a locked row explains regardless of it.
        if (!_hasExplained) explain(*input->exchanges.front());
        return;
    }
    // Exchanges are compared by address. If the remembered one is gone from its material, index 0
    // is taken and select() makes that exchange the new memory.
    const auto output = std::ranges::find(input->exchanges, remembered);
    select(static_cast<int>(input - inputs.begin()),
           output == input->exchanges.end() ? 0 : static_cast<int>(output - input->exchanges.begin()));
}

// Indices count within one listing of the offer, so they must be found anew before anything is
// drawn from them.
void MarketplaceSendShip::onOfferChanged() {
    setInputOutput();
    refresh();
}

void MarketplaceSendShip::onEventsDeactivated() {
    // This is a reference to the marketplace's own pointer, so setting it to null below clears the
    // memory itself.
    const MarketplaceOutputDefinition*& remembered = marketplace().selectedOutput;
    _offer.update(marketplace().definition());
    const auto lists = [&](const MarketOffer::Input& input) { return std::ranges::count(input.exchanges, remembered); };
    // Forgetting must come before onOfferChanged(), which reads the material id through this
    // pointer. The search here compares addresses and doesn't look inside the definition.
    if (std::ranges::none_of(_offer.inputs(), lists)) remembered = nullptr;
    onOfferChanged();
}

// Stock opens the lock: without the contractor, a material with 5 in stock can still be picked,
// and one with 0 can't.
bool MarketplaceSendShip::isLocked(const MarketOffer::Input& input) const {
    return input.missesContractor && stockOf(input.materialId) <= 0;
}

void MarketplaceSendShip::explain(const MarketplaceOutputDefinition& locked) {
    _hasExplained = true;
    context().ui().show(UIView::MARKETPLACE_MATERIAL_INFO, WindowLayer::POPUP, &locked);
}

// Both indices are set before exchange() is asked, since it reads them. With NONE for both it
// gives null, which clears the marketplace's memory as well.
void MarketplaceSendShip::select(int inputIndex, int outputIndex) {
    _inputIndex = inputIndex;
    _outputIndex = outputIndex;
    marketplace().selectedOutput = exchange();
}

void MarketplaceSendShip::setInputIndex(const Value& index) {
    if (index.asInt() == _inputIndex) return;
    if (_inputIndex != NONE) playFx(FxKey::UI_CLICKED);
    const MarketOffer::Input& input = _offer.inputs().at(index.asInt());
    // exchange() still answers for the old pick here, or null if there was none, so the new
    // material can open on a matching payment. A locked material is explained and the old pick
    // stays.
    const int output = input.exchangeLike(exchange());
    if (isLocked(input)) return explain(*input.exchanges.at(output));
    select(index.asInt(), output);
    refresh();
}

void MarketplaceSendShip::setOutputIndex(const Value& index) {
    if (index.asInt() == _outputIndex) return;
    playFx(FxKey::UI_CLICKED);
    select(_inputIndex, index.asInt());
    refresh();
}

// The pick is also dropped from the marketplace's memory, so a later listing doesn't bring it
// back.
void MarketplaceSendShip::onBtnBack() {
    playFx(FxKey::UI_CLICKED);
    select(NONE, NONE);
    refresh();
}

// The lists are filled even without a pick, since that is when the player chooses a material. With
// a pick, one Trip feeds the state, crew, load and exchange, so they can't disagree.
Trip MarketplaceSendShip::updateView() {
    listInputs();
    listOutputs();
    const MarketplaceOutputDefinition* picked = exchange();
    if (!picked) {
        setState("default");
        // Blank values and a factor of 1 replace what an earlier pick has left in these fields.
        showCrew("", false);
        showLoad({}, "", false);
        showFactor(1);
        return {Trip::NO_TRADE};
    }

    const Trip trip = tripFor(*picked);
    setState(marketplaceState(trip));
    showCrew(Utils::formatNumber(trip.sailors), trip.lacksSailors());
    showLoad(picked->inputId, trip.isLoaded() ? Utils::formatNumber(trip.load()) : "", trip.lacksMaterial());
    showMissing(trip, picked->inputId);
    showExchange(*picked, trip);
    // A larger hold counts only where there is enough to fill it.
    if (trip.canSend() && (_captain.capacityFlat() == 0 || trip.capacityUsedBonus > 0)) showCaptainUsage();
    return trip;
}

// The number of rows already added is the index of the row being made: with _inputIndex 2, the row
// made after two others is marked. NONE matches no row. The captain's mark is reckoned on the
// first exchange, so an input needs at least one.
void MarketplaceSendShip::listInputs() {
    Value::List items;
    for (const MarketOffer::Input& input : _offer.inputs())
        items.push_back(boxed(
            MarketplaceInputRenderer::Item{.materialId = input.materialId,
                                           .stock = stockOf(input.materialId),
                                           .isSelected = std::ssize(items) == _inputIndex,
                                           .isLocked = input.missesContractor,
                                           .usesCaptain = tripFor(*input.exchanges.front()).capacityUsedBonus > 0}));
    _lstMaterials->setDataProvider(ListProvider::of(items));
}

// Without a material the list is emptied. An amount is the load, but at least 1, times the ratio:
// at a ratio of 2.5, a load of 40 shows 100 and a load of 0 shows 2.5.
void MarketplaceSendShip::listOutputs() {
    Value::List items;
    if (_inputIndex != NONE)
        for (const MarketplaceOutputDefinition* output : _offer.inputs().at(_inputIndex).exchanges)
            items.push_back(boxed(MarketplaceOutputRenderer::Item{
                output, marketLoadShown(tripFor(*output)) * output->ratio, output == exchange()}));
    _lstProfit->setDataProvider(ListProvider::of(items));
}

void MarketplaceSendShip::showExchange(const MarketplaceOutputDefinition& exchange, const Trip& trip) {
    // The hold is scaled by the exchange's factor before the load is compared with it: a capacity
    // of 50 and a factor of 2 make 100. Without a ship, the capacity of a default Ship stands in.
    const double hold = static_cast<double>(means().ship.value_or(Errand::Ship()).capacity) * exchange.inputKoef;
    showFactor(exchange.inputKoef);
    if (_lblRatio) _lblRatio->setText("1:" + toText(exchange.ratio));
    if (_lblMaterial) _lblMaterial->setText(materialName(exchange.inputId));
    if (_imgCaptain) _imgCaptain->setVisible(trip.capacityUsedBonus > 0);
    _imgMaterial->setSkin(materialIcon(exchange.inputId));
    fillText(_lblMaterialNumber, {Utils::formatNumber(marketLoadShown(trip))});
    _lblMaterialNumber->setTextColor(colourOfMarketLoad(trip, hold));
    fillText(_lblProfitNumber, {Utils::formatNumber(marketLoadShown(trip) * exchange.ratio)});

    // Pictures and names exist here for XP and materials. With another type a warning is logged
    // and the method ends before it touches them; the amounts are already set by then.
    const bool isXp = exchange.outputType == ObjectType::XP;
    if (!isXp && exchange.outputType != ObjectType::MATERIAL)
        return log.warn("Output type unknown {0}", {exchange.outputType.toString()});
    _imgProfit->setSkin(rewardIcon(exchange.outputType, exchange.outputId));
    if (_lblProfit) _lblProfit->setText(isXp ? localized("SEND_XP") : materialName(exchange.outputId));
}

// Needs a standing pick, because exchange() is dereferenced without a test.
void MarketplaceSendShip::castOff(ShipModel& ship, const Trip& trip) {
    MarketplaceSendShipCommand(ship, marketplace(), *exchange(), trip.load(), trip.sailors);
}

void MarketplaceSendShip::onBtnInfo() {
    if (!exchange()) return;
    log.debug("Show info.");
    playFx(FxKey::UI_CLICKED);
    _grpInfo->setVisible(true);
    _lblInfo->setText(localized(exchange()->descLoc));
    _infoOpenedAt = platform().clock().millis();
}

// With the info opened at 1000, a click at 1150 is ignored and one at 1200 closes it.
void MarketplaceSendShip::onStageClick() {
    if (!_grpInfo->visible() || platform().clock().millis() - _infoOpenedAt < MARKET_INFO_LEAST_MILLIS) return;
    log.debug("Close info.");
    playFx(FxKey::UI_CLOSE);
    _grpInfo->setVisible(false);
}

void MarketplaceMaterialInfo::init() {
    bind("imgMaterial", _imgMaterial);
    bind("lblText", _lblText);
    addTrait(KeyboardTrait::closing());
}

// The pointer is read without a test, so it must not be null; explain() passes the address of a
// definition it holds by reference.
void MarketplaceMaterialInfo::setData(const MarketplaceOutputDefinition* const& exchange) {
    _imgMaterial->setSkin(materialIcon(exchange->inputId));
    _lblText->setText(localized(exchange->descLoc));
}

}  // namespace brinvale
