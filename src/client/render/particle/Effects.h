#pragma once

#include <glm/mat4x4.hpp>

#include "base/Object.h"

namespace brinvale {

class ParticleDefinition;
class ParticleEmitter;

/// An emitter for the definition's effect, with its module; none for an effect that the game doesn't know. The camera
/// matrix finds a funnel's place in the world.
Ref<ParticleEmitter> makeEffect(const Ref<ParticleDefinition>& definition, const glm::mat4& cameraMatrix);

}  // namespace brinvale
