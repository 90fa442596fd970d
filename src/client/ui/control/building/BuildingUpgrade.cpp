/*
 * Shows what the next level of a building costs and brings, and starts the upgrade for materials
 * or for gems. Everything on screen comes from refresh, which builds a new offer from the building
 * and runs both when data arrives and when the stock of materials changes. The nested sheet is
 * filled first, because the list of unlocked items and its page buttons are looked up inside it.
 * Both buttons end in upgrade, which builds the offer once more before it issues the command and
 * closes the window.
 */
#include "client/ui/control/building/BuildingUpgrade.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/command/city/BuildingCommands.h"
#include "client/config/GameContext.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/utils/Utils.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/building/UpgradeSheets.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "tween/Tweens.h"
#include "ui/controls/NestedView.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void BuildingUpgrade::init() {
    bind("lblTitle", _lblTitle);
    bind("lblBuildingName", _lblBuildingName);
    bind("lblBuildingRequirement", _lblBuildingRequirement);
    bind("tooltip", _tooltip);
    bind("tooltipGem", _tooltipGem);
    bind("lblGem", _lblGem);
    bind("lblUpgradeTime", _lblUpgradeTime);
    bind("lblUpgradeTimeGem", _lblUpgradeTimeGem);
    bind("btnUpgrade", _btnUpgrade);
    bind("btnGemUpgrade", _btnGemUpgrade);
    bind("infoBuilding", _infoBuilding);
    bind("imgHand", _imgHand);
    bindOptional("imgBuilding", _imgBuilding);
    bindOptional("imgPlot", _imgPlot);
    bindOptional("btnPrev", _btnPrev);
    bindOptional("btnNext", _btnNext);
    addTrait(KeyboardTrait::closing());
    _pageButtons = addTrait(make<PageButtons>());
}

void BuildingUpgrade::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    mapButton(_btnUpgrade, on<&BuildingUpgrade::onUpgrade>(this));
    mapButton(_btnGemUpgrade, on<&BuildingUpgrade::onGemUpgrade>(this));
    mapButton(_btnPrev, on(this, "back", [this] { onPage(-1); }));
    mapButton(_btnNext, on(this, "forward", [this] { onPage(1); }));
    // Materials that come in while the window is open can enable the button, or change which
    // requirement is shown.
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&BuildingUpgrade::refresh>(this));
}

void BuildingUpgrade::stop() {
    _picture = nullptr;
    // The hand's movement repeats forever, so it has to be ended here.
    if (_highlight) _highlight->stop();
    ViewController::stop();
}

void BuildingUpgrade::refresh() {
    // The material listener can call before the window has its data.
    if (!hasData()) return;
    BuildingModel& building = *data().building;
    const auto offer = DTOUtil::getUpgradeBuildingDTO(building);
    _lblBuildingName->setText(localized(building.nameLoc()));
    const bool isForGems = offer && offer->gemPrice > 0 && mayUpgrade(*offer, true);
    _btnUpgrade->setEnabled(offer && mayUpgrade(*offer, false));
    _btnGemUpgrade->setEnabled(isForGems);
    // Without an offer both buttons are disabled by now. The sheet is emptied and the page buttons
    // are given whatever list is left, while title, prices and times aren't touched.
    if (!offer) {
        _infoBuilding->setModelName("");
        _pageButtons->follow(unlocks());
        return log.warnVerbose("Cannot build building DTO for type {0}", {building.buildingType()},
                               {"BuildingUpgrade.setData"});
    }

    showChanges(*offer);
    showPicture(*offer);
    showRequirement(*offer);
    fillText(_lblTitle, {offer->newLevel});
    setState(offer->gemPrice > 0 ? "BOTH" : "ONLY_MAT");
    // While another building is required, the price is drawn from an empty list, so no materials
    // are asked for yet.
    showPrice(*view(), offer->requirementNeed ? std::span<const PriceData>() : offer->materialPrice);
    _lblUpgradeTime->setText(Utils::createTimeString(0, offer->upgradeTime));
    _lblGem->setText(toText(offer->gemPrice));
    _lblUpgradeTimeGem->setText(Utils::createTimeString(0, offer->gemUpgradeTime));

    const bool isFree = context().playerModel().checkIsFreeGems();
    setState(isFree ? "FREE_DIAMOND" : "NO_FREE_DIAMOND");
    // The hand points only where a press would work: the gems must be free and the gem upgrade
    // allowed.
    pointAtGems(isFree && isForGems);
}

