#pragma once

#include "client/service/connection/task/Task.h"

namespace brinvale {

class GameSettingsModel;

/// All of the player's settings, as the next login gives them back.
struct SaveSettingTask : Task {
    explicit SaveSettingTask(const GameSettingsModel& settings);
};

}  // namespace brinvale
