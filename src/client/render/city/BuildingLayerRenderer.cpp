/*
 * Keeps views of the city's buildings and build areas and draws them back to front, with particles
 * below and above. Events from the model add, remove and re-sort the views, so a frame merely
 * walks the two lists. Their order serves twice: drawing goes through them forwards and the search
 * at a point backwards, which finds what was drawn last. A theme hands its atlas to the areas at
 * once, while the textures of the grid are looked up when that atlas reports success.
 */
#include "client/render/city/BuildingLayerRenderer.h"

#include <algorithm>
#include <ranges>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/settings/GridSettings.h"
#include "client/game/utils/Texts.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/render/ThemeLoader.h"
#include "client/render/actor/BuildareaView.h"
#include "client/render/actor/BuildingView.h"
#include "client/render/particle/ParticleSystemsManager.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "engine/Engine.h"

namespace brinvale {

void BuildingLayerRenderer::init() {
    using Told = BuildablesModelEvent;
    BuildablesModel& city = context().buildablesModel();
    const auto hear = [&](std::string_view type, auto react) {
        // The reaction is copied into the listener, as it outlives init. An event of another type
        // would throw std::bad_cast here.
        city.addEventListener(type, on(this, type, [react](const Event& e) { react(dynamic_cast<const Told&>(e)); }));
    };
    hear(Told::BUILDINGS_ADDED, [this](const Told& told) { addBuildings(told.buildings); });
    hear(Told::BUILDINGS_REMOVED, [this](const Told& told) { removeBuildings(told.buildings); });
    hear(Told::BUILDINGS_MOVED, [this](const Told&) { sortByY(); });
    hear(Told::BUILDINGS_STATE_CHANGED, [this](const Told& told) { handleParticles(told.buildings); });
    hear(Told::BUILDAREAS_ADDED, [this](const Told& told) { addBuildareas(told.buildareas); });

    // Made before the buildings are added, since adding them already starts particles.
    _particles = make<ParticleSystemsManager>();
    // What the city holds by now came before the listeners did, so it is taken over by hand.
    addBuildings(city.getBuildings());
    addBuildareas(city.getBuildareas());
}

void BuildingLayerRenderer::onDispose() {
    _particles->dispose();
    _buildings.clear();
    _buildareas.clear();
}

void BuildingLayerRenderer::render(const RenderData& data) {
    _particles->updateAndRenderBottom(data);
    for (const auto& area : _buildareas)
        if (!area->model().isBought && area->bounds().overlaps(data.view)) area->render(data.context);
    // After the ground and before the buildings, so that the marks lie on the one and under the
    // other.
    if (context().buildablesModel().renderBuildareaGrid()) drawGrid(data.context);
    for (const auto& building : _buildings)
        if (building->isSeenIn(data.view)) building->render(data.context);
    _particles->updateAndRenderTop(data);
}

// Buildings

void BuildingLayerRenderer::addBuildings(const std::vector<Ref<BuildingModel>>& buildings) {
    for (const auto& building : buildings) _buildings.push_back(make<BuildingView>(building));
    sortByY();
    handleParticles(buildings);
}

void BuildingLayerRenderer::removeBuildings(const std::vector<Ref<BuildingModel>>& buildings) {
    for (const auto& building : buildings) {
        // Particles belong to the model, so erasing its view would not end them.
        _particles->removeParticle(*building, true);
        std::erase_if(_buildings, [&](const auto& view) { return &view->model() == building.get(); });
    }
}

/// What stands off the grid, at the water, covers all that stands on it; and one that is in the way covers everything.
void BuildingLayerRenderer::sortByY() {
    std::ranges::stable_sort(_buildings, {}, [](const auto& view) {
        const BuildingModel& building = view->model();
        // False sorts before true, and earlier fields outweigh later ones: (false, false, 900) on
        // the grid is drawn before (false, true, 300) at the water. Equal keys keep their order,
        // so such buildings don't swap places.
        return std::tuple(building.collisionType() == BuildingModel::COLLIDING, !building.isOnGrid(), building.isoY());
    });
}

void BuildingLayerRenderer::handleParticles(const std::vector<Ref<BuildingModel>>& buildings) {
    constexpr std::string_view IDLE = ParticleDefinition::BUILDING_IDLE, SMOKE = ParticleDefinition::BUILDING_SMOKE;
    for (const auto& building : buildings) {
        if (building->state() != BuildingModel::IDLE) _particles->removeParticle(*building, true, IDLE);
        if (building->isInUpgrade()) _particles->removeParticle(*building, false, SMOKE);
        // No effect starts during an upgrade. Smoke comes back with the first call after it that
        // finds none.
        if (building->isInUpgrade() || !building->particles()) continue;

        for (const ParticleData& entry : *building->particles()) {
            const auto effect =
                context().definitions().getDefinition<ParticleDefinition>(ObjectType::PARTICLE, entry.defId);
            if (!effect) continue;
            if ((effect->particleType() == IDLE && building->state() == BuildingModel::IDLE) ||
                (effect->particleType() == SMOKE && !_particles->hasParticle(*building, SMOKE)))
                _particles->addParticles({&entry, 1}, *building);
        }
    }
}

BuildingModel* BuildingLayerRenderer::buildingAtIsoPos(const Point& iso) const {
    for (const auto& view : _buildings | std::views::reverse)
        if (view->isPixelCollision(iso)) return &view->model();
    return nullptr;
}

// Build areas

void BuildingLayerRenderer::addBuildareas(const std::vector<Ref<BuildareaModel>>& buildareas) {
    for (const auto& area : buildareas) _buildareas.push_back(make<BuildareaView>(area));
    sortBuildareas();
}

void BuildingLayerRenderer::sortBuildareas() { std::ranges::stable_sort(_buildareas, {}, &BuildareaView::orderId); }

void BuildingLayerRenderer::swapTheme(const XmlNode& element) {
    const XmlNode areas = element.child("buildarea");
    if (!areas) return;
    const Ref<AssetHandle> atlas = context().assetStorage().getAtlas(areas.textOf("atlas"));

    for (const XmlNode item : areas.children("item")) {
        auto fields = split(item.text(), ',');  // picture, x, y, width, height, order
        // A short entry is filled up with empty fields, so that the indices up to 5 exist.
        fields.resize(6);
        // The number in the picture's name is the area's id: a picture "07" belongs to the area
        // "7". The name itself is passed on as written, but trimmed.
        const std::string defId = toText(toInt32(parseReal(fields[0])));
        const auto view = std::ranges::find(_buildareas, defId, [](const auto& area) { return area->model().defId(); });
        if (view != _buildareas.end())
            (*view)->swapTheme(atlas, trimmed(fields[0]), {parseReal(fields[1]), parseReal(fields[2])},
                               toInt32(parseReal(fields[5])));
    }
    // The theme may have changed the order ids, and both drawing and searching go by this order.
    sortBuildareas();

    // The old atlas is left first, or its late loading would still call onGridSuccess. The new one
    // is stored before it is observed, because onGridSuccess reads the key from the field.
    if (_gridAtlas) _gridAtlas->removeObserver(this);
    _gridAtlas = atlas;
    _gridAtlas->addObserver(this, on<&BuildingLayerRenderer::onGridSuccess>(this));
}

void BuildingLayerRenderer::onGridSuccess() {
    const TextureManager& textures = Engine::instance().textures();
    _unlockedGrid = textures.find(_gridAtlas->key() + "_" + context().themeLoader().getUnlockedGridName());
    _possibleGrid = textures.find(_gridAtlas->key() + "_" + context().themeLoader().getPossibleGridName());
    // A warning is enough, since drawGrid leaves out marks that have no texture.
    if (!_unlockedGrid || !_possibleGrid) log.warn("onGridSuccess: Missing grid textures!");
}

void BuildingLayerRenderer::drawGrid(Batcher& batcher) const {
    const GridSettings& grid = context().gridSettings();
    for (const auto& view : _buildareas) {
        const BuildareaModel& area = view->model();
        // An area marked as both shows as unlocked. The result is null for an unmarked area, and
        // also while the texture has not been found.
        const Texture* mark = area.renderAsUnlockedGrid   ? _unlockedGrid.get()
                              : area.renderAsPossibleGrid ? _possibleGrid.get()
                                                          : nullptr;
        if (!mark) continue;
        for (const TileDefinition& tile : area.tiles()) {
            // The mark is placed half a tile higher than the corner: with a half height of 12, a
            // corner at y = 100 gives 88.
            const Vector2D nearCorner = grid.toIso(tile.column, tile.row);
            batcher.draw(*mark, nearCorner.x, nearCorner.y - grid.tileHeightHalf());
        }
    }
}

BuildareaModel* BuildingLayerRenderer::buildareaAtIsoPos(const Point& iso) const {
    for (const auto& view : _buildareas | std::views::reverse)
        if (view->isPixelCollision(iso)) return &view->model();
    return nullptr;
}

}  // namespace brinvale
