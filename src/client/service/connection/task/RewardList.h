#pragma once

#include <span>
#include <string_view>

#include "client/game/rules/GeneratedReward.h"
#include "client/service/connection/task/Task.h"

namespace brinvale {

/// The rewards that the player claims or buys, as the server reads them in a task's field:
/// `task.set("rewards", list.markup())`.
class RewardList {
public:
    enum class Form {
        TYPE_ID,      ///< type, id: confirmed contracts, quests and milestones
        OBJECT_TYPE,  ///< object_type, def_id: items offers and lost treasures
    };

    explicit RewardList(Form form) : _form(form) {}

    RewardList& add(std::string_view type, std::string_view definitionId, int amount);
    const Markup& markup() const { return _markup; }

    /// The field for rewards that were rolled.
    static Markup of(Form form, std::span<const Ref<GeneratedRewardData>> rewards);

private:
    Form _form;
    Markup _markup;
};

}  // namespace brinvale
