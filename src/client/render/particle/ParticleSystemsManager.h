#pragma once

#include <glm/mat4x4.hpp>
#include <span>
#include <string_view>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class ParticleEmitter;
struct ParticleData;
struct RenderData;

/// The effects of one layer: those below its things and those above them. Emitters that have fallen silent are used
/// again.
class ParticleSystemsManager : public Object {
public:
    /// With the camera matrix of a layer that has 3D models.
    explicit ParticleSystemsManager(const glm::mat4& cameraMatrix3D = glm::mat4(1)) : _cameraMatrix3D(cameraMatrix3D) {}

    /// Starts an effect for each entry that names one, also when the owner has it already.
    void addParticles(std::span<const ParticleData> particles, Object& owner);
    bool hasParticle(const Object& owner, std::string_view type) const;
    /// Ends the owner's effects, or those of one type. Their particles vanish at once, or live out their lives.
    void removeParticle(const Object& owner, bool disposeParticles = false, std::string_view type = {});
    /// The same once all of them have ended by themselves; tells whether they have.
    bool releaseIfOver(const Object& owner);
    /// Every particle vanishes; the effects go on.
    void cleanupEmitters();

    void updateAndRenderBottom(const RenderData& data) { play(false, data); }
    void updateAndRenderTop(const RenderData& data) { play(true, data); }

    /// In the order in which they were made.
    const std::vector<Ref<ParticleEmitter>>& emitters() const { return _emitters; }

protected:
    void onDispose() override;

private:
    Ref<ParticleEmitter> getUnusedParticle(std::string_view type) const;
    void play(bool top, const RenderData& data);

    const glm::mat4 _cameraMatrix3D;
    std::vector<Ref<ParticleEmitter>> _emitters;
};

}  // namespace brinvale
