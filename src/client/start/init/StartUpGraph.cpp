/*
 * Prepares an empty run and fills a sequence with the steps of the start-up. The first services
 * are registered before anything else, because the rest takes the app service from the context.
 * What each step waits for decides when it runs; the list below settles ties. Callbacks at the
 * head and tail tell the tracking when loading begins and how long the steps took, and close the
 * screens that were shown meanwhile.
 */
#include "client/start/init/StartUpGraph.h"

#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/settings/AppConfig.h"
#include "client/outer_ui/MobileLoginErrorScreen.h"
#include "client/outer_ui/PreloaderScreen.h"
#include "client/service/app/Languages.h"
#include "client/service/app/MobileAppService.h"
#include "client/service/app/TrackingService.h"
#include "client/service/connection/ErrorTexts.h"
#include "client/service/localization/Localization.h"
#include "client/service/login/KorvaneAccountConnect.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/video_rewards/VideoRewardsService.h"
#include "client/start/init/FilelistSteps.h"
#include "client/start/init/GameDataSteps.h"
#include "client/start/init/LoginSteps.h"
#include "client/start/init/PreGameSteps.h"
#include "client/start/init/Sequence.h"
#include "client/start/init/UIServiceInitStep.h"
#include "client/ui/control/BaseScreenControl.h"

namespace brinvale {

namespace {

// Error codes may ask for a text while there is no run or no localization yet; they get none then.
std::optional<std::string> textOfRun(std::string_view key) {
    if (!GameContext::exists() || !context().find<Localization>()) return std::nullopt;
    return localized(std::string(key));
}

/// The player's own choice goes before the device's language.
void settleLanguage(KorvaneAppLogin& login) {
    // A code of fewer than two characters counts as no language. With "DE" on the device, a login
    // without a language takes over "DE"; one that has "FR" makes "FR" the current language.
    if (Languages::current().size() < 2) Languages::setCurrent("EN");
    if (login.language().empty())
        login.setLanguage(Languages::current());
    else
        Languages::setCurrent(login.language());
}

void registerFirstServices() {
    GameContext::setValue(make<Localization>());
    ErrorCode::setTexts(textOfRun);
    GameContext::setValue(make<MobileAppService>());
    GameContext::setValue(make<VideoRewardsService>());

    KorvaneAppLogin& login = KorvaneApp::login();
    settleLanguage(login);
    login.sessionDataFactory = SessionData::createNew;
    login.setServer(appConfig().MOBILE_SERVER);

    GameContext::setValue(make<SharedDispatcher>());
    GameContext::setValue(make<GameContextControl>());
}

}  // namespace

// Needs registerFirstServices() to have run. The cast is to a reference, so an app service of
// another class throws instead of giving null.
MobileAppService& mobileAppService() { return dynamic_cast<MobileAppService&>(context().appService()); }

void addStartUpGraph(Sequence& sequence, const Ref<Sprite>& loginRoot) {
    registerFirstServices();
    // The callbacks below keep this reference, so the service has to stay until the sequence has
    // ended.
    IAppService& app = context().appService();
    const auto showProgress = [&sequence] {
        PreloaderScreen::show();
        sequence.setShowTarget(PreloaderScreen::instance());
    };

    // Of steps that are ready at the same moment, the one added first starts first.
    sequence.addStep<PreloaderGetterStep>();
    sequence.addStep<EmbeddedLocalizationInitStep>();
    sequence.addStep<GpuMobileInitStep>();
    // Made by hand, since its constructor takes the root. The callback runs once the step has
    // succeeded and before its followers start.
    sequence.addStep(make<OuterUIStep>(loginRoot))->then(on<&IAppService::watchOn>(&app));
    sequence.addStep<GDPRStep>();
    // The display comes in the middle of the run, and setShowTarget() gives it the maximum and the
    // progress reached so far. The session step still counts as running during this callback, so
    // the two minutes of the watchdog begin anew.
    sequence.addStep<SessionInitStep>()->then(on(&sequence, "progress", showProgress));
    sequence.addStep<FilelistInitStep>();
    // Where the step is left out, a step that waited for it would simply have nothing to wait for.
    if (!appConfig().DEV) sequence.addStep<PackagedFilelistInitStep>();
    sequence.addStep<LoginInitStep>();
    sequence.addStep<AssetsCreateStep>();
    sequence.addStep<LocalizationLoadStep>();
    sequence.addStep<DefinitionsInitStep>();
    sequence.addStep<ServicesInitStep>();
    sequence.addStep<UIServiceInitStep>();
    sequence.addStep<ModelsInitStep>();
    sequence.addStep<AssetsLoadStep>();
    sequence.addStep<TownPicturesStep>();

    sequence.head().then(on<&TrackingService::startLoading>(&app.tracking()));
    // These run in this order after all steps have succeeded, and not after a failure. The times
    // are read inside the callback, because only then does each node hold its duration.
    sequence.tail()
        .then(unowned(PreloaderScreen::close))
        .then(unowned(MobileLoginErrorScreen::close))  // which a slow start has opened
        .then(on(&sequence, "times", [&sequence, &app] { app.tracking().finishedLoading(sequence.times()); }));
}

}  // namespace brinvale
