#include "client/config/GameContext.h"

#include <algorithm>
#include <array>

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/config/Filelist.h"
#include "client/config/LoginData.h"
#include "client/config/SessionData.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/dispatcher/EventMap.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/settings/ContentSettings.h"
#include "client/game/settings/GameSettingsModel.h"
#include "client/game/settings/GridSettings.h"
#include "client/game/settings/LightSettings.h"
#include "client/logging/LogTag.h"
#include "client/logging/LogstashLogTarget.h"
#include "client/model/GameValue.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/Heartbeat.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "engine/Engine.h"
#include "tween/Tweens.h"
#include "ui/UIFactory.h"

namespace brinvale {

namespace {

const Logger log("GameContext");

/// One kind of thing that a run has.
struct Entry {
    std::string_view name;
    const void* key;
    void* (*match)(Object&);          ///< the object as this kind, or nullptr when it is another
    void (*freeze)(void*) = nullptr;  ///< what stop() does to it where that is less than disposing of it
    bool onlyByName = false;
};

template <class T>
constexpr Entry entry(std::string_view name) {
    return {name, &service::key<T>, [](Object& object) -> void* { return dynamic_cast<T*>(&object); }};
}

/// The same for an object that stays whole when the game freezes: the method only halts it.
template <class T, void (T::*Freeze)()>
constexpr Entry entry(std::string_view name) {
    Entry made = entry<T>(name);
    made.freeze = [](void* object) { (static_cast<T*>(object)->*Freeze)(); };
    return made;
}

/// A further object of a class that has an entry already.
template <class T, class Key>
constexpr Entry furtherEntry(std::string_view name) {
    Entry made = entry<T>(name);
    made.key = &service::key<Key>;
    made.onlyByName = true;
    return made;
}

// Every class that can be registered.
constexpr Entry ENTRIES[] = {
    entry<BarrelsModel>("barrels"),
    entry<BuildablesModel>("buildablesModel"),
    entry<CommunicationStack>("communicationStack"),
    entry<ContentSettings>("contentSettings"),
    entry<DefinitionsDatabase>("definitions"),
    entry<Filelist>("filelist"),
    entry<GameSettingsModel>("gameSettingsModel"),
    entry<GameValue>("gameValue"),
    entry<Engine>("gpu"),
    furtherEntry<UIFactory, service::GpuUi>(GameContext::GPU_FACTORY),
    entry<GridSettings>("gridSettings"),
    entry<Heartbeat>("heartbeat"),
    entry<LightSettings>("lightSettings"),
    entry<LoginData>("loginData"),
    entry<LogstashLogTarget>("logstashLogTarget"),
    entry<MaterialModel>("materialModel"),
    entry<MuseumModel>("museumModel"),
    entry<PlayerModel>("playerModel"),
    entry<SailorsModel>("sailorsModel"),
    entry<SessionData>("sessionData"),
    entry<SharedDispatcher>("sharedDispatcher"),
    entry<SynchronizedTime, &SynchronizedTime::stop>("synchronizedTime"),
    entry<UIFactory>("uiFactory"),
};

template <class... T>
constexpr std::array<const void*, sizeof...(T)> ORDER{&service::key<T>...};

// Freezing goes from what talks to the outside to what the player touches.
constexpr auto& FREEZE =
    ORDER<CommunicationStack, SynchronizedTime, ModelsController, BarrelsModel, IFacebookService, IPaymentService,
          GameContextControl, CityScreen, MapScreen, ScreenInteractionService, IVideoRewardsService>;

// A run is taken apart from the top down: whatever an object reads while it is disposed of is still there.
constexpr auto& END_OF_WINDOWS_AND_MODELS =
    ORDER<PersonalGuideModel, PersonalGuideController, UIService, AssetStorage, SpecialPackModel, MapModel, GameValue,
          OutpostsModel, FriendsModel, MuseumModel, LostTreasuresModel, BuildablesModel, PlayerModel>;
constexpr auto& END_OF_SERVICES =
    ORDER<SharedDispatcher, EventsModel, SoundService, SailorsModel, NotificationModel, SocialContractsModel,
          VesselsModel, OffersModel, ContractorsModel, DailyQuestsModel, IAppService, UIFactory, service::GpuUi,
          CommunicationStack, Heartbeat, SynchronizedTime, DefinitionsDatabase, ObsoleteFileRemoveService, ThemeLoader,
          LogstashLogTarget>;

const Entry* entryOf(const void* key) {
    const auto* found = std::ranges::find(ENTRIES, key, &Entry::key);
    return found == std::end(ENTRIES) ? nullptr : found;
}

struct CurrentRun {
    std::shared_ptr<GameContext> context;
};

std::shared_ptr<GameContext>& current() { return ProcessState::of<CurrentRun>().context; }

}  // namespace

GameContext& context() {
    if (!current()) throw Error("There is no run of the game at the moment");
    return *current();
}

GameContext::GameContext() : _eventMap(std::make_unique<EventMap>()) {}
GameContext::~GameContext() = default;

bool GameContext::exists() { return current() != nullptr; }

void GameContext::setValue(const Ref<Object>& value) {
    if (!current()) current() = std::make_shared<GameContext>();
    bool isKnown = false;
    for (const Entry& entry : ENTRIES) {
        void* object = value && !entry.onlyByName ? entry.match(*value) : nullptr;
        if (!object) continue;
        context()._services[entry.key] = {value, object};
        isKnown = true;
    }
    if (isKnown) return;
    const Error cause("Mapping not declared");
    log.fatalVerbose("Mapping for {0} not declared!", {value}, {LogTag::APP_INIT}, &cause);
}

void GameContext::setValue(const Ref<Object>& value, std::string_view name) {
    const auto* entry = std::ranges::find(ENTRIES, name, &Entry::name);
    if (entry == std::end(ENTRIES)) throw Error("A run has no entry named " + std::string(name));
    void* object = value ? entry->match(*value) : nullptr;
    if (value && !object) throw Error("The entry " + std::string(name) + " takes another class");
    if (!current()) current() = std::make_shared<GameContext>();
    context()._services[entry->key] = {value, object};
}

void* GameContext::find(const void* key) const {
    const Service* service = _services.find(key);
    return service ? service->object : nullptr;
}

void* GameContext::need(const void* key) const {
    if (void* object = find(key)) return object;
    const Entry* entry = entryOf(key);
    if (!entry) throw Error("A service was asked for whose class has no entry in GameContext.cpp");
    throw Error("This run has no " + std::string(entry->name) + " (yet)");
}

void GameContext::stop() {
    if (const auto run = current()) run->freeze();
}

void GameContext::freeze() {
    // An error that is logged on the way stops the game again.
    if (_isFreezing) return;
    _isFreezing = true;
    tweens().pause();
    for (const void* key : FREEZE) {
        if (!find(key)) continue;
        const Service service = *_services.find(key);
        const auto freeze = entryOf(key)->freeze;
        guarded([&] { freeze ? freeze(service.object) : service.holder->dispose(); });
    }
    _isFreezing = false;
    log.info("stop() finished");
}

void GameContext::dispose() {
    if (const auto run = current()) run->takeApart();
}

void GameContext::takeApart() {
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
        const Ref<Object> last = service.holder;
        _services.erase(key);
    }
    current() = nullptr;
    log.info("dispose() finished");
}

void GameContext::end(std::span<const void* const> keys) {
    for (const void* key : keys) {
        if (!find(key)) continue;
        const Ref<Object> holder = _services.find(key)->holder;
        guarded([&] { holder->dispose(); });
    }
}

}  // namespace brinvale
