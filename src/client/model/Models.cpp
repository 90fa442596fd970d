/*
 * Builds the game's models at login and brings them to life in three stages. New instances of them
 * all are registered in the game context first, then filled from the login reply one after
 * another, and last the controller and the communication stack are started. Because registering is
 * finished before filling begins, a model that is being filled can already find the others, though
 * those further down the sequence are still unfilled.
 */
#include "client/model/Models.h"

#include "client/config/GameContext.h"
#include "client/controller/ModelsController.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/model/ConnectedModels.h"
#include "client/model/GameValue.h"
#include "client/model/Reply.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/daily_quests/DailyQuestsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/friend/FriendsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/Places.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/special_pack/SpecialPackModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/video_rewards/VideoRewardsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/payment/MobilePaymentService.h"
#include "client/service/video_rewards/IVideoRewardsService.h"

namespace brinvale {

namespace {

// The fold over the comma operator runs from left to right, so the instances are made and
// registered in the order in which the types are listed.
template <class... Model>
void registerNew() {
    (GameContext::setValue(make<Model>()), ...);
}

void fillPlayer(const GameContext& run, const XmlNode& login) {
    run.gameValue().read(login);
    run.playerModel().read(login);
    // The cast gives null both when there is no payment service and when it is of another kind;
    // either way the step is skipped.
    if (auto* store = dynamic_cast<MobilePaymentService*>(run.find<IPaymentService>())) store->userDataReady();

    const auto videoRewards = make<VideoRewardsModel>();
    videoRewards->initialize(login);
    if (auto* videos = run.find<IVideoRewardsService>()) videos->initialize(videoRewards);

    // Has to follow the reading of the player model above, since the level passed along comes from
    // there.
    run.eventsModel().read(run.playerModel().level(), login);
}

void fillCity(const GameContext& run, const XmlNode& login) {
    BuildablesModel& city = run.buildablesModel();
    // Read as a double, because reply::integer would force the id into 32 bits.
    city.setNextBuildingObjectId(reply::real(login, "ai_building"));
    city.initConstructionSites();
    city.initBuildings(login);
    city.initBuildareas(login);
    run.sailorsModel().start(reply::integer(login, "sailors"));
}

void fillFleet(VesselsModel& fleet, const XmlNode& login) {
    fleet.initCaptains(login);
    fleet.initBoatDocks();
    fleet.initBoats(login);
    fleet.initShipDocks();
    fleet.initShips(login);
}

}  // namespace

void createModels(const XmlNode& login) {
    const GameContext& run = context();
    BussinessEquation::init(run.definitions());
    registerNew<PlayerModel, EventsModel, BuildablesModel, GameValue, ContractorsModel, GlobalContractorsModel,
                OutpostsModel, SailorsModel, VesselsModel, OffersModel, MaterialModel, AchievementsModel, MapModel,
                SocialContractsModel, FriendsModel, SpecialPackModel, BarrelsModel, MuseumModel, NotificationModel,
                LostTreasuresModel, DailyQuestsModel, ModelsController>();

    // Each looks things up in those before it.
    fillPlayer(run, login);
    fillCity(run, login);
    fillPlaces(login);
    run.museumModel().read(login);
    fillFleet(run.vesselsModel(), login);
    run.offersModel().read(login);
    run.materialModel().initMaterials(login);
    run.materialModel().dispatchUpdate();
    run.achievements().initAchievements(login);
    run.notificationModel().read(login);
    run.lostTreasures().read(login);
    // Needs both fills to be over: the buildings tell whether there is a tavern, and the captains
    // updated here came with the fleet.
    if (run.buildablesModel().tavernBuilt()) {
        run.vesselsModel().updateRotatedCaptains();
        run.vesselsModel().updateEventCaptains();
    }
    run.specialPack().read(login);
    // The figure becomes the seed for drawing barrel contents. This call also fetches the clock
    // that the barrels' spawn trigger uses, so it must come before a barrel definition is set up.
    run.barrels().start(reply::integer(login, "last_barrel_amount"));
    run.dailyQuests().read(login);

    run.modelsController().start();
    // The stack is given its models before it starts, and both come after the last model is
    // filled.
    run.communicationStack().setModels(std::make_shared<ConnectedModels>());
    run.communicationStack().start();
}

}  // namespace brinvale
