#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/model/lost_treasures/LostTreasureModel.h"

namespace brinvale {

class SynchronizedTime;

struct LostTreasuresModelEvent : Event {
    static constexpr std::string_view ADDED = "LostTreasuresModelEvent.ADDED";

    explicit LostTreasuresModelEvent(Ref<LostTreasureModel> treasure) : Event(ADDED), treasure(std::move(treasure)) {}
    Ref<LostTreasureModel> treasure;
};

/// The player's lost treasures, of which one is open at a time. Which comes next is chosen here; the server is told.
class LostTreasuresModel : public ContextEventDispatcher {
public:
    /// Chooses a treasure when the login brings none that is open.
    void read(const XmlNode& reply);

    /// The one that is open, or nothing.
    Ref<LostTreasureModel> getTreasure() const;
    /// Unless one is open, lets the first float up that fits the level and the days for which the player was away.
    void addTreasureByLevel(std::int32_t playerLevel);

    // Each does nothing for a treasure that the player doesn't have.
    void startUnlocking(std::string_view defId, std::int64_t timestamp);
    /// After its last chest the treasure sinks. Until the next login it may come again.
    void collect(std::string_view defId);

private:
    Ref<LostTreasureModel> addTreasure(const Ref<LostTreasureDefinition>& definition, double seed,
                                       std::int32_t claimedChests);
    void updateTreasures();

    Ref<SynchronizedTime> _clock;
    OrderedMap<std::string, Ref<LostTreasureModel>> _treasures;
    std::vector<Ref<LostTreasureModel>> _unlocking;
};

}  // namespace brinvale
