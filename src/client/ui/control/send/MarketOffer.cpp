/*
 * Gathers a marketplace's exchanges into one input per material and puts the inputs in display
 * order. update() builds _inputs from nothing each time, but _missingContractors lasts from one
 * update to the next, so a material keeps its place in the order while the window is in use.
 */
#include "client/ui/control/send/MarketOffer.h"

#include <algorithm>
#include <tuple>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/map/MarketplaceDefinition.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

namespace {

// A contractor that the model doesn't know counts as not done.
bool waitsForContractor(const MarketplaceOutputDefinition& exchange) {
    if (exchange.contractorId == MapLocationDefinition::NONE) return false;
    const auto contractor = context().contractorsModel().getContractor(exchange.contractorId);
    return !contractor || !contractor->done();
}

}  // namespace

// Searches from the back and stops before 0, since 0 is the answer anyway when nothing matches. A
// null exchange gives 0 as well.
int MarketOffer::Input::exchangeLike(const MarketplaceOutputDefinition* other) const {
    for (int i = static_cast<int>(exchanges.size()) - 1; other && i > 0; --i)
        if (exchanges[i]->outputType == other->outputType && exchanges[i]->outputId == other->outputId) return i;
    return 0;
}

void MarketOffer::update(const MarketplaceDefinition& marketplace) {
    _inputs.clear();
    for (std::int32_t i = 0; i < marketplace.totalMaterials(); ++i) {
        const MarketplaceOutputDefinition& exchange = marketplace.getMaterialByIndex(i);
        const bool isInStock = stockOf(exchange.inputId) > 0;
        const bool isEventActive = exchange.hasEvent() && context().eventsModel().isActive(exchange.eventId);
        // try_emplace keeps the first answer for a material. Selling out again, or the contractor
        // finishing later, doesn't change it.
        if (!isInStock) _missingContractors.try_emplace(exchange.inputId, waitsForContractor(exchange));
        // What is left of an event that is over can still be sold.
        if (!exchange.hasEvent() || isEventActive || isInStock ||
            context().vesselsModel().countCommoditiesOnTheWay(exchange.inputId) > 0)
            add(exchange, isEventActive);
    }
    for (Input& input : _inputs)
        if (const auto known = _missingContractors.find(input.materialId); known != _missingContractors.end())
            input.missesContractor = known->second;
    // False sorts before true, so the event flags are negated to bring events forward while
    // missesContractor pushes back. Ties go by the number at the start of the material's id, then
    // by the marketplace's own order.
    std::ranges::stable_sort(_inputs, {}, [](const Input& input) {
        return std::tuple(!input.isOfActiveEvent, !input.isOfEvent, input.missesContractor,
                          parseLeadingInt(input.materialId));
    });
}

void MarketOffer::add(const MarketplaceOutputDefinition& exchange, bool isEventActive) {
    auto input = std::ranges::find(_inputs, exchange.inputId, &Input::materialId);
    // insert() may move the whole vector, so its result must replace the old iterator.
    if (input == _inputs.end()) input = _inputs.insert(input, Input{exchange.inputId});
    input->exchanges.push_back(&exchange);
    // One exchange of an event is enough to mark the whole input.
    input->isOfEvent |= exchange.hasEvent();
    input->isOfActiveEvent |= isEventActive;
}

}  // namespace brinvale
