/*
 * Answers each question by filtering one list, which allForSale() builds anew from the run's
 * definitions on every call. Store ids are those for currentStorefront(), so storeIds() and
 * soldAs() agree as long as that stays the same.
 */
#include "client/service/payment/StoreCatalogue.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/config/Storefronts.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/live/StoreDefinition.h"

namespace brinvale {

namespace {

std::vector<Ref<StoreDefinition>> allForSale() {
    const auto* definitions = serviceOfRun<DefinitionsDatabase>();
    // Without definitions the list is empty, and so are the results of the methods below.
    if (!definitions) return {};
    auto all = definitions->listOf<StoreDefinition>(ObjectType::PRODUCT);
    std::ranges::move(definitions->listOf<StoreDefinition>(ObjectType::SPECIAL_PACK), std::back_inserter(all));
    return all;
}

}  // namespace

std::vector<std::string> StoreCatalogue::storeIds() {
    std::vector<std::string> ids;
    // Keeps the first of equal ids, so the order of the definitions stays. An empty id isn't
    // filtered out here.
    for (const auto& sold : allForSale())
        if (const std::string id = sold->inapp_id(currentStorefront()); !std::ranges::count(ids, id)) ids.push_back(id);
    return ids;
}

std::vector<Ref<StoreDefinition>> StoreCatalogue::soldAs(const std::string& storeId) {
    auto all = allForSale();
    std::erase_if(all, [&](const auto& sold) { return sold->inapp_id(currentStorefront()) != storeId; });
    return all;
}

std::vector<std::string> StoreCatalogue::productIdsOf(const std::string& storeId) {
    std::vector<std::string> ids;
    for (const auto& sold : soldAs(storeId)) ids.push_back(sold->productId());
    return ids;
}

}  // namespace brinvale
