/*
 * Starts, finds, ends and draws the particle effects of a layer, all from one list of emitters. A
 * new effect takes over an emitter of its type that has finished and has no owner; failing that,
 * one is made and added. Emitters stay in the list until disposal, so ending an effect only stops
 * its emission and leaves the emitter to be found again later.
 */
#include "client/render/particle/ParticleSystemsManager.h"

#include <algorithm>
#include <ranges>

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/ParticleDefinition.h"
#include "client/render/LayerRenderer.h"
#include "client/render/particle/Effects.h"
#include "client/render/particle/ParticleEmitter.h"

namespace brinvale {

void ParticleSystemsManager::addParticles(std::span<const ParticleData> particles, Object& owner) {
    for (const ParticleData& entry : particles) {
        const auto definition =
            context().definitions().getDefinition<ParticleDefinition>(ObjectType::PARTICLE, entry.defId);
        if (!definition) continue;
        Ref<ParticleEmitter> emitter = getUnusedParticle(definition->particleType());
        // The assignment runs only when no idle emitter was found, so an emitter enters the list
        // once, when it is made. If makeEffect yields null, the entry is passed over.
        if (!emitter && (emitter = makeEffect(definition, _cameraMatrix3D))) _emitters.push_back(emitter);
        if (emitter) emitter->start(entry.data, owner);
    }
}

Ref<ParticleEmitter> ParticleSystemsManager::getUnusedParticle(std::string_view type) const {
    for (const auto& emitter : _emitters | std::views::reverse)
        if (!emitter->owner() && emitter->isOver() && emitter->getType() == type) return emitter;
    return nullptr;
}

bool ParticleSystemsManager::hasParticle(const Object& owner, std::string_view type) const {
    return std::ranges::any_of(_emitters, [&](const auto& e) { return e->owner() == &owner && e->getType() == type; });
}

void ParticleSystemsManager::removeParticle(const Object& owner, bool disposeParticles, std::string_view type) {
    // An empty type matches all effects of the owner.
    for (const auto& emitter : _emitters)
        if (emitter->owner() == &owner && (type.empty() || emitter->getType() == type))
            emitter->disableEmit(disposeParticles);
}

bool ParticleSystemsManager::releaseIfOver(const Object& owner) {
    // An owner without emitters counts as over: nothing matches and the result is true.
    if (std::ranges::any_of(_emitters, [&](const auto& e) { return e->owner() == &owner && !e->isOver(); }))
        return false;
    removeParticle(owner);
    return true;
}

void ParticleSystemsManager::cleanupEmitters() {
    for (const auto& emitter : _emitters) emitter->killAll();
}

void ParticleSystemsManager::play(bool top, const RenderData& data) {
    for (const auto& emitter : _emitters)
        if (emitter->isOnTop() == top) emitter->play(data.deltaTime, data.context, data.view);
}

void ParticleSystemsManager::onDispose() {
    // The list is emptied before the first emitter is disposed, so whatever looks at it meanwhile
    // finds none.
    for (const auto& emitter : std::exchange(_emitters, {})) emitter->dispose();
}

}  // namespace brinvale
