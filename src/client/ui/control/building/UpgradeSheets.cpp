/*
 * Fills a building's upgrade sheet with its present figures and what the next level adds. The
 * offer's dynamic type picks the overload that chooses the nested view's model and writes its
 * labels; offers of no special type are shown as a refinery or a factory, by the building's
 * definition id. The model has to be chosen before anything is written, since the labels are
 * looked up by name in the view. The town hall's sheet also lists buildings, whose rows are drawn
 * by the renderer at the end.
 */
#include "client/ui/control/building/UpgradeSheets.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/game/enum/BuildingType.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/shop/UpgradeDTOs.h"
#include "client/service/localization/Localization.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/building/RefineryRenderer.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/MuseumUpgrade.h"
#include "ui/controls/NestedView.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

namespace {

/// One function for each kind of building.
class UpgradeSheet : FactSheet {
public:
    explicit UpgradeSheet(NestedView& view) : FactSheet(view), _nested(view) {}

    void write(const UpgradeBuildingDTO& offer) {
        // The first type that fits wins and stops the chain. A town hall's record also passes as
        // an UpgradeHouseDTO, which is how it reaches sailors(), so it must be tried before the
        // house or it would get the house's sheet.
        if (!(writeAs<UpgradeBigWorkshopDTO>(offer) || writeAs<UpgradeSmallWorkshopDTO>(offer) ||
              writeAs<UpgradeTownHallDTO>(offer) || writeAs<UpgradeHouseDTO>(offer) ||
              writeAs<UpgradeStorageDTO>(offer) || writeAs<UpgradeLighthouseDTO>(offer) ||
              writeAs<UpgradeMuseumDTO>(offer)))
            offer.building->defId() == FactoryType::MACHINERY ? refinery(*offer.building) : factory(*offer.building);
        // Common to all sheets, and written last so that it lands in the model just chosen.
        gain("lblXp", offer.xp);
    }

private:
    template <class Record>
    bool writeAs(const UpgradeBuildingDTO& offer) {
        // The cast gives null for another type, which lets the chain go on. With a match, Record
        // selects the overload of changes() at compile time.
        const auto* record = dynamic_cast<const Record*>(&offer);
        if (record) changes(*record);
        return record != nullptr;
    }

    void choose(const std::string& model) {
        if (model == _nested.modelName()) return;
        // The factory's sheet may have left the view in TWO_INPUTS, so the state goes back to the
        // default before another model comes in. A view that already has the model keeps its
        // state.
        _nested.setState("default");
        _nested.setModelName(model);
    }

    void changes(const UpgradeBigWorkshopDTO& shipyard) {
        choose("upgradeBigWorkshop");
        number("lblNumberOfShipsNumber", shipyard.currentMaxCount);
        gain("lblNumberOfShipsLevelNumber", shipyard.newMaxCount);
    }

    void changes(const UpgradeSmallWorkshopDTO& pier) {
        choose("upgradeSmallWorkshop");
        number("lblNumberOfBoatsNumber", pier.currentMaxCount);
        gain("lblNumberOfBoatsLevelNumber", pier.newMaxCount);
        number("lblFishingProfitNumber", pier.currentProfit);
        // A profit that falls from 30 to 25 shows a gain of 0, not -5. The time below keeps its
        // sign: from 60 to 45 it is -15.
        gain("lblFishingProfitLevelNumber", std::max(pier.newProfit - pier.currentProfit, 0));
        time("lblFishingTimeNumber", pier.currentTime);
        timeChange("lblFishingTimeNumberAdd", pier.newTime - pier.currentTime);
    }

    // Shared by the house and the town hall. The house shows its gains even at 0; the town hall
    // shows just those above 0, so increments of 0 and 5 leave only the limit's gain visible.
    // Negative increments count as 0.
    void sailors(const UpgradeHouseDTO& house, bool showsZero) {
        const int faster = std::max(house.regenerationIncrement, 0);
        const int more = std::max(house.regenerationLimitIncrement, 0);
        number("lblRegenerationNumber", house.currentRegeneration);
        gain("lblRegenerationLevelNumber", faster, showsZero || faster > 0);
        number("lblLimitNumber", house.currentRegenerationLimit);
        gain("lblLimitLevelNumber", more, showsZero || more > 0);
    }

    void changes(const UpgradeHouseDTO& house) {
        choose("upgradeHouse");
        sailors(house, true);
    }

