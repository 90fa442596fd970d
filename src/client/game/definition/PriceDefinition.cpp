/*
 * Fills the material costs and the slots of a price from an element, and looks slots up again by
 * kind and id.
 */
#include "client/game/definition/PriceDefinition.h"

#include "client/game/definition/Definition.h"

namespace brinvale {

void PriceDefinition::updateMaterialPrice(const Item& element) {
    // The old list is replaced, not added to; an element without "materials" leaves it empty.
    materialPrice = element.list("materials", "material", [](const Item& material) {
        return PriceData{Definition::getValueString(material, "id"), Definition::getValueInt(material, "amount")};
    });
}

void PriceDefinition::updateValueSlots(const Item& element) {
    slots = element.list("slots", "slot", [](const Item& slot) {
        return SlotDefinition{Definition::getValueType(slot, "type"), Definition::getValueString(slot, "id"),
                              Definition::getValueInt(slot, "amount")};
    });
}

std::int32_t PriceDefinition::getSlotCount(ObjectType type, std::string_view defId) const {
    // The id "0" is no fallback: with only a "0" slot of that kind, asking for "7" gives 0.
    const auto slot =
        std::ranges::find_if(slots, [&](const SlotDefinition& s) { return s.typeId == type && s.defId == defId; });
    return slot == slots.end() ? 0 : slot->amount;
}

}  // namespace brinvale
