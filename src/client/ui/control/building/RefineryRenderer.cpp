/*
 * Builds the rows of a refinery's product list and draws each of them. getListData gathers the
 * recipes of the present and later levels, listProducts hands them to the list together with a
 * shared context, and each row reads both in setData. The context decides whether a row informs,
 * compares with the next level or offers production. A press goes to the window as the recipe's
 * id.
 */
#include "client/ui/control/building/RefineryRenderer.h"

#include <set>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/game/utils/Utils.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

namespace {

void showIncrease(const FactSheet& sheet, const std::string& id, std::int32_t increase) {
    // The text is filled even when the increase is zero or negative, but then the label is hidden.
    sheet.fill(id, {Utils::formatNumber(increase)});
    sheet.show(id, increase > 0);
}

}  // namespace

// At level 2 with recipes 1 and 2, a level 3 that adds recipe 3 and a level 4 that adds recipe 4
// give four rows: 1 and 2 unlocked, 3 locked until level 3 and 4 until level 4. The rows point to
// recipes in the building's definition and don't own them.
std::vector<RefineryProductData> RefineryProductData::getListData(const BuildingModel& refinery) {
    const BuildingDefinition& definition = refinery.definition();
    const BuildingLevelDefinition* next = definition.getLevelDefinition(refinery.level() + 1);
    std::vector<RefineryProductData> rows;
    std::set<std::int32_t> seen;
    for (const auto& recipe : refinery.levelDefinition().production) {
        // The partner on the next level is nullptr at the top level, or if that level drops the
        // recipe.
        rows.push_back({UNLOCKED, &recipe, next ? next->getProductionById(recipe.id) : nullptr});
        seen.insert(recipe.id);
    }
    // The loop ends at the first level without a definition. A recipe is listed only at the level
    // where it first appears, since seen refuses its id afterwards.
    for (std::int32_t level = refinery.level() + 1; const auto* later = definition.getLevelDefinition(level); ++level)
        for (const auto& recipe : later->production)
            if (seen.insert(recipe.id).second) rows.push_back({level, &recipe});
    return rows;
}

void listProducts(ListControl& list, const BuildingModel& refinery, const RefineryContext& shared) {
    const auto products = RefineryProductData::getListData(refinery);
    // The context is set before the rows get their items, because setData gives up without it.
    list.setRendererContext(boxed(shared));
    list.setControlClass(rowOf<RefineryRenderer>);
    list.updateProviderPage(ListProvider::of(products | std::views::transform(boxed<RefineryProductData>)), 0);
}

void RefineryRenderer::create() { mapButton(_btnProduce, on<&RefineryRenderer::produce>(this)); }

void RefineryRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    const auto* product = unboxed<RefineryProductData>(item);
    const auto* shared = unboxed<RefineryContext>(rowContext());
    if (!product || !shared) return;
    const BuildingProductionDefinition& now = *product->currentProduct;
    const bool compares = shared->state == RefineryContext::UPGRADE && product->nextProduct;
    // Without a comparison the recipe is set against itself, so each difference below is 0 and no
    // increase shows.
    const BuildingProductionDefinition& next = compares ? *product->nextProduct : now;

    view()->setCurrentState(stateOf(*product, *shared));
    const FactSheet sheet(*view());
    sheet.icon("imgMaterial", now.materialDefId);
    sheet.text("lblMaterial", materialName(now.materialDefId));
    sheet.number("lblOutputAmount", now.amount);
    showIncrease(sheet, "lblOutputAmountAdd", next.amount - now.amount);
    sheet.time("lblTime", now.time);
    sheet.timeChange("lblTimeAdd", next.time - now.time);
    if (product->levelLock != RefineryProductData::UNLOCKED) sheet.fill("lblLevel", {toText(product->levelLock)});
    showInputs(*product, *shared);
}

void RefineryRenderer::showInputs(const RefineryProductData& product, const RefineryContext& shared) {
    const auto& inputs = product.currentProduct->inputs;
    // Only a comparison may leave an input out: one that has no partner on the next level.
    const bool compares = shared.state == RefineryContext::UPGRADE && product.nextProduct;
    const auto& nextInputs = compares ? product.nextProduct->inputs : inputs;
    for (std::size_t i = 0; i < 2; ++i) {
        const std::string name = "Mat" + std::to_string(i + 1);
        // An input needs a partner at the same position: with two inputs now and one on the next
        // level, only the first is shown. Outside a comparison both lists are the same one, so
        // nothing is dropped.
        const bool isUsed = i < std::min(inputs.size(), nextInputs.size());
        const PriceData amount = isUsed ? PriceData{inputs[i].defId, inputs[i].amount} : PriceData{};
        // Only a production marks what is short; information and comparison show plain amounts.
        const bool isMissing = isUsed && shared.state == RefineryContext::PRODUCTION && !isAtHand(inputs[i]);
        showAmount(*view(), name, isUsed ? &amount : nullptr, isMissing);
        showIncrease(FactSheet(*view()), "lbl" + name + "Add", isUsed ? nextInputs[i].amount - amount.amount : 0);
    }
}

const char* RefineryRenderer::stateOf(const RefineryProductData& product, const RefineryContext& shared) {
    if (product.levelLock != RefineryProductData::UNLOCKED)
        return product.levelLock - shared.level == 1 ? "UNLOCKED_NEXT_LEVEL" : "LOCKED";
    if (shared.state == RefineryContext::INFO) return "INFO";
    if (shared.state == RefineryContext::UPGRADE) return "UPGRADE";

    const BuildingProductionDefinition& recipe = *product.currentProduct;
    // The storage goes before the inputs: a row that lacks both room and materials speaks of the
    // storage.
    if (const StorageRoom room = storageRoomFor(recipe); room != StorageRoom::ENOUGH)
        return room == StorageRoom::NONE ? "MISSING_STORAGE" : "FULL_STORAGE";
    // The second input is asked first, so a row that lacks both says MISSING_MAT2. For a recipe of
    // up to two inputs, a failure after this line can only be the first.
    if (recipe.inputs.size() > 1 && !isAtHand(recipe.inputs[1])) return "MISSING_MAT2";
    return hasInputs(recipe) ? "default" : "MISSING_MAT1";
}

void RefineryRenderer::produce() {
    // The row doesn't check its own state; whether the product may start is left to the window.
    if (const auto* product = unboxed<RefineryProductData>(data())) tellWindow(product->currentProduct->id);
}

}  // namespace brinvale
