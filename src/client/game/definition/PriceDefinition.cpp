#include "client/game/definition/PriceDefinition.h"

#include "client/game/definition/Definition.h"

namespace brinvale {

void PriceDefinition::updateMaterialPrice(const Item& element) {
    const XmlNodes materials = element.child("materials").children("material");
    materialPrice.clear();
    materialPrice.reserve(materials.size());
    for (const XmlNode material : materials)
        materialPrice.push_back(
            {Definition::getValueString(material, "id"), Definition::getValueInt(material, "amount")});
}

void PriceDefinition::updateValueSlots(const Item& element) {
    const XmlNodes entries = element.child("slots").children("slot");
    slots.clear();
    slots.reserve(entries.size());
    for (const XmlNode slot : entries)
        slots.push_back({Definition::getValueType(slot, "type"), Definition::getValueString(slot, "id"),
                         Definition::getValueInt(slot, "amount")});
}

std::int32_t PriceDefinition::getSlotCount(ObjectType type, std::string_view defId) const {
    const auto slot =
        std::ranges::find_if(slots, [&](const SlotDefinition& s) { return s.typeId == type && s.defId == defId; });
    return slot == slots.end() ? 0 : slot->amount;
}

}  // namespace brinvale
