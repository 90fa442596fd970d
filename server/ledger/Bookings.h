#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/game/enum/ObjectType.h"

namespace brinvale {

class Entry;
class Ledger;
class XmlNode;

/// Something that the player has done, as achievements and quests count it.
struct Deed {
    std::string_view action;
    ObjectType type;
    std::string_view defId;
    double amount = 1;
};

/// What the server does to a player's ledger, and when. Each feature has one file of short functions, and one function
/// that enters them here.
struct Bookings {
    using Booking = std::function<void(Ledger&, const Entry&)>;
    using Step = std::function<void(Ledger&)>;
    using Table = std::map<std::string, Booking, std::less<>>;

    /// Tasks by their action, and those of the action "purchase" by their type.
    Table actions, purchases;

    /// Before a login is answered.
    std::vector<Step> atLogin;
    /// After a collection's last task, once the level stands.
    std::vector<Step> afterCollection;
    /// They hear Ledger::count().
    std::vector<std::function<void(Ledger&, const Deed&)>> counters;
    /// How Ledger::grant() gives one thing of a kind that has rows of its own: a ship, a captain.
    std::map<ObjectType::Kind, std::function<void(Ledger&, std::string_view defId)>> grants;
    /// What an element grants that was pushed by hand, by its name.
    std::map<std::string, std::function<void(Ledger&, const XmlNode&)>, std::less<>> pushes;

    /// Those of all features.
    static const Bookings& all();
};

void addPlayerBookings(Bookings& bookings);
void addCityBookings(Bookings& bookings);
void addPaymentBookings(Bookings& bookings);
void addMuseumBookings(Bookings& bookings);
void addShipBookings(Bookings& bookings);
void addVoyageBookings(Bookings& bookings);
void addBoatBookings(Bookings& bookings);
void addCaptainBookings(Bookings& bookings);
void addPlaceBookings(Bookings& bookings);
void addGlobalContractBookings(Bookings& bookings);
void addWreckBookings(Bookings& bookings);
void addSocialBookings(Bookings& bookings);
void addAchievementBookings(Bookings& bookings);
void addBadgeBookings(Bookings& bookings);
void addEventBookings(Bookings& bookings);
void addOfferBookings(Bookings& bookings);
void addQuestBookings(Bookings& bookings);
void addRewardBookings(Bookings& bookings);

}  // namespace brinvale
