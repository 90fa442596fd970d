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
class IFacebookService;
class IPaymentService;
class IVideoRewardsService;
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
}  // namespace service

/// Every service, model and screen of the current run. Whoever makes one registers it with setValue(); everyone else
/// asks context(). A restart takes the whole run apart in a fixed order, and the next one starts empty.
///
/// A class that has come into being joins with two lines in GameContext.cpp: its include, and its entry in the table.
/// One that isn't named here yet also needs its getter. How a run ends for it stands in the two orders of that file.
class GameContext {
public:
    /// Registers an object under every entry whose class it is. The first registration begins a run.
    static void setValue(const Ref<Object>& value);
    /// Registers an object, or nothing, under one entry.
    static void setValue(const Ref<Object>& value, std::string_view name);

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

    /// The same for any other: `if (auto* player = context().find<PlayerModel>())`.
    template <class T>
    T* find() const {
        return static_cast<T*>(find(&service::key<T>));
    }

    /// The name under which the second UI factory is registered, the one that draws with the GPU.
    static constexpr std::string_view GPU_FACTORY = "gpuUIFactory";

    GameContext();
    ~GameContext();
    GameContext(const GameContext&) = delete;
    GameContext& operator=(const GameContext&) = delete;

private:
    struct Service {
        Ref<Object> holder;
        void* object;  // the holder's object as the class of its entry
    };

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
