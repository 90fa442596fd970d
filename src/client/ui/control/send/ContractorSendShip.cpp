/*
 * Shows one contractor's quest, sends ships for it, collects its reward, and lists the final
 * rewards once the quests are done. updateView() draws everything from the shared ContractorModel,
 * and model events for this contractor lead back to it through refresh(). Leafing doesn't keep a
 * copy for the preview: it rewrites the model itself, and _realQuest holds what has to be put
 * back. So collect() and stop() call leafBack() before anything else, and updateView() gives out
 * no trip while _realQuest is set.
 */
#include "client/ui/control/send/ContractorSendShip.h"

#include <fmt/format.h>

#include "base/Numbers.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/map/ConfirmCommands.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/map/UpgradeableDefiniton.h"
#include "client/game/utils/Utils.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/facebook/IFacebookService.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/pieces/Amounts.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void ContractorSendShip::init() {
    ContractSendShip::init();
    bind("imgContractor", _imgContractor);
    bind("lblLocked", _lblLocked);
    bind("grpLevelRec", _grpLevelRec);
    bind("lblLevelRec", _lblLevelRec);
    bind("lstItems", _lstItems);
    bindOptional("btnPrev", _btnPrev);
    bindOptional("btnNext", _btnNext);
}

void ContractorSendShip::start() {
    ContractSendShip::start();
    ContractorsModel& contractors = context().contractorsModel();
    mapListener(contractors, ContractorsModelEvent::CONTRACT_UPDATED, on<&ContractorSendShip::onContractUpdated>(this));
    mapListener(contractors, ContractorsModelEvent::CONTRACT_CONFIRMED,
                on<&ContractorSendShip::onContractConfirmed>(this));
    _lstItems->setControlClass(rowOf<ContractorSendShipReward>);
    // Everything below is for testers only, so listeners that all players need belong above this
    // line. The buttons are optional in the view, and one without the other is not used.
    if (!context().sessionData().isTester() || !_btnPrev || !_btnNext) return;
    _btnPrev->setVisible(true);
    _btnNext->setVisible(true);
    mapButton(_btnPrev, on(this, "previous", [this] { leaf(-1); }));
    mapButton(_btnNext, on(this, "next", [this] { leaf(1); }));
}

void ContractorSendShip::stop() {
    // Comes first because the model outlives this window: without it the contractor would stay at
    // the quest that was merely looked at.
    leafBack();
    ContractSendShip::stop();
}

ContractorModel& ContractorSendShip::contractor() const { return locationAs<ContractorModel>(); }

void ContractorSendShip::showPlace() {
    const ContractorDefinition& definition = contractor().definition();
    _imgContractor->setWidth(roundHalfUp(2 * definition.thumbSize().x));
    _imgContractor->setHeight(roundHalfUp(2 * definition.thumbSize().y));
    _portrait = Thumbnail::into(_imgContractor, Thumbnail::CONTRACTOR, contractor().picture());
    // A recommended level of 0 or less means there is none to show.
    _grpLevelRec->setVisible(definition.recommendedLevel() > 0);
    fillText(_lblLevelRec, {definition.recommendedLevel()});
    fillText(_lblLocked, {definition.playerLevel()});
}

Trip ContractorSendShip::updateView() {
    const ContractorModel& person = contractor();
    // Reaching the level is enough: with a required level of 10, a player at 9 is locked out and
    // one at 10 is not.
    const bool isLocked = person.definition().playerLevel() > context().playerModel().level();
    const bool isComplete = person.done() && !isLocked;
    setState("N_MISSING");
    const Trip trip = showObjective(person.objectiveTypeId(), isLocked     ? "LOCKED"
                                                              : isComplete ? "CONTRACTOR_COMPLETE"
                                                                           : "");
    const std::string name = localized(person.contractorLoc());
    // A quest reads like "Name 3/12"; a contractor who is done and unlocked shows the name alone.
    _lblTitle->setText(isComplete ? name : fmt::format("{} {}/{}", name, person.contractId(), person.totalContracts()));
    _lblTextFirst->setText(localized(person.titleLoc()));
    _lblTextSecond->setText(localized(isComplete ? person.finalRewardLoc() : person.textLoc()));
    // Asks done() and not isComplete, so a contractor who is done but still locked lists the final
    // rewards too.
    if (person.done())
        showFinalRewards();
    else
        showRewards(person.generateRewards());
    // No ship sails for a quest that is only looked at.
    return _realQuest ? Trip() : trip;
}

