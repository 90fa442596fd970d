#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/dispatcher/ContextEventDispatcher.h"

namespace brinvale {

class LevelupDefinition;
class SynchronizedTime;
class XmlNode;

struct PlayerModelEvent : Event {
    static constexpr std::string_view LEVEL_CHANGED = "PlayerModelEvent.LEVEL_CHANGED";  ///< once for every level
    static constexpr std::string_view XP_CHANGED = "PlayerModelEvent.XP_CHANGED";
    static constexpr std::string_view REVENUE_CHANGED = "PlayerModelEvent.REVENUE_CHANGED";
    static constexpr std::string_view NEWS_COUNT_CHANGED = "PlayerModelEvent.NEWS_COUNT_CHANGED";
    static constexpr std::string_view GIFT_COLLECTED = "PlayerModelEvent.GIFT_COLLECTED";
    static constexpr std::string_view LOGIN_COUNT_CHANGED = "PlayerModelEvent.LOGIN_COUNT_CHANGED";

    using Event::Event;
    std::int32_t currentLevel = 0;
    std::int32_t rewardLevel = 0;  ///< the level that was completed
};

/// A vintage offer that the server keeps for the player.
struct VintageOfferServerData {
    std::string defId;
    std::string objectId;
    std::int32_t level = 0;
};

/// Who plays, and how far they have come. Experience grows with what the player does; a level rises only by the
/// server's word, and only when the experience suffices.
class PlayerModel : public ContextEventDispatcher {
public:
    /// Takes everything from the reply to the game login.
    void read(const XmlNode& reply);

    /// Experience within the current level.
    double xp() const { return _xp; }
    std::int32_t level() const { return _level; }
    void updateXp(std::int32_t gained);
    /// Climbs to the level that the server reports, as far as the experience reaches.
    void updateToLevel(std::int32_t reported);
    /// Climbs the rest of that way, for experience that the server had booked before the player got it.
    void catchUpOnLevels() { updateToLevel(_reportedLevel); }

    // What the current level's definition says. A level without one is never completed.
    double xpNext() const { return _xpNext; }
    std::int32_t medianCapacity() const { return _medianCapacity; }
    std::int32_t medianCrew() const { return _medianCrew; }
    /// Nothing for a level that the game data doesn't have.
    static Ref<LevelupDefinition> getDefinitionForLevel(std::int32_t level);
    bool isOnLastLevel() const { return !getDefinitionForLevel(_level + 1); }

    /// The last level whose rewards the player has got. It stays behind while the window of a new level waits.
    std::int32_t claimedLevel() const { return _claimedLevel; }
    void setClaimedLevel(std::int32_t level) { _claimedLevel = level; }

    const std::string& pid() const { return _pid; }
    /// A player who hasn't chosen a name gets one in their language.
    const std::string& firstName();
    const std::string& gameFbId() const { return _gameFbId; }
    const std::string& portalId() const { return _portalId; }
    bool hasPortalAccount() const { return !_portalEmail.empty() || !_portalId.empty(); }
    const std::string& freshdeskUrl() const { return _freshdeskUrl; }
    /// Server second from which the days of lost treasures are counted.
    double lastRegen() const { return _lastRegen; }

    std::int32_t newsCount() const { return _newsCount; }
    void setNewsCount(std::int32_t count);

    // What the player has paid, for the choice of offers. US dollars.
    const std::string& playerCurrency() const { return _playerCurrency; }
    double revenue() const { return _revenue; }
    double paymentMax() const { return _paymentMax; }
    double paymentAvg() const;
    double paymentTwm() const { return _paymentTwm; }  ///< the server's figure for the last two months
    double paymentTwmCount() const { return _paymentTwmCount; }
    std::int32_t bigPacksBoughtIn2Months() const { return _bigPacksBoughtIn2Months; }
    const std::optional<std::string>& segment() const { return _segment; }
    void addRevenue(double price);

    /// Logins of the days before today.
    std::int32_t loginCount() const { return _loginCount; }

    const std::vector<std::string>& collectedGifts() const { return _collectedGifts; }
    void collectGift(std::string giftId);

    /// Nothing once the offers have taken them over.
    const std::optional<std::vector<VintageOfferServerData>>& vintageOffers() const { return _vintageOffers; }
    void clearVintageOffers() { _vintageOffers.reset(); }

    /// Seconds until the player is asked for a rating; -1 for never.
    std::int32_t showRatingPopupDelay() const { return _showRatingPopupDelay; }
    /// New buildings appear in the new graphics.
    bool newBuildings() const { return _newBuildings; }
    /// The id of the window that shows the fleet.
    std::string_view fleetID() const { return _newFleet ? "fleetOverview2" : "fleetOverview"; }

    /// Beginners hurry for free.
    bool checkIsFreeGems() const;
    std::int32_t getGemsPriceByCheckIsFree(std::int32_t gems) const { return checkIsFreeGems() ? 0 : gems; }
    std::string getGemsTextByCheckIsFree(std::string text) const;

private:
    void takeLevelValues();
    void countLogins();
    void onMidnight();

    Ref<SynchronizedTime> _clock;

    double _xp = 0;
    std::int32_t _level = 0, _reportedLevel = 0;
    double _xpNext = 0;
    std::int32_t _medianCapacity = 0;
    std::int32_t _medianCrew = 0;
    std::int32_t _claimedLevel = 0;

    std::string _pid, _firstName, _gameFbId, _portalId, _portalEmail, _freshdeskUrl;
    double _lastRegen = 0;
    std::int32_t _newsCount = 0;

    std::string _playerCurrency;
    double _revenue = 0;
    double _paymentMax = 0;
    double _paymentCount = 0;
    double _paymentTwm = 0;
    double _paymentTwmCount = 0;
    std::int32_t _bigPacksBoughtIn2Months = 0;
    std::optional<std::string> _segment;

    std::vector<std::int32_t> _dailyLogins;  // the oldest day first, today last
    std::int32_t _loginCount = 0;
    std::vector<std::string> _collectedGifts;
    std::optional<std::vector<VintageOfferServerData>> _vintageOffers;
    std::int32_t _showRatingPopupDelay = -1;
    bool _newBuildings = false;
    bool _newFleet = false;
};

}  // namespace brinvale
