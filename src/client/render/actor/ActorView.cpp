/*
 * Shows a 3D model at a place in the flat world. A handle delivers the scene, takeScene() measures
 * a box around it, and place() works out the matrix and the area that the box covers. Culling,
 * drawnCenter() and isHit() use that box instead of the model's exact shape. The last two go by
 * the latest placing, so they have no answer or no hit until place() has run with a scene.
 */
#include "client/render/actor/ActorView.h"

#include <limits>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/settings/LightSettings.h"
#include "client/game/utils/Utils.h"
#include "client/render/Space.h"
#include "client/service/asset_storage/AssetHandle.h"
#include "engine/scene3d/Scene3D.h"

namespace brinvale {

std::string_view ActorView::modelName() const { return _handle ? _handle->key() : std::string_view(); }

// The old handle is let go first, so its scene can't arrive in place of the new one. The new
// handle is stored before it is observed, because takeScene() reads it.
void ActorView::requestScene(Ref<AssetHandle> handle) {
    dropScene();
    _handle = std::move(handle);
    _handle->addObserver(this, on<&ActorView::takeScene>(this));
}

void ActorView::takeScene() {
    _scene = _handle->asset<Scene3D>();
    // The box starts inside out, so that the first corner replaces both ends.
    _low = glm::vec3(std::numeric_limits<float>::max()), _high = -_low;
    for (const auto* parts : {&_scene->opaqueModels(), &_scene->transparentModels()})
        for (const auto& part : *parts)
            for (const glm::vec3& corner : part->positions())
                _low = glm::min(_low, corner), _high = glm::max(_high, corner);
    // Parts that move reach a little farther than they do at rest.
    const glm::vec3 room = (_high - _low) * 0.05f;
    // An axis from 0 to 100 becomes -5 to 105.
    _low -= room, _high += room;
    onScene();
}

void ActorView::dropScene() {
    if (_handle) std::exchange(_handle, nullptr)->removeObserver(this);
    _scene = nullptr;
    // Otherwise hits and centers would still be worked out from the matrix of the scene that is
    // gone.
    _isPlaced = false;
}

Rect ActorView::place(const glm::mat4& cameraMatrix) {
    if (!_scene) return {};
    _sceneMatrix = Utils::sceneMatrix(float(scale()), space::positionOf(isoX(), isoY(), _isoZ),
                                      glm::vec3(_rotationX, _rotationY, _rotationZ));
    _isPlaced = true;
    // All eight corners are needed, since after a turn any of them may be outermost. The first one
    // starts the area, so the world's origin has no part in it.
    std::optional<Rect> area;
    for (const float x : {_low.x, _high.x})
        for (const float y : {_low.y, _high.y})
            for (const float z : {_low.z, _high.z}) {
                const Point seen = worldPoint({x, y, z}, _sceneMatrix, cameraMatrix);
                const Rect spot{seen.x, seen.y, 0, 0};
                area = area ? area->joined(spot) : spot;
            }
    return *area;
}

void ActorView::render(Batcher& batcher, const glm::mat4& cameraMatrix, int deltaTime,
                       const std::optional<Rect>& view) {
    // Placing comes before the test against the view, so an actor out of sight still has a current
    // matrix for isHit() and drawnCenter().
    const Rect area = place(cameraMatrix);
    if (!_scene || (view && !view->overlaps(area))) return;

    // Reached only when the actor is drawn; the time of frames that were skipped isn't made up for
    // here.
    setupModel(deltaTime);
    const LightSettings& light = context().lightSettings();
    _scene->setMatrix(_sceneMatrix);
    _scene->setAmbientColor(light.ambientColor());
    _scene->setLightColor(light.lightColor());
    _scene->setLightDirection(light.direction());
    // One number fills all four channels: an alpha of 0.5 halves the color along with the opacity.
    _scene->setTint(glm::vec4(float(alpha())));
    // The scope needs its name: a temporary would end before the draw.
    const MaskScope around(batcher, batcher.view().bounds(area));
    _scene->draw(batcher, cameraMatrix);
}

std::optional<Point> ActorView::drawnCenter(const glm::mat4& cameraMatrix) const {
    return _isPlaced ? std::optional(worldPoint((_low + _high) / 2.f, _sceneMatrix, cameraMatrix)) : std::nullopt;
}

bool ActorView::isHit(const space::PickLine& line) const {
    return _isPlaced && interactable() &&
           Utils::checkLineAndBox(line.point1, line.point2, minBounds(), maxBounds(), _sceneMatrix, float(scale()));
}

std::optional<int> ActorView::upgradeOf(std::string_view partName) {
    constexpr std::string_view UPGRADE = "Model::upgrade";
    if (partName.find(UPGRADE) == std::string_view::npos) return std::nullopt;
    return toInt32(parseReal(partName.substr(UPGRADE.size())));
}

// Ends the observing, so the handle doesn't call an actor that is disposed.
void ActorView::onDispose() { dropScene(); }

}  // namespace brinvale
