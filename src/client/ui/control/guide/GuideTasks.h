#pragma once

#include <span>

#include "client/ui/control/guide/PersonalTaskController.h"

// The kinds of task, by family. Each has its source file, and its controllers are known only there.

namespace brinvale {

struct GuideTaskKind {
    std::string_view type;  ///< one of PersonalTaskType
    Ref<PersonalTaskController> (*makeController)(Ref<PersonalTask>);
};

/// Further arguments go to the controller's constructor.
template <class Controller, const auto&... arguments>
constexpr GuideTaskKind guideTask(std::string_view type) {
    return {type, [](Ref<PersonalTask> task) -> Ref<PersonalTaskController> {
                return make<Controller>(std::move(task), arguments...);
            }};
}

/// Those that only explain what the player has just done or opened.
std::span<const GuideTaskKind> talkTasks();
/// The boat, the sawmill, new buildings and the quests.
std::span<const GuideTaskKind> cityTasks();
/// The walks through a building's first upgrade.
std::span<const GuideTaskKind> upgradeTasks();
/// Buying, upgrading and sending ships.
std::span<const GuideTaskKind> shipTasks();

/// The factory that makes wood; none while the city has none.
Ref<BuildingModel> findSawmill();
/// Whether this change of a building's state is the sawmill's going to work.
bool startsSawmill(const Event& stateChanged);

}  // namespace brinvale
