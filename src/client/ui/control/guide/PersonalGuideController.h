#pragma once

#include <vector>

#include "base/Object.h"

namespace brinvale {

class PersonalTaskController;

/// Runs the guide. Ten times a second it asks the open tasks, in their order, whether their time has come, and gives
/// the first that says so the guide's view. One runs at a time.
class PersonalGuideController : public Object {
public:
    /// Needs the guide's model, the screens and the HUD.
    void init() override;

    /// nullptr between two tasks.
    const PersonalTaskController* activeTask() const;

protected:
    void onDispose() override;

private:
    void checkControllers();
    void startTask(const Ref<PersonalTaskController>& task);

    std::vector<Ref<PersonalTaskController>> _controllers;
    Ref<PersonalTaskController> _active;
};

}  // namespace brinvale
