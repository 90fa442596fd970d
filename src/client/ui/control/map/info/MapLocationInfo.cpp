/*
 * Runs what the overlays of all places have in common. setData fills the texts once, and update
 * then settles the main state, in which finished comes before progress on the way, and that before
 * refreshing. Events of the fleet take shorter paths: a new choice of ship or captain refreshes
 * the yield, the captain's mark and the visibility, and a voyage only the progress on the way.
 * Subclasses add their part through fill, setLblText, showYield and isFinished. A tap goes to the
 * map's control, which decides what opens.
 */
#include "client/ui/control/map/info/MapLocationInfo.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/utils/Utils.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/behaviour/ScaleWithMap.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/map/ShipFit.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

void UpdateNotificationOnMapInfo::start() {
    ViewController::start();
    mapListener(context().notificationModel(), NotificationModelEvent::UPDATE,
                on<&UpdateNotificationOnMapInfo::updateNotification>(this));
}

void UpdateNotificationOnMapInfo::updateNotification() {
    if (context().notificationModel().hasNotification(*data().location)) return setState("NOTIFICATION");
    if (!view()->isCurrentState("NOTIFICATION")) return;
    // The state has to change before the callback. That callback is the overlay's update, which
    // calls updateNotification again; the second call finds no NOTIFICATION state and returns,
    // where otherwise the two would call each other without end.
    view()->changeStateToDefault();
    _onSeen();
}

void MapLocationInfo::init() {
    bind("lblText", _lblText);
    bind("btnInteraction", _btnInteraction);
    bindOptional("lblDefId", _lblDefId);
    bindOptional("lblSlots", _lblSlots);
    bindOptional("lblTimeOver", _lblTimeOver);
    bindOptional("lblProgress", _lblProgress);
    _scale = addTrait(make<ScaleWithMap>());
    addTrait(make<FadeBelowHud>());
}

void MapLocationInfo::addBadge() {
    // Optional: overlays that don't call this have no badge, and update skips it.
    _badge = addTrait(make<UpdateNotificationOnMapInfo>(on<&MapLocationInfo::update>(this)));
}

void MapLocationInfo::start() {
    ViewController::start();
    mapButton(_btnInteraction, on<&MapLocationInfo::onTap>(this));
    // The frame's width follows the name and the zoom, and the zoom sizes the button, too.
    if (const auto frame = find<IBaseControl>("grpFrame")) {
        const auto cover = [this, frame] { _btnInteraction->setWidth(frame->width()); };
        mapSignal(frame->onResized(), on(this, "cover", cover));
        mapSignal(_btnInteraction->onResized(), on(this, "cover", cover));
    }
    VesselsModel& fleet = context().vesselsModel();
    for (const auto type : {VesselsModelEvent::CAPTAIN_ASSIGNED, VesselsModelEvent::CAPTAIN_UNASSIGN,
                            VesselsModelEvent::SEND_SHIP_CHANGED})
        mapListener(fleet, type, on<&MapLocationInfo::onChoiceChanged>(this));
    for (const auto type : {VesselsModelEvent::SHIP_SENT_TO_LOCATION, VesselsModelEvent::SHIP_CANCELED})
        mapListener(fleet, type, on<&MapLocationInfo::onVoyageChanged>(this));
}

// The order matters: updateSlots sets the state that updateLayout reads at the end of update, and
// the progress is emptied before fill so that a subclass can put its own text there.
void MapLocationInfo::setData(const PlaceData&) {
    updateCaptainUsage();
    updateSlots();
    if (_lblDefId && context().sessionData().isTester()) {
        _lblDefId->setVisible(true);
        _lblDefId->setText(location().defId());
    }
    setLblText();
    showProgress("");
    fill();
    update();
}

void MapLocationInfo::onMapNotice(std::string_view type, const Callback<>& action) {
    onNotice(context().mapModel(), type, &MapModelEvent::locations, action);
}

void MapLocationInfo::onTap() { MapScreenUIControl::current()->handleClick(&location()); }

void MapLocationInfo::onChoiceChanged() {
    showYield();
    updateCaptainUsage();
    updateVisibility();
}

void MapLocationInfo::onVoyageChanged(const VesselsModelEvent& event) {
    // The fleet reports the voyages to all places, so the others are ignored.
    if (event.mapLocation.get() == &location()) updateProgressOnTheWay();
}

// Texts

void MapLocationInfo::setLblText() { showName(); }

void MapLocationInfo::showName(const std::vector<Value>& values) {
    // A locked place shows a common text in place of its name.
    _lblText->setText(localized(location().isLocked() ? "DST055" : location().nameLoc(), values));
}

void MapLocationInfo::showTravelTime(int level) {
    if (_lblTimeOver) _lblTimeOver->setText(Utils::createTimeString(0, location().getTravelTime(level)));
}

