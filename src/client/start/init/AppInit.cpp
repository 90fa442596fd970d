/*
 * Runs one start-up as a Sequence and turns its end into the owner's callbacks; a failure other
 * than a lost network is logged and goes no further.
 */
#include "client/start/init/AppInit.h"

#include "base/Log.h"
#include "client/logging/LogTag.h"
#include "platform/Http.h"

namespace brinvale {

void AppInit::start(const std::function<void(Sequence&)>& addSteps) {
    cancel();
    // The local reference keeps the sequence alive should a callback during start() empty
    // _sequence through cancel().
    const Ref<Sequence> sequence = _sequence = make<Sequence>();
    addSteps(*sequence);
    sequence->start(_outcome.onComplete, on<&AppInit::onFailure>(this));
}

void AppInit::cancel() {
    if (const auto sequence = std::exchange(_sequence, nullptr)) sequence->cancel();
}

void AppInit::onFailure(const Error& error) {
    if (error.id() != HttpCall::NETWORK_ERROR) {
        log.errorVerbose("Init failed with error: {0} {1}", {error.id(), error.message()}, {LogTag::APP_INIT}, &error);
        return;
    }
    log.infoVerbose("Init failed with network error: {0}", {error.message()}, {LogTag::APP_INIT}, &error);
    _outcome.onNetworkLost();
}

void AppInit::onDispose() {
    cancel();
    Object::onDispose();
}

}  // namespace brinvale
