#include "client/start/Game.h"

#include "base/Log.h"
#include "base/Uncaught.h"
#include "client/config/GameContext.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/logging/LogTag.h"
#include "client/logging/LogstashInit.h"
#include "client/service/connection/CommunicationStack.h"
#include "platform/Platform.h"
#include "platform/Window.h"

namespace brinvale {

namespace {

constexpr int PAUSE_MS = 5000;

/// What the network does to us is no fault of the game's.
bool comesFromNetwork(const Error& error) {
    return error.id() == HttpCall::NETWORK_ERROR || error.id() == ErrorCode::DISPLAY_SCRIPT_LONG_EXEC;
}

}  // namespace

void Game::init() {
    Uncaught::setHandler([self = weakOf(this)](std::exception_ptr thrown) {
        if (const auto game = self.lock()) game->onUncaught(thrown);
    });
    if (Window* window = platform().window()) window->onCloseRequest.add(on<&Game::quit>(this));
}

void Game::start() {
    if (_next || _isSaving) return;
    platform().timers().cancel(_pause);
    if (!GameContext::exists()) return begin();
    save(on<&Game::restart>(this));
}

void Game::quit() {
    if (std::exchange(_isQuitting, true) || !GameContext::exists()) return end();
    save(on<&Game::end>(this));
}

void Game::end() { platform().loop().quit(); }

void Game::save(const Callback<bool>& then) {
    _isSaving = true;
    if (auto* stack = context().find<CommunicationStack>())
        stack->finish(then);
    else
        then(true);
}

void Game::restart() {
    _isSaving = false;
    if (_appInit) _appInit->dispose();
    GameContext::dispose();
    _next = platform().timers().after(0, on<&Game::begin>(this));
}

void Game::begin() {
    _next = 0;
    LogstashInit::init();
    _appInit = make<AppInit>(AppInit::Outcome{on<&Game::onInitComplete>(this), on<&Game::onNetworkLost>(this)});
    _appInit->start([this](Sequence& sequence) { addSteps(sequence); });
}

void Game::onNetworkLost() { _pause = platform().timers().after(PAUSE_MS, on<&Game::start>(this)); }

void Game::onUncaught(std::exception_ptr thrown) {
    const bool wasStarting = _appInit && _appInit->running();
    if (wasStarting) _appInit->cancel();
    try {
        std::rethrow_exception(thrown);
    } catch (const Error& error) {
        if (comesFromNetwork(error)) {
            log.warnVerbose("Uncaught Error: {0}", {error.message()}, {LogTag::UNCAUGHT}, &error);
            if (wasStarting) onNetworkLost();
        } else {
            log.fatalVerbose("Uncaught Error: {0}", {error.message()}, {LogTag::UNCAUGHT}, &error);
        }
    } catch (...) {
        const Error error = Error::of(thrown);
        log.fatalVerbose("Uncaught Unknown: {0}", {error.message()}, {LogTag::UNCAUGHT}, &error);
    }
}

void Game::onDispose() {
    Uncaught::setHandler(nullptr);
    platform().timers().cancel(_next);
    platform().timers().cancel(_pause);
    if (_appInit) _appInit->dispose();
    GameContext::dispose();
    Object::onDispose();
}

}  // namespace brinvale