std::string ContractorSendShip::missingState(const Trip& trip) const {
    return trip.lacksSailors() ? "MISSING_TWO" : "MISSING_ONE";
}

void ContractorSendShip::showFinalRewards() {
    const PlaceRewards rewards = contractor().generateRewards();
    // Any other count sets no state here, so the one updateView() chose before stays.
    if (rewards.size() == 1) setState("ONE_REWARD");
    if (rewards.size() == 2) setState("TWO_REWARDS");
    _lstItems->setDataProvider(ListProvider::of(rewards));
}

void ContractorSendShip::castOff(ShipModel& ship, const Trip& trip) {
    ContractorSendShipCommand(ship, contractor(), trip.load(), trip.sailors);
}

void ContractorSendShip::collect() {
    // The real quest must be back before the check and the command below, since both read the
    // model. If nothing is pending, the refresh draws the real quest again.
    leafBack();
    if (!contractor().confirmationPending()) return refresh();
    playFx(FxKey::CONTRACT_FINISH);
    ConfirmContractCommand{contractor()};
}

void ContractorSendShip::post() { context().facebookService().postContractComplete(contractor().defId()); }

void ContractorSendShip::onBtnOk() {
    closeWith(view()->currentState() == "CONTRACTOR_COMPLETE" ? FxKey::CONTRACTOR_FINISH : FxKey::UI_CLICKED);
}

void ContractorSendShip::onContractUpdated(const ContractorsModelEvent& event) {
    if (isAmong(event.contractors)) refresh();
}

void ContractorSendShip::onContractConfirmed(const ContractorsModelEvent& event) {
    if (!isAmong(event.contractors)) return;
    // Dropped rather than put back: the remembered quest dates from before the confirmation, and
    // turnTo() would write it over what the model holds now.
    _realQuest.reset();
    if (isOutOfReach()) return close();
    refresh();
}

// Moves the model one quest on or back. With three quests, stepping on from 3 gives 4, which is
// out of range, so the contractor is shown as done with id 3; the next step on gives 4 again and,
// as done was shown, leads to quest 1. Stepping back from 1 goes to done and then to 3.
void ContractorSendShip::leaf(int step) {
    const Quest shown{contractor().contractId(), contractor().done()};
    // Only the first step takes the shown quest for the real one; later steps keep the quest
    // already remembered.
    const Quest real = _realQuest.value_or(shown);
    const std::int32_t last = contractor().totalContracts();
    // Between the last quest and the first lies the contractor who is done.
    Quest next{shown.contractId + step, false};
    if (next.contractId < 1 || next.contractId > last)
        next = shown.isDone ? Quest{step > 0 ? 1 : last, false} : Quest{shown.contractId, true};
    turnTo(next);
    // Arriving at the real quest again ends the preview, so ships can sail once more. Both the id
    // and the done flag must match.
    _realQuest = next == real ? std::nullopt : std::optional(real);
    refresh();
}

// Progress and scale are handed back as they are; only the quest and the done flag change. That is
// why Quest needs to remember no more than these two.
void ContractorSendShip::turnTo(const Quest& quest) {
    contractor().setContract(quest.contractId, contractor().progress(), quest.isDone, LevelData(contractor().scale()));
}

void ContractorSendShip::leafBack() {
    // The exchange empties _realQuest as it reads it, so a second call, such as stop() after
    // collect(), does nothing.
    if (const auto real = std::exchange(_realQuest, std::nullopt)) turnTo(*real);
}

void ContractorSendShipReward::showGoods(const IShipWreckAndTreasureReward& reward) {
    RewardRenderer::showGoods(reward);
    // The amount is the fallback label. It stays for goods that aren't upgradeable and for sites
    // without a definition; otherwise the material's name replaces it below.
    label(Utils::formatNumber(reward.amount()), Utils::MATERIALS_ENOUGH);
    if (reward.objectType() != ObjectType::UPGRADEABLE) return;
    const auto site = context().definitions().getDefinition<UpgradeableDefiniton>(reward.objectType(), reward.defId());
    if (!site) return;
    _imgItem->setSkin(materialIcon(site->materialId()));
    label(materialName(site->materialId()), Utils::MATERIALS_ENOUGH);
}

}  // namespace brinvale
