/*
 * Runs a global contractor's window, the milestone rows beside it and the popup that opens
 * milestone chests. All three work on one GlobalContractorModel: the window hands its location to
 * the rows as their context and to the popup as its data. Objectives are collected in the window
 * itself, while its OK button opens the popup if a milestone is pending. Confirmations and updates
 * come back as model events, and each of them redraws the window.
 */
#include "client/ui/control/send/GlobalContractorSendShip.h"

#include "base/Numbers.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/map/ConfirmCommands.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/facebook/IFacebookService.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/rewards/RewardRenderer.h"
#include "client/ui/control/rewards/Tiles.h"
#include "ui/controls/ProgressBar.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

// Used for the bar and for the rows alike, so that the bar's position and the percentage beside a
// chest come from the same numbers.
MilestoneTrack milestoneTrackOf(const GlobalContractorModel& contractor) {
    MilestoneTrack track{.confirmed = contractor.milestoneConfirmedLevel(), .progress = contractor.milestoneProgress()};
    for (const auto& milestone : contractor.milestones()) track.goals.push_back(milestone.goalProgress);
    return track;
}

/// Loads nothing while the picture stays the same.
void showMilestoneChest(Ref<Thumbnail>& shown, const std::string& name, const Ref<Image>& image) {
    // The name includes the "_closed" suffix where a row adds one, so a chest that gets opened
    // counts as a new picture.
    if (shown && shown->textureName() == name) return;
    shown = Thumbnail::into(image, Thumbnail::UI, name);
}

}  // namespace

void GlobalContractorSendShip::init() {
    ContractSendShip::init();
    bind("imgChest", _imgChest);
    bind("lblCurrentProgress", _lblCurrentProgress);
    bind("lblTotalProgress", _lblTotalProgress);
    bind("lblMilestoneKoef", _lblMilestoneKoef);
    bind("pbProgress", _pbProgress);
    bind("lstGlobal", _lstGlobal);
}

void GlobalContractorSendShip::start() {
    ContractSendShip::start();
    using Event = GlobalContractorsModelEvent;
    // The event isn't looked at: a change to any global contractor refreshes this window.
    for (const auto type :
         {Event::OBJECTIVE_CONFIRMED, Event::OBJECTIVE_UPDATED, Event::MILESTONE_UPDATED, Event::MILESTONE_CONFIRMED})
        mapListener(context().globalContractorsModel(), type, on<&GlobalContractorSendShip::refresh>(this));
}

GlobalContractorModel& GlobalContractorSendShip::contractor() const { return locationAs<GlobalContractorModel>(); }

void GlobalContractorSendShip::showPlace() {
    Value::List chests;
    for (const auto& milestone : contractor().milestones()) chests.emplace_back(milestone.chest);
    // The view's bar is long enough for all markers; it ends at the last that has a chest.
    const double length = MilestoneTrack::length(chests.size());
    // Shortens the bar but keeps its scale: a height of 400 for a maximum of 10 becomes 200 for a
    // length of 5. The height must be set first, as it needs the old maximum. Running this again
    // changes nothing, since 200 * 5 / 5 is 200. A length of 0 is left out; it would make the
    // maximum 0, and the next call would divide by it.
    if (length > 0) {
        _pbProgress->setHeight(_pbProgress->height() * length / _pbProgress->max());
        _pbProgress->setMax(length);
    }
    // Set ahead of the data, because a row without its context draws nothing.
    _lstGlobal->setRendererContext(data().location);
    _lstGlobal->setControlClass(rowOf<GlobalContractorRenderer>);
    _lstGlobal->setDataProvider(ListProvider::of(chests));
}

Trip GlobalContractorSendShip::updateView() {
    const GlobalContractorModel& work = contractor();
    const bool isPending = work.milestoneConfirmationPending();
    // A pending milestone overrides the state that the objective would get by itself.
    const Trip trip = showObjective(work.objectiveType(), isPending ? "MILESTONE_PENDING" : "");
    _lblTitle->setText(localized(work.nameLoc()) + " - " + localized("KTGQ011", {work.totalObjectives()}));
    _lblTextFirst->setText(localized(work.titleLoc()));
    _lblTextSecond->setText(localized(work.milestoneLoc()));
    // Has to follow the setText() above: both write to _lblTextSecond, and the other order would
    // lose the level.
    if (isPending) showPendingMilestone();
    showRewards(work.rewards());
    showTrack();
    return trip;
}

void GlobalContractorSendShip::showPendingMilestone() {
    showMilestoneChest(_chest, contractor().milestoneChest(), _imgChest);
    fillText(_lblTextSecond, {contractor().milestoneCurrentLevel()});
}

