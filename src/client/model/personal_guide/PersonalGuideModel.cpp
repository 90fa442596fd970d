/*
 * Builds the list of guide tasks that are still open from the login reply, by taking the guide's
 * definition and leaving out the tasks that the reply names as finished.
 */
#include "client/model/personal_guide/PersonalGuideModel.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/utils/Texts.h"
#include "client/model/player/PlayerModel.h"

namespace brinvale {

void PersonalGuideModel::read(const XmlNode& reply) {
    const XmlNode progress = reply.child("personal_guide");
    const XmlNode record = progress.child("tasks");
    // Whoever came this far without a guide doesn't begin one.
    if (!record && context().playerModel().level() > 1) return;
    const auto guide = context().definitions().getDefinition<PersonalGuideDefinition>(ObjectType::PERSONAL_GUIDE,
                                                                                      progress.textOf("guide_id"));
    if (!guide) return;

    const std::vector<std::string_view> finished = split(record.text(), ',');
    // From here on a list exists, even if it ends up empty because everything is finished; the
    // returns above leave none.
    _tasks.emplace();
    // With a, b and c in the guide and "a,c" finished, only b stays. A task without an id stays
    // open.
    for (const PersonalTaskDefinition& task : guide->tasks())
        if (task.id.empty() || std::ranges::find(finished, task.id) == finished.end())
            _tasks->push_back(make<PersonalTask>(guide, task));
}

}  // namespace brinvale
