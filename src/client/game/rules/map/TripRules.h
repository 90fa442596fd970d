#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "client/game/rules/CaptainBonus.h"
#include "client/game/rules/map/Errand.h"

namespace brinvale {

/// What a ship would take and bring if it left for a place now, or why it can't.
struct Trip {
    enum State {
        READY,
        LOCKED,      ///< the player's level is too low
        COMPLETE,    ///< the goal is reached, and its reward waits
        ON_THE_WAY,  ///< the ships that have left will reach it
        NO_STORAGE,
        STORAGE_FULL,
        NO_SHIP,
        NO_TRADE,
        NO_SAILORS,
        NO_MATERIAL,
        NO_SAILORS_OR_MATERIAL,
    };

    bool canSend() const { return state == READY; }
    bool lacksSailors() const { return state == NO_SAILORS || state == NO_SAILORS_OR_MATERIAL; }
    bool lacksMaterial() const { return state == NO_MATERIAL || state == NO_SAILORS_OR_MATERIAL; }
    /// Nothing speaks against it but, perhaps, the player's stock.
    bool isLoaded() const { return canSend() || lacksSailors() || lacksMaterial(); }
    std::int32_t load() const { return capacityUsed + capacityUsedBonus; }

    State state = NO_SHIP;
    std::int32_t capacityUsed = 0;       ///< what the ship carries by itself
    std::int32_t capacityUsedBonus = 0;  ///< and thanks to its captain
    std::int32_t sailors = 0;            ///< who leave the city
    /// Of what the trip costs; where sailors are the goods, of what the ship could take. Then it may sail without them.
    std::int32_t missingSailors = 0;
};

/// What the player has to send.
struct TripMeans {
    std::optional<Errand::Ship> ship;  ///< none while none is chosen
    CaptainBonus captain;
    double sailors = 0;
    double stock = 0;  ///< of the material that the place asks for
};

struct TripGoal {
    /// What is neither there nor on the way.
    double left() const { return static_cast<double>(amount) - progress - onTheWay; }

    std::int32_t amount = 0;
    std::int32_t progress = 0;
    std::int32_t onTheWay = 0;
};

struct TripStorage {
    std::int32_t capacity = 0;  ///< 0 while none is built
    double taken = 0;           ///< by what is in stock, on its way home and in production
};

/// One function for each kind of place.
struct TripRules {
    /// A contractor, a global one or a friend, who asks for a material or for sailors.
    static Trip toContract(const TripMeans& means, const Errand& errand, const TripGoal& goal);
    static Trip toOutpost(const TripMeans& means, const TripGoal& goal, bool hasLevel);

    struct Site {
        Errand errand;
        std::string_view materialId;
        std::optional<TripGoal> goal;        ///< none where it yields without limit
        std::optional<TripStorage> storage;  ///< none where its material takes no room
        bool isComplete = false;
    };
    static Trip toSite(const TripMeans& means, const Site& site);

    /// A wreck or a treasure; one ship is enough.
    static Trip toChest(const TripMeans& means, std::int32_t sailors, bool isShipOnTheWay);
    /// The errand's factor is the load for one unit of capacity.
    static Trip toMarketplace(const TripMeans& means, const Errand& errand);
    /// The errand's factor is the input for one unit; the load is the input. What leaves the storage makes room in it.
    static Trip toDealer(const TripMeans& means, const Errand& errand, const TripStorage& storage,
                         bool isInputCommodity);
};

/// The track along which a global contractor's milestones stand, each on a marker.
struct MilestoneTrack {
    static constexpr double MARKERS[] = {104, 260, 416, 572, 728};

    /// Where so many milestones end.
    static double length(std::size_t milestones);
    /// How far it is filled.
    double position() const;
    /// Of the way to the next milestone; never 0.
    std::int32_t percent() const;

    std::vector<std::int32_t> goals;  ///< each counted from the beginning
    std::int32_t confirmed = 0;
    std::int32_t progress = 0;
};

}  // namespace brinvale
