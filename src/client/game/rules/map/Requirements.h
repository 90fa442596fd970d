#pragma once

#include <string_view>

#include "client/game/enum/ObjectType.h"

namespace brinvale {

class MapLocationDefinition;

/// Which places may appear, by what a player has finished. Whoever knows that answers the two questions.
///
/// Only outposts, contractors, global contractors and crossroads can be required. An entry of another kind neither
/// meets a list of which one is needed, nor blocks one of which all are.
class Requirements {
public:
    virtual ~Requirements() = default;

    /// Whether the place's parents are finished, all of its required locations, and one of those of which one is
    /// needed.
    bool admits(const MapLocationDefinition& place) const;

private:
    /// Asked for outposts, contractors and global contractors.
    virtual bool isDone(ObjectType kind, std::string_view defId) const = 0;
    /// Whether the player has chosen that destination at the crossroad.
    virtual bool isChosen(std::string_view crossroadId, std::string_view destDefId) const = 0;

    bool hasRequiredOne(const MapLocationDefinition& place) const;
    bool hasRequiredLocations(const MapLocationDefinition& place) const;
    bool hasParents(const MapLocationDefinition& place) const;
    bool isMet(ObjectType kind, std::string_view uniqueId, const MapLocationDefinition& place) const;
};

}  // namespace brinvale
