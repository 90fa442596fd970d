#include "client/render/map/MapLocationLayerRenderer.h"

#include "client/config/GameContext.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"
#include "client/render/BaseTileView.h"
#include "client/render/PassOn.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

/// Whether this layer has something to show of a place as it is now.
bool isDestinationShown(const MapLocationModel& place) {
    if (place.isHidden()) return false;
    const ObjectType type = place.objectType();
    if (type == ObjectType::UPGRADEABLE) return !place.done() || place.isRefreshing();
    if (type == ObjectType::SHIPWRECK) return static_cast<const ShipwreckModel&>(place).isSpotValid();
    if (type == ObjectType::CONTRACTOR || type == ObjectType::GLOBAL_CONTRACTOR || type == ObjectType::CROSSROAD)
        return !place.done();
    return type == ObjectType::SOCIAL_CONTRACTOR || type == ObjectType::DEALER || type == ObjectType::MARKETPLACE ||
           type == ObjectType::HOMETOWN;
}

bool staysForGood(const MapLocationModel& place) {
    return place.objectType() == ObjectType::MARKETPLACE || place.objectType() == ObjectType::HOMETOWN;
}

}  // namespace

template <class Model>
void MapLocationLayerRenderer::add(const std::vector<Ref<Model>>& places) {
    for (const auto& place : places)
        if (isDestinationShown(*place)) _views.add(place, _atlas);
}

template <class Model>
void MapLocationLayerRenderer::remove(const std::vector<Ref<Model>>& places) {
    for (const auto& place : places)
        if (!isDestinationShown(*place) && !staysForGood(*place)) _views.remove(*place);
}

void MapLocationLayerRenderer::followModels() {
    using Types = std::initializer_list<std::string_view>;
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

    add(run.mapModel().getLocations());
    add(run.socialContracts().getContractors());
    add(run.contractorsModel().getContractors());
    add(run.globalContractorsModel().getContractors());
}

void MapLocationLayerRenderer::swapTheme(const XmlNode& element) {
    _atlas = element.textOf("atlas");
    _pathDot = atlasPiece(_atlas, "path_dot");
    _padlock = atlasPiece(_atlas, "locked");
    for (const auto& view : _views) view->swapTheme(_atlas);
    if (!std::exchange(_isFollowing, true)) followModels();
}

void MapLocationLayerRenderer::render(const RenderData& data) {
    for (const auto& view : _views) view->render(data, _padlock.get(), _pathDot.get());
}

}  // namespace brinvale
