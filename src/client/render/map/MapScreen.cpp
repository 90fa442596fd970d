/*
 * Builds the map's layers from the theme's configuration and joins them to taps, the ship in focus
 * and the windows. onAttach() registers the screen, builds the layers, and only then connects
 * routes and events to them. A tap becomes a point of the world and is offered to the layers in a
 * fixed order. A newly focused ship may move the camera, narrows the routes to its own, and grows
 * near the end of the move. A theme may lack a layer, so lookups can give nullptr and callers
 * check for it.
 */
#include "client/render/map/MapScreen.h"

#include <cmath>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/ThemeLoader.h"
#include "client/render/map/IMapControl.h"
#include "client/render/map/MapBackdrop.h"
#include "client/render/map/MapFogLayerRenderer.h"
#include "client/render/map/MapLocationLayerRenderer.h"
#include "client/render/map/MapShipsLayerRenderer.h"
#include "client/render/map/ShipMapView.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/IWindows.h"
#include "client/service/sounds/SoundService.h"
#include "client/utils/CameraGroup.h"
#include "engine/Engine.h"

namespace brinvale {

namespace {

constexpr Point MAP_HOME{1125, 1275};
constexpr double MAP_MIN_SCALE = 0.8, MAP_MAX_SCALE = 1.8;

// A focused ship is in sight unless it is this near to an edge of the stage, or under a window.
constexpr double FOCUS_MARGIN = 0.05;
// The way to it takes at most so many seconds, and less the longer it is. Near its end the ship begins to grow.
constexpr double FOCUS_TIME = 0.5, FOCUS_HASTE = 200, FOCUS_DELAY_SHARE = 0.8;

/// Without a place, all routes.
void showOnlyRouteTo(const MapLocationModel* place) {
    // The id goes together with the type, and the pair goes to all five models, because the place
    // may belong to any of them.
    const std::string id = place ? place->uniqueId() : "";
    const ObjectType type = place ? place->objectType() : ObjectType(ObjectType::NULL_TYPE);
    context().mapModel().showPathForLocation(id, type);
    context().contractorsModel().showPathForLocation(id, type);
    context().socialContracts().showPathForLocation(id, type);
    context().outpostsModel().showPathForLocation(id, type);
    context().globalContractorsModel().showPathForLocation(id, type);
}

// A missing layer is logged and passed over, so taps on the other layers still work.
bool canBeAsked(const LayerRenderer* layer, std::string_view name) {
    if (!layer) log.info("getInteractable() - {0} is null!", {name});
    return layer != nullptr;
}

}  // namespace

MapScreen* MapScreen::getInstance() {
    MapScreen* screen = serviceOfRun<MapScreen>();
    // A disposed screen counts as none, so a new one can attach while the old one is still
    // registered.
    return screen && !screen->isDisposed() ? screen : nullptr;
}

void MapScreen::onAttach() {
    // Has to come before setValue(), or the screen would find itself here and throw.
    if (getInstance()) throw Error("MapScreen is singleton!");
    GameContext::setValue(refOf(this));

    ThemeLoader& themes = context().themeLoader();
    // The last value is the zoom that saveZoom() stored.
    build(themes.getMapRenderCfg(),
          {CameraGroup::MAP_SCREEN, MAP_HOME, MAP_MIN_SCALE, MAP_MAX_SCALE, context().gameSettings().mapScale()});
    using Layer = MapLayerRenderer;
    // The grid isn't in this list, so a theme may leave it out without a warning.
    for (const std::string_view type : {Layer::WATER, Layer::GROUND, Layer::DESTINATION, Layer::FOG, Layer::SHIP})
        if (!findLayer(type)) log.warn("The map's theme has no layer of the type {0}", {type});
    // The landmarks of outposts and treasures stand in the fog layer, but the dots that lead to
    // them are drawn by the location layer with those of its own places.
    if (locationLayer() && fogLayer())
        for (const MapLocationViews* views : fogLayer()->destinations()) locationLayer()->addRoutesTo(*views);
    themes.onMapTheme.add(on<&MapScreen::swapTheme>(this));
    context().vesselsModel().addEventListener(VesselsModelEvent::SHIP_FOCUSED, on<&MapScreen::onShipFocused>(this));
}

Ref<LayerRenderer> MapScreen::makeLayer(std::string_view type) {
    if (type == MapLayerRenderer::WATER) return make<MapWaterLayerRenderer>();
    // The grid is the one layer that is given the map's size, so width() and height() have to be
    // known when the layers are made.
    if (type == MapLayerRenderer::GRID) return make<MapGridLayerRenderer>(width(), height());
    if (type == MapLayerRenderer::GROUND) return make<MapGroundLayerRenderer>();
    if (type == MapLayerRenderer::DESTINATION) return make<MapLocationLayerRenderer>();
    if (type == MapLayerRenderer::SHIP) return make<MapShipsLayerRenderer>();
    if (type == MapLayerRenderer::FOG) return make<MapFogLayerRenderer>();
    return nullptr;
}

MapLocationLayerRenderer* MapScreen::locationLayer() const {
    // The cast relies on makeLayer() pairing this type with this class; change one and the other
    // has to follow. The same goes for the two lookups below. A nullptr stays nullptr.
    return static_cast<MapLocationLayerRenderer*>(findLayer(MapLayerRenderer::DESTINATION));
}

MapFogLayerRenderer* MapScreen::fogLayer() const {
    return static_cast<MapFogLayerRenderer*>(findLayer(MapLayerRenderer::FOG));
}

MapShipsLayerRenderer* MapScreen::shipLayer() const {
    return static_cast<MapShipsLayerRenderer*>(findLayer(MapLayerRenderer::SHIP));
}

void MapScreen::swapTheme() { swapLayers(context().themeLoader().getMapRenderCfg()); }

void MapScreen::onStart() {
    if (auto* sound = context().find<SoundService>()) sound->playMusic(MusicKey::MAP);
}

void MapScreen::saveZoom(double zoom) { context().gameSettings().setMapScale(zoom); }

// Taps

IInteractable* MapScreen::getInteractable(double mouseX, double mouseY) const {
    // The order decides who gets the tap where things overlap. Places of the location layer come
    // first, then the landmarks above the fog, then the clouds, so an outpost wins over the cloud
    // around it. Ships come last: one within a cloud's rectangle isn't found.
    const Point iso = getIsoPosition(mouseX, mouseY);
    if (const auto* places = locationLayer(); canBeAsked(places, "_locationLayer"))
        if (MapLocationModel* place = places->mapLocationAtIsoPos(iso)) return place;
    if (const auto* fog = fogLayer(); canBeAsked(fog, "_fogLayer")) {
        if (MapLocationModel* outpost = fog->outpostAtIsoPos(iso)) return outpost;
        if (MapLocationModel* treasure = fog->treasureAtIsoPos(iso)) return treasure;
        if (MapLocationModel* placed = fog->editorLocationAtIsoPos(iso)) return placed;
        if (FogModel* cloud = fog->fogAtIsoPos(iso)) return cloud;
    }
    return canBeAsked(shipLayer(), "_shipLayer") ? shipLayer()->getShipAtIso(iso) : nullptr;
}

std::optional<Point> MapScreen::drawnCenter(const IInteractable& thing) const {
    if (const auto* ship = dynamic_cast<const ShipMapView*>(&thing)) return Point{ship->isoX(), ship->isoY()};
    return Point{thing.bounds().x, thing.bounds().y};  // the bounds of places and clouds begin at their middle
}

// The ship in focus

void MapScreen::onShipFocused(const VesselsModelEvent& event) {
    const ShipModel* ship = event.ships.empty() ? nullptr : event.ships.front().get();
    // The camera goes first, because its time sets the delay of the growth: a move of 0.5 seconds
    // gives 0.4, and no move gives 0. Without a ship the rest still runs, which brings back all
    // routes and updates the focus at once.
    const double seconds = ship ? bringIntoSight(*ship) : 0;
    showOnlyRouteTo(ship ? ship->mapLocation() : nullptr);
    if (auto* ships = shipLayer()) ships->updateFocus(seconds * FOCUS_DELAY_SHARE);
}

/// Tells how many seconds the camera takes.
double MapScreen::bringIntoSight(const ShipModel& ship) {
    const auto iso = shipLayer() ? shipLayer()->getShipPosition(ship.objectId()) : std::nullopt;
    if (!iso) return 0;
    const Point pixel = getStagePosition(*iso);
    // The default focus is taken as the middle of the stage, so twice that is its size and the
    // share runs from 0 to 1. On a stage 1000 wide, a ship at pixel 40 has 0.04, which is within
    // the margin, and the camera moves.
    const Point share{pixel.x / (2 * defaultCameraFocusX()), pixel.y / (2 * defaultCameraFocusY())};
    const Rect safeArea{FOCUS_MARGIN, FOCUS_MARGIN, 1 - 2 * FOCUS_MARGIN, 1 - 2 * FOCUS_MARGIN};
    const IWindows* windows = context().windows();
    if (safeArea.contains(share) && !(windows && windows->hitTest(pixel.x, pixel.y))) return 0;

    const double distance = std::hypot(iso->x - cameraX(), iso->y - cameraY());
    // The two branches meet at a distance of 400, where both give 0.5 seconds; a ship 1000 away
    // takes 0.2. The fixed time for short ways also avoids a division by zero when the camera is
    // there already.
    const double seconds = distance > FOCUS_HASTE / FOCUS_TIME ? FOCUS_HASTE / distance : FOCUS_TIME;
    tweenCameraToPosition(iso->x, iso->y, seconds, easing::quadInOut);
    return seconds;
}

// What the windows ask, and answer

void MapScreen::hideShips(bool hides) {
    if (auto* ships = shipLayer()) ships->hideShips(hides);
}

// The unnamed number is ignored, since each cloud fades from the opacity that it has.
void MapScreen::tweenFogAlpha(const OutpostModel& outpostModel, double, double endAlpha, double time) {
    if (auto* fog = fogLayer()) fog->tweenFogAlpha(outpostModel, endAlpha, time);
}

void MapScreen::startLocationPlacement() {
    const MapLocations added = context().mapModel().addLocations(DefIds{"1"}, ObjectType::MAP_EDITOR_LOCATION);
    if (added.empty()) return;
    // Set before the ticker starts, because followPointer() uses it without a check.
    _placed = added.front();
    context().synchronizedTime().addTicker(on<&MapScreen::followPointer>(this));
}

void MapScreen::followPointer() {
    const PointerEvent& pointer = Engine::instance().context().window()->pointer();
    // Worked out afresh on each tick, so the place keeps to the pointer also when the camera moves
    // under a pointer at rest.
    const Point iso = getIsoPosition(pointer.x, pointer.y);
    // Half the size is taken off on both axes: for a place 100 wide and a pointer at x 500, 450 is
    // passed on.
    _placed->updatePosition(iso.x - _placed->isoWidth() / 2.0, iso.y - _placed->isoHeight() / 2.0);
}

void MapScreen::touchUp(double, double) {
    // The ticker goes before the place is let go, as it needs it. The place itself stays in the
    // map model, where the pointer last took it. This runs on each release, also when nothing is
    // being placed.
    context().synchronizedTime().removeTicker(on<&MapScreen::followPointer>(this));
    _placed = nullptr;
}

void MapScreen::setControl(IMapControl* control) { _control = weakOf(control); }

void MapScreen::sailShip(const BaseChangeData& cost) {
    // The screen holds the windows only weakly and doesn't keep them alive; once they are gone,
    // the request is dropped.
    if (const auto control = _control.lock()) control->sailShip(cost);
}

}  // namespace brinvale
