/*
 * Keeps views for the models that swim, follows the models' events to add and remove them, and
 * draws them with the water plane and the particles under one camera matrix. init needs the
 * particle manager before it fills the lists, because the add methods hand their views to it. From
 * then on the ticker's update drops what has run its time, while render moves and draws the rest.
 * Taps are looked up in the same lists, in a fixed order of kinds.
 */
#include "client/render/city/VesselLayerRenderer.h"

#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <limits>

#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/BaseTileView.h"
#include "client/render/PassOn.h"
#include "client/render/Space.h"
#include "client/render/actor/BarrelView.h"
#include "client/render/actor/BoatView.h"
#include "client/render/actor/CargoView.h"
#include "client/render/actor/LostTreasureView.h"
#include "client/render/actor/ShipView.h"
#include "client/render/actor/WaterClickView.h"
#include "client/render/particle/ParticleSystemsManager.h"
#include "client/service/app/IAppService.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/IHud.h"
#include "engine/Engine.h"
#include "engine/scene3d/Scene3D.h"

namespace brinvale {

namespace {

constexpr std::string_view WATER_MODEL = "waterModel";

struct RenderedModel {
    std::string name;
};

// Compares addresses, so it finds the view of this very model and not of an equal one. Gives the
// end of the list when there is none.
template <class View, class Model>
auto viewAmong(const std::vector<Ref<View>>& views, const Ref<Model>& model) {
    return std::ranges::find(views, model.get(), [](const Ref<View>& view) { return &view->model(); });
}

/// Its particles may hold a view for longer.
template <class View, class Model>
void removeViewOf(const Ref<Model>& model, std::vector<Ref<View>>& views, ParticleSystemsManager& particles) {
    // A model without a view is passed over, which lets addShips call this for ships that are new.
    const auto view = viewAmong(views, model);
    if (view == views.end()) return;
    particles.removeParticle(**view);
    (*view)->dispose();
    // Comes last, since it invalidates the iterator that the steps above still read.
    views.erase(view);
}

}  // namespace

const std::string& VesselLayerRenderer::lastRenderedModel() { return ProcessState::of<RenderedModel>().name; }

void VesselLayerRenderer::init() {
    _cameraMatrix = space::swimmersCameraMatrix();
    // Must exist before the three listen methods run: they add the views of models that are
    // already there, and these ask for particles at once.
    _particles = make<ParticleSystemsManager>(_cameraMatrix);
    _waterHandle = context().assetStorage().getScene3d(WATER_MODEL);
    _waterHandle->addObserver(this, on<&VesselLayerRenderer::onWater>(this));
    context().synchronizedTime().addTicker(on<&VesselLayerRenderer::update>(this));
    listenToFleet();
    listenToOffers();
    listenToFlotsam();
}

// The events tell of later changes, so what the fleet already holds is added by hand afterwards.
// Nothing here listens for boats that leave; their views stay until the layer is disposed of.
void VesselLayerRenderer::listenToFleet() {
    using Layer = VesselLayerRenderer;
    using Told = VesselsModelEvent;
    VesselsModel& fleet = context().vesselsModel();
    passOn<&Layer::addBoats>(fleet, Told::BOAT_ADDED, &Told::boats, this);
    passOn<&Layer::addBoatCargo>(fleet, Told::BOAT_CARGO_ADDED, &Told::boatCargo, this);
    passOn<&Layer::removeBoatCargo>(fleet, Told::BOAT_CARGO_CLAIMED, &Told::boatCargo, this);
    passOn<&Layer::addShips>(fleet, Told::SHIP_ADDED, &Told::ships, this);
    passOn<&Layer::removeShips>(fleet, Told::SHIP_REMOVED, &Told::ships, this);
    passOn<&Layer::handleParticlesForShips>(fleet, Told::SHIP_STATE_CHANGED, &Told::ships, this);
    passOn<&Layer::addCargo>(fleet, Told::SHIP_CARGO_ADDED, &Told::shipCargo, this);
    addBoats(fleet.getBoats());
    addBoatCargo(fleet.getBoatCargo());
    addShips(fleet.getShips());
    addCargo(fleet.getShipCargo());
}

// Ships and cargo of offers go into the same lists as those of the fleet, so drawing and tapping
// don't tell them apart.
void VesselLayerRenderer::listenToOffers() {
    using Layer = VesselLayerRenderer;
    using Told = OffersModelEvent;
    OffersModel& offers = context().offersModel();
    passOn<&Layer::addShips>(offers, Told::SHIP_ADDED, &Told::ships, this);
    passOn<&Layer::removeShips>(offers, Told::SHIP_REMOVED, &Told::ships, this);
    passOn<&Layer::handleParticlesForShips>(offers, Told::SHIP_STATE_CHANGED, &Told::ships, this);
    passOn<&Layer::addCargo>(offers, Told::ITEMS_OFFER_CARGO_ADDED, &Told::cargo, this);
    addShips(offers.getShips());
    // A slow start-up may have taken longer than a ship's way to its berth.
    for (const auto& ship : offers.getShips())
        if (const auto chest = offers.getCargoByObjectId(ship->objectId()); chest && chest->interactable())
            addCargo({chest});
}

void VesselLayerRenderer::listenToFlotsam() {
    using Layer = VesselLayerRenderer;
    BarrelsModel& barrels = context().barrels();
    passOn<&Layer::addBarrels>(barrels, BarrelsModelEvent::BARRELS_SPAWNED, &BarrelsModelEvent::barrels, this);
    passOn<&Layer::removeBarrels>(barrels, BarrelsModelEvent::BARRELS_REMOVED, &BarrelsModelEvent::barrels, this);
    addBarrels(barrels.getBarrels());

    LostTreasuresModel& treasures = context().lostTreasures();
    passOn<&Layer::setLostTreasure>(treasures, LostTreasuresModelEvent::ADDED, &LostTreasuresModelEvent::treasure,
                                    this);
    // The model may have no treasure yet, and setLostTreasure makes a view of whatever it gets.
    if (const auto treasure = treasures.getTreasure()) setLostTreasure(treasure);
}

void VesselLayerRenderer::stop() { _particles->cleanupEmitters(); }

void VesselLayerRenderer::onDispose() {
    _particles->dispose();
    // Not a plain reset, because the box on the HUD has to be hidden along with the view.
    if (_lostTreasure) removeLostTreasure();
    _ships.clear();
    _boats.clear();
    _boatCargo.clear();
    _cargo.clear();
    _barrels.clear();
}

// Coming and going

void VesselLayerRenderer::addShips(const std::vector<Ref<ShipModel>>& ships) {
    for (const auto& ship : ships) {
        // A ship that is announced again gets a fresh view in place of its former one, not a
        // second. The former one's particles go too, and handleParticlesForShips below starts them
        // anew.
        removeViewOf(ship, _ships, *_particles);
        _ships.push_back(make<ShipView>(ship));
    }
    handleParticlesForShips(ships);
}

void VesselLayerRenderer::removeShips(const std::vector<Ref<ShipModel>>& ships) {
    for (const auto& ship : ships) removeViewOf(ship, _ships, *_particles);
}

// Runs for added ships and after each change of state. It first takes away a ship's particles and
// then gives them back only if the state calls for them, so it may be repeated at will.
void VesselLayerRenderer::handleParticlesForShips(const std::vector<Ref<ShipModel>>& ships) {
    for (const auto& ship : ships) {
        const auto view = viewAmong(_ships, ship);
        if (view == _ships.end()) continue;
        // Also a ship that is called back has one wake.
        _particles->removeParticle(**view);
        // In any other state the ship is left without the particles removed above.
        const bool isUnderWay = ship->state() == ShipModel::TO_DOCKS || ship->state() == ShipModel::FROM_DOCKS;
        if (const auto& effects = ship->definition().particles(); effects && isUnderWay)
            _particles->addParticles(*effects, **view);
    }
}

void VesselLayerRenderer::addBoats(const std::vector<Ref<BoatModel>>& boats) {
    // The view is stored first, and the manager gets the stored one.
    for (const auto& boat : boats)
        _particles->addParticles(boat->definition().particles(), *_boats.emplace_back(make<BoatView>(boat)));
}

void VesselLayerRenderer::addBoatCargo(const std::vector<Ref<BoatCargoModel>>& cargo) {
    // Unlike a ship, a crate that is already shown keeps its view, so a repeated event changes
    // nothing.
    for (const auto& crate : cargo)
        if (viewAmong(_boatCargo, crate) == _boatCargo.end()) _boatCargo.push_back(make<BoatCargoView>(crate));
}

void VesselLayerRenderer::removeBoatCargo(const std::vector<Ref<BoatCargoModel>>& cargo) {
    for (const auto& crate : cargo) removeViewOf(crate, _boatCargo, *_particles);
}

void VesselLayerRenderer::addCargo(const std::vector<Ref<CargoModel>>& cargo) {
    // The object type picks the class of the view. Cargo of any other type gets none, and can't be
    // tapped either.
    for (const auto& crate : cargo) {
        if (crate->objectType() == ObjectType::SHIP_CARGO) _cargo.push_back(make<ShipCargoView>(crate));
        if (crate->objectType() == ObjectType::ITEMS_OFFER_CARGO) _cargo.push_back(make<ItemsOfferCargoView>(crate));
    }
}

void VesselLayerRenderer::addBarrels(const std::vector<Ref<BarrelModel>>& barrels) {
    for (const auto& barrel : barrels)
        _particles->addParticles(barrel->definition().particles(), *_barrels.emplace_back(make<BarrelView>(barrel)));
}

void VesselLayerRenderer::removeBarrels(const std::vector<Ref<BarrelModel>>& barrels) {
    for (const auto& barrel : barrels) removeViewOf(barrel, _barrels, *_particles);
}

void VesselLayerRenderer::setLostTreasure(const Ref<LostTreasureModel>& treasure) {
    // There is room for one treasure: a new one takes the place of the former view.
    _lostTreasure = make<LostTreasureView>(treasure);
}

void VesselLayerRenderer::removeLostTreasure() {
    _lostTreasure = nullptr;
    // Disposal may come when the game context is already gone, so its existence is checked before
    // it is asked for the HUD, which may be null as well.
    if (IHud* hud = GameContext::exists() ? context().hud() : nullptr) hud->hideSpecialBox();
}

void VesselLayerRenderer::addWaterSplash(const Point& iso) {
    _particles->addParticles(WaterClickView::particles(), *_splashes.emplace_back(make<WaterClickView>(iso)));
}

/// In every frame, also while the map is shown.
void VesselLayerRenderer::update() {
    std::erase_if(_cargo, std::mem_fn(&CargoView::endOfLifespan));
    // The manager decides when a splash is over; until then the list keeps its view alive.
    std::erase_if(_splashes, [this](const auto& splash) { return _particles->releaseIfOver(*splash); });
    // Goes before the box is opened below, so a treasure that has just run out doesn't open one.
    if (_lostTreasure && _lostTreasure->endOfLifespan()) removeLostTreasure();
    // No window opens while the scene is being drawn.
    if (std::exchange(_hasShownSpecialBox, false) && _lostTreasure && context().hud())
        context().hud()->openSpecialBoxOnce();
}

// Drawing

void VesselLayerRenderer::render(const RenderData& data) {
    // These come before the check of the app service, so boats, crates and ships are kept up to
    // date even in frames that aren't drawn. Without an app service, drawing goes ahead.
    for (const auto& boat : _boats) boat->update();
    for (const auto& crate : _boatCargo) crate->update(data.deltaTime);
    for (const auto& ship : _ships) ship->update(data.deltaTime);
    if (const auto* app = context().find<IAppService>(); app && !app->render()) return;

    // A reference to the stored name, set before each model is drawn, so that the name is still
    // there if drawing breaks off.
    std::string& rendered = ProcessState::of<RenderedModel>().name;
    const auto draw = [&](const auto& views) {
        for (const auto& view : views) {
            rendered = view->modelName();
            view->render(data.context, _cameraMatrix, data.deltaTime, data.view);
        }
    };
    // The order is that of the layers: lower particles, water, models, upper particles. Splashes
    // and the treasure are missing from the models, as the first show as particles and the second
    // through the HUD's box.
    _particles->updateAndRenderBottom(data);
    rendered = WATER_MODEL;
    drawWater(data);
    draw(_boats);
    draw(_boatCargo);
    draw(_ships);
    draw(_cargo);
    draw(_barrels);
    rendered.clear();
    _particles->updateAndRenderTop(data);

    // Set anew in each drawn frame, so it falls back to false once the treasure or the HUD is
    // gone. The next update reads and resets it.
    _hasShownSpecialBox = _lostTreasure && context().hud();
    if (_hasShownSpecialBox) context().hud()->showSpecialBox();
}

void VesselLayerRenderer::onWater() {
    _water = _waterHandle->asset<Scene3D>();
    const auto isClearPicture = [](const Scene3D::TextureNode& node) {
        const Ref<Texture> picture = Engine::instance().textures().find(node.path);
        // A picture that can't be found counts as not clear, so in doubt the water is drawn.
        return picture && isClear(*picture, picture->region());
    };
    // The check for an empty list is needed because all_of is true for one, and would hide a model
    // that has no textures.
    _isWaterClear = !_water->textures().empty() && std::ranges::all_of(_water->textures(), isClearPicture);
}

/// The plane follows the camera, and adds its glitter. One that is clear has none.
void VesselLayerRenderer::drawWater(const RenderData& data) {
    if (!_water || _isWaterClear) return;
    // The scale applies before the move, so the corner itself isn't doubled. With the view at
    // (100, 50), the model's point (1, 1) becomes (2, 2) and then (102, -48), as y changes its
    // sign between view and scene.
    const glm::vec3 twice(2, 2, 1), corner(data.view.x, -data.view.y, space::WATER_HEIGHT);
    _water->setMatrix(glm::scale(glm::translate(glm::mat4(1), corner), twice));
    _water->draw(data.context, glm::scale(_cameraMatrix, twice), Scene3D::ADDED);
}

// Finding

/// Visits the lists of views in the order in which they take taps.
template <class Visit>
void VesselLayerRenderer::forEachKind(Visit visit) const {
    visit(_barrels);
    visit(_cargo);
    // Presents the single treasure as a list of one, or of none, so that visitors can loop over it
    // like the others.
    visit(std::span(&_lostTreasure, _lostTreasure ? 1 : 0));
    visit(_ships);
    visit(_boats);
    visit(_boatCargo);
}

IInteractable* VesselLayerRenderer::interactableAtIsoPos(const Point& iso) const {
    const space::PickLine line(iso);
    IInteractable* found = nullptr;
    forEachKind([&](const auto& views) {
        // Leaves just this visit; the remaining kinds are still visited and skipped. So a barrel
        // hit 30 away from its middle wins over a ship hit 5 away, but of two ships at 12 and 7
        // the one at 7 is taken.
        if (found) return;
        // Boxes are generous, and those of neighbours overlap.
        double nearest = std::numeric_limits<double>::infinity();
        for (const auto& view : views) {
            if (!view->isHit(line)) continue;
            const Point center = *view->drawnCenter(_cameraMatrix);
            const double distance = std::hypot(center.x - iso.x, center.y - iso.y);
            // Of two that are equally near, the first in the list stays.
            if (distance < nearest) nearest = distance, found = &view->model();
        }
    });
    return found;
}

// Looks for the very same object by its address. The layer owns the view, so the pointer shouldn't
// be kept beyond the model's removal.
const ActorView* VesselLayerRenderer::viewOf(const IInteractable& model) const {
    const ActorView* found = nullptr;
    forEachKind([&](const auto& views) {
        for (const auto& view : views)
            if (&view->model() == &model) found = view.get();
    });
    return found;
}

}  // namespace brinvale