void MapLocationInfo::showOnTag(const Ref<Label>& label, std::string_view tagId, const std::string& text) {
    if (label) label->setText(text);
    // An empty text hides the whole tag, so no bare frame is left on the map.
    if (const auto tag = find<IBaseControl>(tagId)) tag->setVisible(!text.empty());
}

void MapLocationInfo::updateSlots() {
    // A single slot isn't worth a mark, and a layout without the label counts as needing none.
    const bool needsSeveral = _lblSlots && location().slots() > 1;
    setState(needsSeveral ? "SHOW_SLOTS" : "HIDE_SLOTS");
    if (needsSeveral) _lblSlots->setText(toText(location().slots()));
}

// The chosen ship

void MapLocationInfo::updateCaptainUsage() {
    const ShipModel* ship = shipChosenToSend();
    const CaptainModel* captain = ship ? ship->captain() : nullptr;
    // No ship and a ship without a captain end alike.
    if (!captain) return setState("N_CAPTAIN");

    // A larger crew or hold helps only a player who can fill it.
    const auto again = on<&MapLocationInfo::updateCaptainUsage>(this);
    // Stays 0 for captains with other bonuses, for whom neither stock nor sailors are looked up.
    double available = 0;
    if (captain->bonusType() == CaptainDefinition::CREW_FLAT) {
        SailorsModel& sailors = context().sailorsModel();
        available = sailors.sailorsCount();
        // This method runs at each change of choice, so the flag makes sure that the listener is
        // added just once. It stays for later captains too, which merely leads to one more check.
        if (!std::exchange(_followsSailors, true)) mapListener(sailors, SailorsModelEvent::COUNT_UPDATED, again);
    } else if (captain->bonusType() == CaptainDefinition::CAPACITY_FLAT) {
        MaterialModel& materials = context().materialModel();
        available = stockOf(location().materialId());
        if (!std::exchange(_followsStock, true)) mapListener(materials, MaterialModelEvent::UPDATED, again);
    }
    setState(location().isCaptainUsable(*ship, *captain, available) ? "CAPTAIN" : "N_CAPTAIN");
}

void MapLocationInfo::updateVisibility() {
    const ShipModel* ship = shipChosenToSend();
    // An overlay that stays with news remains visible even when the chosen ship can't go there, so
    // that the player doesn't miss the news. Without a chosen ship every place is shown.
    const bool stays = _stays == Stays::ALWAYS || (_stays == Stays::WITH_NEWS && hasNews());
    view()->root()->setVisible(stays || !ship || ShipFit(*ship, location()).canGo());
}

// The main state

void MapLocationInfo::update() {
    // Finished is settled first, because the later steps start only from "default" and must not
    // cover it.
    updateFinished();
    if (_badge) _badge->updateNotification();
    updateProgressOnTheWay();
    updateRefreshing();
    updateVisibility();
    updateLayout();
}

void MapLocationInfo::updateFinished() {
    if (isFinished()) return setState("FINISHED");
    // Only FINISHED is taken back here, so other states survive an update.
    if (view()->isCurrentState("FINISHED")) view()->changeStateToDefault();
}

void MapLocationInfo::updateProgressOnTheWay() {
    if (!location().isFinalProgressOnTheWay()) {
        if (view()->currentState() == "PROGRESS_ON_THE_WAY") view()->changeStateToDefault();
    } else if (!location().confirmationPending() && view()->currentState() == "default") {
        setState("PROGRESS_ON_THE_WAY");
        setState("N_OVER");
    }
}

void MapLocationInfo::updateRefreshing() {
    if (!location().isRefreshing()) {
        // Each of these methods undoes only its own state, as the view may by now show one that
        // another step has set.
        if (view()->currentState() == "REFRESHING") view()->changeStateToDefault();
    } else if (!location().confirmationPending() && view()->currentState() == "default") {
        setState("REFRESHING");
    }
}

void MapLocationInfo::updateLayout() {
    // Layouts differ, so only the groups that this one has are gathered. The slots join them only
    // while they are shown.
    std::vector<Ref<IBaseControl>> aroundLabels;
    for (const char* id : {"grpName", "grpTags"})
        if (auto group = find<IBaseControl>(id)) aroundLabels.push_back(std::move(group));
    if (auto slots = view()->isCurrentState("SHOW_SLOTS") ? find<IBaseControl>("grpSlots") : nullptr)
        aroundLabels.push_back(std::move(slots));
    _scale->setHideComponentsOnLabelScale(std::move(aroundLabels));
    // Applied after the list is set, so that the current zoom acts on the new groups at once.
    _scale->getComponentsAndUpdate();
}

}  // namespace brinvale
