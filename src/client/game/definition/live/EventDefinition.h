#pragma once

#include "client/game/definition/Definition.h"

namespace brinvale {

/// A seasonal event: when it runs, and what comes and goes with it. Times are seconds of the server's clock.
class EventDefinition : public Definition {
public:
    /// Definition ids; an event that brings none of a kind has no list.
    using Ids = std::optional<std::vector<std::string>>;

    /// The event id of everything that belongs to no event.
    static constexpr std::string_view NONE = "0";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::int64_t startTime() const { return _startTime; }
    std::int64_t endTime() const { return _endTime; }
    /// From here on the event is ignored altogether.
    std::int64_t sleepTime() const { return _sleepTime; }
    /// The lowest level that may take part.
    std::int32_t playerLevel() const { return _playerLevel; }
    const std::string& nameLoc() const { return _nameLoc; }
    /// The barrels that float up meanwhile; "0" for the usual ones.
    const std::string& barrel() const { return _barrel; }
    /// Ships can be upgraded for tokens.
    bool tokenUpgrade() const { return _tokenUpgrade; }
    // The suffixes of its themes.
    const std::string& city() const { return _city; }
    const std::string& map() const { return _map; }

    const Ids& contractors() const { return _contractors; }
    const Ids& upgradeables() const { return _upgradeables; }
    const Ids& dealers() const { return _dealers; }
    const Ids& outposts() const { return _outposts; }
    const Ids& shiptreasures() const { return _shiptreasures; }
    const Ids& globalContractors() const { return _globalContractors; }
    const Ids& crossroads() const { return _crossroads; }

private:
    std::int64_t _startTime = 0;
    std::int64_t _endTime = 0;
    std::int64_t _sleepTime = 0;
    std::int32_t _playerLevel = 0;
    std::string _nameLoc;
    std::string _barrel;
    bool _tokenUpgrade = false;
    std::string _city;
    std::string _map;
    Ids _contractors, _upgradeables, _dealers, _outposts, _shiptreasures, _globalContractors, _crossroads;
};

}  // namespace brinvale
