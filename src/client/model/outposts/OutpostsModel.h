#pragma once

#include <limits>
#include <optional>

#include "client/model/map/LocationRegistry.h"
#include "client/model/outposts/FogModel.h"
#include "client/model/outposts/OutpostModel.h"
#include "client/model/wreck_and_treasure/ShiptreasureModel.h"

namespace brinvale {

struct OutpostsModelEvent : Event {
    static constexpr std::string_view OUTPOST_UPDATED = "OutpostsModelEvent.OUTPOST_UPDATED";
    static constexpr std::string_view OUTPOST_CONFIRMED = "OutpostsModelEvent.OUTPOST_CONFIRMED";
    static constexpr std::string_view ADDED_OUTPOSTS = "OutpostsModelEvent.ADDED_OUTPOSTS";
    static constexpr std::string_view HIDDED_OUTPOSTS = "OutpostsModelEvent.HIDDED_OUTPOSTS";
    static constexpr std::string_view UNLOCKED_OUTPOSTS = "OutpostsModelEvent.UNLOCKED_OUTPOSTS";
    static constexpr std::string_view UNHIDED_OUTPOSTS = "OutpostsModelEvent.UNHIDED_OUTPOSTS";
    static constexpr std::string_view ADDED_SHIPTREASURES = "OutpostsModelEvent.ADDED_SHIPTREASURES";
    static constexpr std::string_view HIDDED_SHIPTREASURES = "OutpostsModelEvent.HIDDED_SHIPTREASURES";

    OutpostsModelEvent(std::string_view type, std::vector<Ref<OutpostModel>> outposts)
        : Event(type), outposts(std::move(outposts)) {}
    OutpostsModelEvent(std::string_view type, std::vector<Ref<ShiptreasureModel>> shiptreasures)
        : Event(type), shiptreasures(std::move(shiptreasures)) {}

    std::vector<Ref<OutpostModel>> outposts;
    std::vector<Ref<ShiptreasureModel>> shiptreasures;
    std::vector<std::string> fogKeys;  ///< what a confirmed outpost has lifted
    std::vector<Ref<FogModel>> fog;    ///< what hidden outposts have covered again
};

/// The outposts, the fog that they lift and the treasures that lie behind them.
class OutpostsModel : public EventDispatcher {
public:
    // From the reply to the game login, in this order. Nobody is told.
    void initFog();
    void initOutposts(const XmlNode& reply);
    void initShiptreasures(const XmlNode& reply);

    /// Adds those of the outposts (without ids: of all) whose requirements are met. Those that are here already are
    /// hidden and locked anew, and the finished ones lift their fog.
    void addOutposts(const std::optional<DefIds>& defIds = std::nullopt, bool dispatchAdded = true);
    Ref<OutpostModel> getOutpost(std::string_view defId) const { return _outposts.find(defId); }
    std::vector<Ref<OutpostModel>> getOutposts() const { return _outposts.all(); }
    /// So many sailors have arrived.
    void updateOutpost(std::string_view defId, std::int32_t value);
    void confirmOutpost(std::string_view defId);
    /// Their fog comes back, and stays until the next login.
    void hideOutposts(const DefIds& defIds);
    void unhideOutposts(const DefIds& defIds);

    /// In the order in which it is drawn.
    std::vector<Ref<FogModel>> getFog() const;
    void setFogVisibility(bool visible);

    void addShiptreasures(const std::optional<DefIds>& defIds = std::nullopt, bool dispatchAdded = true);
    /// Every "item" says what one treasure holds.
    void addShiptreasureRewards(const XmlNode& treasures);
    Ref<ShiptreasureModel> getShiptreasure(std::string_view defId) const { return _shiptreasures.find(defId); }
    std::vector<Ref<ShiptreasureModel>> getShiptreasures() const { return _shiptreasures.all(); }
    /// They are done, too.
    void hideShiptreasures(const DefIds& defIds);

    /// An outpost's route goes by the player's level, a treasure's by the sailors.
    void showPathsForSailorsCount(std::int32_t sailorsCount = std::numeric_limits<std::int32_t>::max(),
                                  std::int32_t playerLevel = std::numeric_limits<std::int32_t>::max());
    /// An empty id shows all.
    void showPathForLocation(std::string_view uniqueId, ObjectType objectType);

private:
    std::vector<Ref<FogModel>> setFogUnlocked(const OutpostModel& outpost, bool isUnlocked);
    void awaitUnlock();
    void checkLockedOutposts();

    OrderedMap<std::string, Ref<FogModel>> _fog;
    LocationRegistry<OutpostModel> _outposts;
    LocationRegistry<ShiptreasureModel> _shiptreasures;
};

}  // namespace brinvale
