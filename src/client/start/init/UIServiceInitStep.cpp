/*
 * Loads the package of the game's windows and builds one or two UI factories from it. start()
 * waits for the zip, onPackage() picks the framework, and build() sets up a factory that reports
 * to onMainBuilt(). If the main one already draws on the GPU, the step is done; otherwise a second
 * factory is built on a GPU framework from the same zip. _building holds the factory in the making
 * until complete() hands it on, and the package is let go after the last one.
 */
#include "client/start/init/UIServiceInitStep.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/Filelist.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/service/app/IAppService.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/service/localization/Localization.h"
#include "client/start/init/LoginSteps.h"
#include "client/ui/WindowTable.h"
#include "platform/Platform.h"
#include "platform/Zip.h"
#include "ui/UIFactory.h"
#include "ui/base/EngineStage.h"
#include "ui/display/DisplayFramework.h"
#include "ui/gpu/GpuFramework.h"

namespace brinvale {

namespace {

Ref<UIFramework> frameworkOnGpu() {
    const auto framework = make<GpuFramework>(make<EngineStage>());
    framework->setMustBeActive(appConfig().isIos());
    framework->setDisposeLoadedBitmaps(true);
    return framework;
}

}  // namespace

// start() takes the session data and the asset storage from the context, so it has to wait for
// these two.
UIServiceInitStep::UIServiceInitStep() : AssetStep("ui_service", 14976) {
    waitFor<AssetsCreateStep>();
    waitFor<SessionInitStep>();
}

void UIServiceInitStep::start() {
    const SessionData& session = context().sessionData();
    const std::string path = "ui/" + std::string(uiPackageName);
    // A debug session has no lists, and takes every file by its path. One that names no package has the listed one.
    if (!session.isDebug() && !session.mobileUIURL().empty())
        context().filelist().replace(path, session.mobileUIURL(), session.mobileUIURLCrc());
    log.info("Loading UI package: {0}", {uiPackageName});
    await(context().assetStorage().getZip(uiPackageName, "ui/"), "The UI package was given up: " + path,
          on<&UIServiceInitStep::onPackage>(this));
}

void UIServiceInitStep::onPackage() {
    // The request may end with nothing or with an asset of another kind, and neither can be built
    // from.
    if (!handle().asset<ZipArchive>()) {
        const Error error("_assetHandle.asset is null / not zip: " + Value(handle().asset()).asText());
        log.info(error.message());
        return fail(Error(error));
    }
    // At 320 dpi the quotient is about 4.4 and is raised to 15; the device's own value counts
    // between 1080 and 1800 dpi, and above that it stays at 25. It is set before the first factory
    // is built.
    UIFactory::setDpiTolerance(std::clamp(platform().device().screen().dpi / 72, 15.0, 25.0));
    build(context().useGpuFramework() ? frameworkOnGpu() : make<DisplayFramework>(make<EngineStage>()),
          on<&UIServiceInitStep::onMainBuilt>(this));
}

/// Both factories get the same scale: the windows of one lie among those of the other.
void UIServiceInitStep::build(const Ref<UIFramework>& framework, const Callback<UIFactory&>& onBuilt) {
    // The application may have gone to the background during the loading, so the framework starts
    // with the present state.
    framework->setActive(context().appService().isActive());
    framework->setTweenDataEnabled(false);
    framework->setSpineAnimationsEnabled(true);
    framework->setMaxDeviceScale(1);
    // Kept in the member from here on, so that cancel() can reach a factory that isn't finished.
    _building = make<UIFactory>();
    _building->setVariable("loca", context().sessionData().localizationCode());
    // The handlers go in before initialize(), whose outcome they receive.
    _building->initHandlers(onBuilt, on<&UIServiceInitStep::onFailed>(this));
    _building->initialize(handle().asset<ZipArchive>()->bytes(), refOf(&context().localization()), framework);
}

Ref<UIFactory> UIServiceInitStep::complete(UIFactory& factory) {
    factory.framework().initTooltipLayer();
    WindowTable::ofGame().replaceClasses(factory);
    // Empties the member as well: a later cancel() must not dispose of a factory that the context
    // already has.
    return std::exchange(_building, nullptr);
}

void UIServiceInitStep::onMainBuilt(UIFactory& factory) {
    GameContext::setValue(complete(factory));
    log.info("Device scale {0}", {factory.framework().deviceScale()});
    // A GPU framework as the main one needs no second. letGo() runs within finishWith(), so the
    // package is gone before the next steps start, and a throw there fails the step.
    if (dynamic_cast<GpuFramework*>(&factory.framework())) return finishWith([this] { letGo(); });
    log.debug("Standard framework done, creating Gpu UI factory");
    // The zip is still held, because this factory is initialized from the same bytes.
    build(frameworkOnGpu(), on<&UIServiceInitStep::onSecondBuilt>(this));
}

void UIServiceInitStep::onSecondBuilt(UIFactory& factory) {
    GameContext::setGpuUi(complete(factory));
    finishWith([this] { letGo(); });
}

// fail() needs an error that can be changed, as the sequence puts the step's name into the
// message. The copy is again a UIError, so its kind isn't lost.
void UIServiceInitStep::onFailed(const UIError& error) { fail(UIError(error)); }

void UIServiceInitStep::cancel() {
    AssetStep::cancel();
    // Null before the first build and after the last complete(). A main factory that is already in
    // the context is left alone.
    if (_building) _building->dispose();
}

}  // namespace brinvale
