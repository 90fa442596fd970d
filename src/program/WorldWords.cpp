/*
 * Gives rehearsal scripts names for what can be tapped in the city or on the map, and turns such a
 * name into a pixel that hits the thing. The names are collected afresh from the models for each
 * question, so no table of pointers is kept between questions. The shown screen decides which set
 * is collected. A tap goes from the name to the thing, to its drawn center, and then to a stage
 * pixel that passes both the screen's hit test and the check for covering windows. The remaining
 * words read or move the camera of the same screen.
 */
#include "WorldWords.h"

#include <cmath>
#include <numbers>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Texts.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/ThemeLoader.h"
#include "client/render/map/MapScreen.h"
#include "client/render/map/MapShipsLayerRenderer.h"
#include "client/render/map/ShipMapView.h"
#include "client/ui/BaseViewController.h"
#include "client/ui/UIService.h"
#include "engine/Engine.h"
#include "engine/Rehearsal.h"
#include "platform/Platform.h"
#include "platform/Window.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

namespace {

using NamedThings = OrderedMap<std::string, const IInteractable*>;

// Names are a kind, a colon and an id. The pointers have to be the very objects that the screen's
// hit test returns, because placeToTap and thingUnderPointer compare addresses.
NamedThings thingsOfCity() {
    NamedThings things;
    for (const auto& building : context().buildablesModel().getBuildings())
        things.set("building:" + building->objectId(), building.get());
    for (const auto& area : context().buildablesModel().getBuildareas())
        things.set("area:" + area->defId(), area.get());

    const VesselsModel& fleet = context().vesselsModel();
    for (const auto& ship : fleet.getShips()) {
        things.set("ship:" + ship->objectId(), ship.get());
        // A cargo goes by its ship's id, and has a name only while the fleet holds one for that
        // ship.
        if (const auto crate = fleet.getShipCargoByObjectId(ship->objectId()))
            things.set("cargo:" + ship->objectId(), crate.get());
    }
    for (const auto& boat : fleet.getBoats()) things.set("boat:" + boat->objectId(), boat.get());
    for (const auto& crate : fleet.getBoatCargo()) things.set("catch:" + crate->boatObjectId(), crate.get());

    // Offers go by their source type instead of an object id, and their cargo has one fixed name,
    // so a script can write both without knowing an id.
    for (const auto& ship : context().offersModel().getShips()) {
        things.set("offer:" + ship->sourceType(), ship.get());
        if (const auto chest = context().offersModel().getCargoByObjectId(ship->objectId()))
            things.set("offer:chest", chest.get());
    }
    // Barrels are numbered by their place in the list, from 1. Once the first is gone from it, the
    // former barrel:2 answers to barrel:1.
    int age = 0;
    for (const auto& barrel : context().barrels().getBarrels()) things.set("barrel:" + toText(++age), barrel.get());
    return things;
}

NamedThings thingsOfMap() {
    NamedThings things;
    const GameContext& run = context();
    // Takes any of the models' lists, since their elements share objectType and uniqueId but not
    // one list type. The type within the name keeps equal ids of different kinds apart.
    const auto add = [&](const auto& places) {
        for (const auto& place : places)
            things.set("place:" + std::string(place->objectType().toString()) + ":" + place->uniqueId(), place.get());
    };
    add(run.mapModel().getLocations());
    add(run.contractorsModel().getContractors());
    add(run.globalContractorsModel().getContractors());
    add(run.socialContracts().getContractors());
    add(run.outpostsModel().getOutposts());
    add(run.outpostsModel().getShiptreasures());
    for (const auto& cell : run.outpostsModel().getFog()) things.set("fog:" + cell->key(), cell.get());

    // Ships are entered by their views here, not by their models as in the city. The layer may be
    // absent and a ship may have no view; such ships get no name.
    const MapShipsLayerRenderer* ships = run.mapScreen().shipLayer();
    for (const auto& ship : run.vesselsModel().getShips())
        if (const ShipMapView* view = ships ? ships->viewOf(ship->objectId()) : nullptr)
            things.set("ship:" + ship->objectId(), view);
    return things;
}

bool isWorldShown() { return BaseScreen::currentScreen() && BaseScreen::currentScreen()->isRendered(); }

// Throws when nothing is rendered, so whoever must not fail asks isWorldShown first.
BaseScreen& shownScreen() {
    if (!isWorldShown()) throw Error("neither the city nor the map is shown");
    return *BaseScreen::currentScreen();
}

// Any screen other than the map's counts as the city.
NamedThings shownThings() { return &shownScreen() == MapScreen::getInstance() ? thingsOfMap() : thingsOfCity(); }

// Gives null for an unknown name, and also when no world is shown, instead of throwing. A name
// without a colon is turned down before the tables are built.
const IInteractable* thingNamed(std::string_view name) {
    if (!isWorldShown() || name.find(':') == name.npos) return nullptr;
    const NamedThings things = shownThings();
    return things.contains(name) ? *things.find(name) : nullptr;
}

/// The buttons around the screen may stand before it, and the arrow that bobs over a house.
bool isCovered(const Point& pixel) {
    constexpr double BOBBING = 8;
    const UIService& ui = context().ui();
    const auto isOn = [&](const auto& window, double y) {
        return context().uiFactory().framework().hitTest(*window->view()->root(), pixel.x, y);
    };
    for (const auto& hud : ui.allControllersFor(UIView::MAIN_HUD))
        if (isOn(hud, pixel.y)) return true;
    // The arrow is tested at three heights, since it may have moved by the time of the tap: for a
    // pixel at y 300 these are 292, 300 and 308.
    for (const auto& arrow : ui.allControllersFor(UIView::BUILDING_UPGRADE_NOTIFICATION))
        for (const double y : {pixel.y - BOBBING, pixel.y, pixel.y + BOBBING})
            if (isOn(arrow, y)) return true;
    return false;
}

/// Its middle, or, where something else stands before that, the nearest pixel that shows it.
std::optional<Point> placeToTap(const std::string& name) {
    // The thing is looked up first: without a shown world it is null, and shownScreen, which would
    // throw, isn't reached.
    const IInteractable* thing = thingNamed(name);
    const auto center = thing ? shownScreen().drawnCenter(*thing) : std::nullopt;
    if (!center) return std::nullopt;
    const BaseScreen& screen = shownScreen();
    const Point middle = screen.getStagePosition(*center);
    const Rect stage = Engine::instance().context().safeArea();
    // Searches in rings 4 pixels apart, 16 directions each, from the middle outwards, so the first
    // hit is about the nearest. The limit grows with the zoom to cover the same piece of the
    // world: at zoom 1 the last ring has radius 148, at zoom 0.5 it has 72.
    for (double radius = 0; radius < 150 * screen.cameraZoom(); radius += 4)
        for (int step = 0; step < 16; ++step) {
            const double angle = step * std::numbers::pi / 8;
            const Point pixel{roundHalfUp(middle.x + radius * std::cos(angle)),
                              roundHalfUp(middle.y + radius * std::sin(angle))};
            // The hit test must return this very thing; a pixel where a neighbour lies in front is
            // passed over. Windows aren't part of that test, hence isCovered.
            if (stage.contains(pixel) && screen.getInteractable(pixel.x, pixel.y) == thing && !isCovered(pixel))
                return pixel;
        }
    return std::nullopt;
}

// Goes from the hit object back to its name by address. An object that has no name here gives
// "nothing", as empty ground does.
Value thingUnderPointer() {
    const PointerEvent& pointer = Engine::instance().context().window()->pointer();
    const IInteractable* under = isWorldShown() ? shownScreen().getInteractable(pointer.x, pointer.y) : nullptr;
    if (under)
        for (const auto& [name, thing] : shownThings())
            if (thing == under) return Value(name);
    return Value("nothing");
}

Value cameraFigure(RehearsalWords::Words what) {
    const BaseScreen& screen = shownScreen();
    // Anything but exactly one word becomes an empty figure, which matches none of the three and
    // ends in the Error.
    const std::string_view figure = what.size() == 1 ? what[0] : std::string_view();
    if (figure == "x") return Value(roundHalfUp(screen.cameraX()));
    if (figure == "y") return Value(roundHalfUp(screen.cameraY()));
    if (figure == "zoom") return Value(NumberUtils::correct(screen.cameraZoom()));
    throw Error("it needs x, y or zoom");
}

// Two parts with a space between them are world coordinates, as in "120 340"; anything else is the
// name of a thing, which must be drawn to have a center.
void lookAt(const std::string& place) {
    std::optional<Point> point;
    if (const auto numbers = split(place, ' '); numbers.size() == 2)
        point = Point{parseReal(numbers[0]), parseReal(numbers[1])};
    else if (const IInteractable* thing = thingNamed(place))
        point = shownScreen().drawnCenter(*thing);
    if (!point) throw Error("there is no " + place + " to look at");
    // Inertia left from an earlier drag would carry the camera on from the place it is put at.
    shownScreen().stopInertia();
    shownScreen().tweenCameraToPosition(point->x, point->y, 0, easing::linear);

    // As a player's does who drags the world there: the next press is no second one of a double click.
    Window& window = *platform().window();
    // The position is copied before the first move, which would overwrite it; the second move then
    // brings the pointer back to where it was.
    const Point pointer{window.pointer().x, window.pointer().y};
    window.move(0, 0), window.move(pointer.x, pointer.y);
}

}  // namespace

