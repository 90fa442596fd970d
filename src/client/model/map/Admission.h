#pragma once

#include <optional>
#include <vector>

#include "client/game/definition/map/MapLocationDefinition.h"
#include "client/game/rules/map/LevelData.h"
#include "client/game/rules/map/Requirements.h"

namespace brinvale {

/// What the models of the places ask of the run before they let one appear.
class Admission : public Requirements {
public:
    /// The definitions of a kind with these ids, or all of them, in the order of their file.
    template <class T>
    static std::vector<Ref<T>> candidates(ObjectType kind, const std::optional<DefIds>& defIds) {
        std::vector<Ref<T>> typed;
        for (const auto& definition : listed(kind, defIds)) typed.push_back(std::static_pointer_cast<T>(definition));
        return typed;
    }

    /// It belongs to an event that doesn't run.
    static bool isOutOfSeason(const MapLocationDefinition& place);
    /// Its unlock time lies ahead.
    static bool isTooEarly(const MapLocationDefinition& place);

    /// The player's level as it is now.
    static LevelData playerScale();
    /// A level that the login names. Tells of one that the game data doesn't have, as "caller: …" with the tag.
    static LevelData scaleOf(std::int32_t level, std::string_view caller, std::string_view tag);

protected:
    bool isDone(ObjectType kind, std::string_view defId) const override;
    bool isChosen(std::string_view crossroadId, std::string_view destDefId) const override;

private:
    static std::vector<Ref<MapLocationDefinition>> listed(ObjectType kind, const std::optional<DefIds>& defIds);
};

}  // namespace brinvale
