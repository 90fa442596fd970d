/*
 * Gathers the places of four models into one list of views and draws them over the dots of the
 * routes. The first theme subscribes to the models and then adds the places they hold already;
 * later themes only swap pictures. Events bring lists of places, but add() and remove() decide by
 * the state of each place whether its view comes or goes.
 */
#include "client/render/map/MapLocationLayerRenderer.h"

#include "client/config/GameContext.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/render/BaseTileView.h"
#include "client/render/PassOn.h"
#include "platform/Xml.h"

namespace brinvale {

template <class Model>
void MapLocationLayerRenderer::add(const std::vector<Ref<Model>>& places) {
    // A place may be named by several adding events, or be in the list from the start;
    // _views.add() looks for it first, so it isn't doubled.
    for (const auto& place : places)
        if (place->isShown() && !place->standsAboveFog()) _views.add(place, _atlas);
}

template <class Model>
void MapLocationLayerRenderer::remove(const std::vector<Ref<Model>>& places) {
    // The event alone isn't enough: a place that still counts as shown keeps its view, and so does
    // a lasting one that is hidden.
    for (const auto& place : places)
        if (!place->isShown() && !place->isLasting()) _views.remove(*place);
}

void MapLocationLayerRenderer::followModels() {
    using Types = std::initializer_list<std::string_view>;
    // Told and Model are both deduced from the field, so each call below gets the add() and
    // remove() that fit the list in its event.
    const auto follow = [this]<class Told, class Model>(EventDispatcher& model, std::vector<Ref<Model>> Told::*field,
                                                        Types adding, Types removing) {
        for (const auto type : adding) passOn<&MapLocationLayerRenderer::add<Model>>(model, type, field, this);
        for (const auto type : removing) passOn<&MapLocationLayerRenderer::remove<Model>>(model, type, field, this);
    };
    using Map = MapModelEvent;
    using Social = SocialContractsModelEvent;
    using Contract = ContractorsModelEvent;
    using Global = GlobalContractorsModelEvent;
    const GameContext& run = context();
    follow(run.mapModel(), &Map::locations,
           {Map::LOCATIONS_ADDED, Map::LOCATIONS_UNHIDDEN, Map::SHIPWRECKS_SPOT_ASSIGNED},
           {Map::LOCATIONS_CONFIRMED, Map::LOCATIONS_HIDDEN, Map::LOCATIONS_REMOVED});
    follow(run.socialContracts(), &Social::contractors, {Social::CONTRACTOR_CREATED, Social::CONTRACTOR_UNHIDED},
           {Social::CONTRACTOR_HIDED});
    follow(run.contractorsModel(), &Contract::contractors,
           {Contract::CONTRACTORS_ADDED, Contract::CONTRACTORS_UNHIDDEN},
           {Contract::CONTRACT_CONFIRMED, Contract::CONTRACTORS_HIDED});
    follow(run.globalContractorsModel(), &Global::contractors,
           {Global::CONTRACTORS_ADDED, Global::CONTRACTORS_UNHIDDEN}, {Global::CONTRACTORS_HIDED});

    // The events tell only of changes from now on, so the places that are there already are added
    // by hand.
    add(run.mapModel().getLocations());
    add(run.socialContracts().getContractors());
    add(run.contractorsModel().getContractors());
    add(run.globalContractorsModel().getContractors());
}

void MapLocationLayerRenderer::swapTheme(const XmlNode& element) {
    // Set before followModels(), because the views made there look up their pictures in this
    // atlas.
    _atlas = element.textOf("atlas");
    _pathDot = atlasPiece(_atlas, "path_dot");
    _padlock = atlasPiece(_atlas, "locked");
    for (const auto& view : _views) view->swapTheme(_atlas);
    if (!std::exchange(_isFollowing, true)) followModels();
}

void MapLocationLayerRenderer::render(const RenderData& data) {
    if (_pathDot) _routes.render(data, *_pathDot);
    for (const auto& view : _views) view->render(data, _padlock.get());
}

}  // namespace brinvale
