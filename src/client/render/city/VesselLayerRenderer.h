#pragma once

#include <glm/mat4x4.hpp>
#include <string>
#include <vector>

#include "client/render/city/CityLayerRenderer.h"

namespace brinvale {

class ActorView;
class AssetHandle;
class BarrelModel;
class BarrelView;
class BoatCargoModel;
class BoatCargoView;
class BoatModel;
class BoatView;
class CargoModel;
class CargoView;
class IInteractable;
class LostTreasureModel;
class LostTreasureView;
class ParticleSystemsManager;
class Scene3D;
class ShipModel;
class ShipView;
class WaterClickView;

/// All that swims in the harbour, as 3D models with their wakes and smoke.
class VesselLayerRenderer : public CityLayerRenderer {
public:
    /// The model that is being drawn, for the report of a failure; empty between frames.
    static const std::string& lastRenderedModel();

    VesselLayerRenderer() : CityLayerRenderer(VESSELS) {}
    void init() override;

    void render(const RenderData& data) override;
    /// The city is left: it shall not be found with the same smoke in the air.
    void stop();

    /// What a tap at a point of the world hits, or nullptr. Small things go before large ones, whichever is nearer:
    /// barrels, crates, the treasure, ships, boats, their catch. Of several of one kind it is the one whose middle is
    /// nearest.
    IInteractable* interactableAtIsoPos(const Point& iso) const;
    /// The view of one of those, or nullptr.
    const ActorView* viewOf(const IInteractable& model) const;
    const ParticleSystemsManager& particles() const { return *_particles; }

    void addWaterSplash(const Point& iso);

protected:
    void onDispose() override;

private:
    void listenToFleet();
    void listenToOffers();
    void listenToFlotsam();

    void addShips(const std::vector<Ref<ShipModel>>& ships);
    void removeShips(const std::vector<Ref<ShipModel>>& ships);
    void handleParticlesForShips(const std::vector<Ref<ShipModel>>& ships);
    void addBoats(const std::vector<Ref<BoatModel>>& boats);
    void addBoatCargo(const std::vector<Ref<BoatCargoModel>>& cargo);
    void removeBoatCargo(const std::vector<Ref<BoatCargoModel>>& cargo);
    void addCargo(const std::vector<Ref<CargoModel>>& cargo);
    void addBarrels(const std::vector<Ref<BarrelModel>>& barrels);
    void removeBarrels(const std::vector<Ref<BarrelModel>>& barrels);
    void setLostTreasure(const Ref<LostTreasureModel>& treasure);
    void removeLostTreasure();

    void update();
    void onWater();
    void drawWater(const RenderData& data);
    template <class Visit>
    void forEachKind(Visit visit) const;

    std::vector<Ref<ShipView>> _ships;
    std::vector<Ref<BoatView>> _boats;
    std::vector<Ref<BoatCargoView>> _boatCargo;
    std::vector<Ref<CargoView>> _cargo;
    std::vector<Ref<BarrelView>> _barrels;
    std::vector<Ref<WaterClickView>> _splashes;
    Ref<LostTreasureView> _lostTreasure;
    bool _hasShownSpecialBox = false;  // in the frame before

    Ref<AssetHandle> _waterHandle;
    Ref<Scene3D> _water;
    bool _isWaterClear = false;
    glm::mat4 _cameraMatrix{1};
    Ref<ParticleSystemsManager> _particles;
};

}  // namespace brinvale
