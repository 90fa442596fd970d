/*
 * Reads particle effects, and the uses of them that other items list.
 */
#include "client/game/definition/ParticleDefinition.h"

namespace brinvale {

void ParticleDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _particleType = getValueString(item, "type");
    _layer = getValueString(item, "layer");
    _align = getValueString(item, "align");
    _texture = getValueString(item, "texture");
    _data = getValueString(item, "data");
}

ParticleData::ParticleData(const Item& particle) : defId(Definition::getValueString(particle, "particle_id")) {
    // Left unset when the element is missing, so that a use without a parameter can be told from
    // one with an empty text.
    if (particle.child("data")) data = Definition::getValueString(particle, "data");
}

std::optional<std::vector<ParticleData>> particlesOf(const Item& item, FieldName list) {
    auto particles = item.list<ParticleData>(list, "particle");
    // A missing list and one without entries both arrive here empty, and both become nullopt.
    return particles.empty() ? std::nullopt : std::optional(std::move(particles));
}

}  // namespace brinvale
