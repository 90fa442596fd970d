/*
 * Hangs the bubbles over buildings, boats, docks, build areas and offer ships, and keeps them in
 * step with the models. init() first goes through what is there already and then listens for
 * changes. Bubbles that belong to a lasting object are hung once, with that object as their
 * target. Those made from a list of offers, and the upgrade arrows, are all taken down and hung
 * again whenever something they depend on changes.
 */
#include "client/ui/control/city/CityBubbles.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/enum/BuildingType.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/ui/UIService.h"
#include "client/ui/control/building/BuildingData.h"
#include "client/ui/control/city/HarbourBubbles.h"
#include "client/ui/control/offers/OffersData.h"

namespace brinvale {

namespace {

// The pair of view and target decides whether a bubble is there already. If so, the new data and
// bounds are dropped, so a bubble that has to move needs updateBounds() or must be hidden first.
template <class Data>
void hangOnce(const UIView& id, Object& thing, const Rect& bounds, Data data) {
    if (!context().ui().viewHasTarget(id, &thing))
        context().ui().showAt(id, WindowLayer::ALWAYS_ON, bounds, std::move(data), &thing);
}

// The building must be bought, idle and below its highest level, and the player needs the level,
// the materials and any building that is asked for.
bool canAffordUpgrade(const BuildingModel& building) {
    const BuildingLevelDefinition* next = building.definition().getLevelDefinition(building.level() + 1);
    if (!next || building.isNew() || building.state() != BuildingModel::IDLE) return false;
    const PriceDefinition& price = next->price;
    if (price.playerLevel > context().playerModel().level() || DTOUtil::missingMaterials(price.materialPrice))
        return false;
    // A requirement of another type doesn't stop the upgrade here. For a building, the highest
    // level of that kind in the city counts: if level 3 is asked for and the best is 2, the answer
    // is false.
    return price.requirementTypeId != ObjectType::BUILDING ||
           context().buildablesModel().getBuildingDefIdMaxLevel(price.requirementDefId) >= price.requirementLevel;
}

}  // namespace

void CityBubbles::init() {
    BuildablesModel& city = context().buildablesModel();
    VesselsModel& vessels = context().vesselsModel();
    OffersModel& offers = context().offersModel();

    // watch() both subscribes and shows the present state, so buildings loaded before this start
    // need no event of their own.
    for (const auto& building : city.getBuildings()) watch(*building);
    for (const auto& boat : vessels.getBoats()) watch(*boat);
    processBoatDocks();
    processBuildAreas();
    processLighthouse();
    processUpgradeNotifications();
    processOfferShips(offers.getShips());
    // The offer to buy is made at the start, while the city has no big workshop.
    if (!city.bigWorkshopBuilt()) offerBigWorkshop();

    // One handler serves level and material changes, as either can make an upgrade affordable or
    // put it out of reach.
    const auto notices = on<&CityBubbles::processUpgradeNotifications>(this);
    mapListener(city, BuildablesModelEvent::BUILDINGS_ADDED, on<&CityBubbles::onBuildingsAdded>(this));
    mapListener(city, BuildablesModelEvent::BUILDINGS_UPGRADED, on<&CityBubbles::onBuildingsUpgraded>(this));
    mapListener(city, BuildablesModelEvent::BUILDAREAS_ADDED, on<&CityBubbles::processBuildAreas>(this));
    mapListener(city, BuildablesModelEvent::BUILDAREAS_BOUGHT, on<&CityBubbles::processBuildAreas>(this));
    mapListener(context().playerModel(), PlayerModelEvent::LEVEL_CHANGED, notices);
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, notices);
    mapListener(vessels, VesselsModelEvent::SHIP_STATE_CHANGED, on<&CityBubbles::onShipStateChanged>(this));
    mapListener(vessels, VesselsModelEvent::BOAT_ADDED, on<&CityBubbles::onBoatsAdded>(this));
    mapListener(offers, OffersModelEvent::SHIP_STATE_CHANGED, on(this, "offers", [this](const Event& event) {
                    processOfferShips(dynamic_cast<const OffersModelEvent&>(event).ships);
                }));
}

