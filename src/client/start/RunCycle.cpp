/*
 * Takes the game from one run to the next. begin() makes a SaveGuard and an AppInit for the new
 * run; start() and quit() let that guard finish before they restart or end the program. A set
 * _guard means that there is a run, a set _next that one is about to begin, and _pause is the
 * retry after a lost network. Errors that nobody caught arrive in onUncaught(), which stops a
 * running start-up and logs them.
 */
#include "client/start/RunCycle.h"

#include "base/Log.h"
#include "base/Uncaught.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/logging/LogTag.h"
#include "client/logging/LogstashInit.h"
#include "client/render/city/VesselLayerRenderer.h"
#include "client/service/connection/SaveGuard.h"
#include "engine/Engine.h"
#include "platform/Platform.h"
#include "platform/Window.h"

namespace brinvale {

namespace {

constexpr int PAUSE_MS = 5000;
constexpr int GRAPHICS_REFUSED = 3672;  // the driver has no room for a buffer

/// What the network does to us is no fault of the game's.
bool comesFromNetwork(const Error& error) {
    return error.id() == HttpCall::NETWORK_ERROR || error.id() == ErrorCode::DISPLAY_SCRIPT_LONG_EXEC;
}

}  // namespace

void RunCycle::init() {
    // The handler holds the game weakly, so it doesn't keep it alive and does nothing once it is
    // gone.
    Uncaught::setHandler([self = weakOf(this)](std::exception_ptr thrown) {
        if (const auto game = self.lock()) game->onUncaught(thrown);
    });
    if (Window* window = platform().window()) window->onCloseRequest.add(on<&RunCycle::quit>(this));
}

void RunCycle::start() {
    // A run that is already due isn't asked for twice, and a quit that still waits for its guard
    // isn't overruled. Once it no longer waits, a start takes the quit back.
    if (_next || (_isQuitting && _guard && _guard->isWaiting())) return;
    _isQuitting = false;
    // Otherwise the retry from onNetworkLost() would later take the new run apart.
    platform().timers().cancel(_pause);
    _guard ? _guard->leave(on<&RunCycle::restart>(this)) : begin();
}

void RunCycle::quit() {
    _isQuitting = true;
    _guard ? _guard->leave(on<&RunCycle::end>(this)) : end();
}

void RunCycle::end() { platform().loop().quit(); }

void RunCycle::restart() {
    endRun();
    // Begins from a timer, so the calls that led here, perhaps from the old run, have returned by
    // then. Until begin() clears it, _next holds off further starts.
    _next = platform().timers().after(0, on<&RunCycle::begin>(this));
}

void RunCycle::endRun() {
    _guard = nullptr;
    // May be missing, since onDispose() comes here even when no run has begun.
    if (_appInit) _appInit->dispose();
    GameContext::dispose();
}

void RunCycle::begin() {
    _next = 0;
    _guard = make<SaveGuard>();
    // The log comes before the start-up, since the steps are added with it at hand and may fail
    // from the first.
    LogstashInit::init();
    _appInit = make<AppInit>(AppInit::Outcome{on<&RunCycle::onInitComplete>(this), on<&RunCycle::onNetworkLost>(this)});
    _appInit->start([this](Sequence& sequence) { addSteps(sequence); });
}

void RunCycle::onNetworkLost() { _pause = platform().timers().after(PAUSE_MS, on<&RunCycle::start>(this)); }

bool RunCycle::cancelStart() {
    if (!_appInit || !_appInit->running()) return false;
    _appInit->cancel();
    return true;
}

void RunCycle::onUncaught(std::exception_ptr thrown) {
    // Whatever the error, a start-up doesn't go on after it. Only one that the network broke is
    // tried again; in a run that has started, the same error is just a warning in the log.
    const bool wasStarting = cancelStart();
    try {
        std::rethrow_exception(thrown);
    } catch (const Error& error) {
        if (comesFromNetwork(error)) {
            log.warnVerbose("Uncaught Error: {0}", {error.message()}, {LogTag::UNCAUGHT}, &error);
            if (wasStarting) onNetworkLost();
        } else if (error.id() == GRAPHICS_REFUSED) {
            // The engine may be missing at this point, and the report then goes out with an empty
            // driver.
            const auto* engine = serviceOfRun<Engine>();
            log.fatalVerbose(
                "Uncaught Error: {0} {1} {2}",
                {error.message(), VesselLayerRenderer::lastRenderedModel(), engine ? engine->driver() : ""},
                {LogTag::UNCAUGHT}, &error);
        } else {
            log.fatalVerbose("Uncaught Error: {0}", {error.message()}, {LogTag::UNCAUGHT}, &error);
        }
    } catch (...) {
        const Error error = Error::of(thrown);
        log.fatalVerbose("Uncaught Unknown: {0}", {error.message()}, {LogTag::UNCAUGHT}, &error);
    }
}

void RunCycle::onDispose() {
    // The handler and both timers go first, so that none of them can reach into the teardown or
    // begin another run.
    Uncaught::setHandler(nullptr);
    platform().timers().cancel(_next);
    platform().timers().cancel(_pause);
    endRun();
    Object::onDispose();
}

}  // namespace brinvale
