#pragma once

#include <optional>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/city/BuildareaDefinition.h"
#include "client/model/IInteractable.h"

namespace brinvale {

/// A patch of ground that the player builds on once it is bought.
class BuildareaModel : public ContextEventDispatcher, public IInteractable {
public:
    BuildareaModel(Ref<BuildareaDefinition> definition, bool isBought)
        : isBought(isBought), _definition(std::move(definition)) {}

    bool isBought;
    // Whether the city draws its tiles: as ground that is free to build on, or as an offer.
    bool renderAsUnlockedGrid = false;
    bool renderAsPossibleGrid = false;

    const BuildareaDefinition& definition() const { return *_definition; }
    const std::string& defId() const { return _definition->defId(); }
    const std::string& requirementId() const { return _definition->requirementId(); }
    const std::vector<TileDefinition>& tiles() const { return _definition->tiles(); }
    bool hasTile(std::int32_t column, std::int32_t row) const;

    /// The point in the city where the offer to buy the area hangs.
    Rect gridCenter() const;

    ObjectType objectType() const override { return ObjectType::BUILD_AREA; }
    /// Areas are found by their tiles.
    Rect bounds() const override { return {}; }

private:
    Ref<BuildareaDefinition> _definition;
    mutable std::optional<Rect> _gridCenter;
};

}  // namespace brinvale
