/*
 * Tells the developer console what it can reach: one function per class lists the members that a
 * line may read, set or call, with a type text for the values. A line gets from the debug layer to
 * GameContext, from there to a model of the current run, and from a model to its ships, buildings
 * or places. ConsoleClass::all() gathers the descriptions into one list, built once, and
 * ConsoleClass::of() searches it for the entry that holds a given object. So a class has to be in
 * that list before of() can find it.
 */
#include "client/ui/debug/console/ConsoleClass.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/game/utils/Vector2D.h"
#include "client/model/GameValue.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/ui/debug/DebugLayer.h"
#include "client/ui/debug/LayerManager.h"
#include "client/ui/debug/console/DeveloperConsole.h"
#include "ui/UIFactory.h"

// Whatever is listed here must bear any value of its type, at any time. Nothing here may take the name of a file, an
// address or a command, or answer with a secret.

namespace brinvale {

namespace {

// T is the type of object that the getters and actions of one description are handed, so each
// lambda or member pointer given to the Builder has to fit it.
template <class T>
using Offer = ConsoleClass::Builder<T>;

/// Stands for a class in a line that names it.
template <class Class>
struct StaticsOf : Object {};

// The commands of DebugLayer are listed by hand, so a new one there needs a row here too. The
// template arguments spell out the parameter types: testMaterialSet takes a text and then a whole
// number.
ConsoleClass debugLayerClass() {
    using T = DebugLayer;
    // testAllModels is a command although it answers with text, since it builds and disposes
    // views; the entries under query only look something up. console can come out as null, as the
    // layer manager holds it weakly.
    return Offer<T>("DebugLayer")
        .readOnly("context", "GameContext", [](T&) { return make<StaticsOf<GameContext>>(); })
        .readOnly("console", "DeveloperConsole", [](T&) { return LayerManager::console(); })
        .command("testSettings", &T::testSettings)
        .query("testSessionData", &T::testSessionData, "String")
        .command("testLeaks", &T::testLeaks)
        .command("testAllObjects", &T::testAllObjects)
        .command("testAllModels", &T::testAllModels, "String")
        .query("testRequestedFonts", &T::testRequestedFonts, "String")
        .query("testListNotifications", &T::testListNotifications, "String")
        .query("testDPI", &T::testDPI, "String")
        .command("printLoadersStats", &T::printLoadersStats)
        .command("restart", &T::restart)
        .command("testTweenData", &T::testTweenData)
        .command("testToggleUI", &T::testToggleUI)
        .command<bool>("testIsTester", &T::testIsTester)
        .command<std::string, int>("testMaterialSet", &T::testMaterialSet)
        .command("testCollectAllFish", &T::testCollectAllFish)
        .command("testThrowError", &T::testThrowError)
        .command("testThrowWarn", &T::testThrowWarn)
        .command<int>("testServerError", &T::testServerError)
        .command("testTimeout", &T::testTimeout)
        .command<int>("testCommIOError", &T::testCommIOError)
        .command("testCommTogglePause", &T::testCommTogglePause)
        .command<std::string>("testPaymentStarted", &T::testPaymentStarted)
        .command<std::string>("testPaymentCancelled", &T::testPaymentCancelled)
        .command<std::string>("testPaymentConfirmation", &T::testPaymentConfirmation);
}

// A variable is bound to the field itself, with no getter or setter named in between, so a change
// counts from the next time DeveloperConsole reads that field.
ConsoleClass developerConsoleClass() {
    using T = DeveloperConsole;
    // No range is given here, so DeveloperConsole has to cope with a consoleHeight or
    // maxSuggestions of 0 or below.
    return Offer<T>("DeveloperConsole")
        .variable<&T::consoleHeight>("consoleHeight", "Int")
        .variable<&T::maxSuggestions>("maxSuggestions", "Int")
        .variable<&T::showTypes>("showTypes", "Bool")
        .variable<&T::createVarsThatDontExist>("createVarsThatDontExist", "Bool")
        .variable<&T::slideAnimation>("slideAnimation", "Bool")
        .variable<&T::slideAnimation_speed>("slideAnimation_speed", "Int")
        .variable<&T::tracerView>("tracerView", "Bool")
        .variable<&T::tracerActualTrace>("tracerActualTrace", "Bool")
        .variable<&T::tracerActualTraceFPS>("tracerActualTraceFPS", "Bool")
        .variable<&T::tracerActualTraceLayout>("tracerActualTraceLayout", "String")
        .variable<&T::tracerOneCiclePerLine>("tracerOneCiclePerLine", "Bool")
        .variable<&T::tracerOneCiclePerLine_seperator>("tracerOneCiclePerLine_seperator", "String");
}

// Classes that a line may name

template <class Service>
auto entryOfRun(Service& (GameContext::*getter)() const) {
    // Keeps the getter and not the service: context() is asked again at each read, so the entry
    // follows whichever run is current. The object it is handed goes unused, as the placeholder
    // has nothing in it.
    return [getter](Object&) { return refOf(&(context().*getter)()); };
}

// A service of the run needs a row here to be named in a line. DebugLayer also works with
// assetStorage() and paymentService(), which have none, so a line gets at those through its
// commands.
ConsoleClass locatorClass() {
    using T = GameContext;
    // Described for the placeholder that DebugLayer's context entry makes, so a line that comes
    // through the layer and one that names the class end at the same rows.
    return Offer<StaticsOf<T>>("GameContext")
        .statics("client.config.GameContext")
        .readOnly("buildablesModel", "BuildablesModel", entryOfRun(&T::buildablesModel))
        .readOnly("communicationStack", "CommunicationStack", entryOfRun(&T::communicationStack))
        .readOnly("gameSettings", "GameSettingsModel", entryOfRun(&T::gameSettings))
        .readOnly("gameValue", "GameValue", entryOfRun(&T::gameValue))
        .readOnly("localization", "Localization", entryOfRun(&T::localization))
        .readOnly("mapModel", "MapModel", entryOfRun(&T::mapModel))
        .readOnly("materialModel", "MaterialModel", entryOfRun(&T::materialModel))
        .readOnly("outpostsModel", "OutpostsModel", entryOfRun(&T::outpostsModel))
        .readOnly("playerModel", "PlayerModel", entryOfRun(&T::playerModel))
        .readOnly("sailorsModel", "SailorsModel", entryOfRun(&T::sailorsModel))
        .readOnly("sessionData", "SessionData", entryOfRun(&T::sessionData))
        .readOnly("synchronizedTime", "SynchronizedTime", entryOfRun(&T::synchronizedTime))
        .readOnly("useGpuFramework", "Bool", [](Object&) { return context().useGpuFramework(); })
        .readOnly("vesselsModel", "VesselsModel", entryOfRun(&T::vesselsModel));
}

// Three settings are picked out and none can be set. appConfig() is asked at each read, so no
// value is kept here.
ConsoleClass appConfigClass() {
    return Offer<StaticsOf<AppConfig>>("AppConfig")
        .statics("client.config.AppConfig")
        .readOnly("DEV", "Bool", [](Object&) { return appConfig().DEV; })
        .readOnly("UI", "String", [](Object&) { return appConfig().UI; })
        .readOnly("RELEASE_VERSION", "String", [](Object&) { return appConfig().RELEASE_VERSION; });
}

ConsoleClass uiFactoryClass() {
    using T = StaticsOf<UIFactory>;
    // dpiTolerance belongs to the class, so both lambdas ignore the placeholder. The plus turns
    // the setter into a plain function pointer, which rules out captures.
    return Offer<T>("UIFactory")
        .statics("ui.UIFactory")
        .property(
            "dpiTolerance", "Float", [](T&) { return UIFactory::dpiTolerance(); },
            +[](T&, const Value& pixels) { UIFactory::setDpiTolerance(pixels.asNumber()); });
}

// A vector is a plain value, so it travels inside a Boxed object, which is something that of() can
// look up and a line can pass on.
ConsoleClass vectorClass() {
    using T = Boxed<Vector2D>;
    // Making a vector from 3 and 4 and then setting x to 10 writes into the same box, so whoever
    // holds that box reads 10 and 4.
    return Offer<T>("Vector2D")
        .constructor<double, double>("client.utils.Vector2D",
                                     [](double x, double y) {
                                         return boxed(Vector2D{x, y});
                                     })
        .property(
            "x", "Float", [](T& box) { return box.value.x; },
            +[](T& box, const Value& x) { box.value.x = x.asNumber(); })
        .property(
            "y", "Float", [](T& box) { return box.value.y; },
            +[](T& box, const Value& y) { box.value.y = y.asNumber(); });
}

// The run

ConsoleClass sessionClass() {
    using T = SessionData;
    // Read-only throughout: the tester flag is changed by DebugLayer's testIsTester instead. pid
    // is listed as Int here but as String on PlayerModel, so the two don't have the same type in a
    // line.
    return Offer<T>("SessionData")
        .readOnly("pid", "Int", &T::pid)
        .readOnly("isTester", "Bool", &T::isTester)
        .readOnly("isDebug", "Bool", &T::isDebug)
        .readOnly("localizationCode", "String", &T::localizationCode)
        .readOnly("usingPrimaryCDN", "Bool", &T::usingPrimaryCDN);
}

ConsoleClass connectionClass() {
    using T = CommunicationStack;
    // synchroPaused is the field that testCommTogglePause flips, so the command and a line that
    // sets it act on the same switch. The other rows are the state of the connection and can only
    // be watched.
    return Offer<T>("CommunicationStack")
        .variable<&T::synchroPaused>("synchroPaused", "Bool")
        .readOnly("collectionId", "Int", &T::collectionId)
        .readOnly("tasksWaitingCount", "Int", &T::tasksWaitingCount)
        .readOnly("waitingForResponse", "Bool", &T::waitingForResponse)
        .readOnly("isLost", "Bool", &T::isLost);
}

ConsoleClass clockClass() {
    // The time is listed as Float, as are the production, upgrade and arrival times of buildings
    // and ships.
    return Offer<SynchronizedTime>("SynchronizedTime").readOnly("timestamp", "Float", &SynchronizedTime::timestamp);
}

ConsoleClass textsClass() {
    // The lambda ignores the Localization it is handed and asks localized(), the function that
    // ErrorScreen takes its button text from. getValue needs a key, so texts can be asked for one
    // by one but not listed.
    return Offer<Localization>("Localization")
        .query<std::string>(
            "getValue", [](Localization&, const std::string& key) { return localized(key); }, "String");
}

// The setter is a template argument, which gives each volume a plain function of its own. The
// number is brought into 0 to 100 before the model sees it: 150 becomes 100 and -20 becomes 0.
template <auto Setter>
void setVolumeFromConsole(GameSettingsModel& settings, const Value& volume) {
    (settings.*Setter)(std::clamp(volume.asInt(), 0, 100));
}

ConsoleClass settingsClass() {
    using T = GameSettingsModel;
    // The first four switches are written straight into their fields, while the other writable
    // settings go through the model's setters, so whatever a setter does besides storing also
    // happens from the console. A setting with a limited range needs a wrapper such as
    // setVolumeFromConsole. antialias and the scales can only be read.
    return Offer<T>("GameSettingsModel")
        .variable<&T::mapEditor>("mapEditor", "Bool")
        .variable<&T::fogEdit>("fogEdit", "Bool")
        .variable<&T::fogVisible>("fogVisible", "Bool")
        .variable<&T::locationRemove>("locationRemove", "Bool")
        .property("fxOn", "Bool", &T::fxOn, &T::setFxOn)
        .property("musicOn", "Bool", &T::musicOn, &T::setMusicOn)
        .property("fxVolume", "Int", &T::fxVolume, setVolumeFromConsole<&T::setFxVolume>)
        .property("musicVolume", "Int", &T::musicVolume, setVolumeFromConsole<&T::setMusicVolume>)
        .property("clouds", "Bool", &T::clouds, &T::setClouds)
        .property("gemConfirmation", "Bool", &T::gemConfirmation, &T::setGemConfirmation)
        .property("fastShips", "Bool", &T::fastShips, &T::setFastShips)
        .property("snow", "Bool", &T::snow, &T::setSnow)
        .readOnly("antialias", "Int", &T::antialias)
        .readOnly("cityScale", "Float", &T::cityScale)
        .readOnly("mapScale", "Float", &T::mapScale);
}

// The player and the city

ConsoleClass playerClass() {
    using T = PlayerModel;
    // xp has no setter here; it changes through updateXp, which takes a difference and not a new
    // total, as testMaterialSet shows by passing the wanted amount less the current xp. To get
    // from 500 to 520 a line passes 20. newsCount is the one value that can be set directly.
    return Offer<T>("PlayerModel")
        .readOnly("pid", "String", &T::pid)
        .readOnly("firstName", "String", &T::firstName)
        .readOnly("level", "Int", &T::level)
        .readOnly("xp", "Float", &T::xp)
        .readOnly("xpNext", "Float", &T::xpNext)
        .readOnly("medianCapacity", "Int", &T::medianCapacity)
        .readOnly("medianCrew", "Int", &T::medianCrew)
        .readOnly("loginCount", "Int", &T::loginCount)
        .readOnly("revenue", "Float", &T::revenue)
        .property("newsCount", "Int", &T::newsCount, &T::setNewsCount)
        .command<int>("updateXp", &T::updateXp);
}

ConsoleClass stockClass() {
    using T = MaterialModel;
    // The pointer is tested before it is dereferenced, so an unknown id ends in an error that
    // names it. A throw may stand in a conditional, whose type is then that of the boxed side.
    const auto find = [](T& stock, const std::string& id) {
        return stock.getPlayerMaterial(id) ? boxed(*stock.getPlayerMaterial(id))
                                           : throw Error("There is no material " + id);
    };
    // find is called for its throw alone and its result is dropped: an unknown id stops there and
    // never reaches addMaterialPlayer. It is captured by value because add is used after
    // stockClass() has returned, when a reference to the local would dangle.
    const auto add = [find](T& stock, const std::string& id, int amount) {
        find(stock, id);
        stock.addMaterialPlayer(id, amount);
    };
    // addMaterialPlayer takes a change, not a total: to get from 30 to 50 a line passes 20. For
    // setting a total there is testMaterialSet on the debug layer.
    return Offer<T>("MaterialModel")
        .query<std::string>("getPlayerMaterial", find, "MaterialVO")
        .query("getPlayerCommoditiesTotal", &T::getPlayerCommoditiesTotal, "Float")
        .command<std::string, int>("addMaterialPlayer", add);
}

ConsoleClass materialClass() {
    using T = Boxed<MaterialVO>;
    // The object is the box and the material sits in its value, so the getters are lambdas; a
    // member pointer of MaterialVO wouldn't fit the box. This is the class that getPlayerMaterial
    // answers with.
    return Offer<T>("MaterialVO")
        .readOnly("id", "String", [](T& box) { return box.value.id(); })
        .readOnly("nameLoc", "String", [](T& box) { return box.value.nameLoc(); })
        .readOnly("amount", "Float", [](T& box) { return box.value.amount(); });
}

ConsoleClass sailorsClass() {
    using T = SailorsModel;
    // addSailors takes a change, as updateXp does: to get from 40 sailors to 50 a line passes 10.
    // The three figures can only be read.
    return Offer<T>("SailorsModel")
        .readOnly("sailorsCount", "Float", &T::sailorsCount)
        .readOnly("sailorsRegen", "Float", &T::sailorsRegen)
        .readOnly("sailorsCapacity", "Float", &T::sailorsCapacity)
        .command<int>("addSailors", &T::addSailors);
}

ConsoleClass gameValueClass() {
    using T = GameValue;
    // The rows are read through GameValue's getters at the moment a line asks, and none can be
    // set.
    return Offer<T>("GameValue")
        .readOnly("boatLevel", "Int", &T::boatLevel)
        .readOnly("shipSlots", "Int", &T::shipSlots)
        .readOnly("storageCapacity", "Int", &T::storageCapacity)
        .readOnly("xpMultiplier", "Float", &T::xpMultiplier);
}

ConsoleClass cityClass() {
    using T = BuildablesModel;
    // Type texts such as Array<BuildingModel> are plain strings that name a class as its own
    // description does. If a description is renamed, the texts that mention it have to follow.
    return Offer<T>("BuildablesModel")
        .readOnly("buildings", "Array<BuildingModel>", &T::getBuildings)
        .query<std::string>("getBuilding", &T::getBuilding, "BuildingModel")
        .query<std::string>("getBuildingByType", &T::getBuildingByType, "BuildingModel");
}

ConsoleClass buildingClass() {
    using T = BuildingModel;
    // Buildings are reached through the three rows of BuildablesModel, and a line can look at
    // their values but not set them.
    return Offer<T>("BuildingModel")
        .readOnly("objectId", "String", &T::objectId)
        .readOnly("defId", "String", &T::defId)
        .readOnly("buildingType", "String", &T::buildingType)
        .readOnly("level", "Int", &T::level)
        .readOnly("state", "String", &T::state)
        .readOnly("tileX", "Int", &T::tileX)
        .readOnly("tileY", "Int", &T::tileY)
        .readOnly("productionEnd", "Float", &T::productionEnd)
        .readOnly("upgradeEnd", "Float", &T::upgradeEnd);
}

// The fleet and the map

ConsoleClass fleetClass() {
    using T = VesselsModel;
    // A line reaches one vessel through getShip or getBoat and several through the two lists;
    // shipClass() and boatClass() decide what it can then read on each. boats is the same list
    // that testCollectAllFish walks.
    return Offer<T>("VesselsModel")
        .readOnly("ships", "Array<ShipModel>", [](T& fleet) { return fleet.getShips(); })
        .readOnly("boats", "Array<BoatModel>", &T::getBoats)
        .readOnly("totalShips", "Int", &T::totalShips)
        .readOnly("captainCount", "Int", &T::captainCount)
        .readOnly("nextRotationTime", "Float", &T::nextRotationTime)
        .query<std::string>("getShip", &T::getShip, "ShipModel")
        .query<std::string>("getBoat", &T::getBoat, "BoatModel");
}

ConsoleClass shipClass() {
    using T = ShipModel;
    // state goes through nameOf, so a line gets a word that fits the String it is listed as.
    // mapLocation leads on to a MapLocationModel, whose own rows take over from there, so a line
    // can follow a ship to its place on the map.
    return Offer<T>("ShipModel")
        .readOnly("objectId", "String", &T::objectId)
        .readOnly("defId", "String", &T::defId)
        .readOnly("state", "String", [](T& ship) { return T::nameOf(ship.state()); })
        .readOnly("level", "Int", &T::level)
        .readOnly("sailors", "Int", &T::sailors)
        .readOnly("capacity", "Int", &T::capacity)
        .readOnly("mapLocation", "MapLocationModel", [](T& ship) { return refOf(ship.mapLocation()); })
        .readOnly("arrivalTime", "Float", &T::arrivalTime)
        .readOnly("isoX", "Float", &T::isoX)
        .readOnly("isoY", "Float", &T::isoY);
}

ConsoleClass boatClass() {
    using T = BoatModel;
    // Boats can only be read here; testCollectAllFish acts on them through the city view instead.
    return Offer<T>("BoatModel")
        .readOnly("objectId", "String", &T::objectId)
        .readOnly("level", "Int", &T::level)
        .readOnly("isIdle", "Bool", &T::isIdle)
        .readOnly("turnsLeft", "Int", &T::turnsLeft);
}

ConsoleClass mapClass() {
    // The locations are listed with the same type as the outposts and shiptreasures of
    // OutpostsModel, so placeClass() describes them all.
    return Offer<MapModel>("MapModel").readOnly("locations", "Array<MapLocationModel>", [](MapModel& map) {
        return map.getLocations();
    });
}

ConsoleClass outpostsClass() {
    using T = OutpostsModel;
    // setFogVisibility hands one switch to the whole model, while visible on an entry of the fog
    // list is set for that FogModel.
    return Offer<T>("OutpostsModel")
        .readOnly("outposts", "Array<MapLocationModel>", &T::getOutposts)
        .readOnly("shiptreasures", "Array<MapLocationModel>", &T::getShiptreasures)
        .readOnly("fog", "Array<FogModel>", &T::getFog)
        .command<bool>("setFogVisibility", &T::setFogVisibility);
}

ConsoleClass placeClass() {
    using T = MapLocationModel;
    // The class of objectType has no description in all(), so the value is turned into text, which
    // fits the String it is listed as.
    return Offer<T>("MapLocationModel")
        .readOnly("objectType", "String", [](T& place) { return place.objectType().toString(); })
        .readOnly("uniqueId", "String", &T::uniqueId)
        .readOnly("name", "String", &T::name)
        .readOnly("progress", "Int", &T::progress)
        .readOnly("progressOnTheWay", "Int", &T::progressOnTheWay)
        .readOnly("goalProgress", "Int", &T::goalProgress)
        .readOnly("done", "Bool", &T::done)
        .readOnly("isHidden", "Bool", &T::isHidden)
        .readOnly("isLocked", "Bool", &T::isLocked)
        .readOnly("isoX", "Float", &T::isoX)
        .readOnly("isoY", "Float", &T::isoY);
}

ConsoleClass fogClass() {
    using T = FogModel;
    // visible is the one row here that can be set, and it goes through setVisible; isUnlocked can
    // only be read.
    return Offer<T>("FogModel")
        .readOnly("key", "String", &T::key)
        .readOnly("isUnlocked", "Bool", &T::isUnlocked)
        .property("visible", "Bool", &T::visible, &T::setVisible);
}

}  // namespace

// The comma goes before each type but the first, so String and Int give "String, Int", and a
// method without parameters gives an empty text.
std::string ConsoleClass::Method::parameterList() const {
    std::string list;
    for (const std::string& type : parameters) list += (list.empty() ? "" : ", ") + type;
    return list;
}

// The list is built on the first call and then stays as it is for the rest of the process, which
// is why of() may hand out pointers into it. A new description takes effect once its function is
// named here.
const std::vector<ConsoleClass>& ConsoleClass::all() {
    // A braced list copies its elements into the vector, so ConsoleClass has to stay copyable. The
    // order matters where two entries would hold the same object, as of() takes the first.
    static const std::vector<ConsoleClass> classes{debugLayerClass(), developerConsoleClass(),
                                                   locatorClass(),    appConfigClass(),
                                                   uiFactoryClass(),  vectorClass(),
                                                   sessionClass(),    connectionClass(),
                                                   clockClass(),      textsClass(),
                                                   settingsClass(),   playerClass(),
                                                   stockClass(),      materialClass(),
                                                   sailorsClass(),    gameValueClass(),
                                                   cityClass(),       buildingClass(),
                                                   fleetClass(),      shipClass(),
                                                   boatClass(),       mapClass(),
                                                   outpostsClass(),   placeClass(),
                                                   fogClass()};
    return classes;
}

// Null comes back for a value without an object and for an object whose class isn't listed, so
// callers have to test the result. A vector is found by its box, Boxed<Vector2D>.
const ConsoleClass* ConsoleClass::of(const Value& value) {
    const auto object = value.asObject<Object>();
    if (!object) return nullptr;
    // Asks the descriptions in turn and stops at the first that holds the object, so a lookup
    // costs at most one holds() call per entry.
    const auto found = std::ranges::find_if(all(), [&](const ConsoleClass& known) { return known.holds(*object); });
    // The pointer leads into the static list, so the caller doesn't own it and must not delete it.
    return found == all().end() ? nullptr : &*found;
}

}  // namespace brinvale
