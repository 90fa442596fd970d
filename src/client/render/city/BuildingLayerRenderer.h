#pragma once

#include <vector>

#include "client/render/city/CityLayerRenderer.h"

namespace brinvale {

class AssetHandle;
class BuildareaModel;
class BuildareaView;
class BuildingModel;
class BuildingView;
class ParticleSystemsManager;
class Texture;
struct BuildablesModelEvent;

/// The buildings with their smoke, the ground that is still for sale, and the grid while a building is being placed.
class BuildingLayerRenderer : public CityLayerRenderer {
public:
    BuildingLayerRenderer() : CityLayerRenderer(BUILDINGS) {}
    void init() override;

    void swapTheme(const XmlNode& element) override;
    void render(const RenderData& data) override;

    // The topmost one that is seen at a point of the world, or nullptr. Areas that are bought are still found.
    BuildingModel* buildingAtIsoPos(const Point& iso) const;
    BuildareaModel* buildareaAtIsoPos(const Point& iso) const;

    /// The hindmost first.
    const std::vector<Ref<BuildingView>>& buildingViews() const { return _buildings; }
    const ParticleSystemsManager& particles() const { return *_particles; }

protected:
    void onDispose() override;

private:
    void addBuildings(const std::vector<Ref<BuildingModel>>& buildings);
    void removeBuildings(const std::vector<Ref<BuildingModel>>& buildings);
    void sortByY();
    void handleParticles(const std::vector<Ref<BuildingModel>>& buildings);

    void addBuildareas(const std::vector<Ref<BuildareaModel>>& buildareas);
    void sortBuildareas();
    void onGridSuccess();
    void drawGrid(Batcher& batcher) const;

    std::vector<Ref<BuildingView>> _buildings;
    std::vector<Ref<BuildareaView>> _buildareas;
    Ref<AssetHandle> _gridAtlas;
    Ref<Texture> _unlockedGrid, _possibleGrid;
    Ref<ParticleSystemsManager> _particles;
};

}  // namespace brinvale
