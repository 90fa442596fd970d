/*
 * Builds the game out of the session: asset storage first, then texts and definitions, then
 * services, models and pictures. The steps hand their results on through GameContext, so the waits
 * in the constructors are what guarantees that a value is there when a later start() reads it.
 * Steps that need a single file share AssetStep, which holds the handle from the request until the
 * content has been read. Definitions and the game login come along separate branches that meet in
 * ServicesInitStep.
 */
#include "client/start/init/GameDataSteps.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/LoginData.h"
#include "client/config/SessionData.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/settings/ContentSettings.h"
#include "client/game/settings/GridSettings.h"
#include "client/game/settings/LightSettings.h"
#include "client/game/utils/Utils.h"
#include "client/model/Models.h"
#include "client/model/Reply.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/ThemeLoader.h"
#include "client/service/app/MobileAppService.h"
#include "client/service/asset_storage/AssetBulk.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/Heartbeat.h"
#include "client/service/facebook/MobileFacebookService.h"
#include "client/service/localization/Localization.h"
#include "client/service/payment/MobilePaymentService.h"
#include "client/service/sounds/SoundService.h"
#include "client/start/init/FilelistSteps.h"
#include "client/start/init/LoginSteps.h"
#include "client/start/init/StartUpGraph.h"
#include "platform/Platform.h"
#include "platform/Zip.h"

