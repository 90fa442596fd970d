/*
 * Takes an effect from one owner to the next. start has the settings filled in and waits for the
 * atlas, from which takeTexture gets the picture. play then moves and draws the particles each
 * frame, until disableEmit releases the emitter for another start.
 */
#include "client/render/particle/ParticleEmitter.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/ParticleDefinition.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "engine/Engine.h"

namespace brinvale {

const std::string& ParticleEmitter::getType() const { return _definition->particleType(); }

bool ParticleEmitter::isOnTop() const { return _definition->layer() == ParticleDefinition::TOP_LAYER; }

void ParticleEmitter::start(const Data& data, Object& owner) {
    // Comes first, so that an owner that doesn't fit is neither held nor given any particles.
    if (!setUp(data, owner)) return log.warn("The effect {0} doesn't fit its owner and is left out", {getType()});
    _owner = refOf(&owner);
    _isReleased = false;
    _secondsPlayed = 0;
    setEmitting(true);
    // The handle is kept, so a later start asks for no new one.
    if (!_assetHandle) _assetHandle = context().assetStorage().getAtlas(PARTICLE_ATLAS);
    _assetHandle->addObserver(this, on<&ParticleEmitter::takeTexture>(this));
}

void ParticleEmitter::takeTexture() {
    const std::string name = std::string(PARTICLE_ATLAS) + "_" + _definition->texture();
    setTexture(Engine::instance().textures().find(name));
    if (!texture()) return log.warnVerbose("Texture ({0}) not loaded!", {name}, {"NEED_CHECK"});
    setTexturePivot();
}

void ParticleEmitter::setTexturePivot() {
    const double halfWidth = texture()->width() / 2, halfHeight = texture()->height() / 2;
    const std::pair<std::string_view, Point> pivots[] = {{"center", {0, 0}},
                                                         {"left", {-halfWidth, 0}},
                                                         {"right", {halfWidth, 0}},
                                                         {"top", {0, -halfHeight}},
                                                         {"bottom", {0, halfHeight}}};
    // The pivot is half the picture away from the middle: "left" gives -32 for a width of 64. An
    // unknown alignment leaves the pivot as it is.
    for (const auto& [align, pivot] : pivots)
        if (align == _definition->align()) texture()->setPivot(pivot.x, pivot.y);
}

void ParticleEmitter::disableEmit(bool disposeParticles) {
    if (disposeParticles) killAll();
    setEmitting(false);
    _isReleased = true;
}

void ParticleEmitter::play(int deltaTime, Batcher& batcher, const Rect& view) {
    // Released and empty, it has nothing to do until the next start.
    if (_isReleased && particles().empty()) return;
    const auto area = reach();
    const bool isSeen = !area || area->overlaps(view);
    // Out of view, an effect with a reach still runs for its first duration, so that it is fully
    // grown when it comes into sight. A released one must run on too, or its last particles would
    // never end.
    if (isSeen || _isReleased || _secondsPlayed < duration()) update(deltaTime);
    if (isSeen) draw(batcher);
    _secondsPlayed += deltaTime / 1000.0;
}

void ParticleEmitter::onDispose() {
    Emitter::onDispose();
    _isReleased = true;
    // Lets go of the owner, which is otherwise held after the release for the particles that are
    // left.
    _owner = nullptr;
}

}  // namespace brinvale
