/*
 * Brings up what the player sees before a login: embedded texts, the engine, the outer screens and
 * the consent question. The texts come before the engine and the engine before the screens, which
 * are built from both. PreloaderGetterStep leaves the name of a package in the shared values, and
 * OuterUIStep reads it there. Several steps deal with things that outlive a run, such as the
 * engine and the kept texts, and so first look whether the work is already done.
 */
#include "client/start/init/PreGameSteps.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "base/Text.h"
#include "client/config/GameContext.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/game/settings/AppConfig.h"
#include "client/outer_ui/GDPRScreen.h"
#include "client/outer_ui/OuterUI.h"
#include "client/service/app/Languages.h"
#include "client/service/connection/RepeatLoader.h"
#include "client/service/localization/Localization.h"
#include "client/service/login/GDPRConsent.h"
#include "engine/Engine.h"
#include "engine/display/Stage.h"
#include "platform/Json.h"
#include "platform/Platform.h"
#include "platform/Zip.h"
#include "ui/UIFactory.h"
#include "ui/base/EngineStage.h"
#include "ui/display/DisplayFramework.h"

namespace brinvale {

namespace {

constexpr std::string_view PRELOADER_LIST = "preloader.json";
constexpr std::string_view EMBEDDED_TEXTS = "localizations.zip";
constexpr double SMALLEST_STAGE = 32;
constexpr int GPU_RETRIES = 6;
constexpr int GPU_RETRY_MS = 5000;
constexpr int CONSENT_SETTINGS_PATIENCE_MS = 10'000;

/// The embedded texts are read once a language.
struct KeptTexts {
    // Replaced together with the table and after a successful read, so a failed load leaves the
    // earlier pair intact.
    std::string language;
    Localization::Table table;
};

/// A file of the content server, as it is and at one attempt.
Ref<RepeatLoader> requestOfCdn(std::string_view path) {
    const auto request = make<RepeatLoader>(appConfig().MOBILE_CDN + std::string(path), false);
    request->setMethod("GET");
    request->setDataFormat(RepeatLoader::DataFormat::BINARY);
    return request;
}

/// A name that leads out of the application's folder is an error, too.
Bytes readShippedFile(std::string_view name) {
    const Folder& application = platform().files().application();
    if (!application.exists(name)) throw Error("File not found: " + std::string(name));
    return application.readNow(name);
}

ZipArchive openEmbeddedTexts() {
    Bytes file = readShippedFile(EMBEDDED_TEXTS);
    // An empty file gets a message of its own, apart from the one for an archive that can't be
    // parsed.
    if (file.empty()) throw Error("Localizations.zip empty.");
    try {
        return ZipArchive(std::move(file), EMBEDDED_TEXTS);
    } catch (const Error&) {
        throw Error("Failed to parse ZIP file.");
    }
}

Bytes embeddedTextsOf(std::string_view language) {
    const ZipArchive archive = openEmbeddedTexts();
    std::string code = upperCase(language);
    // The folders are in upper case: "de" looks for "DE/localization.csv" and falls back to "EN"
    // if there is none.
    if (!archive.find(code + "/localization.csv")) code = "EN";
    const auto entry = archive.find(code + "/localization.csv");
    // Checked after the fallback, as English may be missing too. An entry that exists but is empty
    // is an error and doesn't lead to English.
    if (!entry || archive.size(*entry) == 0) throw Error("Failed to load localization for " + code);
    return archive.content(*entry);
}

}  // namespace

// Starts the download and goes on without it: the step succeeds as soon as the saved list has been
// looked at. A download that arrives in time can still change the choice; one that fails leaves
// the saved list in use.
void PreloaderGetterStep::start() {
    _request = requestOfCdn("definitions/json/" + std::string(PRELOADER_LIST));
    _request->start().then(on<&PreloaderGetterStep::onDownloaded>(this));
    // Clears the choice of an earlier pass. OuterUIStep takes an empty name for the default
    // package.
    shared().setValue(PRELOADER_PKG, "");
    try {
        if (const Folder& storage = platform().files().storage(); storage.exists(PRELOADER_LIST))
            apply(storage.readNow(PRELOADER_LIST));
    } catch (const Error& error) {
        log.debug("The saved list of preloaders is passed over: {0}", {error.message()});
    }
    success();
}

// The result says whether the list could be parsed, not whether one of its items is active now.
bool PreloaderGetterStep::apply(const Bytes& list) {
    Json settings;
    try {
        settings = parseJson(asText(list), PRELOADER_LIST);
    } catch (const Error&) {
        return false;
    }
    const double now = platform().clock().unixSeconds();
    const auto& items = settings["items"]["item"].items();
    // Both ends count: an item from 100 to 200 is active at 100 and at 200 but not at 201. Where
    // several overlap, the first in the list wins.
    const auto active = std::ranges::find_if(items, [now](const Json& item) {
        return item["def_id"].asNumber() > 0 && item["start_time"].asNumber() <= now &&
               item["end_time"].asNumber() >= now;
    });
    if (active != items.end()) shared().setValue(PRELOADER_PKG, (*active)["preloader"].asText());
    return true;
}

void PreloaderGetterStep::onDownloaded(const Bytes& list) {
    // A reply that can't be parsed must not replace the saved list, which the next run starts
    // from.
    if (apply(list)) platform().files().storage().write(PRELOADER_LIST, list);
}

void EmbeddedLocalizationInitStep::start() {
    // Lives as long as the process, so a new run in the same language doesn't open the archive
    // again.
    KeptTexts& kept = ProcessState::of<KeptTexts>();
    Localization& localization = context().localization();
    const std::string& language = Languages::current();
    try {
        if (kept.language == language) {
            localization.loadEmbedded(kept.table);
        } else {
            Localization::Table table = localization.loadEmbeddedStr(asText(embeddedTextsOf(language)));
            // Tested before the table is kept; an empty one would otherwise be reused by every
            // later run in this language.
            if (table.empty()) throw Error("Load localization is empty for " + language);
            kept = {language, std::move(table)};
        }
    } catch (Error& error) {
        localization.loadEmbedded(kept.table);  // so that the error screen speaks some language
        return fail(error);
    }
    success();
}

GpuInitStep::GpuInitStep(std::string name, int expectedTime) : SequenceStep(std::move(name), expectedTime) {
    waitFor<EmbeddedLocalizationInitStep>();
}

// Entered up to three ways: by the sequence, by a resize of the stage and by the retry timer. It
// therefore works out anew each time how far things have got.
void GpuMobileInitStep::start() {
    Stage& stage = context().nativeStage();
    // The shorter side decides: a stage of 1920 by 20 is still too small, and start() runs again
    // at the next resize.
    if (std::min(stage.width(), stage.height()) < SMALLEST_STAGE)
        return stage.onResize().add(on<&GpuMobileInitStep::start>(this));
    // Without this, every later resize would start the step again.
    stage.onResize().remove(on<&GpuMobileInitStep::start>(this));

    log.info("initGpu: stageWidth {0} stageHeight {1}", {stage.width(), stage.height()});
    Engine& engine = Engine::instance();
    engine.setFarPlane(5000);
    engine.setAntiAliasing(0);
    // The engine may be ready from the earlier try or from a run before; no handlers are needed
    // then.
    if (engine.isInitialized()) return onInitialized();
    // The engine has had a try at the beginning of the run, and has yet to say why that failed.
    if (engine.onFailed.has(on<&GpuMobileInitStep::onFailed>(this))) return engine.initialize(stage.window());
    // Reached when the step's handlers aren't in place yet. Adding them also marks the step: when
    // the retry timer calls start(), the check above finds onFailed and initializes the engine
    // anew.
    engine.onInitialized.add(on<&GpuMobileInitStep::onInitialized>(this));
    engine.onFailed.add(on<&GpuMobileInitStep::onFailed>(this));
}

void GpuMobileInitStep::onInitialized() {
    GameContext::setValue(refOf(&Engine::instance()));
    log.debug(Engine::instance().driver());
    success();
}

void GpuMobileInitStep::onFailed(const std::string& reason) {
    // Six failures are each followed by a pause of five seconds; the seventh ends the step.
    if (_retries++ == GPU_RETRIES)
        return fail(Error("onGpuFailed: " + reason, parseLeadingInt(ErrorCode::RENDER_CONTEXT_NOT_AVAILABLE)));
    _retry = platform().timers().after(GPU_RETRY_MS, on<&GpuMobileInitStep::start>(this));
}

void GpuMobileInitStep::cancel() { platform().timers().cancel(_retry); }

OuterUIStep::OuterUIStep(Ref<Sprite> loginRoot) : SequenceStep("outer_ui", 279), _loginRoot(std::move(loginRoot)) {
    waitFor<GpuInitStep>();
}

void OuterUIStep::start() {
    log.info("Start.");
    const std::string chosen = shared().getValue(PreloaderGetterStep::PRELOADER_PKG).asText();
    // Read at once and from the application's own folder, so a package that the list names but the
    // application lacks throws here.
    Bytes package = readShippedFile(chosen.empty() ? OuterUI::DEFAULT_PRELOADER : chosen);
    _loading = make<UIFactory>();
    _loading->setVariable("loca", Languages::current());
    // The handlers are set before initialize(), so that neither outcome can be missed.
    _loading->initHandlers(on<&OuterUIStep::onLoaded>(this),
                           on(this, "failed", [this] { fail(Error("Factory creation failed.")); }));
    _loading->initialize(std::move(package), refOf(&context().localization()),
                         make<DisplayFramework>(make<EngineStage>()));
}

void OuterUIStep::onLoaded() {
    // The root is set while _loading still holds the factory. The next line hands it over and
    // leaves the member null, so a later cancel() doesn't dispose of what the outer UI now uses.
    _loading->framework().setRoot(_loginRoot);
    make<OuterUI>(std::exchange(_loading, nullptr));
    success();
}

void OuterUIStep::cancel() {
    if (_loading) _loading->dispose();
}

GDPRStep::GDPRStep() : SequenceStep("gdpr", 138) { waitFor<OuterUIStep>(); }

void GDPRStep::start() {
    log.info("Start.");
    // A consent given earlier saves both the request and the question.
    if (GDPRConsent::gdprOk()) {
        log.info("Found yes.");
        return success();
    }
    _request = requestOfCdn("build/settings.json");
    _request->setTimeoutMS(CONSENT_SETTINGS_PATIENCE_MS);
    // A failed request, one that runs out its ten seconds included, doesn't hold up the start: the
    // question is skipped.
    _request->start().then(on<&GDPRStep::onSettings>(this)).failed(on<&GDPRStep::skip>(this));
}

void GDPRStep::onSettings(const Bytes& file) {
    Json settings;
    try {
        settings = parseJson(asText(file), "build/settings.json");
    } catch (const Error&) {
        return skip();
    }
    const Json& languages = settings["localization"];
    Localization::Table texts;
    for (const auto& [key, text] :
         languages[languages.has(Languages::current()) ? Languages::current() : "EN"].members())
        texts[key] = text.asText();
    // Stands before the test of "gdpr", so the downloaded texts are loaded even when no question
    // is asked.
    context().localization().loadEmbedded(texts);
    if (!settings["gdpr"]) return skip();

    _screen = make<GDPRScreen>(on<&GDPRStep::onAnswer>(this));
    _screen->setLaterEnabled(static_cast<bool>(settings["later_enabled"]));
    _screen->setConfirmation(static_cast<bool>(settings["confirmation_enabled"]));
}

// Records no answer, unlike onAnswer(), so skipping isn't taken for a consent.
void GDPRStep::skip() {
    log.info("Skip GDPR.");
    success();
}

// A refusal ends the step with success as well; the answer is handed to GDPRConsent and doesn't
// stop the start-up.
void GDPRStep::onAnswer(bool agreed) {
    log.info("User confirmed GDPR: {0}", {agreed});
    GDPRConsent::answer(agreed);
    _screen = nullptr;
    success();
}

void GDPRStep::cancel() {
    // Either may be null, depending on whether the step got as far as the request or the screen.
    if (_request) _request->dispose();
    if (_screen) _screen->dispose();
}

}  // namespace brinvale