void CityBubbles::watch(BuildingModel& building) {
    // The handler holds the building by reference, so the building has to outlive the
    // subscription. A change of state also matters to the arrows, because a busy building gets
    // none.
    mapListener(building, BuildingModelStateEvent::STATE_CHANGED, on(this, "building", [this, &building] {
                    processBuilding(building);
                    processUpgradeNotifications();
                }));
    processBuilding(building);
}

void CityBubbles::watch(BoatModel& boat) {
    mapListener(boat, BoatModelEvent::STATE_CHANGED, on(this, "boat", [this, &boat] { processBoat(boat); }));
    processBoat(boat);
}

// A new building may open up dock offers or meet what another's upgrade requires, so both are
// worked out again.
void CityBubbles::onBuildingsAdded(const BuildablesModelEvent& event) {
    for (const auto& building : event.buildings) watch(*building);
    processBoatDocks();
    processLighthouse();
    processUpgradeNotifications();
}

void CityBubbles::onBuildingsUpgraded(const BuildablesModelEvent& event) {
    processBoatDocks();
    processBuildAreas();
    // What stands at the water has another place at each level.
    for (const auto& building : event.buildings) {
        if (building->buildingType() == BuildingType::LIGHTHOUSE) processLighthouse();
        if (building->buildingType() != BuildingType::BIG_WORKSHOP) continue;
        // Taken down first, or processBigWorkshop() would merely shift the bubble that hangs
        // there.
        context().ui().hideOnTarget(UIView::BIG_WORKSHOP_INFO, building.get());
        processBigWorkshop(*building);
    }
}

void CityBubbles::onBoatsAdded(const VesselsModelEvent& event) {
    for (const auto& boat : event.boats) watch(*boat);
    // The docks on offer are asked for again, now that the player has another boat.
    processBoatDocks();
}

void CityBubbles::onShipStateChanged() {
    // Ships and the big workshop are tied together, so its bubbles are gone over when a ship
    // changes. Without one in the city nothing happens.
    if (const auto shipyard = context().buildablesModel().getBuildingByType(BuildingType::BIG_WORKSHOP))
        processBuilding(*shipyard);
}

void CityBubbles::processBuilding(BuildingModel& building) {
    const BuildingWindowData data{refOf(&building)};
    const bool isMuseum = building.buildingType() == BuildingType::MUSEUM;
    const std::string_view state = building.state();

    if (state == BuildingModel::UPGRADE_FINISHED) {
        hangOnce(UIView::BUILDING_UPGRADE_FINISHED, building, building.bounds(), data);
    } else if (state == BuildingModel::UPGRADING) {
        // During an upgrade the construction site is what the player sees, and it has bounds of
        // its own.
        hangOnce(UIView::BUILDING_UPGRADE_PROGRESS, building, building.constructionBounds(), data);
    } else if (state == BuildingModel::IDLE) {
        // Those that hold goods go by themselves, once they have shown the gain.
        for (const UIView* id : {&UIView::BUILDING_UPGRADE_FINISHED, &UIView::BUILDING_PRODUCTION_PROGRESS,
                                 &UIView::BUILDING_UPGRADE_PROGRESS})
            context().ui().hideOnTarget(*id, &building);
    } else {
        // This leaves production, running or finished. A museum has one bubble for both, so
        // hangOnce() keeps it through the change; other buildings have one for each.
        hangOnce(isMuseum                            ? UIView::MUSEUM_PRODUCTION
                 : state == BuildingModel::PRODUCING ? UIView::BUILDING_PRODUCTION_PROGRESS
                                                     : UIView::BUILDING_PRODUCTION_FINISHED,
                 building, building.bounds(), data);
    }
    // Its information bubble hangs beside those for its state, and moves when an upgrade begins or
    // ends.
    if (building.buildingType() == BuildingType::BIG_WORKSHOP) processBigWorkshop(building);
}

void CityBubbles::processBigWorkshop(BuildingModel& building) {
    const Rect bounds =
        building.state() == BuildingModel::UPGRADING ? building.constructionBounds() : building.bounds();
    // Looked up by view and not by target, which relies on there being a single big workshop. A
    // bubble that is already there keeps its data and moves to the new bounds.
    if (const auto bubble = context().ui().controllerFor(UIView::BIG_WORKSHOP_INFO))
        return context().ui().updateBounds(bubble->id(), bounds);
    hangOnce(UIView::BIG_WORKSHOP_INFO, building, bounds, BuildingWindowData{refOf(&building)});
}

