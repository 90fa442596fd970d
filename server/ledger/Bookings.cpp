/*
 * Gathers the bookings of the features into one table, built on the first call and shared as a
 * constant from then on. The steps and counters are vectors, so the order of the calls below is
 * also the order in which features append to them.
 */
#include "server/ledger/Bookings.h"

namespace brinvale {

const Bookings& Bookings::all() {
    static const Bookings all = [] {
        Bookings bookings;
        addPlayerBookings(bookings);
        addCityBookings(bookings);
        addPaymentBookings(bookings);
        addMuseumBookings(bookings);
        addShipBookings(bookings);
        addVoyageBookings(bookings);
        addBoatBookings(bookings);
        addCaptainBookings(bookings);
        addPlaceBookings(bookings);
        addGlobalContractBookings(bookings);
        addWreckBookings(bookings);
        addSocialBookings(bookings);
        addEventBookings(bookings);
        addBadgeBookings(bookings);
        addAchievementBookings(bookings);
        addQuestBookings(bookings);
        addOfferBookings(bookings);
        addRewardBookings(bookings);
        return bookings;
    }();
    return all;
}

}  // namespace brinvale
