/*
 * Listens to the models and answers their events by changing other models, issuing commands and
 * placing badges. init() subscribes before the models are filled, so what arrives during loading
 * is handled too; start() does the work that needs them filled. A level-up takes the longest path:
 * it opens content, grants part of the rewards, and leaves the window to the announcer, which may
 * show it much later. A command is issued by building a temporary, so a bare command with braces
 * is a complete action.
 */
#include "client/controller/ProgressReactions.h"

#include <algorithm>

#include "base/Log.h"
#include "client/command/Grants.h"
#include "client/command/HeartbeatCommand.h"
#include "client/command/city/ClaimCommands.h"
#include "client/command/fleet/CaptainCommands.h"
#include "client/command/live/OfferCommands.h"
#include "client/command/live/RewardCommands.h"
#include "client/command/map/ConfirmCommands.h"
#include "client/command/map/MapCommands.h"
#include "client/config/GameContext.h"
#include "client/controller/Announcer.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/LevelupDefinition.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/definition/map/ShipwreckDefinition.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/SourceType.h"
#include "client/game/rules/Arrivals.h"
#include "client/logging/LogTag.h"
#include "client/model/GameValue.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/model/map/CrossroadModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/Places.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"
#include "client/service/screens/IWindows.h"
#include "client/service/sounds/SoundService.h"

