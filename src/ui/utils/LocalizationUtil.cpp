/*
 * Fills the placeholders of a text value by value; a value that is none uses up no placeholder.
 */
#include "ui/utils/LocalizationUtil.h"

#include "ui/utils/StringUtils.h"

namespace brinvale {

std::string replaceSpecials(std::string text, const std::vector<Value>& values) {
    for (const Value& value : values)
        if (!value.isNone()) text = StringUtils::replaceOnce(std::move(text), "%s", value.asText());
    return text;
}

}  // namespace brinvale
