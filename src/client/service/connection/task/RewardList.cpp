/*
 * Appends one reward element after another to a growing XML text, and of() does so for a whole
 * span of generated rewards.
 */
#include "client/service/connection/task/RewardList.h"

#include "platform/Xml.h"

namespace brinvale {

RewardList& RewardList::add(std::string_view type, std::string_view definitionId, int amount) {
    const auto element = [this](std::string_view name, std::string_view value) {
        // Writes the value as it comes, so callers escape text first. The amount is a number and
        // needs no escaping.
        _markup.text.append("\n<").append(name).append(">").append(value).append("</").append(name).append(">");
    };
    // The form changes two tag names, type and id or object_type and def_id.
    const bool byType = _form == Form::TYPE_ID;
    _markup.text += "\n<reward>";
    element(byType ? "type" : "object_type", escapeXml(type));
    element(byType ? "id" : "def_id", escapeXml(definitionId));
    element("amount", toText(amount));
    _markup.text += "\n</reward>";
    return *this;
}

Markup RewardList::of(Form form, std::span<const Ref<GeneratedRewardData>> rewards) {
    RewardList list(form);
    for (const auto& reward : rewards) list.add(reward->objectTypeStr(), reward->defId(), reward->amount());
    return list.markup();
}

}  // namespace brinvale
