#pragma once

#include <optional>
#include <vector>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/live/PersonalGuideDefinition.h"

namespace brinvale {

/// Something that the guide still has to show the player.
class PersonalTask : public Object {
public:
    /// The task is one of the guide's.
    PersonalTask(Ref<PersonalGuideDefinition> guide, const PersonalTaskDefinition& definition)
        : _guide(std::move(guide)), _definition(definition) {}

    const std::string& id() const { return _definition.id; }
    /// One of PersonalTaskType.
    const std::string& taskType() const { return _definition.type; }
    /// Counted from 0; nullptr past the last.
    const PersonalTaskSpeechDefinition* getSpeech(std::size_t index) const {
        return index < _definition.speeches.size() ? &_definition.speeches[index] : nullptr;
    }

    bool done = false;

private:
    Ref<PersonalGuideDefinition> _guide;
    const PersonalTaskDefinition& _definition;
};

/// What is left of the player's guide. Only a run whose login asks for the guide has one.
class PersonalGuideModel : public ContextEventDispatcher {
public:
    static bool isActiveIn(const XmlNode& reply) { return reply.child("personal_guide").textOf("is_active") == "1"; }

    /// Needs the player.
    void read(const XmlNode& reply);

    /// The open tasks in the guide's order; no list for a player who needs no guide.
    const std::optional<std::vector<Ref<PersonalTask>>>& tasks() const { return _tasks; }

private:
    std::optional<std::vector<Ref<PersonalTask>>> _tasks;
};

}  // namespace brinvale