void CityBubbles::processBoat(BoatModel& boat) {
    // A boat that isn't idle loses the bubble, and gets it back with the next change to idle.
    if (!boat.isIdle()) return context().ui().hideOnTarget(UIView::BOAT_IDLE_INFO, &boat);
    hangOnce(UIView::BOAT_IDLE_INFO, boat, boat.bounds(), BoatIdleData{refOf(&boat)});
}

void CityBubbles::processBoatDocks() {
    // These offers have no target object that hangOnce() could compare, so clearing them all is
    // what prevents doubles.
    context().ui().hideAll(UIView::BOAT_DOCK_INFO);
    for (const BoatDTO& offer : DTOUtil::getBoatDTO())
        context().ui().showAt(UIView::BOAT_DOCK_INFO, WindowLayer::ALWAYS_ON, offer.bounds(), offer);
}

void CityBubbles::processBuildAreas() {
    context().ui().hideAll(UIView::BUILD_AREA_INFO);
    // An area still for sale has no building, so its bubble hangs at the centre of its grid.
    for (const BuildareaDTO& offer : DTOUtil::getBuildAreaDTO())
        context().ui().showAt(UIView::BUILD_AREA_INFO, WindowLayer::BEFORE_ALWAYS_ON, offer.gridCenter(), offer);
}

void CityBubbles::processLighthouse() {
    // Shown without a target as well, so the old one goes before the new one is placed at the
    // present bounds.
    context().ui().hideAll(UIView::LIGHTHOUSE_INFO);
    if (const auto lighthouse = context().buildablesModel().getBuildingByType(BuildingType::LIGHTHOUSE))
        context().ui().showView(UIView::LIGHTHOUSE_INFO, WindowLayer::ALWAYS_ON, lighthouse->bounds());
}

void CityBubbles::processOfferShips(std::span<const Ref<ShipModel>> ships) {
    for (const auto& ship : ships)
        if (ship->state() == ShipModel::AT_DOCKS)
            hangOnce(UIView::OFFER_COUNTDOWN, *ship, ship->bounds(), OfferShipData{ship});
}

void CityBubbles::processUpgradeNotifications() {
    context().ui().hideAll(UIView::BUILDING_UPGRADE_NOTIFICATION);
    // A copy of the list, so filtering and sorting leave the city's own order alone.
    auto buildings = context().buildablesModel().getBuildings();
    std::erase_if(buildings, [](const auto& building) { return !canAffordUpgrade(*building); });
    // Lower priority values come first, then lower levels, then lower ids. The id is compared as a
    // number, since as text "10" would come before "9". This gives the same choice each time for
    // the same city.
    std::ranges::stable_sort(buildings, {}, [](const auto& building) {
        return std::tuple(building->definition().upgradePriority(), building->level(),
                          toInt32(parseReal(building->objectId())));
    });
    // The smaller of the two sizes keeps resize() from adding empty entries: 5 candidates become
    // 3, and 2 stay 2.
    buildings.resize(std::min(buildings.size(), TOTAL_BUILDING_UPGRADE_NOTIFICATION));
    for (const auto& building : buildings)
        context().ui().showAt(UIView::BUILDING_UPGRADE_NOTIFICATION, WindowLayer::BEFORE_ALWAYS_ON, building->bounds(),
                              BuildingWindowData{building}, building.get());
}

/// Over the place where its first level would stand.
void CityBubbles::offerBigWorkshop() {
    const auto kinds = context().definitions().listOf<BuildingDefinition>(ObjectType::BUILDING);
    const auto shipyard = std::ranges::find(kinds, BuildingType::BIG_WORKSHOP, &BuildingDefinition::buildingType);
    // Without a definition of the building or of its first level there is no place to show.
    if (shipyard == kinds.end() || !(*shipyard)->getLevelDefinition(1)) return;
    // This model is made to ask for its bounds and is gone at the end of the line; the city's
    // model doesn't learn of it.
    const Rect bounds = make<BuildingModel>(*shipyard, nullptr, 1, "fake", false)->bounds();
    context().ui().showView(UIView::BIG_WORKSHOP_BUY, WindowLayer::ALWAYS_ON, bounds);
}

}  // namespace brinvale
