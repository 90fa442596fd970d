#pragma once

#include <cstdint>
#include <vector>

#include "ui/base/Behaviours.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class BuildingModel;
class ListControl;
struct BuildingProductionDefinition;

/// What all rows of a list of the refinery's products share.
struct RefineryContext {
    enum Mode { PRODUCTION = 1, INFO, UPGRADE };

    std::int32_t level = 0;  ///< with the refinery's, the products of the next level aren't shown as locked
    Mode state = PRODUCTION;
};

/// One product. The recipes belong to the building's definition.
struct RefineryProductData {
    static constexpr std::int32_t UNLOCKED = -1;

    /// Today's products, then each later one once, at the first level that offers it.
    static std::vector<RefineryProductData> getListData(const BuildingModel& refinery);

    std::int32_t levelLock = UNLOCKED;
    const BuildingProductionDefinition* currentProduct = nullptr;
    const BuildingProductionDefinition* nextProduct = nullptr;  ///< the same one level higher, if it has that
};

/// Fills a list with the refinery's products, from its first page.
void listProducts(ListControl& list, const BuildingModel& refinery, const RefineryContext& shared);

/// A product's row. It tells its window the id of the product that the player chooses.
class RefineryRenderer : public BaseListController {
public:
    RefineryRenderer() { bind("btnProduce", _btnProduce); }
    void create() override;
    void setData(const Value& item) override;

private:
    void showInputs(const RefineryProductData& product, const RefineryContext& shared);
    static const char* stateOf(const RefineryProductData& product, const RefineryContext& shared);
    void produce();

    Component<IHaveInteraction> _btnProduce;
};

}  // namespace brinvale