void GlobalContractorSendShip::showTrack() {
    const GlobalContractorModel& work = contractor();
    _lblMilestoneKoef->setText("+" + toText(work.currentMilestone().progressKoef));
    _lblCurrentProgress->setText(Utils::formatNumber(work.milestoneProgress()));
    _lblTotalProgress->setText("/ " + Utils::formatNumber(work.milestoneFinalProgress()));
    _pbProgress->setValue(milestoneTrackOf(work).position());
    // The list's items are only chest names, which stay the same as work goes on. What changes is
    // read from the model by each row, so the rows must be told to draw again.
    _lstGlobal->updateData(true);
}

void GlobalContractorSendShip::castOff(ShipModel& ship, const Trip& trip) {
    GlobalContractorSendShipCommand(ship, contractor(), trip.load(), trip.sailors);
}

void GlobalContractorSendShip::collect() {
    if (!contractor().objectiveConfirmationPending()) return;
    playFx(FxKey::UI_CLICKED);
    ConfirmGlobalContractorObjectiveCommand{contractor()};
    // Asked after the command, so that confirming the last objective closes the window.
    if (contractor().done()) close();
}

void GlobalContractorSendShip::post() {
    context().facebookService().postGlobalContractObjectiveComplete(contractor().defId());
}

// Closes the window unless a milestone waits to be claimed. In that case the popup opens above it
// with the same data, and this window stays.
void GlobalContractorSendShip::onBtnOk() {
    if (!contractor().milestoneConfirmationPending()) return closeWith(FxKey::UI_CLICKED);
    playFx(FxKey::UI_CLICKED);
    context().ui().show(UIView::GLOBAL_CONTRACTOR_MILESTONE_REWARD, WindowLayer::POPUP, data());
}

GlobalContractorRenderer::GlobalContractorRenderer() {
    bind("imgChest", _imgChest);
    bind("grpProgress", _grpProgress);
    bind("lblProgressNumber", _lblProgressNumber);
}

void GlobalContractorRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    const auto contractor = rowContext().asObject<GlobalContractorModel>();
    if (item.isNone() || !contractor) return;
    const MilestoneTrack track = milestoneTrackOf(*contractor);
    // With two milestones confirmed, rows 0 and 1 show open chests. Row 2 is the one being worked
    // on and shows the percentage, unless its confirmation is pending; the rows after it show just
    // a closed chest.
    const bool isConfirmed = index() < track.confirmed;
    view()->setCurrentState(isConfirmed ? "CONFIRMED" : "default");
    showMilestoneChest(_chest, item.asText() + (isConfirmed ? "" : "_closed"), _imgChest);
    _grpProgress->setVisible(index() == track.confirmed && !contractor->milestoneConfirmationPending());
    _lblProgressNumber->setText(toText(track.percent()) + "%");
}

void GlobalContractorMilestoneReward::init() {
    bind("lblTitle", _lblTitle);
    bind("imgChest", _imgChest);
    bind("lstItems", _lstItems);
    bind("btnOk", _btnOk);
    addTrait(KeyboardTrait::closing());
}

void GlobalContractorMilestoneReward::start() {
    ViewController::start();
    mapButton(_btnOk, on<&GlobalContractorMilestoneReward::claimOrClose>(this));
    _lstItems->setControlClass(rowOf<RewardRenderer>);
}

// contractor() reads the location from the data, so hasData() must be asked first: the popup may
// be closed before it got any. Once the contractor is done, the window below goes too.
void GlobalContractorMilestoneReward::close() {
    if (hasData() && contractor().done()) context().ui().hideAll(UIView::GLOBAL_CONTRACTOR_SEND_SHIP);
    ViewController::close();
}

GlobalContractorModel& GlobalContractorMilestoneReward::contractor() const {
    // Throws std::bad_cast if the location is another kind of place.
    return dynamic_cast<GlobalContractorModel&>(*data().location);
}

// Runs when the popup gets its data and again on each press of OK. While milestones are pending,
// each run shows and confirms one; the first run that finds none closes the popup.
void GlobalContractorMilestoneReward::claimOrClose() {
    GlobalContractorModel& work = contractor();
    if (!work.milestoneConfirmationPending()) return close();
    const PlayerModel& player = context().playerModel();
    _lblTitle->setText(localized(work.nameLoc()));
    showMilestoneChest(_chest, work.milestoneChest(), _imgChest);
    // Generated once and used for both the display and the command, so the two can't differ.
    // Title, chest and rewards are all read before the command, since confirming changes the
    // milestone they belong to.
    const PlaceRewards rewards = work.generateMilestoneRewards(player.pid(), player.level(), toInt32(player.xpNext()));
    showRewards(rewards);
    ConfirmGlobalContractorMilestoneCommand(work, player.level(), rewards);
}

void GlobalContractorMilestoneReward::showRewards(PlaceRewards rewards) {
    // The size is read before the rewards are moved away in the next statement.
    setState(countState(rolledCountStates(), rewards.size()));
    _lstItems->setDataProvider(ListProvider::of(inShownOrder(std::move(rewards))));
}

}  // namespace brinvale
