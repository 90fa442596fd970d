/*
 * Turns the light definition into vectors once, at construction, so later changes to the
 * definition don't reach them.
 */
#include "client/game/settings/LightSettings.h"

#include "base/Log.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/SettingsDefinition.h"
#include "client/game/utils/Utils.h"

namespace brinvale {

LightSettings::LightSettings(const DefinitionsDatabase& definitions) {
    auto light = definitions.getDefinition<LightSettingsDefinition>(ObjectType::LIGHT_SETTINGS, "1");
    if (!light) {
        log.warn("Definition LIGHT_SETTINGS missing.");
        // A default definition stands in, so the code below needs no second path.
        light = make<LightSettingsDefinition>();
    }
    const glm::vec3 rotation(light->rotationX(), light->rotationY(), light->rotationZ());
    // Turns the corner (1, 1, 1); scale 1 and no shift keep its length.
    _direction = Utils::sceneMatrix(1, {0, 0, 0}, rotation) * glm::vec4(1);
    _lightColor = {light->colorR(), light->colorG(), light->colorB(), light->colorA()};
    _ambientColor = glm::vec4(light->ambientR(), light->ambientG(), light->ambientB(), light->ambientA()) / 255.f;
}

}  // namespace brinvale
