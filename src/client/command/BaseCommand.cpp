/*
 * Logs a command as it is made, and hands its tasks to the communication stack.
 */
#include "client/command/BaseCommand.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/service/connection/CommunicationStack.h"
#include "engine/Engine.h"

namespace brinvale {

BaseCommand::BaseCommand(const char* name) { Logger(name).info("Run"); }

void BaseCommand::addTask(Task task, bool triggerUpdate) const {
    // Runs with every task; a command that sends none doesn't conclude a double click.
    Engine::instance().doubleClick().conclude();
    context().communicationStack().addTask(std::move(task), triggerUpdate);
}

}  // namespace brinvale