// Lists what has a drawn center. That is less than `seen` asks for: a listed thing may still be
// covered or lie outside the stage.
std::vector<std::string> namesOfThings() {
    std::vector<std::string> names;
    if (isWorldShown())
        for (const auto& [name, thing] : shownThings())
            if (shownScreen().drawnCenter(*thing)) names.push_back(name);
    return names;
}

// The words capture nothing and look up the screen when they are used, so they can be taught
// before any screen is shown.
void teachWorldWords() {
    auto& words = RehearsalWords::instance();
    words.addFinder(placeToTap);
    words.add("seen", [](RehearsalWords::Words name) { return Value(!name.empty() && placeToTap(name[0])); });
    words.add("under", [](RehearsalWords::Words) { return thingUnderPointer(); });
    words.add("camera", cameraFigure);
    words.add("theme", [](RehearsalWords::Words) { return Value(context().themeLoader().citySuffix()); });
    // Moves the camera at frame 0 only and reports itself done from a later frame.
    words.addAction("look", [](const std::string& place, int frames) {
        if (frames == 0) lookAt(place);
        return frames > 0;  // what hangs over the world has followed
    });
    words.addSetter("zoom", [](const std::string& zoom) {
        BaseScreen& screen = shownScreen();
        // The screen takes a factor, not a zoom level: to reach 2 from 0.5 it is given 4.
        screen.zoom(parseReal(zoom) / screen.cameraZoom(), 0, screen.defaultCameraFocusX(),
                    screen.defaultCameraFocusY());
    });
}

}  // namespace brinvale
