#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "base/Object.h"
#include "base/OrderedMap.h"

namespace brinvale {

class AchievementsModel;
class AssetStorage;
class BarrelsModel;
class BuildablesModel;
class CityScreen;
class CommunicationStack;
class ContentSettings;
class ContractorsModel;
class DailyQuestsModel;
class DefinitionsDatabase;
class Engine;
class EventMap;
class EventsModel;
class Filelist;
class FriendsModel;
class GameContextControl;
class GameSettingsModel;
class GameValue;
class GlobalContractorsModel;
class GridSettings;
class Heartbeat;
class IAppService;
class ICityView;
class IFacebookService;
class IGame;
class IHud;
class IMapView;
class IPaymentService;
class IVideoRewardsService;
class IWindows;
class LightSettings;
class Localization;
class LoginData;
class LogstashLogTarget;
class LostTreasuresModel;
class MapModel;
class MapScreen;
class MaterialModel;
class ModelsController;
class MuseumModel;
class NotificationModel;
class ObsoleteFileRemoveService;
class OffersModel;
class OutpostsModel;
class PersonalGuideController;
class PersonalGuideModel;
class PlayerModel;
class SailorsModel;
class ScreenInteractionService;
class SessionData;
class SharedDispatcher;
class ShipOverviewScreen;
class SnowflakeScreen;
class SocialContractsModel;
class SoundService;
class SpecialPackModel;
class Stage;
class SynchronizedTime;
class ThemeLoader;
class UIFactory;
class UIService;
class VesselsModel;

namespace service {
template <class T>
inline constexpr char key = 0;  // one address per class
class GpuUi;                    // the second UI factory, which shares its class with the first

template <class... T>
struct Classes {};
/// Every class under which an object can be registered.
using Entries =
    Classes<AchievementsModel, AssetStorage, BarrelsModel, BuildablesModel, CityScreen, CommunicationStack,
            ContentSettings, ContractorsModel, DailyQuestsModel, DefinitionsDatabase, Engine, EventsModel, Filelist,
            FriendsModel, GameContextControl, GameSettingsModel, GameValue, GlobalContractorsModel, GridSettings,
            Heartbeat, IAppService, ICityView, IFacebookService, IGame, IHud, IMapView, IPaymentService,
            IVideoRewardsService, IWindows, LightSettings, Localization, LoginData, LogstashLogTarget,
            LostTreasuresModel, MapModel, MapScreen, MaterialModel, ModelsController, MuseumModel, NotificationModel,
            ObsoleteFileRemoveService, OffersModel, OutpostsModel, PersonalGuideController, PersonalGuideModel,
            PlayerModel, SailorsModel, ScreenInteractionService, SessionData, SharedDispatcher, ShipOverviewScreen,
            SnowflakeScreen, SocialContractsModel, SoundService, SpecialPackModel, Stage, SynchronizedTime, ThemeLoader,
            UIFactory, UIService, VesselsModel>;
}  // namespace service

/// Every service, model and screen of the current run. Whoever makes one registers it with setValue(); everyone else
/// asks context(). A restart takes the whole run apart in a fixed order, and the next one starts empty.
///
/// Classes are known here by their names alone, so every room can register and ask for what it may include. A further
/// one needs its place among the entries and its getter; its name, and how a run ends for it, stand in GameContext.cpp.
class GameContext {
public:
    /// Registers an object under every entry whose class it is. The first registration begins a run.
    template <class T>
    static void setValue(const Ref<T>& value) {
        enter(value, value.get(), service::Entries{});
    }
    /// Registers the second UI factory, the one that draws with the GPU.
    static void setGpuUi(const Ref<UIFactory>& factory);
    /// Leaves an entry empty.
    template <class T>
    static void remove() {
        enter(&service::key<T>, nullptr, nullptr);
    }

    /// Whether there is a run.
    static bool exists();

    /// Freezes the game: nothing moves or is sent any more, everything can still be read. May come inside any log call.
    static void stop();
    /// Takes the run apart.
    static void dispose();

    /// The listeners that belong to nobody but the run.
    EventMap& eventMap() const { return *_eventMap; }

