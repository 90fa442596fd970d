/*
 * Fills and refreshes the small panels over sites, traders, chests, outposts, crossroads and the
 * map editor's placeholders. The usual course is to bind controls in init(), subscribe in start()
 * to notices about the one place, write the fixed content in fill(), and then let the notices lead
 * to update() or close(). The classes built on TimedMapInfo share its countdown, where an end time
 * of 0 means that none is running. They differ in the end that they count to and in what happens
 * when it comes.
 */
#include "client/ui/control/map/info/PlaceMapInfos.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/render/map/MapScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/ui/UIService.h"
#include "client/ui/control/map/ShipFit.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

namespace {

constexpr double THICK_FOG = 0.8, THIN_FOG = 0.3, FOG_THINNING_SECONDS = 0.3;

/// What the ship would bring from the site. Once the ships under way finish its level, that is the next level's load.
std::int32_t yieldOfSite(const UpgradeableModel& site, const ShipModel& ship) {
    const double capacity = ship.capacity();
    if (site.isUnlimited()) return toInt32(capacity * site.materialKoef());
    // Loads under way count as delivered. With a capacity of 100, a koef of 0.5, a goal of 200, a
    // progress of 150 and 20 on the way, 30 are left, so the trip brings 30 and not 50. With 50 on
    // the way nothing is left, and the next level's koef decides.
    const double left = 1.0 * site.goalProgress() - site.progress() - site.progressOnTheWay();
    if (left > 0) return toInt32(std::min(capacity * site.materialKoef(), left));
    return toInt32(capacity * UpgradeableModel::getMaterialKoef(site.definition(), site.level() + 1));
}

}  // namespace

void HometownMapInfo::fill() {
    if (const auto tooltip = find<IBaseControl>("grpTooltip")) tooltip->setVisible(false);
}

// Sites

void UpgradeableMapInfo::init() {
    TimedMapInfo::init();
    bind("imgMat1", _imgMat1);
}

void UpgradeableMapInfo::start() {
    TimedMapInfo::start();
    onMapNotice(MapModelEvent::LOCATIONS_UPDATED, on<&UpgradeableMapInfo::update>(this));
    onMapNotice(MapModelEvent::LOCATIONS_CONFIRMED, on<&UpgradeableMapInfo::onConfirmed>(this));
    onMapNotice(MapModelEvent::LOCATIONS_REFRESHED, on<&UpgradeableMapInfo::onRenewed>(this));
    onMapNotice(MapModelEvent::LOCATIONS_UNLOCKED, on<&UpgradeableMapInfo::onUnlocked>(this));
    onMapNotice(MapModelEvent::LOCATIONS_HIDDEN, on<&UpgradeableMapInfo::close>(this));
}

void UpgradeableMapInfo::fill() {
    _imgMat1->setSkin(materialIcon(location().materialId()));
    showYield();
}

// A site that is done closes its overlay, but one that is refreshing keeps it and has its yield
// worked out anew.
void UpgradeableMapInfo::onConfirmed() { location().done() && !location().isRefreshing() ? close() : onRenewed(); }

void UpgradeableMapInfo::onRenewed() {
    showYield();
    update();
}

void UpgradeableMapInfo::update() {
    // Goes first, since TimedMapInfo::update() ticks at once while a countdown runs, and needs the
    // right end by then.
    chooseEnd();
    TimedMapInfo::update();
}

/// Here the event's end goes before the unlock time.
void UpgradeableMapInfo::chooseEnd() {
    // A time that has passed counts as none, so an end chosen here still lies ahead. With an
    // event's end of 500 and an unlock time of 900, the overlay counts to 500, then to 900, and
    // then the end is 0.
    const std::int64_t unlock = location().isLocked() && now() < location().unlockTime() ? location().unlockTime() : 0;
    setCountdown(now() < eventEnd() ? eventEnd() : unlock);
    if (!isTicking()) showYield();
}