namespace brinvale {

void AssetStep::await(Ref<AssetHandle> handle, const std::string& failure, const Callback<>& onLoaded) {
    // Stored before the observer is added, because the onLoaded callbacks read the asset through
    // handle().
    _handle = std::move(handle);
    // The failure text is captured by copy: the caller's string may be a temporary that is gone
    // when the callback runs.
    _handle->addObserver(this, onLoaded, on(this, "givenUp", [this, failure] { fail(Error(failure)); }));
}

void AssetStep::letGo() {
    // The member is emptied first, so a second call finds nothing to do. That lets cancel() follow
    // a read() that has already let go.
    if (const auto handle = std::exchange(_handle, nullptr)) handle->removeObserver(this);
}

AssetsCreateStep::AssetsCreateStep() : SequenceStep("assets_create", 6) { waitFor<FilelistInitStep>(); }

void AssetsCreateStep::start() {
    // The texts and the definitions both wait for this step, as their start() asks the context for
    // the storage.
    GameContext::setValue(make<AssetStorage>());
    success();
}

LocalizationLoadStep::LocalizationLoadStep() : AssetStep("localization_load", 713) { waitFor<AssetsCreateStep>(); }

void LocalizationLoadStep::start() {
    const std::string path = context().sessionData().createLocalizationUrlForFile(LocalizationId::MAIN.fileName);
    await(context().assetStorage().getBinary(path), "onLocalizationIOError: url " + path,
          on<&LocalizationLoadStep::read>(this));
}

void LocalizationLoadStep::read() {
    finishWith([this] {
        context().localization().loadLoca(asText(*handle().asset<Bytes>()), LocalizationId::MAIN);
        // The four unit names are looked up once, here, and so must follow loadLoca(). textOf
        // looks its key up at each call instead.
        Utils::countdownTexts() = {.days = localized("KTT004"),
                                   .hours = localized("KTT001"),
                                   .minutes = localized("KTT002"),
                                   .seconds = localized("KTT003"),
                                   .textOf = [](std::string_view key) { return localized(std::string(key)); }};
        // Stands last because handle() dereferences the member that this empties.
        letGo();
    });
}

DefinitionsInitStep::DefinitionsInitStep() : AssetStep("definitions", 6670) { waitFor<AssetsCreateStep>(); }

void DefinitionsInitStep::start() {
    // The database enters the context empty and is filled in read(). Whoever uses it has to wait
    // for this step to end, not merely to start.
    GameContext::setValue(make<DefinitionsDatabase>());
    await(context().assetStorage().getZip("definitions.zip"), "onDefinitionLoadFailed",
          on<&DefinitionsInitStep::read>(this));
}

void DefinitionsInitStep::read() {
    finishWith([this] {
        const auto archive = handle().asset<ZipArchive>();
        // An asset can be reported as loaded and still be null. That ends with the same message as
        // a storage that gave up, and the log line tells the two apart.
        if (!archive) {
            log.info("onArchiveLoadSuccess() - archive is null");
            throw Error("onDefinitionLoadFailed");
        }
        context().definitions().readArchive(*archive);
        letGo();
    });
}

// Both waits are needed: the settings are made from the definitions, while the sync interval and
// the push token flag come from the login reply.
ServicesInitStep::ServicesInitStep() : SequenceStep("services", 22) {
    waitFor<DefinitionsInitStep>();
    waitFor<LoginInitStep>();
}

void ServicesInitStep::start() {
    const XmlNode login = context().loginData().data();
    const DefinitionsDatabase& definitions = context().definitions();
    GameContext::setValue(make<CommunicationStack>(reply::integer(login, "sync_interval")));
    GameContext::setValue(make<Heartbeat>());
    GameContext::setValue(make<GridSettings>(definitions));
    GameContext::setValue(make<LightSettings>(definitions));
    GameContext::setValue(make<SoundService>());
    GameContext::setValue(make<ContentSettings>(definitions));
    if (context().sessionData().disablePayments())
        GameContext::setValue(make<DisabledPaymentService>());
    else
        GameContext::setValue(make<MobilePaymentService>());
    GameContext::setValue(make<MobileFacebookService>());

    mobileAppService().sendQueue();
    if (reply::flag(login, "get_push_notification_token")) context().appService().requestPushNotificationToken();
    success();
}

// ServicesInitStep already waits for the other two. They are named as well because the models are
// filled from the login, and so the order holds even if the services' own waits change.
ModelsInitStep::ModelsInitStep() : SequenceStep("models", 450) {
    waitFor<LoginInitStep>();
    waitFor<DefinitionsInitStep>();
    waitFor<ServicesInitStep>();
}

void ModelsInitStep::start() {
    createModels(context().loginData().data());
    success();
}

AssetsLoadStep::AssetsLoadStep() : SequenceStep("assets_load", 12870) { waitFor<ModelsInitStep>(); }

void AssetsLoadStep::start() {
    // Kept in a member besides the context, so that cancel() can dispose of a load under way.
    GameContext::setValue(_themes = make<ThemeLoader>());
    _themes->update(on(this, "loaded", [this] { success(); }),
                    on(this, "failed", [this](const std::string& message) { fail(Error(message)); }));
}

void AssetsLoadStep::cancel() {
    if (_themes) _themes->dispose();
}

TownPicturesStep::TownPicturesStep() : SequenceStep("town_pictures") { waitFor<ModelsInitStep>(); }

// Gathers what the town shows and waits for it at most three seconds. Neither a slow picture nor a
// missing one fails the start-up: both the bulk's end and the timer lead to proceed(), which
// reports success.
void TownPicturesStep::start() {
    constexpr int PATIENCE_MS = 3000;
    AssetStorage& storage = context().assetStorage();
    const auto pictures = make<AssetBulk>();
    pictures->addAsset(storage.getAtlas(ThemeLoader::activeBuildareas()));
    for (const auto& building : context().buildablesModel().getBuildings()) {
        pictures->addAsset(storage.getBuildingAtlas(building->look().texture));
        // A building in upgrade needs two atlases, its present look and the building site.
        if (building->isInUpgrade()) pictures->addAsset(storage.getBuildingSiteAtlas(building->constructionTexture()));
    }
    // Ships in any other state are left out, while boats are asked for whatever they are doing.
    for (const auto& ship : context().vesselsModel().getShips())
        if (ship->state() == ShipModel::AT_DOCKS) pictures->addAsset(storage.getCityShipScene3d(ship->modelName()));
    for (const auto& boat : context().vesselsModel().getBoats())
        pictures->addAsset(storage.getBoatScene3d(boat->modelName()));
    // Keeps them in memory until the last step has ended, right before the town takes them over.
    shared().setValue(name(), Value(pictures));
    // The listener and the timer are in place before start(), so a bulk that finishes at once is
    // heard too.
    pictures->addEventListener(AssetBulk::COMPLETE, on<&TownPicturesStep::proceed>(this));
    _patience = platform().timers().after(PATIENCE_MS, on<&TownPicturesStep::proceed>(this));
    pictures->start();
}

void TownPicturesStep::proceed() {
    // Stops the timer when the bulk was first, since it would otherwise call proceed() again on a
    // step that has ended.
    cancel();
    success();
}

// Ends the waiting but not the loading: the bulk stays in the shared values.
void TownPicturesStep::cancel() { platform().timers().cancel(_patience); }

}  // namespace brinvale
