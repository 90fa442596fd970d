#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/Object.h"
#include "client/model/notification/NotificationItem.h"

namespace brinvale {

class MapLocationModel;
class NotificationModel;

/// One pass over the game that decides which badges there must be.
class BadgeRules {
public:
    explicit BadgeRules(NotificationModel& store);

    void apply();

private:
    void deleteOld();
    void cleanUpLocation(std::size_t index);
    void cleanUpCaptain(std::size_t index);

    void calculateAchievements();
    void calculateShips();
    void calculateBuildings();
    void calculateCaptains();
    void calculateWrecksAndSocialContracts();
    void calculateMapLocations();

    bool isActiveEvent(std::int32_t eventId) const;
    /// It belongs to an event that runs, or to no event and the new content.
    bool eventOrVersion(const INotification& target) const;
    /// Makes a badge that is due and was never there, and takes away one that isn't due.
    void settle(const INotification& target, bool isDue);

    NotificationModel& _store;
    std::vector<NotificationItem>& _items;
    std::int32_t _playerLevel;
    std::int64_t _now;
    std::vector<std::string> _activeEvents;
    std::vector<std::string> _hiredCaptains;  // their definition ids
};

}  // namespace brinvale