void UpgradeableMapInfo::tick() {
    // At zero a new end is chosen before the base can hold the label at one second; its tick runs
    // only if there is another countdown.
    if (secondsLeft() <= 0) chooseEnd();
    if (isTicking()) TimedMapInfo::tick();
}

bool UpgradeableMapInfo::isFinished() const {
    const auto& site = location<UpgradeableModel>();
    return !site.isUnlimited() && site.progress() >= site.goalProgress() && !site.isRefreshing();
}

void UpgradeableMapInfo::showYield() {
    const auto& site = location<UpgradeableModel>();
    const ShipModel* ship = shipChosenToSend();
    showProgress(ship ? "+" + toText(yieldOfSite(site, *ship)) : "x" + toText(site.materialKoef()));
    showTravelTime(site.level());
}

// Trade

void DealerMapInfo::init() {
    TimedMapInfo::init();
    bind("imgMat1", _imgMat1);
}

void DealerMapInfo::start() {
    TimedMapInfo::start();
    onMapNotice(MapModelEvent::LOCATIONS_UNLOCKED, on<&DealerMapInfo::onUnlocked>(this));
    onMapNotice(MapModelEvent::LOCATIONS_HIDDEN, on<&DealerMapInfo::close>(this));
}

void DealerMapInfo::fill() {
    _imgMat1->setSkin(uiPicture("hud_scales"));
    showTravelTime();
    setCountdown(eventEnd());
}

void DealerMapInfo::update() {
    // hasNews() takes any state but "default" for news, and startTicking() leaves "N_TIME" behind
    // when there is no end. Without a countdown the view therefore goes back to its default first.
    if (!isTicking()) view()->changeStateToDefault();
    TimedMapInfo::update();
}

void MarketplaceMapInfo::init() {
    MapLocationInfo::init();
    addBadge();
}

void MarketplaceMapInfo::start() {
    MapLocationInfo::start();
    onMapNotice(MapModelEvent::LOCATIONS_UNLOCKED, on<&MarketplaceMapInfo::setLblText>(this));
    onMapNotice(MapModelEvent::LOCATIONS_HIDDEN, on<&MarketplaceMapInfo::close>(this));
}

// Chests

void ShipwreckMapInfo::init() {
    MapLocationInfo::init();
    addBadge();
}

void ShipwreckMapInfo::start() {
    MapLocationInfo::start();
    onMapNotice(MapModelEvent::LOCATIONS_REMOVED, on<&ShipwreckMapInfo::close>(this));
    onMapNotice(MapModelEvent::LOCATIONS_HIDDEN, on<&ShipwreckMapInfo::close>(this));
}

void ShiptreasureMapInfo::fill() {
    showTravelTime();
    // The unlock time plays no part here, even while the place is locked.
    setCountdown(eventEnd());
}

// Outposts

void OutpostMapInfo::start() {
    TimedMapInfo::start();
    mapSignal(_btnInteraction->onMouseOver(), on(this, "over", [this] { setPointedAt(true); }));
    mapSignal(_btnInteraction->onMouseOut(), on(this, "out", [this] { setPointedAt(false); }));
    OutpostsModel& outposts = context().outpostsModel();
    for (const auto type : {OutpostsModelEvent::OUTPOST_CONFIRMED, OutpostsModelEvent::OUTPOST_UPDATED})
        onNotice(outposts, type, &OutpostsModelEvent::outposts, on<&OutpostMapInfo::update>(this));
    onNotice(outposts, OutpostsModelEvent::UNLOCKED_OUTPOSTS, &OutpostsModelEvent::outposts,
             on<&OutpostMapInfo::setLblText>(this));
}

// The fog is thickened before the base stops, and only while there is a map screen, because the
// tween goes through it.
void OutpostMapInfo::stop() {
    // A button that goes from under the pointer never tells that the pointer has left.
    if (_isPointedAt && MapScreen::getInstance()) setPointedAt(false);
    TimedMapInfo::stop();
}

