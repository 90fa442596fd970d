/*
 * Queues an empty command when the heartbeat interval has passed. Sending a collection, whatever
 * it carries, starts a new wait, so the cycle runs from timer to command to sent collection and
 * back to the timer.
 */
#include "client/service/connection/Heartbeat.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/command/HeartbeatCommand.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/SettingsDefinition.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

// Without the settings definition the default interval stays. The first wait is started here,
// since no collection has been sent yet.
void Heartbeat::init() {
    if (const auto settings = context().definitions().getDefinition<SettingsDefinition>(ObjectType::SETTINGS, "1"))
        _heartbeatInterval = parseLeadingInt(settings->getPair("heartbeat_interval"));
    else
        log.warnVerbose("Settings definitions defId 1 doesn't exist!", {}, {"Heartbeat.constructor"});
    context().communicationStack().signalCollectionSent.add(on<&Heartbeat::startWaiting>(this));
    startWaiting();
}

void Heartbeat::startWaiting() {
    context().synchronizedTime().addTrigger(on<&Heartbeat::send>(this), _heartbeatInterval);
}

// Making the command is the whole job. The next wait isn't started here but by
// signalCollectionSent.
void Heartbeat::send() { HeartbeatCommand{}; }

}  // namespace brinvale
