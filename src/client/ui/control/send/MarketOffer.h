#pragma once

#include <map>
#include <string>
#include <vector>

namespace brinvale {

class MarketplaceDefinition;
struct MarketplaceOutputDefinition;

/// What a marketplace buys from this player now.
class MarketOffer {
public:
    struct Input {
        /// The last exchange that pays in the same as that one; else the first.
        int exchangeLike(const MarketplaceOutputDefinition* other) const;

        std::string materialId;
        std::vector<const MarketplaceOutputDefinition*> exchanges;
        bool isOfEvent = false;
        bool isOfActiveEvent = false;
        /// The player had none when the offer first looked, and its contractor isn't done.
        bool missesContractor = false;
    };

    /// Looks at the stock and the events anew.
    void update(const MarketplaceDefinition& marketplace);
    /// Those of events first, those that miss their contractor last.
    const std::vector<Input>& inputs() const { return _inputs; }

private:
    void add(const MarketplaceOutputDefinition& exchange, bool isEventActive);

    std::vector<Input> _inputs;
    std::map<std::string, bool> _missingContractors;  // by material
};

}  // namespace brinvale
