/*
 * Checks how timed events switch their content on and off, and how badges for ships, dealers and
 * captains are created, marked as seen and removed. The fixture defines the content that hangs on
 * event 7 or on content version 5, while the event itself is defined by the tests that need it,
 * before they enter. Tests then let time pass, raise the player's level or change the fleet, and
 * compare the models with the tasks sent. Both models also announce their changes, which listen()
 * and takeHeard() collect.
 */
#include "LiveRun.h"
#include "client/model/events/EventsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/shop/DTOUtil.h"

namespace brinvale::events_and_badges_test {

class Seasons : public LiveRun {
protected:
    Seasons() {
        define(ObjectType::BUILDING, R"(<item def_id='20' name='Pier' name_loc='YARD' type='big_workshop' hide='1'
                                              max_level='1'><levels><level/></levels></item>)");
        // Closes an item tag that each use opens, so all four ships share the yard as requirement
        // and a limit of two. Ships 1 and 2 are hidden and get no alert, 11 belongs to the event
        // and 12 is new content.
        const std::string rest =
            " name_loc='BRIG' req_type='building' req_id='20' max_count='2'><levels><level/></levels></item>";
        define(ObjectType::SHIP, "<item def_id='1' hide='1'" + rest + "<item def_id='2' hide='1'" + rest +
                                     "<item def_id='11' event_id='7'" + rest + "<item def_id='12' version_id='5'" +
                                     rest);
        define(ObjectType::DEALER,
               "<item def_id='4' event_id='7' contractor_id='0' global_contractor_id='0' outpost_id='0'/>");
    }
    // Start and end are seconds from NOW and may be negative. The event falls asleep 100 seconds
    // after its end. Level 0 leaves it open to any player.
    static void defineEvent(int start, int end, int level = 0) {
        define(ObjectType::EVENT, "<item def_id='7' barrel='2' dealers='4' start_time='" + in(start) + "' end_time='" +
                                      in(end) + "' sleep_time='" + in(end + 100) + "' player_level='" + toText(level) +
                                      "'/>");
    }
    static EventsModel& events() { return context().eventsModel(); }
    static NotificationModel& badges() { return context().notificationModel(); }
    static const ShipDefinition& shipKind(const char* id) {
        return *context().definitions().getDefinition<ShipDefinition>(ObjectType::SHIP, id);
    }
    // Writes a badge the way the login lists it. The model's own listing joins the same values
    // with underscores, as in info_ship_8_0_0_0.
    static std::string badge(const char* kind, const char* type, int id, int version = 0, int event = 0,
                             int state = 0) {
        return std::string("<item notif_type='") + kind + "' object_type='" + type + "' object_id='" + toText(id) +
               "' version='" + toText(version) + "' event='" + toText(event) + "' state='" + toText(state) + "'/>";
    }
    static constexpr const char* YARD = "<building><item def_id='20' inst_id='1' level='1'/></building>";
};

TEST_F(Seasons, AnEventBringsItsContentAndTakesItAway) {
    defineEvent(25, 100);
    enter(YARD);
    showScreens();
    sent();
    listen(events(), {EventsModelEvent::EVENTS_ACTIVATED, EventsModelEvent::EVENTS_DEACTIVATED});
    // Reads in this order: whether the event's dealer is hidden, how many ships its shop offers,
    // the level barrels ask for, and how many ship alerts belong to events.
    const auto state = [] {
        return toText(context().mapModel().getLocation("4", ObjectType::DEALER)->isHidden()) + " " +
               toText(static_cast<int>(DTOUtil::getShipDTO("7").size())) + " " +
               toText(context().barrels().getRequiredPlayerLevel()) + " " +
               toText(static_cast<int>(badges().countEventNotifications(NotificationType::ALERT, ObjectType::SHIP)));
    };

    // The event starts at 25, but the looks fall at 20 and 30, so nothing has changed at 29. Two
    // seconds later the look at 30 has found it.
    passSeconds(29);
    EXPECT_EQ(state(), "1 0 6 0") << "it is looked at every ten seconds";
    passSeconds(2);
    EXPECT_EQ(state(), "0 1 1 1");
    EXPECT_EQ(takeHeard(), "EVENTS_ACTIVATED ");
    EXPECT_EQ(sent(),
              "create_notification notif_type=alert object_type=dealer object_id=4 version=0 event=7 state=0\n"
              "create_notification notif_type=alert object_type=ship object_id=11 version=0 event=7 state=0\n");

    // This makes 121 seconds, past the end at 100 but before the sleep time at 200, so it is the
    // end that takes the content away.
    passSeconds(90);
    EXPECT_EQ(state(), "1 0 6 0");
    EXPECT_EQ(takeHeard(), "EVENTS_DEACTIVATED ");
    EXPECT_EQ(screens->takeNotes(), "themes; themes; ");
    EXPECT_EQ(sent(), "") << "the server isn't told of an event's badges";
}

TEST_F(Seasons, AnEventWaitsForThePlayersLevelAndIsActivatedOnce) {
    defineEvent(-5, 1000, 6);
    enter("");
    EXPECT_FALSE(events().getEvent("7"));
    // No time passes here, so the rise itself brings the event in without waiting for the next
    // look. The second rise must not activate it again.
    reachLevel(6);
    EXPECT_TRUE(events().isActive("7"));
    reachLevel(7);
    EXPECT_EQ(sent("activate_event"), "activate_event def_id=7\n");
}

TEST_F(Seasons, OneThatHasFallenAsleepWhileItWaitedNeverBegins) {
    defineEvent(5, 20, 6);
    enter("");
    // The look at 10 finds the event running but the player at level 5. After the skip it is
    // second 131, past the sleep time of 120, and the level no longer helps.
    passSeconds(11);
    EXPECT_FALSE(events().getEvent("7"));
    skipSeconds(120);
    reachLevel(6);
    EXPECT_FALSE(events().getEvent("7"));
}

TEST_F(Seasons, WhatTheLoginCallsActiveIsActiveUntilTheFirstLook) {
    defineEvent(-500, -400, 30);
    // Event 99 has no definition and is dropped. Event 7 is long over and asks for level 30, yet
    // the login's word counts until the look after ten seconds.
    enter("<active_event>99,7</active_event>");
    EXPECT_EQ(events().getActiveEventsDefId(), std::vector<std::string>{"7"});
    passSeconds(10.5);
    EXPECT_FALSE(events().isActive("7"));
}

TEST_F(Seasons, TheLoginsBadgesAreClearedOfWhatIsOldOrGone) {
    enter("<ship><item def_id='1' inst_id='8'/></ship><notification>" + badge("alert", "ship", 1, 3) +
          badge("alert", "ship", 2, 4) + badge("alert", "dealer", 4, 3) + badge("alert", "ship", 11, 0, 7) +
          badge("info", "ship", 8) + badge("info", "ship", 9) + badge("info", "ship", 10) +
          badge("alert", "wreck", 6, 0, 0, 1) + badge("alert", "teapot", 1) + badge("info", "captain", 2) +
          "</notification>");
    EXPECT_EQ(badges().listAllItems(), "info_ship_8_0_0_0");
    // Old versions go with one task per version, which covers both badges of version 3. Ships 9
    // and 10, which the player doesn't own, share one task. The event's badge and the unknown type
    // teapot vanish without a word to the server.
    EXPECT_EQ(sent(),
              "remove_notification notif_type= object_type= object_id=0 version=3 event=0 state=0\n"
              "remove_notification notif_type= object_type= object_id=0 version=4 event=0 state=0\n"
              "remove_notification notif_type=info object_type=captain object_id=2 version=0 event=0 state=0\n"
              "remove_notification notif_type=alert object_type=wreck object_id=6 version=0 event=0 state=1\n"
              "remove_notification notif_type=info object_type=ship object_id=10,9 version=0 event=0 state=0\n");
}

TEST_F(Seasons, ABadgeOfNewContentStaysAsSeenSoThatItDoesNotComeBack) {
    enter(YARD);
    EXPECT_EQ(badges().countContentNotifications(NotificationType::ALERT, ObjectType::SHIP), 1u);
    sent();
    listen(badges(), {NotificationModelEvent::UPDATE});
    const std::string update =
        "update_notification notif_type=alert object_type=ship object_id=12 version=5 event=0 state=";

    // Removing a badge of new content only sets its state to 1. Removing it again, creating it or
    // recalculating then changes nothing, and only the forced creation below brings it back with
    // state 0. Hence two tasks and two updates.
    badges().removeNotification(shipKind("12"));
    badges().removeNotification(shipKind("12"));
    badges().createNotification(shipKind("12"));
    badges().recalculate();
    EXPECT_FALSE(badges().hasNotification(shipKind("12")));
    badges().createNotification(shipKind("12"), true);
    EXPECT_EQ(sent(), update + "1\n" + update + "0\n");
    EXPECT_EQ(takeHeard(), "update update ");

    // A ship received as a reward doesn't count as bought, so the badge outlasts it.
    fleet().addShip("12", "reward");
    badges().recalculate();
    EXPECT_TRUE(badges().hasNotification(shipKind("12")));
    fleet().addShip("12", "shop");
    badges().recalculate();
    EXPECT_FALSE(badges().hasNotification(shipKind("12"))) << "who has bought one has seen it";
}

TEST_F(Seasons, APlainBadgeGivesWayToOneThatNamesItsVersion) {
    enter("<notification>" + badge("alert", "ship", 12) + "</notification>");
    // The new badge takes version 5 from the ship's definition, and the one with version 0 is
    // removed after it has been created.
    badges().createNotification(shipKind("12"));
    passSeconds(0.1);
    EXPECT_EQ(sent(),
              "create_notification notif_type=alert object_type=ship object_id=12 version=5 event=0 state=0\n"
              "remove_notification notif_type=alert object_type=ship object_id=12 version=0 event=0 state=0\n");
}

TEST_F(Seasons, TheShipyardBadgesWhatItCanBuildAndTheDepotWhatLiesInIt) {
    // Replaces the fixture's hidden ship 2 with one that the shop shows and that takes 9 slots.
    define(ObjectType::SHIP, R"(<item def_id='2' slot_usage='9' name_loc='BRIG' req_type='building' req_id='20'
                                      max_count='2'><levels><level/></levels></item>)");
    enter("");
    EXPECT_EQ(badges().listAllItems(), "");
    city().addBuilding("20", true, {.dispatchAdded = true});
    fleet().addShip("1", "shop");
    fleet().addShip("2", "shop");
    // An info badge carries the id of an owned ship, an alert that of a definition. Ship 2 keeps
    // its alert because one bought of two leaves room for another.
    EXPECT_EQ(badges().listAllItems(), "info_ship_101_0_0_0\nalert_ship_2_0_0_0\nalert_ship_12_5_0_0");
}

}  // namespace brinvale::events_and_badges_test