    void changes(const UpgradeTownHallDTO& townHall) {
        choose("upgradeTownHall");
        sailors(townHall, false);
        show("lblUnlocks", !townHall.items.empty());
        // The list may be absent from the model; the figures above are written either way.
        const auto list = find<ListControl>("lstUpgradeItems");
        if (!list) return;
        list->setControlClass(rowOf<UpgradeTownHallRenderer>);
        list->setDataProvider(ListProvider::of(townHall.items | std::views::transform(boxed<BuildingDTO>)));
    }

    void changes(const UpgradeStorageDTO& storage) {
        choose("upgradeStorage");
        number("lblCapacityNumber", storage.lblCapacityNumber);
        gain("lblCapacityLevelNumber", storage.lblCapacityLevelNumber);
    }

    void changes(const UpgradeLighthouseDTO& lighthouse) {
        choose("upgradeLighthouse");
        number("lblNumberOfContractsNumber", lighthouse.lblNumberOfContractsNumber);
        gain("lblNumberOfContractsUpgradeNumber", lighthouse.lblNumberOfContractsUpgradeNumber);
    }

    void changes(const UpgradeMuseumDTO& museum) {
        choose("upgradeMuseum");
        showMuseumUpgrade(_nested, museum);
    }

    void refinery(const BuildingModel& building) {
        choose("upgradeMachinery");
        if (const auto list = find<ListControl>("lstProducts"))
            listProducts(*list, building, {.level = building.level(), .state = RefineryContext::UPGRADE});
    }

    void factory(const BuildingModel& building) {
        choose("upgradeFactory");
        const auto& recipes = building.levelDefinition().production;
        const auto& nextRecipes = building.definition().getLevelDefinition(building.level() + 1)->production;
        // Without a recipe on both levels there is nothing to compare, and the sheet keeps its
        // model without these figures. Where there are several, the first of each level is
        // compared.
        if (recipes.empty() || nextRecipes.empty()) return;
        const BuildingProductionDefinition &now = recipes.front(), &next = nextRecipes.front();

        icon("imgProduction", next.materialDefId);
        // The next level is the full bar: 20 now and 25 next put this one at 80 against 100, with
        // a gain of 5.
        bar("pbarProduction", percentOf(now.amount, next.amount));
        bar("pbarProduction2", 100);
        number("lblProductionNumber", now.amount);
        gain("lblProductionLevelNumber", next.amount - now.amount);
        time("lblTime", now.time);
        timeChange("lblTimeAdd", next.time - now.time);

        // Counts the inputs that both levels have, so that each index below exists in both lists.
        // One now and two next gives 1, and the new input isn't shown. With none the group is
        // hidden; beyond two, the rest are left out.
        const std::size_t inputs = std::min(now.inputs.size(), next.inputs.size());
        _nested.setState(inputs < 2 ? "default" : "TWO_INPUTS");
        show("grpInput", inputs > 0);
        if (inputs > 0) input("", now.inputs[0], next.inputs[0]);
        if (inputs > 1) input("2", now.inputs[1], next.inputs[1]);
    }

    // The suffix picks the set of controls: "" writes to "imgCost", "2" to "imgCost2". The inputs
    // are paired by their place in the recipe, and the icon is that of the present one.
    void input(const std::string& suffix, const BuildingProductionInput& now, const BuildingProductionInput& next) {
        icon("imgCost" + suffix, now.defId);
        bar("pbarCost" + suffix, percentOf(now.amount, next.amount));
        bar("pbarCostNew" + suffix, 100);
        number("lblCostNumber" + suffix, now.amount);
        gain("lblCostLevelNumber" + suffix, next.amount - now.amount);
    }

    NestedView& _nested;
};

}  // namespace

// The sheet lives for this one call, so its reference to the view can't outlast it.
void showUpgradeSheet(NestedView& view, const UpgradeBuildingDTO& offer) { UpgradeSheet(view).write(offer); }

UpgradeTownHallRenderer::UpgradeTownHallRenderer() {
    bindOptional("lblName", _lblName);
    bind("imgItem", _imgItem);
    bind("grpNotification", _grpNotification);
}

void UpgradeTownHallRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    // Cleared before the item is checked, so a row without a building keeps no picture of the last
    // one.
    _picture = nullptr;
    const auto* building = unboxed<BuildingDTO>(item);
    if (!building) return;
    if (_lblName) _lblName->setText(localized(building->definition->nameLoc()));
    _picture = BuildingThumbnail::into(_imgItem, building->texture);
    // Marks a building the player already has at least one of, as opposed to a kind they have none
    // of yet.
    _grpNotification->setVisible(building->currentCount > 0);
    // How many more may be built: 5 allowed and 3 standing gives 2.
    FactSheet(*view()).fill("lblNumber", {building->maxCount - building->currentCount});
}

}  // namespace brinvale
