#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "platform/Xml.h"

namespace brinvale {

/// What the player should own once the server has applied a collection. The server tells what it has counted itself;
/// differences are reported, never corrected.
class StateSnapshot {
public:
    struct Captain {
        int charges;
        std::string defId;
        std::string type;  ///< empty when unknown
    };

    int level = 0;
    int xp = 0;
    double sailors = 0;

    void addMaterial(const std::string& id, double amount) { _materials[id] += amount; }
    /// Not-a-number for a material that the player hasn't got.
    double materialAmount(std::string_view id) const;
    void addCaptain(const std::string& objectId, Captain captain) { _captains.set(objectId, std::move(captain)); }
    const Captain* captain(std::string_view objectId) const { return _captains.find(objectId); }

    /// Climbs the levels for which the experience suffices, as the server will. `xpOf` gives what completes a level,
    /// the largest real after the last one.
    void climb(double xpNext, const std::function<double(int level)>& xpOf);

    /// What the push itself says, for a collection that left without a snapshot.
    static StateSnapshot ofPush(const XmlNode& push, int playerLevel);

    /// A line for each thing that the server counts differently; empty when all is well. `playerLevel` is the level
    /// after the push was applied.
    std::string compare(const XmlNode& push, int playerLevel) const;

private:
    OrderedMap<std::string, double> _materials;
    OrderedMap<std::string, Captain> _captains;
};

}  // namespace brinvale
