#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"

namespace brinvale {

/// What selects among a package's style sheets, such as "loca" with the player's language.
class UIFactoryVars {
public:
    /// An empty value removes the variable.
    void setValue(const std::string& name, std::string value) {
        if (value.empty())
            _values.erase(name);
        else
            _values.set(name, std::move(value));
    }

    /// Whether the variable is set to one of the values.
    bool isValid(std::string_view name, const std::vector<std::string>& values) const {
        const std::string* value = _values.find(name);
        return value && std::find(values.begin(), values.end(), *value) != values.end();
    }

private:
    OrderedMap<std::string, std::string> _values;
};

}  // namespace brinvale
