/*
 * Wires the models, the connection and the dispatcher's navigation signals to the reactions that
 * reach across them. init() makes the announcer and the progress reactions and subscribes to
 * everything; start() only passes on to the progress reactions, once there is data to work on.
 * Views, windows and the engine may be absent, so they are looked up at each use and skipped or
 * waited for when null.
 */
#include "client/controller/ModelsController.h"

#include <limits>

#include "client/command/fleet/VoyageCommands.h"
#include "client/config/GameContext.h"
#include "client/controller/Announcer.h"
#include "client/controller/ProgressReactions.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/rules/VoyageRules.h"
#include "client/model/GameValue.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/app/IAppService.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"
#include "client/service/screens/IHud.h"
#include "client/service/screens/IMapView.h"
#include "client/service/screens/IWindows.h"
#include "engine/Engine.h"

namespace brinvale {

void ModelsController::init() {
    // The announcer comes first because the progress reactions take a reference to it.
    _announcer = make<Announcer>();
    _progress = make<ProgressReactions>(_announcer);

    const GameContext& run = context();
    _eventMap.map(run.gameValue(), GameValueEvent::BOAT_LEVEL_CHANGED, on<&ModelsController::onBoatLevelChanged>(this));
    _eventMap.map(run.vesselsModel(), VesselsModelEvent::SHIP_HALFWAY_PASSED,
                  on<&ModelsController::onShipHalfwayPassed>(this));
    _eventMap.map(run.gameSettings(), GameSettingsModelEvent::ANTIALIAS_CHANGED,
                  on<&ModelsController::applyAntialias>(this));
    run.communicationStack().tellOfLoss(on<&ModelsController::onLostConnection>(this));
    // The event tells of later changes only, so the present setting is applied once by hand.
    applyAntialias();

    run.sharedDispatcher().goToCity.add(on<&ModelsController::goToCity>(this));
    run.sharedDispatcher().goToMap.add(on<&ModelsController::goToMap>(this));
    if (auto* app = run.find<IAppService>())
        app->setUpdateNewsCountCallback(on<&PlayerModel::setNewsCount>(&run.playerModel()));
}

void ModelsController::start() { _progress->start(); }

// The listeners go first, so no model event reaches a half-disposed controller. The progress
// reactions go before the announcer that they use.
void ModelsController::onDispose() {
    _eventMap.clear();
    _progress->dispose();
    _announcer->dispose();
    Object::onDispose();
}

void ModelsController::onBoatLevelChanged() {
    context().vesselsModel().setBoatLevel(context().gameValue().boatLevel());
}

// Looks at the first ship alone, so the event must name at least one. Building the temporary
// command is what issues it.
void ModelsController::onShipHalfwayPassed(const VesselsModelEvent& event) {
    const ShipModel& ship = *event.ships.front();
    if (VoyageRules::deliversHalfway(ship.mapLocationType())) HalfwayCommand{ship};
}

// Runs both as the stack's callback and as its own retry. The check for a loss comes first, so a
// retry ends quietly if the connection has come back in the meantime.
void ModelsController::onLostConnection() {
    if (!context().communicationStack().isLost()) return;
    IWindows* windows = context().windows();
    // The stack runs while the game is still loading. Only the player can make it try again, so they must come to hear.
    if (!windows) return context().synchronizedTime().addTrigger(on<&ModelsController::onLostConnection>(this), 0.1);
    // Several reports of one loss must not stack up several windows.
    if (!windows->isAnyShown(UIView::CONNECTION_INFO))
        windows->show(UIView::CONNECTION_INFO, WindowLayer::CONNECTION_LOST);
}

// Leaves the engine alone while either side of its surface is under 32 pixels: 31 by 600 is
// skipped, 32 by 32 is not. The value is set only when it differs from the current one.
void ModelsController::applyAntialias() {
    constexpr int SMALLEST_STAGE = 32;
    Engine* gpu = context().find<Engine>();
    if (!gpu || gpu->context().width() < SMALLEST_STAGE || gpu->context().height() < SMALLEST_STAGE) return;
    const std::int32_t samples = context().gameSettings().antialias();
    if (gpu->antiAliasing() != samples) gpu->setAntiAliasing(samples);
}

// Called without a ship, setSendShipData() drops back to its defaults. The map stops before the
// city starts, the reverse of goToMap().
void ModelsController::goToCity() {
    const GameContext& run = context();
    run.vesselsModel().setSendShipData();
    if (IMapView* map = run.mapView()) map->stop();
    if (ICityView* city = run.cityView()) city->start();
    if (IHud* hud = run.hud()) hud->goToCity();
}

// The ship may be null, which means the map is opened without a sailor limit. The models get their
// limits before the map starts.
void ModelsController::goToMap(ShipModel* ship) {
    const GameContext& run = context();
    run.vesselsModel().setSendShipData(ship, true);

    // With a ship, the map shows the routes that this ship can sail.
    constexpr std::int32_t ANY = std::numeric_limits<std::int32_t>::max();
    // The captain's flat crew counts as sailors: a ship with 20 sailors and a captain who adds 5
    // is shown the routes for 25.
    const double bonus = ship && ship->captain() ? ship->captain()->crewFlat() : 0;
    const std::int32_t sailors = ship ? toInt32(ship->sailors() + bonus) : ANY;
    run.mapModel().showPathsForSailorsCount(sailors);
    run.contractorsModel().showPathsForSailorsCount(sailors);
    run.socialContracts().showPathsForSailorsCount(sailors);
    run.globalContractorsModel().showPathsForSailorsCount(sailors);
    // Outposts are also limited by the player's level, but only when a ship is given; without one,
    // both limits are the largest 32-bit value.
    run.outpostsModel().showPathsForSailorsCount(sailors, ship ? run.playerModel().level() : ANY);

    if (ICityView* city = run.cityView()) city->stop();
    if (IMapView* map = run.mapView()) map->start();
    if (IHud* hud = run.hud()) hud->goToMap();
}

}  // namespace brinvale