namespace brinvale {

namespace {

// Carries just the event's definition id. onLevelChanged() queues one for each seasonal event that
// the new level opened.
struct ActivateEventTask : Task {
    explicit ActivateEventTask(std::string_view defId) : Task("activate_event") { set("def_id", defId); }
};

void badge(const INotification& thing) { context().notificationModel().createNotification(thing); }

}  // namespace

void ProgressReactions::init() {
    // Maps one reaction to several event types of the same model. Everything goes through
    // _eventMap, so onDispose() can take it all back in one call; a listener added directly to a
    // model would outlive that.
    const auto react = [this](EventDispatcher& model, std::initializer_list<std::string_view> types,
                              const EventDispatcher::Listener& reaction) {
        for (const std::string_view type : types) _eventMap.map(model, type, reaction);
    };
    using Self = ProgressReactions;
    const GameContext& run = context();

    react(run.playerModel(), {PlayerModelEvent::LEVEL_CHANGED}, on<&Self::onLevelChanged>(this));
    react(run.lostTreasures(), {LostTreasuresModelEvent::ADDED}, on<&Self::onLostTreasureAdded>(this));
    // The sailors and the museum follow the buildings by themselves.
    react(run.buildablesModel(), {BuildablesModelEvent::BUILDINGS_ADDED}, on<&Self::onBuildingsAdded>(this));
    react(run.notificationModel(), {NotificationModelEvent::UPDATE},
          on(this, "sound", [] { playFx(FxKey::NOTIFICATION_SOUND, true); }));

    react(run.vesselsModel(), {VesselsModelEvent::BOAT_FINISHED_TURN}, on<&Self::onBoatFinishedTurn>(this));
    react(run.vesselsModel(), {VesselsModelEvent::SHIP_ADDED}, on<&Self::onShipAdded>(this));
    react(run.vesselsModel(), {VesselsModelEvent::ROTATED_CAPTAINS_UPDATE}, on<&Self::onRotatedCaptains>(this));
    react(run.offersModel(), {OffersModelEvent::SHIP_ADDED}, on<&Self::onOfferShipAdded>(this));

    react(run.contractorsModel(), {ContractorsModelEvent::CONTRACT_CONFIRMED}, on<&Self::onContractConfirmed>(this));
    react(run.contractorsModel(),
          {ContractorsModelEvent::CONTRACTORS_ADDED, ContractorsModelEvent::CONTRACTORS_UNHIDDEN,
           ContractorsModelEvent::CONTRACTORS_UNLOCKED},
          on<&Self::onContractorsShown>(this));
    react(run.globalContractorsModel(),
          {GlobalContractorsModelEvent::CONTRACTORS_ADDED, GlobalContractorsModelEvent::CONTRACTORS_UNHIDDEN},
          on<&Self::onGlobalContractorsShown>(this));
    // Both types share one reaction, which tells them apart by the event's type: only a confirmed
    // objective leads to a next one.
    react(run.globalContractorsModel(),
          {GlobalContractorsModelEvent::MILESTONE_CONFIRMED, GlobalContractorsModelEvent::OBJECTIVE_CONFIRMED},
          on<&Self::onGlobalContractConfirmed>(this));
    react(run.outpostsModel(), {OutpostsModelEvent::OUTPOST_CONFIRMED}, on<&Self::onOutpostConfirmed>(this));
    react(run.outpostsModel(), {OutpostsModelEvent::ADDED_OUTPOSTS, OutpostsModelEvent::ADDED_SHIPTREASURES},
          on<&Self::onOutpostsAdded>(this));
    react(run.socialContracts(), {SocialContractsModelEvent::REGENERATE_TRIGGER},
          on<&Self::onSocialContractsDue>(this));
    react(run.socialContracts(),
          {SocialContractsModelEvent::CONTRACTOR_CONFIRMED, SocialContractsModelEvent::CONTRACTOR_CREATED,
           SocialContractsModelEvent::CONTRACTOR_UNHIDED, SocialContractsModelEvent::CONTRACTOR_ADDED,
           SocialContractsModelEvent::ACTIVATE_TRIGGER},
          on<&Self::onSocialContractsChanged>(this));
    react(run.mapModel(), {MapModelEvent::SHIPWRECKS_REGENERATE},
          on(this, "wrecks", [] { RegenerateShipwrecksCommand{}; }));
    react(run.mapModel(), {MapModelEvent::LOCATIONS_ADDED, MapModelEvent::LOCATIONS_UNHIDDEN},
          on<&Self::onLocationsShown>(this));
    react(run.mapModel(), {MapModelEvent::LOCATIONS_CONFIRMED}, on<&Self::onLocationsConfirmed>(this));
    react(run.mapModel(), {MapModelEvent::LOCATIONS_REFRESHED}, on<&Self::onLocationsRefreshed>(this));

    react(run.eventsModel(), {EventsModelEvent::EVENTS_ACTIVATED}, on<&Self::onEventsActivated>(this));
    react(run.eventsModel(), {EventsModelEvent::EVENTS_DEACTIVATED}, on<&Self::onEventsDeactivated>(this));
}

// A negative delay means the player isn't asked for a rating. Zero asks without a timer, and 30
// asks after 30 seconds.
void ProgressReactions::start() {
    setupBarrel();
    if (const std::int32_t delay = context().playerModel().showRatingPopupDelay(); delay >= 0)
        _announcer->askForRating(delay);
    // Contractors with an objective still running pass through this unchanged.
    generateObjectives(context().globalContractorsModel().getContractors());
}

void ProgressReactions::onDispose() {
    _eventMap.clear();
    Object::onDispose();
}

// Works in two halves. First comes what the new level opens: offers, events, wrecks, the barrel,
// and badges for contractors and outposts. Then come the rewards, some granted here and the rest
// left to the window.
void ProgressReactions::onLevelChanged(const PlayerModelEvent& event) {
    const std::int32_t level = context().playerModel().level();
    context().offersModel().updateMerchantOnLevelup();
    const auto opened = context().eventsModel().checkLevelLockedEvents(level);
    context().mapModel().updateLocationStats();
    for (const auto& season : opened) context().communicationStack().addTask(ActivateEventTask(season->defId()));

    // The level is compared for equality, here and in the checks below, so each thing reacts when
    // its own level is reached and not again at later ones. A wreck of level 5 counts at level 5
    // but not at 6.
    for (const auto& wreck : context().definitions().listOf<ShipwreckDefinition>(ObjectType::SHIPWRECK))
        if (wreck->enabled() && wreck->playerLevel() == level) RegenerateShipwrecksCommand{};
    if (context().barrels().getRequiredPlayerLevel() == level) context().barrels().setTrigger();
    // These contractors may have been on the map for some time. onContractorsShown() gave them no
    // badge while their level was out of reach, so they get it now.
    for (const auto& contractor : context().contractorsModel().getContractors())
        if (!contractor->isHidden() && contractor->definition().playerLevel() == level) badge(*contractor);
    for (const auto& outpost : context().outpostsModel().getOutposts()) {
        if (outpost->isHidden() || outpost->playerLevel() != level) continue;
        // The generated data is brought up to date before the badge is made from the outpost.
        outpost->updateGeneratedData();
        badge(*outpost);
    }

    // The window claims the level's rewards, but for its ships, and its sailors: the server counts those beds as taken
    // from now on, so no others may come while the window waits.
    const LevelupDTO levelup = DTOUtil::getLevelUpDTO(event.rewardLevel, event.currentLevel);
    // Materials are switched off because the window's claim brings them; granting them here as
    // well would count them twice.
    for (const LevelupRewardDTO& reward : levelup.rewards)
        Grants{.materials = false, .sailors = true, .ships = true}.give(reward.typeId, reward.defId, reward.amount);
    // One heartbeat is enough, however many of the rewards are of an arriving type.
    if (std::ranges::any_of(levelup.rewards, isArriving, &LevelupRewardDTO::typeId)) HeartbeatCommand{};
    // The rewards are captured by value, since the callback may wait in the announcer long after
    // this method and its event are gone.
    _announcer->announce(
        [levelup, then = Callback<>(on<&ProgressReactions::addLostTreasure>(this))](IWindows& windows) {
            // A level-up window that is already there takes the new data. Only when update()
            // answers false is another one asked for, so two quick level-ups needn't give two
            // windows.
            if (!windows.update(UIView::LEVEL_UP, levelup))
                windows.lazyShow(UIView::LEVEL_UP, WindowLayer::LEVEL_UP, levelup);
            // The treasure is tried right after the window; if something covers the city,
            // addLostTreasure() puts itself off.
            then();
        });
}

/// A treasure floats up only while the player can see it.
void ProgressReactions::addLostTreasure() {
    constexpr int RETRY = 15;  // seconds
    SynchronizedTime& clock = context().synchronizedTime();
    // A pending retry will do the job, so level-ups close together share one wait instead of each
    // starting a chain of retries.
    if (clock.hasTrigger(on<&ProgressReactions::addLostTreasure>(this))) return;
    const ICityView* city = context().cityView();
    const IWindows* windows = context().windows();
    // Windows in the world layers don't count as covering the city. Without a windows service
    // nothing does, and the city's own state decides.
    const bool isCovered = windows && windows->countShownViews(WindowLayer::LAST_WORLD_LAYER + 1) > 0;
    // The level is read when the treasure is added, so after a wait it is the level the player has
    // by then.
    if (city && city->isRendered() && !city->isBuilding() && !isCovered)
        context().lostTreasures().addTreasureByLevel(context().playerModel().level());
    else
        clock.addTrigger(on<&ProgressReactions::addLostTreasure>(this), RETRY);
}

// Follows from the model's own event, so a treasure from addLostTreasure() is activated here and
// not where it was added.
void ProgressReactions::onLostTreasureAdded(const LostTreasuresModelEvent& event) {
    LostTreasureActivateCommand{*event.treasure};
}

// A building has one type, so at most one of these branches applies to it; other buildings need
// nothing here.
void ProgressReactions::onBuildingsAdded(const BuildablesModelEvent& event) {
    for (const auto& building : event.buildings) {
        if (building->buildingType() == BuildingType::LIGHTHOUSE) RegenerateSocialContractsCommand{};
        if (building->buildingType() == BuildingType::BIG_WORKSHOP) context().notificationModel().bigWorkshopBuilt();
        if (building->buildingType() == BuildingType::TAVERN) {
            context().vesselsModel().updateRotatedCaptains();
            context().vesselsModel().updateEventCaptains();
        }
    }
}

/// A boat that was out when the pier grew rises now. What it has caught so far is taken first: a crate is of one level.
void ProgressReactions::onBoatFinishedTurn(const VesselsModelEvent& event) {
    VesselsModel& vessels = context().vesselsModel();
    const std::string& boatId = event.boats.front()->objectId();
    // When the model answers false, the method ends and the cargo is left as it is, so a normal
    // return claims nothing.
    if (!vessels.setBoatLevelForObjectId(context().gameValue().boatLevel(), boatId)) return;
    const auto cargo = vessels.getBoatCargoByObjectId(boatId);
    if (!cargo) return;
    // Marked before the cargo is handed on, so both ways of claiming it below see the same reason.
    cargo->setClaimedBy(BoatCargoModel::CLAIMED_BY_LEVELUP);
    // Exactly one side does the claim. A rendered city takes the cargo over and the method
    // returns; otherwise the command is issued here and the materials are added directly. Without
    // the return the cargo would be claimed twice.
    if (ICityView* city = context().cityView(); city && city->isRendered()) return city->handleUp(*cargo);
    ClaimBoatCargoCommand{*cargo};
    context().materialModel().addBoatCargo(cargo->cargo());
}

// An event without ships is logged and dropped; the error object only gives the log a cause and is
// not thrown. An activated ship gets no badge.
void ProgressReactions::onShipAdded(const VesselsModelEvent& event) {
    if (event.ships.empty()) {
        const Error cause("The event names no ship");
        return log.warnVerbose("Ships added without details.", {}, {LogTag::CLIENT}, &cause);
    }
    if (event.shipWasActivated) return;
    for (const auto& ship : event.ships) badge(*ship);
}

// Places a badge on every captain in the current rotation, read from the model, because this
// reaction takes no event that could say which ones are new.
void ProgressReactions::onRotatedCaptains() {
    SaveCaptainRotationCommand{};
    context().notificationModel().recalculate();
    for (const auto& captain : context().vesselsModel().rotatedCaptains()) badge(*captain);
}

// Looks at the first ship alone, so the event must name at least one. The ship's source picks the
// command; ships from other sources need no activation.
void ProgressReactions::onOfferShipAdded(const OffersModelEvent& event) {
    const ShipModel& ship = *event.ships.front();
    if (ship.sourceType() == SourceType::MERCHANT_OFFER) ActivateMerchantOfferCommand{ship.offerId()};
    if (ship.sourceType() == SourceType::ITEMS_OFFER) ActivateItemsOfferCommand{ship.offerId()};
}

// A confirmed contract opens locations only if it was the one that finished its contractor.
void ProgressReactions::onContractConfirmed(const ContractorsModelEvent& event) {
    for (const auto& contractor : event.contractors)
        if (contractor->done()) unlockLocations(contractor->definition().unlockedLocations());
}

void ProgressReactions::onContractorsShown(const ContractorsModelEvent& event) {
    for (const auto& contractor : event.contractors) {
        // A contractor of level 7 that appears at level 5 gets no badge here; onLevelChanged()
        // gives it one when the player reaches 7.
        const bool isWithinReach = contractor->definition().playerLevel() <= context().playerModel().level();
        if (!contractor->isHidden() && !contractor->isLocked() && isWithinReach) badge(*contractor);
    }
}

void ProgressReactions::onGlobalContractorsShown(const GlobalContractorsModelEvent& event) {
    generateObjectives(event.contractors);
    // The two checks are independent: a hidden contractor gets no badge, but if it is done it
    // still unlocks its locations.
    for (const auto& contractor : event.contractors) {
        if (!contractor->isHidden()) badge(*contractor);
        if (contractor->done()) unlockLocations(contractor->unlockedLocations());
    }
}

// A finished contractor opens its locations. One still in progress gets its next objective after a
// confirmed objective, while a milestone alone brings none.
void ProgressReactions::onGlobalContractConfirmed(const GlobalContractorsModelEvent& event) {
    for (const auto& contractor : event.contractors) {
        if (contractor->done())
            unlockLocations(contractor->unlockedLocations());
        else if (event.type == GlobalContractorsModelEvent::OBJECTIVE_CONFIRMED)
            generateObjectives(event.contractors);
    }
}

// Gives each visible, unfinished contractor an objective if it has none or has finished its last.
// A first objective for a contractor with a preset level, say 12, is built from the experience of
// level 12. With level 0, or after a finished objective, the player's own level and next
// experience mark are used. An unfinished objective is kept.
void ProgressReactions::generateObjectives(const std::vector<Ref<GlobalContractorModel>>& contractors) {
    const PlayerModel& player = context().playerModel();
    for (const auto& contractor : contractors) {
        if (contractor->done() || contractor->isHidden()) continue;
        const bool isFirst = contractor->totalObjectives() == 0;
        if (isFirst && contractor->playerLevel() != 0) {
            // The server has its level already.
            const auto level = PlayerModel::getDefinitionForLevel(contractor->playerLevel());
            // A level without a definition counts as zero experience.
            contractor->generateObjective(player.pid(), level ? level->xp() : 0);
        } else if (isFirst || contractor->objectiveDone()) {
            // Here the contractor's level comes from the player, so the command is needed, unlike
            // in the branch above.
            UpdateGlobalContractorLevelCommand{*contractor};
            contractor->generateObjective(player.pid(), toInt32(player.xpNext()), player.level());
        }
    }
}

void ProgressReactions::onOutpostConfirmed(const OutpostsModelEvent& event) {
    for (const auto& outpost : event.outposts)
        if (outpost->done()) unlockLocations(outpost->unlockedLocations());
}

void ProgressReactions::onOutpostsAdded(const OutpostsModelEvent& event) {
    for (const auto& outpost : event.outposts)
        if (!outpost->isHidden() && outpost->playerLevel() <= context().playerModel().level()) badge(*outpost);
    // Ship treasures get their badges without the hidden and level checks that outposts go
    // through.
    for (const auto& treasure : event.shiptreasures) badge(*treasure);
}

// New contracts are asked for only when none is left unconfirmed. With even one still open, the
// trigger passes without effect.
void ProgressReactions::onSocialContractsDue() {
    if (context().socialContracts().countUnconfirmed() == 0) RegenerateSocialContractsCommand{};
}

// A contractor whose activation time lies ahead is passed over: with activation at 1000 it gets no
// badge at 990, but does at 1000. The activation trigger is mapped to this same reaction, which
// gives it another chance then.
void ProgressReactions::onSocialContractsChanged(const SocialContractsModelEvent& event) {
    for (const auto& contractor : event.contractors)
        if (!contractor->done() && contractor->activate() <= context().synchronizedTime().timestamp())
            badge(*contractor);
}

// Locations of the map editor's type are left without a badge even when visible.
void ProgressReactions::onLocationsShown(const MapModelEvent& event) {
    for (const auto& place : event.locations)
        if (!place->isHidden() && place->objectType() != ObjectType::MAP_EDITOR_LOCATION) badge(*place);
}

void ProgressReactions::onLocationsConfirmed(const MapModelEvent& event) {
    for (const auto& place : event.locations) {
        const auto* crossroad = dynamic_cast<const CrossroadModel*>(place.get());
        // The event carries places of several kinds, and the cast gives null for all but
        // crossroads. A negative index means no option was chosen; otherwise it is a position in
        // options(), so 1 is the second one.
        if (!crossroad || crossroad->selectedOptionIdx() < 0) continue;
        const CrossroadOptionDefinition& chosen = crossroad->options()[crossroad->selectedOptionIdx()];
        // The definition keeps its destination type as text, so the enum value is turned into text
        // to compare. Other destination types add nothing here.
        if (chosen.destType == ObjectType(ObjectType::CONTRACTOR).toString())
            context().contractorsModel().addContractors(DefIds{chosen.destDefId});
    }
}

void ProgressReactions::onLocationsRefreshed(const MapModelEvent& event) {
    for (const auto& place : event.locations) {
        badge(*place);
        // A place that was refreshed by a speedup gets its badge but no reset task.
        if (!place->refreshSpeedup())
            context().communicationStack().addTask(ResetRefreshDestinationTask(place->uniqueId()));
    }
}

// Brings each event's content into view. The lists in a definition are optional, so each is tested
// before it is dereferenced. onEventsDeactivated() hides the same kinds again, so a new kind of
// content belongs in both.
void ProgressReactions::onEventsActivated(const EventsModelEvent& event) {
    if (ICityView* city = context().cityView()) city->updateThemes();
    MapModel& map = context().mapModel();
    for (const auto& season : event.events) {
        const EventDefinition& brings = season->definition();
        if (brings.contractors()) context().contractorsModel().unhideContractors(*brings.contractors());
        if (brings.upgradeables()) map.unhideLocations(*brings.upgradeables(), ObjectType::UPGRADEABLE);
        if (brings.dealers()) map.unhideLocations(*brings.dealers(), ObjectType::DEALER);
        if (brings.crossroads()) map.unhideLocations(*brings.crossroads(), ObjectType::CROSSROAD);
        if (brings.outposts()) context().outpostsModel().unhideOutposts(*brings.outposts());
        if (brings.globalContractors())
            context().globalContractorsModel().unhideContractors(*brings.globalContractors());
        context().offersModel().onEventActivated();
    }
    // Runs once after the loop, because the barrel depends on all active events together and not
    // on the ones in this event alone.
    setupBarrel();
}

void ProgressReactions::onEventsDeactivated(const EventsModelEvent& event) {
    if (ICityView* city = context().cityView()) city->updateThemes();
    MapModel& map = context().mapModel();
    for (const auto& season : event.events) {
        const EventDefinition& takes = season->definition();
        if (takes.contractors()) context().contractorsModel().hideContractors(*takes.contractors());
        if (takes.upgradeables()) map.hideLocations(*takes.upgradeables(), ObjectType::UPGRADEABLE);
        if (takes.dealers()) map.hideLocations(*takes.dealers(), ObjectType::DEALER);
        if (takes.crossroads()) map.hideLocations(*takes.crossroads(), ObjectType::CROSSROAD);
        if (takes.outposts()) context().outpostsModel().hideOutposts(*takes.outposts());
        if (takes.shiptreasures()) context().outpostsModel().hideShiptreasures(*takes.shiptreasures());
        if (takes.globalContractors()) context().globalContractorsModel().hideContractors(*takes.globalContractors());
    }
    // If the ended event had supplied the barrel, this falls back to another active event's or to
    // the default.
    setupBarrel();
}

void ProgressReactions::setupBarrel() {
    const auto seasons = context().eventsModel().getActiveEvents();
    // The id "0" stands for no barrel of its own. The first active event with another id wins: ids
    // "0", "7", "9" give "7". With no such event, "0" is passed on.
    const auto own = std::ranges::find_if(seasons, [](const auto& season) { return season->barrelDefId() != "0"; });
    context().barrels().setupBarrel(own == seasons.end() ? "0" : (*own)->barrelDefId(),
                                    context().playerModel().level());
}

}  // namespace brinvale
