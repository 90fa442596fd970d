#pragma once

#include <cstdint>

#include "base/Object.h"

namespace brinvale {

class DefinitionsDatabase;

/// Which content counts as new, from the definition named "Current".
class ContentSettings : public Object {
public:
    explicit ContentSettings(const DefinitionsDatabase& definitions);

    std::int32_t newContentVersion() const { return _newContentVersion; }
    /// The shop has new ships.
    bool newInShop() const { return _newInShop; }

private:
    std::int32_t _newContentVersion = 0;
    bool _newInShop = false;
};

}  // namespace brinvale
