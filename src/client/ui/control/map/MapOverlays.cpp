/*
 * Puts an overlay on the map over each place that is shown, and keeps the set in step with the
 * models. Places of the MapModel are added as its events name them. For outposts, shiptreasures
 * and the kinds of contractors, a change hides the overlays of that kind and builds them again
 * from the model's getter. Both ways end in one helper that skips hidden places and those that
 * already have their overlay.
 */
#include "client/ui/control/map/MapOverlays.h"

#include <ranges>

#include "client/config/GameContext.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/ui/UIService.h"
#include "client/ui/control/map/PlaceViews.h"
#include "client/ui/control/send/SendData.h"

namespace brinvale {

namespace {

void showMapLocationModel(const Ref<MapLocationModel>& place) {
    const UIView& id = PlaceViews::of(place->objectType()).overlay;
    // The place itself is the target by which its overlay is found again. That makes repeated
    // calls harmless to the count: a place that is added and later unhidden still has one overlay.
    if (place->isShown() && !context().ui().viewHasTarget(id, place.get()))
        context().ui().showAt(id, WindowLayer::ALWAYS_ON, place->bounds(), PlaceData{place}, place.get());
}

}  // namespace

void MapOverlays::start() {
    const GameContext& run = context();
    // The events carry just the places they concern, so those present at the start are shown by
    // hand.
    showLocations(run.mapModel().getLocations());
    for (const auto type :
         {MapModelEvent::LOCATIONS_ADDED, MapModelEvent::LOCATIONS_UNHIDDEN, MapModelEvent::SHIPWRECKS_SPOT_ASSIGNED})
        mapListener(run.mapModel(), type, on<&MapOverlays::onLocationsAdded>(this));

    using Outposts = OutpostsModelEvent;
    follow(
        run.outpostsModel(), &OutpostsModel::getOutposts, UIView::OUTPOST_MAP_INFO,
        {Outposts::OUTPOST_CONFIRMED, Outposts::ADDED_OUTPOSTS, Outposts::UNHIDED_OUTPOSTS, Outposts::HIDDED_OUTPOSTS});
    // Comes from the same model as the outposts, but has its own getter and events, so a change of
    // one kind leaves the overlays of the other standing.
    follow(run.outpostsModel(), &OutpostsModel::getShiptreasures, UIView::SHIPTREASURE_MAP_INFO,
           {Outposts::ADDED_SHIPTREASURES, Outposts::HIDDED_SHIPTREASURES});
    using Contractors = ContractorsModelEvent;
    follow(run.contractorsModel(), &ContractorsModel::getContractors, UIView::CONTRACTOR_MAP_INFO,
           {Contractors::CONTRACT_CONFIRMED, Contractors::CONTRACTORS_ADDED, Contractors::CONTRACTORS_HIDED,
            Contractors::CONTRACTORS_UNHIDDEN});
    using Global = GlobalContractorsModelEvent;
    follow(run.globalContractorsModel(), &GlobalContractorsModel::getContractors, UIView::GLOBAL_CONTRACTOR_MAP_INFO,
           {Global::CONTRACTORS_ADDED, Global::CONTRACTORS_HIDED, Global::CONTRACTORS_UNHIDDEN});
    using Social = SocialContractsModelEvent;
    follow(run.socialContracts(), &SocialContractsModel::getContractors, UIView::SOCIAL_CONTRACTOR_MAP_INFO,
           {Social::CONTRACTOR_HIDED, Social::CONTRACTOR_UNHIDED});
}

template <class Model, class Places>
void MapOverlays::follow(Model& model, Places places, const UIView& id,
                         std::initializer_list<std::string_view> changes) {
    // The model and the id are held by reference and used long after this call, so they must
    // outlive the listeners; a temporary UIView would dangle. The getter is a member pointer and
    // is copied. The id must also be the overlay that PlaceViews gives for these places, since
    // that is what gets shown, while this one is what gets hidden.
    const auto renew = [&model, places, &id] {
        // Hiding comes first because the loop can just add: without it, the overlay of a place
        // that left the getter's list would remain.
        context().ui().hideAll(id);
        for (const auto& place : (model.*places)()) showMapLocationModel(place);
    };
    renew();
    // The names are needed during this call alone, so the short life of the initializer list is
    // enough.
    for (const std::string_view change : changes) mapListener(model, change, on(this, "renew", renew));
}

void MapOverlays::onLocationsAdded(const MapModelEvent& event) { showLocations(event.locations); }

void MapOverlays::showLocations(const MapLocations& places) {
    // Goes from back to front, so the overlay of the first place in the list is added last.
    for (const auto& place : places | std::views::reverse) showMapLocationModel(place);
}

}  // namespace brinvale