    // What every run has by the time it is asked for; an error when it isn't there.
    AchievementsModel& achievements() const { return get<AchievementsModel>(); }
    IAppService& appService() const { return get<IAppService>(); }
    AssetStorage& assetStorage() const { return get<AssetStorage>(); }
    BarrelsModel& barrels() const { return get<BarrelsModel>(); }
    BuildablesModel& buildablesModel() const { return get<BuildablesModel>(); }
    CityScreen& cityScreen() const { return get<CityScreen>(); }
    CommunicationStack& communicationStack() const { return get<CommunicationStack>(); }
    ContentSettings& contentSettings() const { return get<ContentSettings>(); }
    ContractorsModel& contractorsModel() const { return get<ContractorsModel>(); }
    GameContextControl& control() const { return get<GameContextControl>(); }
    DailyQuestsModel& dailyQuests() const { return get<DailyQuestsModel>(); }
    DefinitionsDatabase& definitions() const { return get<DefinitionsDatabase>(); }
    EventsModel& eventsModel() const { return get<EventsModel>(); }
    IFacebookService& facebookService() const { return get<IFacebookService>(); }
    Filelist& filelist() const { return get<Filelist>(); }
    FriendsModel& friendsModel() const { return get<FriendsModel>(); }
    GameSettingsModel& gameSettings() const { return get<GameSettingsModel>(); }
    GameValue& gameValue() const { return get<GameValue>(); }
    GlobalContractorsModel& globalContractorsModel() const { return get<GlobalContractorsModel>(); }
    Engine& gpu() const { return get<Engine>(); }
    GridSettings& gridSettings() const { return get<GridSettings>(); }
    Heartbeat& heartbeat() const { return get<Heartbeat>(); }
    LightSettings& lightSettings() const { return get<LightSettings>(); }
    Localization& localization() const { return get<Localization>(); }
    LoginData& loginData() const { return get<LoginData>(); }
    LogstashLogTarget& logstash() const { return get<LogstashLogTarget>(); }
    LostTreasuresModel& lostTreasures() const { return get<LostTreasuresModel>(); }
    MapModel& mapModel() const { return get<MapModel>(); }
    MapScreen& mapScreen() const { return get<MapScreen>(); }
    MaterialModel& materialModel() const { return get<MaterialModel>(); }
    ModelsController& modelsController() const { return get<ModelsController>(); }
    MuseumModel& museumModel() const { return get<MuseumModel>(); }
    Stage& nativeStage() const { return get<Stage>(); }
    NotificationModel& notificationModel() const { return get<NotificationModel>(); }
    OffersModel& offersModel() const { return get<OffersModel>(); }
    OutpostsModel& outpostsModel() const { return get<OutpostsModel>(); }
    IPaymentService& paymentService() const { return get<IPaymentService>(); }
    PlayerModel& playerModel() const { return get<PlayerModel>(); }
    SailorsModel& sailorsModel() const { return get<SailorsModel>(); }
    ScreenInteractionService& screenInteraction() const { return get<ScreenInteractionService>(); }
    SessionData& sessionData() const { return get<SessionData>(); }
    SharedDispatcher& sharedDispatcher() const { return get<SharedDispatcher>(); }
    SocialContractsModel& socialContracts() const { return get<SocialContractsModel>(); }
    SoundService& soundService() const { return get<SoundService>(); }
    SpecialPackModel& specialPack() const { return get<SpecialPackModel>(); }
    SynchronizedTime& synchronizedTime() const { return get<SynchronizedTime>(); }
    ThemeLoader& themeLoader() const { return get<ThemeLoader>(); }
    UIService& ui() const { return get<UIService>(); }
    UIFactory& uiFactory() const { return get<UIFactory>(); }
    VesselsModel& vesselsModel() const { return get<VesselsModel>(); }
    IVideoRewardsService& videoService() const { return get<IVideoRewardsService>(); }

    // What only some runs have; nullptr in the others.
    UIFactory* gpuUi() const { return static_cast<UIFactory*>(find(&service::key<service::GpuUi>)); }
    ObsoleteFileRemoveService* obsoleteFileRemoveService() const { return find<ObsoleteFileRemoveService>(); }
    PersonalGuideController* personalGuideController() const { return find<PersonalGuideController>(); }
    PersonalGuideModel* personalGuideModel() const { return find<PersonalGuideModel>(); }
    ShipOverviewScreen* shipOverview() const { return find<ShipOverviewScreen>(); }
    SnowflakeScreen* snowflakeScreen() const { return find<SnowflakeScreen>(); }

    // Who answers in the rooms above; nullptr until they are there, and in a game without a screen.
    ICityView* cityView() const { return find<ICityView>(); }
    IGame* game() const { return find<IGame>(); }
    IHud* hud() const { return find<IHud>(); }
    IMapView* mapView() const { return find<IMapView>(); }
    IWindows* windows() const { return find<IWindows>(); }

    /// Whether the GPU draws the windows. Testers and developers may have chosen the display list.
    bool useGpuFramework() const;

    /// The same for any other: `if (auto* player = context().find<PlayerModel>())`.
    template <class T>
    T* find() const {
        return static_cast<T*>(find(&service::key<T>));
    }

    GameContext();
    ~GameContext();
    GameContext(const GameContext&) = delete;
    GameContext& operator=(const GameContext&) = delete;

private:
    struct Service {
        Ref<Object> holder;
        void* object;  // the holder's object as the class of its entry
    };

    template <class T, class... Entry>
    static void enter(const Ref<Object>& holder, T* object, service::Classes<Entry...>) {
        static_assert((std::is_convertible_v<T*, Entry*> || ...), "Mapping not declared");
        (enterAs<Entry>(holder, object), ...);
    }
    template <class Entry, class T>
    static void enterAs([[maybe_unused]] const Ref<Object>& holder, [[maybe_unused]] T* object) {
        if constexpr (std::is_convertible_v<T*, Entry*>)
            enter(&service::key<Entry>, holder, static_cast<Entry*>(object));
    }
    static void enter(const void* key, const Ref<Object>& holder, void* object);

    template <class T>
    T& get() const {
        return *static_cast<T*>(need(&service::key<T>));
    }
    void* find(const void* key) const;
    void* need(const void* key) const;
    void freeze();
    void takeApart();
    void end(std::span<const void* const> keys);

    OrderedMap<const void*, Service> _services;
    std::unique_ptr<EventMap> _eventMap;
    bool _isFreezing = false;
    bool _isEnding = false;
};

/// The current run; an error when there is none. Code that may run outside a run asks GameContext::exists() first.
GameContext& context();

}  // namespace brinvale
