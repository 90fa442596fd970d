/*
 * Checks the player's level, experience, payments and login days. The first test gives each row a
 * fresh player and sets the level that the server reports against the experience at hand. The
 * second logs in once, then changes the revenue and level and lets days go by.
 */
#include "CityRun.h"

using namespace brinvale;

using PlayerModelTest = CityRun;

TEST_F(PlayerModelTest, LevelsRiseByTheServersWordAndOnlyAsFarAsTheExperienceReaches) {
    // Experience is spent level by level: from 5 with 250, level 7 costs 100 + 120 and leaves 30,
    // while level 6 leaves 150. A lower reported level takes nothing away, 99 is one short of
    // level 6, and level 0 has no entry to rise by.
    struct {
        int level, xp, reported, newLevel;
        double newXp;
        const char* heard;
    } cases[] = {
        {5, 250, 7, 7, 30, "LEVEL_CHANGED LEVEL_CHANGED XP_CHANGED "},
        {5, 250, 6, 6, 150, "LEVEL_CHANGED XP_CHANGED "},
        {5, 250, 4, 5, 250, "XP_CHANGED "},
        {5, 99, 7, 5, 99, "XP_CHANGED "},
        {7, 9000, 9, 8, 8500, "LEVEL_CHANGED XP_CHANGED "},  // nobody knows what comes after level 8
        {0, 9000, 5, 0, 9000, "XP_CHANGED "},
    };
    for (const auto& c : cases) {
        const auto player = make<PlayerModel>();
        player->read(XmlDocument::parse("<xml><level>" + toText(c.level) + "</level></xml>", "reply"));
        listen(*player, {PlayerModelEvent::LEVEL_CHANGED, PlayerModelEvent::XP_CHANGED});
        player->updateXp(c.xp);
        EXPECT_EQ(player->level(), c.level) << "experience alone raises nobody";
        // Drops what updateXp() sent, so that only updateToLevel() is heard below.
        takeHeard();
        player->updateToLevel(c.reported);
        EXPECT_EQ(player->level(), c.newLevel) << c.level << " to " << c.reported;
        EXPECT_EQ(player->xp(), c.newXp);
        EXPECT_EQ(takeHeard(), c.heard);
    }
}

TEST_F(PlayerModelTest, KnowsWhoPlaysAndWhatTheyPaid) {
    login(
        "<daily_login>1,1,0,1</daily_login><rv>10.001</rv><payment_count>3</payment_count>"
        "<payment_maximum>9.99</payment_maximum><show_rating_popup/><first_name>Korvane_Player17</first_name>"
        "<payment><p price='99.99'/><p price='100'/><p price='100.5'/><p price='150'/></payment>"
        "<gift><item def_id='3'/><item def_id='1'/></gift><level>5</level>");
    PlayerModel& player = context().playerModel();
    EXPECT_EQ(player.loginCount(), 2);
    EXPECT_EQ(player.bigPacksBoughtIn2Months(), 1);
    EXPECT_EQ(player.showRatingPopupDelay(), 0);
    EXPECT_EQ(player.collectedGifts(), (std::vector<std::string>{"3", "1"}));
    EXPECT_EQ(player.firstName(), "KTBP008") << "the key, as there are no texts";
    // 10.001 / 3 gives 3.33 to two places; with 4.99 more it is 14.991 / 4, so 3.75.
    EXPECT_EQ(player.paymentAvg(), 3.33);
    player.addRevenue(4.99);
    EXPECT_EQ(player.paymentMax(), 9.99);
    EXPECT_EQ(player.paymentAvg(), 3.75);
    EXPECT_EQ(player.getGemsPriceByCheckIsFree(12), 0);
    player.updateXp(100);
    player.updateToLevel(6);
    EXPECT_EQ(player.getGemsPriceByCheckIsFree(12), 12);

    // NOW is 80000 seconds into its UTC day, which leaves 6400. The clock stops 5 seconds short,
    // and 6 more cross midnight.
    constexpr int TO_MIDNIGHT = SynchronizedTime::ONE_DAY_IN_SECONDS - NOW % SynchronizedTime::ONE_DAY_IN_SECONDS;
    skipSeconds(TO_MIDNIGHT - 5);
    EXPECT_EQ(player.loginCount(), 2);
    passSeconds(6);
    EXPECT_EQ(player.loginCount(), 1);
    skipSeconds(SynchronizedTime::ONE_DAY_IN_SECONDS);
    EXPECT_EQ(player.loginCount(), 0);
}