void BuildingUpgrade::showChanges(const UpgradeBuildingDTO& offer) {
    // This must come before unlocks(), which searches the sheet that is filled here.
    showUpgradeSheet(*_infoBuilding, offer);
    const auto list = unlocks();
    if (offer.building->defId() == FactoryType::MACHINERY) {
        setState("MACHINERY");
        // This replaces the name that refresh has already set.
        _lblBuildingName->setText(localized("KTUB001", {offer.newLevel}));
    } else {
        // A list with at least one item takes the state with the small picture; an empty or absent
        // list counts as plain.
        setState(list && list->dataProvider()->length() > 0 ? "IMG_BUILDING_SMALL" : "PLAIN");
    }
    _pageButtons->follow(unlocks());
}

void BuildingUpgrade::showPicture(const UpgradeBuildingDTO& offer) {
    // The old picture is let go first, so none is held when one of the early returns is taken.
    _picture = nullptr;
    if (!_imgBuilding) return;
    if (offer.building->defId() == FactoryType::MACHINERY) return _imgBuilding->setVisible(false);
    _picture = BuildingThumbnail::into(_imgBuilding, offer.newTexture);
    if (_imgPlot) _imgPlot->setVisible(offer.building->isOnGrid());
}

void BuildingUpgrade::showRequirement(const UpgradeBuildingDTO& offer) {
    // The texts are filled before a state is chosen, because the state shown may need more than
    // one of them.
    if (offer.playerLevelNeed) _tooltip->setText(localized("KTUB019", {offer.playerLevel}));
    if (offer.playerLevelGemNeed) _tooltipGem->setText(localized("KTUB019", {offer.playerLevelGem}));
    if (offer.requirementNeed)
        _lblBuildingRequirement->setText(localized("KTUB015", {offer.requirementName, offer.requirementLevel}));

    // A building that is missing shuts both ways, a level of the player's perhaps only one.
    if (offer.playerLevelNeed && offer.playerLevelGemNeed) return setState("PLAYER_LEVEL_BOTH");
    // At most one of the two player levels is short here, and the required building goes before
    // it. If both are short, the line above has won even when a building is needed, too.
    if (offer.requirementNeed) return setState("BUILDING_NEEDED");
    if (offer.playerLevelGemNeed) return setState("PLAYER_LEVEL_GEM");
    if (offer.playerLevelNeed) return setState("PLAYER_LEVEL");
    setState(offer.missingMaterials ? "MATERIAL_NEEDED" : "default");
}

void BuildingUpgrade::pointAtGems(bool points) {
    _imgHand->setVisible(points);
    // The movement is made once, and later calls only show or hide the hand. A second one, made in
    // mid-swing, would take the shifted x for the place of rest.
    if (_highlight || !points) return;
    const TweenProperty x = tweened(dynamic_cast<Object*>(&*_imgHand), "x");
    const double rest = _imgHand->x();
    // From a rest at 200 the hand goes to 250, waits there and returns to 200. The three steps of
    // 0.25 make a round of 0.75, with no pause at rest.
    _highlight = tweens().sequence(
        {{{{x, rest + 50}}, 0.25, easing::linear}, TweenStep::pause(0.25), {{{x, rest}}, 0.25, easing::linear}},
        {.repeats = TweenOptions::FOREVER});
}

Ref<ListControl> BuildingUpgrade::unlocks() const {
    // The list belongs to the current sheet, which refresh may replace, so it is looked up at each
    // use and not kept.
    return FactSheet(*_infoBuilding).find<ListControl>("lstUpgradeItems");
}

void BuildingUpgrade::onPage(int step) {
    playFx(FxKey::UI_CLICKED);
    if (const auto list = unlocks()) turnPage(*list, step);
}

void BuildingUpgrade::onUpgrade() {
    playFx(FxKey::BUILDING_UPGRADE_START);
    upgrade(false);
}

void BuildingUpgrade::onGemUpgrade() {
    playFx(FxKey::BUILDING_UPGRADE_START);
    const auto offer = DTOUtil::getUpgradeBuildingDTO(*data().building);
    // The rules are asked before the payment, so that no gems are requested for an upgrade that
    // would be refused.
    if (!offer || !mayUpgrade(*offer, true)) return;
    // Free gems skip the payment step and go straight to the upgrade.
    if (context().playerModel().checkIsFreeGems()) return upgrade(true);
    payWithGems(offer->gemPrice, _infoBuilding->modelName(), on(this, "buy", [this] { upgrade(true); }));
}

void BuildingUpgrade::upgrade(bool forGems) {
    // The payment's callback may come after the building or the stock has changed, so the offer
    // seen at the press isn't reused.
    const auto offer = DTOUtil::getUpgradeBuildingDTO(*data().building);
    if (!offer || !mayUpgrade(*offer, forGems)) return;
    BuildingUpgradeStartCommand(*offer->building, *offer, forGems);
    close();
}

}  // namespace brinvale
