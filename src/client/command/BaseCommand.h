#pragma once

#include "client/service/connection/task/Task.h"

namespace brinvale {

/// The base of everything that the player does. A command is one small class: its constructor tells the server, by
/// tasks, and changes the models in the same breath, in an order that is the command's own. It checks nothing (whoever
/// offers the button has checked) and is gone as soon as it is made:
///
///     CancelShipCommand{ship};
class BaseCommand {
public:
    BaseCommand(const BaseCommand&) = delete;
    BaseCommand& operator=(const BaseCommand&) = delete;

protected:
    /// The name is the command's own; the log shows which command ran.
    explicit BaseCommand(const char* name);
    ~BaseCommand() = default;

    /// With `triggerUpdate` the task needn't wait for others. A double click does none of this twice.
    void addTask(Task task, bool triggerUpdate = false) const;
};

}  // namespace brinvale
