#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace brinvale {

class PlayerModel;
class XmlNode;

/// One row of the friends' leaderboard.
class FriendVO {
public:
    /// Shown for a friend without a picture.
    static constexpr std::string_view JOHN_DOE_ICON = "21x19-john-doe-icon";

    static FriendVO parseItem(const XmlNode& item);
    /// The player's own row.
    static FriendVO fromPlayer(std::string myId, PlayerModel& playerModel);
    /// "John Doe" in place of a name that the portal has made up.
    static std::string shownName(std::string_view firstName);

    const std::string& id() const { return _id; }
    const std::string& firstName() const { return _firstName; }
    std::int32_t level() const { return _level; }
    std::int32_t xp() const { return _xp; }
    /// Ships, with those in the museum.
    std::int32_t shipSlotUsed() const { return _shipSlotUsed; }
    /// Not a number when the server names none.
    double coins() const { return _coins; }
    std::int32_t globalContracts() const { return _globalContracts; }
    // The ids at the social network, for the game and for the portal; empty when there is none.
    const std::string& gameFbId() const { return _gameFbId; }
    const std::string& portalFbId() const { return _portalFbId; }

    std::string toString() const { return "Friend " + _firstName + " (" + _id + ")"; }

private:
    std::string _id, _firstName;
    std::int32_t _level = 0;
    std::int32_t _xp = 0;
    std::int32_t _shipSlotUsed = 0;
    double _coins = 0;
    std::int32_t _globalContracts = 0;
    std::string _gameFbId, _portalFbId;
};

}  // namespace brinvale