void OutpostMapInfo::fill() {
    mapListener(location(), MapLocationModelEvent::MOUSE_OVER, on<&OutpostMapInfo::thinFog>(this));
    mapListener(location(), MapLocationModelEvent::MOUSE_OUT, on<&OutpostMapInfo::thickenFog>(this));
    showTravelTime();
    // An unlock time alone starts nothing: without an event the end is 0. startTicking() is called
    // directly, so the name keeps its colour, which setCountdown() would change.
    startTicking(eventEnd() ? nextEnd() : 0);
    if (!isTicking()) return;
    setState(location().isLocked() ? "LOCKED" : "EVENT");
    tick();
}

/// Its countdown sets no state by the second, and needs no tick in between.
void OutpostMapInfo::update() { MapLocationInfo::update(); }

void OutpostMapInfo::tick() {
    if (secondsLeft() > 0) return showTime(secondsLeft());
    // With an unlock time of 300 and an event's end of 500, the tick at 300 passes this line and
    // moves the end to 500. From 500 on, each tick shows one second again, and the countdown stays
    // on, so hasNews() remains true.
    if (endTime() == eventEnd()) return showTime(1);
    startTicking(eventEnd());
    setState("EVENT");
    showTime(0);
}

bool OutpostMapInfo::isFinished() const { return location().progress() >= location().goalProgress(); }

void OutpostMapInfo::setPointedAt(bool isPointedAt) {
    _isPointedAt = isPointedAt;
    isPointedAt ? thinFog() : thickenFog();
}

void OutpostMapInfo::thinFog() {
    // The cast inside location() is to a reference, so it throws if the place is no OutpostModel.
    context().mapScreen().tweenFogAlpha(location<OutpostModel>(), THICK_FOG, THIN_FOG, FOG_THINNING_SECONDS);
}

void OutpostMapInfo::thickenFog() {
    context().mapScreen().tweenFogAlpha(location<OutpostModel>(), THIN_FOG, THICK_FOG, FOG_THINNING_SECONDS);
}

// Crossroads

void CrossroadMapInfo::start() {
    TimedMapInfo::start();
    onMapNotice(MapModelEvent::LOCATIONS_UPDATED, on<&CrossroadMapInfo::update>(this));
    onMapNotice(MapModelEvent::LOCATIONS_UNLOCKED, on<&CrossroadMapInfo::onUnlocked>(this));
    onMapNotice(MapModelEvent::LOCATIONS_CONFIRMED, on<&CrossroadMapInfo::close>(this));
    onMapNotice(MapModelEvent::LOCATIONS_HIDDEN, on<&CrossroadMapInfo::close>(this));
}

// The map editor

void MapEditorLocationMapInfo::init() {
    MapLocationInfo::init();
    bind("lblTime", _lblTime);
}

void MapEditorLocationMapInfo::start() {
    MapLocationInfo::start();
    onMapNotice(MapModelEvent::LOCATIONS_REMOVED, on<&MapEditorLocationMapInfo::close>(this));
}

void MapEditorLocationMapInfo::stop() {
    // The clock may be gone by now, so it is looked up as a pointer. The ticker is found again by
    // the same method and object that fill() gave.
    if (auto* clock = serviceOfRun<SynchronizedTime>())
        clock->removeTicker(on<&MapEditorLocationMapInfo::follow>(this));
    MapLocationInfo::stop();
}

void MapEditorLocationMapInfo::fill() {
    context().synchronizedTime().addTicker(on<&MapEditorLocationMapInfo::follow>(this));
}

void MapEditorLocationMapInfo::follow() {
    const Rect place = location().bounds();
    // The bounds hold the centre: at 100, 50 with a size of 40 by 20, the label reads "80 40".
    showOnTag(_lblTime, "grpTime",
              toText(roundHalfUp(place.x - place.width / 2)) + " " + toText(roundHalfUp(place.y - place.height / 2)));
    context().ui().updateBounds(id(), place);
}

}  // namespace brinvale
