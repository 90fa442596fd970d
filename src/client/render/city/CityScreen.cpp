/*
 * Runs the screen of the city: it builds the layers from the theme, sets the limits of the camera
 * and answers what lies at a point. One living screen at a time is registered with the game
 * context. Layers are made by type and found again by type, and since a theme may lack one, they
 * are checked before use. What concerns the windows goes to a control that is held weakly and may
 * be gone, in which case the call does nothing.
 */
#include "client/render/city/CityScreen.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/model/buildables/BuildareaModel.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/render/Space.h"
#include "client/render/ThemeLoader.h"
#include "client/render/actor/ActorView.h"
#include "client/render/city/BuildingLayerRenderer.h"
#include "client/render/city/CloudLayerRenderer.h"
#include "client/render/city/ICityControl.h"
#include "client/render/city/StartZoom.h"
#include "client/render/city/VesselLayerRenderer.h"
#include "client/render/city/WaterLayerRender.h"
#include "client/service/sounds/SoundService.h"
#include "client/utils/CameraGroup.h"
#include "engine/Engine.h"

namespace brinvale {

namespace {

constexpr Point CITY_CENTER{1900, 1000}, CITY_DOCKS{2130, 1455};
constexpr double CITY_MIN_SCALE = 0.6, CITY_MAX_SCALE = 1.6;

}  // namespace

CityScreen* CityScreen::getInstance() {
    CityScreen* screen = serviceOfRun<CityScreen>();
    // A disposed screen can still be registered, so it counts as none.
    return screen && !screen->isDisposed() ? screen : nullptr;
}

void CityScreen::onAttach() {
    // Checked before this screen is registered, as getInstance would find this very one
    // afterwards.
    if (getInstance()) throw Error("CityScreen is singleton!");
    GameContext::setValue(refOf(this));

    ThemeLoader& themes = context().themeLoader();
    // The last value is the zoom that saveZoom stored.
    build(themes.getCityRenderCfg(), {CameraGroup::CITY_SCREEN, CITY_CENTER, CITY_MIN_SCALE, CITY_MAX_SCALE,
                                      context().gameSettings().cityScale()});
    using Layer = CityLayerRenderer;
    // Clouds are not on the list, so a theme without them gives no warning.
    for (const std::string_view type : {Layer::GROUND, Layer::WATER, Layer::BUILDINGS, Layer::VESSELS})
        if (!findLayer(type)) log.warn("The city's theme has no layer of the type {0}", {type});
    themes.onCityTheme.add(on<&CityScreen::swapTheme>(this));

    // This has to stay last because of the early return: what follows it runs only for a player
    // without experience.
    if (context().playerModel().xp() > 0) return;
    _startZoom = make<StartZoom>(*this);
    _startZoom->start();
}

Ref<LayerRenderer> CityScreen::makeLayer(std::string_view type) {
    if (type == CityLayerRenderer::GROUND) return make<TileLayerRenderer>();
    if (type == CityLayerRenderer::WATER) return make<WaterLayerRender>();
    if (type == CityLayerRenderer::BUILDINGS) return make<BuildingLayerRenderer>();
    if (type == CityLayerRenderer::VESSELS) return make<VesselLayerRenderer>();
    if (type == CityLayerRenderer::CLOUD) return make<CloudLayerRenderer>();
    return nullptr;
}

BuildingLayerRenderer* CityScreen::buildingsLayer() const {
    // The cast is unchecked and relies on makeLayer, which has to make this class for this type.
    return static_cast<BuildingLayerRenderer*>(findLayer(CityLayerRenderer::BUILDINGS));
}

VesselLayerRenderer* CityScreen::vesselsLayer() const {
    return static_cast<VesselLayerRenderer*>(findLayer(CityLayerRenderer::VESSELS));
}

void CityScreen::updateThemes() { context().themeLoader().update(); }

void CityScreen::swapTheme() { swapLayers(context().themeLoader().getCityRenderCfg()); }

void CityScreen::onStart() {
    if (auto* sound = context().find<SoundService>()) sound->playMusic(MusicKey::CITY);
}

void CityScreen::onStop() {
    if (auto* vessels = vesselsLayer()) vessels->stop();
    _startZoom = nullptr;
}

// The camera

void CityScreen::saveZoom(double zoom) { context().gameSettings().setCityScale(zoom); }

// A zoom that is over may still be held here, disposed, so the pointer alone doesn't tell.
bool CityScreen::isArriving() const { return _startZoom && !_startZoom->isDisposed(); }

void CityScreen::endArrival() {
    if (isArriving()) _startZoom->finish();
}

void CityScreen::setCameraOnDocks() { tweenCameraToPosition(CITY_DOCKS.x, CITY_DOCKS.y, 0, easing::linear); }

void CityScreen::tweenCameraToPosition(double isoX, double isoY, double seconds) {
    tweenCameraToPosition(isoX, isoY, seconds, easing::quadInOut);
}

// Taps

IInteractable* CityScreen::getInteractable(double mouseX, double mouseY) const {
    const Point iso = getIsoPosition(mouseX, mouseY);
    if (const auto* buildings = buildingsLayer()) {
        // The first find wins. Bought areas are found too, so a tap on one ends here and doesn't
        // reach the vessels.
        if (BuildingModel* building = buildings->buildingAtIsoPos(iso)) return building;
        if (BuildareaModel* area = buildings->buildareaAtIsoPos(iso)) return area;
    }
    return vesselsLayer() ? vesselsLayer()->interactableAtIsoPos(iso) : nullptr;
}

std::optional<Point> CityScreen::drawnCenter(const IInteractable& thing) const {
    if (const auto* building = dynamic_cast<const BuildingModel*>(&thing))
        return Point{building->horizontalCenter(), building->verticalCenter()};
    if (const auto* area = dynamic_cast<const BuildareaModel*>(&thing))
        return Point{area->gridCenter().x, area->gridCenter().y};
    // Buildings and areas know their centre from their models. That of a vessel comes from its
    // view under the camera, and there is none without a view.
    const ActorView* view = vesselsLayer() ? vesselsLayer()->viewOf(thing) : nullptr;
    return view ? view->drawnCenter(space::cameraMatrix()) : std::nullopt;
}

void CityScreen::tryWaterClick() {
    const Window& stage = *Engine::instance().context().window();
    const PointerEvent& pointer = stage.pointer();
    // A position right on the edge still counts as inside.
    if (pointer.x < 0 || pointer.y < 0 || pointer.x > stage.width() || pointer.y > stage.height()) return;
    const Point iso = getIsoPosition(pointer.x, pointer.y);
    // Made whole once, so that the ground is tested at the very point where the splash will be.
    const int x = toInt32(iso.x), y = toInt32(iso.y);
    const auto* ground = static_cast<TileLayerRenderer*>(findLayer(CityLayerRenderer::GROUND));
    // Water is wherever the ground has an alpha of 0, so even a faint edge is land. Without a
    // ground layer the whole stage counts as water.
    if (!ground || ground->alphaAt({double(x), double(y)}) == 0) showWaterSplash(x, y);
}

void CityScreen::showWaterSplash(int x, int y) {
    if (auto* vessels = vesselsLayer()) vessels->addWaterSplash({double(x), double(y)});
    // Heard even when there is no layer to show the splash.
    playFx(FxKey::WATER_CLICK);
}

// What the windows answer

void CityScreen::setControl(ICityControl* control) { _control = weakOf(control); }

bool CityScreen::isBuilding() const {
    // Locking keeps the control alive during the call. Without one, nothing is being built.
    const auto control = _control.lock();
    return control && control->isBuilding();
}

void CityScreen::showResourceAndXpChange(IInteractable& over, const BaseChangeData& change) {
    if (const auto control = _control.lock()) control->showResourceAndXpChange(over, change);
}

void CityScreen::handleUp(IInteractable& thing) {
    if (const auto control = _control.lock()) control->handleUp(&thing);
}

}  // namespace brinvale
