#include "client/game/enum/Material.h"

#include "base/Log.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/MaterialDefinition.h"

namespace brinvale {

namespace {

/// The material's definition, or that of the coins; an empty one when the game data has no coins either.
Ref<MaterialDefinition> definitionOf(const DefinitionsDatabase& definitions, std::string_view id,
                                     std::string_view question) {
    auto definition = definitions.getDefinition<MaterialDefinition>(ObjectType::MATERIAL, id);
    if (definition) return definition;
    // Reports are told apart by their message, so the id stands in it.
    log.warn(std::string(question) + ": Missing material id " + std::string(id));
    definition = definitions.getDefinition<MaterialDefinition>(ObjectType::MATERIAL, Material::COIN);
    return definition ? definition : make<MaterialDefinition>();
}

}  // namespace

std::string Material::iconFor(const DefinitionsDatabase& definitions, std::string_view id) {
    return definitionOf(definitions, id, "iconFor")->texture();
}

std::string Material::nameLoc(const DefinitionsDatabase& definitions, std::string_view id) {
    return definitionOf(definitions, id, "nameLoc")->nameLoc();
}

bool Material::isCommodity(const DefinitionsDatabase& definitions, std::string_view id) {
    return definitionOf(definitions, id, "isCommodity")->limited();
}

}  // namespace brinvale
