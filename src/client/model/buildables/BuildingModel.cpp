/*
 * Keeps a building's place, picture box and state in step and tells listeners about changes. The
 * box is derived from the position and the current look, so whatever alters one of these also runs
 * updateBox. Upgrades and productions set their own fields first and call changeState last, so
 * listeners already read the new values.
 */
#include "client/model/buildables/BuildingModel.h"

#include "client/game/enum/BuildingType.h"

namespace brinvale {

BuildingModel::BuildingModel(Ref<BuildingDefinition> definition, Ref<BuildingConstructionDefinition> construction,
                             std::int32_t level, std::string objectId, bool newBuildings)
    : _definition(std::move(definition)),
      _construction(std::move(construction)),
      _objectId(std::move(objectId)),
      _level(level),
      _levelDefinition(_definition->getLevelDefinition(level)),
      _newBuildings(newBuildings) {
    // look() and the level getters dereference this pointer without a test, so a missing level has
    // to stop here.
    if (!_levelDefinition) throw Error("Building " + defId() + " has no level " + toText(level));
    // A building on the grid stays at 0, 0 with no computed box until setPosition is called.
    if (!isOnGrid()) takePlaceOfLevel();
}

bool BuildingModel::isProductionBuilding() const { return buildingType() == BuildingType::FACTORY; }

void BuildingModel::setPosition(std::int32_t tileX, std::int32_t tileY, double isoX, double isoY) {
    _tileX = tileX;
    _tileY = tileY;
    _isoX = isoX;
    _isoY = isoY;
    updateBox();
    dispatchEvent(BuildingModelEvent(BuildingModelEvent::POSITION_CHANGED));
}

void BuildingModel::takePlaceOfLevel() {
    _isoX = look().isoX;
    _isoY = look().isoY;
    updateBox();
}

void BuildingModel::updateBox() {
    // The pivot is the point of the picture that sits on the position: with isoX 500, pivotX 40
    // and bounds.left 5, the left edge is at 465.
    const auto& [texture, pivotX, pivotY, width, height, x, y, bounds] = look();
    _box = {.left = toInt32(_isoX - pivotX + bounds.left),
            .right = toInt32(_isoX - pivotX + bounds.right),
            .top = toInt32(_isoY - pivotY + bounds.top),
            .bottom = toInt32(_isoY - pivotY + bounds.bottom)};
}

Rect BuildingModel::bounds() const {
    // The corner is the rounded one of the box, but the size comes straight from the look, so it
    // doesn't vary with the position.
    const BuildingBounds& bounds = look().bounds;
    return {double(_box.left), double(_box.top), double(bounds.right) - bounds.left,
            double(bounds.bottom) - bounds.top};
}

Rect BuildingModel::constructionBounds() const {
    const BuildingBounds& bounds = _construction->bounds();
    return {_isoX - look().pivotX + bounds.left, _isoY - look().pivotY + bounds.top, double(bounds.right) - bounds.left,
            double(bounds.bottom) - bounds.top};
}

const std::string& BuildingModel::constructionTexture() const {
    return _newBuildings ? _construction->textureNew() : _construction->texture();
}

void BuildingModel::setCollisionType(Collision type) {
    _collisionType = type;
    dispatchEvent(BuildingModelEvent(BuildingModelEvent::COLLISION_CHANGED));
}

void BuildingModel::setSelected(bool isSelected) {
    // Unlike setCollisionType, a repeated value sends no event.
    if (isSelected == _isSelected) return;
    _isSelected = isSelected;
    dispatchEvent(BuildingModelEvent(BuildingModelEvent::SELECTION_CHANGED));
}

void BuildingModel::changeState(std::string_view state) {
    // The new state is stored before the event goes out, and the event carries the old one. Only a
    // view is kept, so the text must outlive the model, as the state constants do.
    dispatchEvent(BuildingModelStateEvent(std::exchange(_state, state), state));
}

void BuildingModel::startUpgrade(double start, std::int32_t seconds, bool newBuildings) {
    _upgradeStart = start;
    _upgradeTime = seconds;
    _newBuildings = newBuildings;
    updateBox();
    changeState(UPGRADING);
}

void BuildingModel::applyUpgrade() {
    // Needs upgradeAvailable() to be true beforehand, because the next level's definition is used
    // at once.
    _levelDefinition = _definition->getLevelDefinition(++_level);
    if (isOnGrid()) {
        updateBox();
    } else {
        // Off the grid each level brings its own place, so the building may move; on the grid only
        // its box can change.
        takePlaceOfLevel();
        dispatchEvent(BuildingModelEvent(BuildingModelEvent::POSITION_CHANGED));
    }
    changeState(IDLE);
}

void BuildingModel::startProduction(double start, std::int32_t productionId) {
    _productionStart = start;
    _productionId = productionId;
    changeState(PRODUCING);
}

std::span<const BuildingProductionInput> BuildingModel::productionInputs() const {
    // The span points into the recipe and owns nothing.
    if (const auto* running = recipe()) return running->inputs;
    return {};
}

std::string BuildingModel::toString() const { return _objectId + " [" + defId() + "] (" + buildingType() + ")"; }

}  // namespace brinvale
