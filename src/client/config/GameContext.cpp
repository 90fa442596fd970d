/*
 * Holds the registry of one run and takes that run apart in order. enter() starts a run with the
 * first registration and maps the address of a class's key to the object and the Ref that keeps it
 * alive; find() and need() look it up, and need() throws where find() gives nullptr. stop()
 * freezes the run but leaves its entries readable, while dispose() freezes it, ends the listed
 * services from the windows down, drops the remaining entries and then clears the current run.
 */
#include "client/config/GameContext.h"

#include <algorithm>
#include <array>

#include "base/Log.h"
#include "base/ProcessState.h"
#include "base/Uncaught.h"
#include "client/config/FrameworkChoice.h"
#include "client/config/SessionData.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/dispatcher/EventMap.h"
#include "client/game/settings/AppConfig.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "tween/Tweens.h"
#include "ui/UIFactory.h"

namespace brinvale {

namespace {

struct ServiceName {
    const void* key;
    std::string_view name;
};

constexpr ServiceName SERVICE_NAMES[] = {
#define NEEDED(CLASS, GETTER) {&service::key<CLASS>, #GETTER},
#define OPTIONAL(CLASS, GETTER) NEEDED(CLASS, GETTER)
#include "client/config/AllServices.h"
};

// The arrays hold key addresses, so a class can be listed by its name alone, without its
// definition.
template <class... T>
constexpr std::array<const void*, sizeof...(T)> ORDER{&service::key<T>...};

// Freezing goes from what talks to the outside to what the player touches. City and map stay to be seen.
constexpr auto& FREEZE = ORDER<CommunicationStack, SynchronizedTime, ModelsController, BarrelsModel, IFacebookService,
                               IPaymentService, GameContextControl, ScreenInteractionService, IVideoRewardsService>;

// A run is taken apart from the top down: whatever an object reads while it is disposed of is still there.
constexpr auto& END_OF_WINDOWS_AND_MODELS =
    ORDER<PersonalGuideModel, PersonalGuideController, UIService, AssetStorage, SpecialPackModel, MapModel, GameValue,
          OutpostsModel, FriendsModel, MuseumModel, LostTreasuresModel, BuildablesModel, PlayerModel>;
constexpr auto& END_OF_SERVICES =
    ORDER<SharedDispatcher, EventsModel, SoundService, SailorsModel, NotificationModel, SocialContractsModel,
          VesselsModel, OffersModel, ContractorsModel, DailyQuestsModel, IAppService, UIFactory, service::GpuUi,
          CommunicationStack, Heartbeat, SynchronizedTime, DefinitionsDatabase, ObsoleteFileRemoveService, ThemeLoader,
          LogstashLogTarget>;

struct CurrentRun {
    std::shared_ptr<GameContext> context;
};

std::shared_ptr<GameContext>& currentRun() { return ProcessState::of<CurrentRun>().context; }

}  // namespace

GameContext& context() {
    if (!currentRun()) throw Error("There is no run of the game at the moment");
    return *currentRun();
}

GameContext::GameContext() : _eventMap(std::make_unique<EventMap>()) {}
GameContext::~GameContext() = default;

bool GameContext::exists() { return currentRun() != nullptr; }

void GameContext::enter(const void* key, const Ref<Object>& holder, void* object) {
    // Must come first, as context() throws while there is no run.
    if (!currentRun()) currentRun() = std::make_shared<GameContext>();
    context()._services[key] = {holder, object};
}

void GameContext::setGpuUi(const Ref<UIFactory>& factory) {
    enter(&service::key<service::GpuUi>, factory, factory.get());
}

bool GameContext::useGpuFramework() const {
    // Once there are windows, the answer follows what was set up: without a second factory it is
    // the first that draws with the GPU.
    if (windows()) return !gpuUi();  // another choice counts from the next run on
    const auto* session = find<SessionData>();
    const bool mayChoose = appConfig().DEV || (session && session->isTester());
    return (mayChoose ? FrameworkChoice::getFramework() : appConfig().UI) == AppConfig::GPU_FRAMEWORK;
}

void* GameContext::find(const void* key) const {
    const Service* service = _services.find(key);
    return service ? service->object : nullptr;
}

void* GameContext::need(const void* key) const {
    if (void* object = find(key)) return object;
    const auto* entry = std::ranges::find(SERVICE_NAMES, key, &ServiceName::key);
    throw Error("This run has no " + std::string(entry == std::end(SERVICE_NAMES) ? "such service" : entry->name) +
                " (yet)");
}

void GameContext::stop() {
    if (const auto run = currentRun()) run->freeze();
}

void GameContext::freeze() {
    // An error that is logged on the way stops the game again.
    if (_isFreezing) return;
    _isFreezing = true;
    tweens().pause();
    for (const void* key : FREEZE) {
        if (!find(key)) continue;
        // An own Ref, in case dispose() empties the entry. Freezing itself leaves the entry in
        // place, so CommunicationStack, listed for freezing and for the end, has to bear a second
        // dispose().
        const Ref<Object> holder = _services.find(key)->holder;
        // The clock only halts: it is still asked for the time.
        guarded([&] { key == &service::key<SynchronizedTime> ? synchronizedTime().stop() : holder->dispose(); });
    }
    _isFreezing = false;
    log.info("stop() finished");
}

void GameContext::dispose() {
    // The copied pointer keeps the run alive when takeApart() clears the current one; otherwise
    // the object could be destroyed in the middle of its own method.
    if (const auto run = currentRun()) run->takeApart();
}

void GameContext::takeApart() {
    // The flag is never reset, so a dispose() called from inside a service's own dispose() returns
    // here.
    if (_isEnding) return;
    _isEnding = true;
    log.info("calling dispose()");
    freeze();
    end(END_OF_WINDOWS_AND_MODELS);
    _eventMap->clear();
    end(END_OF_SERVICES);
    ContextEventDispatcher::removeAll();
    tweens().reset();
    end(ORDER<Engine>);

    // What nobody else holds goes now, while it can still ask for those that came before it.
    while (!_services.empty()) {
        const auto& [key, service] = *std::prev(_services.end());
        // With this Ref the object outlives the erasing and is let go at the end of the pass, when
        // its entry is gone but the rest still answer. An object with several entries lives at
        // least until the last of them goes.
        const Ref<Object> last = service.holder;
        _services.erase(key);
    }
    // Only now, since destructors above may still call context().
    currentRun() = nullptr;
    log.info("dispose() finished");
}

void GameContext::end(std::span<const void* const> keys) {
    for (const void* key : keys) {
        // A run may end before everything was registered, and optional services may be missing.
        if (!find(key)) continue;
        const Ref<Object> holder = _services.find(key)->holder;
        guarded([&] { holder->dispose(); });
    }
}

}  // namespace brinvale
