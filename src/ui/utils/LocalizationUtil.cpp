#include "ui/utils/LocalizationUtil.h"

namespace brinvale {

std::string replaceSpecials(std::string text, const std::vector<Value>& values) {
    for (const Value& value : values) {
        if (value.isNone()) continue;
        const std::size_t place = text.find("%s");
        if (place == std::string::npos) break;
        text.replace(place, 2, value.asText());
    }
    return text;
}

}  // namespace brinvale
