#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/model/museum/MuseumVO.h"

namespace brinvale {

class BuildablesModel;
class MuseumLevelDefinition;
class SynchronizedTime;
class XmlNode;
struct BuildablesModelEvent;

struct MuseumModelEvent : Event {
    static constexpr std::string_view MUSEUM_UPGRADE = "MuseumModelEvent.MUSEUM_UPGRADE";  ///< level or capacity
    static constexpr std::string_view SHIPS_ADDED = "MuseumModelEvent.SHIPS_ADDED";
    static constexpr std::string_view PRODUCTION_UPDATE = "MuseumModelEvent.PRODUCTION_UPDATE";

    using Event::Event;
    std::vector<MuseumVO> ships;  ///< that were added
};

/// The ships that the player has given to the museum for good, and the coins that they earn there. They earn in cycles:
/// a few turns of equal length, each with the same coins for every ship. When the last turn is over the museum waits
/// until the player claims what there is, which begins the next cycle.
class MuseumModel : public ContextEventDispatcher {
public:
    /// Needs the city's buildings.
    void read(const XmlNode& reply);

    const std::vector<MuseumVO>& items() const { return _items; }
    std::int32_t itemsCount() const { return static_cast<std::int32_t>(_items.size()); }
    std::int32_t capacity() const { return _capacity; }
    /// 0 without a museum.
    std::int32_t museumLevel() const { return _museumLevel; }
    /// Of the current level when none is given; nothing for a level that the game data doesn't have.
    Ref<MuseumLevelDefinition> getLevelDefinition(std::int32_t level = -1) const;
    /// How many of a kind of ship are on show; with a list, only those that came from one of these sources.
    std::int32_t getShipDefIdCount(std::string_view defId,
                                   const std::optional<std::vector<std::string>>& sourceTypes = {}) const;

    /// Puts a ship on show. The first one begins a cycle.
    void addShip(Ref<ShipModel> ship);
    /// Begins the next cycle after a claim. What has passed of a turn counts for it.
    void startCycles();

    std::int32_t passedTurns() const { return _passedTurns; }
    bool isFinished() const { return _passedTurns == _turnCount; }
    bool hasProduction() const { return _passedTurns != 0; }
    std::int32_t productionAmount() const { return outputOf(_passedTurns); }
    std::int32_t maxProductAmount() const { return outputOf(_turnCount); }
    /// Seconds until the cycle ends; negative once it has.
    std::int64_t remainingSeconds() const;

private:
    void onBuildingsChanged(const BuildablesModelEvent& event);
    void updateLevel();
    void setStartTime(std::int64_t startTime);
    void updatePassedTurns();
    std::int32_t outputOf(std::int32_t turns) const;

    Ref<SynchronizedTime> _clock;
    Ref<BuildablesModel> _city;
    std::vector<Ref<MuseumLevelDefinition>> _levels;
    std::vector<MuseumVO> _items;
    std::int64_t _nextInstanceId = 1;
    std::int32_t _museumLevel = 0;
    std::int32_t _capacity = 0;

    std::int64_t _startTime = 0;  // server second; 0 when no cycle runs
    std::int32_t _passedTurns = 0;
    std::int32_t _turnCount = 0;
    std::int32_t _turnTime = 0;
    std::int32_t _outputPerTurn = 0;
};

}  // namespace brinvale
