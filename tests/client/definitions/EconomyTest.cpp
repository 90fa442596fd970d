/*
 * Holds the game's sums to fixed numbers: costs, crews, the growth of captains, curves read from
 * definitions, the random generator and the rewards rolled with it. Parameters and seed are shared
 * by the process, so the order of calls matters: a test that needs certain random numbers sets the
 * seed first or starts from the initial one. The curves take their formula from XML and their x
 * from the player's values.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/EquationDefinition.h"
#include "client/game/definition/RewardDefinition.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/rules/GeneratedReward.h"
#include "client/game/rules/PseudoRandom.h"

namespace brinvale {
namespace {

using Economy = BussinessEquation;

constexpr double NONE = std::numeric_limits<double>::quiet_NaN();

class EconomyTest : public testing::Test {
protected:
    // Without this, the parameters from readSettings and the last seed would leak into the next
    // test, and DiceFallAsOnTheServer would not start at 87981.
    void TearDown() override { ProcessState::reset(); }

    static void readSettings(const std::string& pairs) {
        const auto definitions = make<DefinitionsDatabase>();
        const std::string file = "<data><item><def_id>1</def_id><pairs>" + pairs + "</pairs></item></data>";
        definitions->updateData(XmlDocument::parse(file, "settings"), ObjectType::SETTINGS);
        Economy::init(*definitions);
    }

    // Turns a text such as "a=2 x_offset=1" into variable elements: the first part ends at
    // position 3, so the next starts at 4. No blank follows the last part, so find gives npos and
    // the size of the text takes its place, which also ends the loop.
    static double curve(const std::string& fields, const std::string& variables, double seed = 0) {
        std::string item = "<item>" + fields + "<variables>";
        for (std::size_t at = 0; at < variables.size();) {
            const auto equals = variables.find('=', at);
            const auto end = std::min(variables.find(' ', at), variables.size());
            item += "<variable><name>" + variables.substr(at, equals - at) + "</name><value>" +
                    variables.substr(equals + 1, end - equals - 1) + "</value></variable>";
            at = end + 1;
        }
        const auto equation = make<EquationDefinition>();
        equation->initBy(XmlDocument::parse(item + "</variables></item>", "equation"), ObjectType::EQUATION, "1");
        // The field value_x picks one of these: 9 for player_level, 10 for capacity_median, 3 for
        // crew_median.
        return Economy::getFunctionValue(*equation, seed, {.level = 9, .medianCapacity = 10, .medianCrew = 3});
    }
};

TEST_F(EconomyTest, WaitingIsBoughtOff) {
    const struct {
        int seconds, building, ship, refresh;
    } cases[] = {{-10, 0, 0, 0}, {0, 0, 0, 0}, {1, 1, 1, 1}, {60, 2, 1, 2}, {3600, 18, 5, 25}, {86400, 92, 32, 130}};
    for (const auto& c : cases) {
        EXPECT_EQ(Economy::getBuildingSpeedupCost(c.seconds), c.building) << c.seconds;
        EXPECT_EQ(Economy::getShipSpeedupCost(c.seconds), c.ship) << c.seconds;
        EXPECT_EQ(Economy::getRefreshSpeedupCost(c.seconds), c.refresh) << c.seconds;
    }
}

TEST_F(EconomyTest, VoyagesNeedSailorsAndTeach) {
    EXPECT_EQ(std::ceil(Economy::calculateXPFor(10, 100, 3600, 12)), 45);
    // One gem covers up to 13 sailors, and the 14th starts the second.
    for (const auto& [sailors, gems] : {std::pair{0, 0}, {1, 1}, {13, 1}, {14, 2}})
        EXPECT_EQ(Economy::gemsForSailors(sailors), gems) << sailors;
    // The pairs stand on either side of a step, such as 15 and 16 or 110 and 111, where a
    // comparison that is off by one would show.
    for (const auto& [level, sailors] :
         {std::pair{1, 5}, {15, 5}, {16, 10}, {50, 40}, {100, 90}, {101, 95}, {110, 95}, {111, 100}, {400, 100}})
        EXPECT_EQ(Economy::getSailorsForTreasure(level), sailors) << level;
    for (const auto& [level, sailors] : {std::pair{1, 10}, {10, 10}, {11, 15}, {100, 55}, {290, 150}, {400, 150}})
        EXPECT_EQ(Economy::getSailorsForGlobalContractor(level), sailors) << level;

    // The second number counts in thousandths, and the result goes up to the next ten: 12345 × 20
    // / 1000 = 246.9 becomes 250, and 5 becomes 10.
    const int outposts[][3] = {{1000, 5, 10}, {1000, 55, 60}, {12345, 20, 250}};
    for (const auto& [next, thousandths, xp] : outposts) EXPECT_EQ(Economy::getXpForOutpost(next, thousandths), xp);
}

TEST_F(EconomyTest, CaptainsGrowBetweenTwoLevels) {
    // Levels 1 and 20 agree, and so do 450 and 900: outside these bounds nothing grows any more.
    const struct {
        int level, capacity, crew, price;
    } cases[] = {
        {1, 20, 75, 500}, {20, 20, 75, 500}, {50, 30, 90, 4100}, {450, 350, 290, 633000}, {900, 350, 290, 633000}};
    for (const auto& c : cases) {
        EXPECT_EQ(Economy::getBonusAmountCapacityFlatCaptain(c.level, 1, 5), c.capacity) << c.level;
        EXPECT_EQ(Economy::getBonusAmountCrewFlatCaptain(c.level, 1, 5), c.crew) << c.level;
        EXPECT_EQ(Economy::getPriceAmountCaptain(c.level, 1, 100), c.price) << c.level;
    }
    EXPECT_EQ(Economy::getPriceAmountCaptain(50, 1, 0), 0);
    // The three numbers are multiplied: 12 × 3 × 5 = 180.
    EXPECT_EQ(Economy::getXpForCaptainSell(12, 3, 5), 180);
}

TEST_F(EconomyTest, SettingsReplaceEveryParameter) {
    Economy::init(*make<DefinitionsDatabase>());
    EXPECT_EQ(Economy::getBuildingSpeedupCost(3600), 18);  // no settings: the parameters stay

    readSettings(
        "<pair><key>ship_speedup_div</key><value>36</value></pair>"
        "<pair><key>cpt_price_multi</key><value>2</value></pair>"
        "<pair><key>cpt_price_pow</key><value>1</value></pair>"
        "<pair><key>cpt_bonus_max_lvl</key><value>30</value></pair>");
    EXPECT_EQ(Economy::getShipSpeedupCost(3600), 10);
    // Level 50 is held at the new maximum of 30, so the price is 30 to the power of 1, times 2.
    EXPECT_EQ(Economy::getPriceAmountCaptain(50, 1, 1), 60);
    EXPECT_EQ(Economy::getBuildingSpeedupCost(3600), 0);  // a divisor that isn't there is 0
}

TEST_F(EconomyTest, CurvesAreComputedAsWritten) {
    const std::string offsets = " x_offset=0 y_offset=0";
    // Linear gives 2 × (9 + 1) + 5 = 25. In power the factor stands inside: (0.5 × 10)² = 25. The
    // polynomial's x is lifted to 2 by x_cap_min: 2 + 4 + 8 = 14. Logistic is halfway where x
    // equals a: 100 + 200 / 2 = 200. A cap of 4 cuts level 9 down to 4, the unknown moon counts as
    // 0, and an unknown type gives 0.
    const struct {
        std::string fields, variables;
        double expected;
    } cases[] = {
        {"<type>linear</type><value_x>player_level</value_x>", "a=2 x_offset=1 y_offset=5", 25},
        {"<type>power</type><value_x>capacity_median</value_x>", "a=0.5 b=2" + offsets, 25},
        {"<type>polynomial</type><x_cap_min>2</x_cap_min>", "a1=1 a2=1 a3=1" + offsets, 14},
        {"<type>exponential</type><value_x>crew_median</value_x>", "a=1 b=2" + offsets, 8},
        {"<type>logarithmic</type><x_cap_min>1</x_cap_min>", "a=3 x_offset=0 y_offset=7", 7},
        {"<type>logistic</type><x_cap_min>50</x_cap_min>", "a=50 b=200 x_offset=0 y_offset=100", 200},
        {"<type>linear</type><value_x>player_level</value_x><x_cap_max>4</x_cap_max>", "a=1" + offsets, 4},
        {"<type>linear</type><value_x>moon</value_x>", "a=1 x_offset=0 y_offset=6", 6},
        {"<type>circle</type>", "a=1" + offsets, 0},
        {"<type>linear</type><round>5</round>", "a=1", 0},  // not a number, then rounded
    };
    for (const auto& c : cases) EXPECT_EQ(curve(c.fields, c.variables), c.expected) << c.fields << c.variables;
    // Five below a, the curve is near its top: 100 + 200 / (1 + e^-5) = 298.66. It falls as x
    // grows.
    EXPECT_NEAR(curve("<type>logistic</type><x_cap_min>45</x_cap_min>", "a=50 b=200 x_offset=0 y_offset=100"), 298.66,
                0.005);
    // A missing offset makes the result NaN; it was the rounding that turned it into 0 in the last
    // case above.
    EXPECT_TRUE(std::isnan(curve("<type>linear</type>", "a=1 x_offset=0")));
}

TEST_F(EconomyTest, NoiseOfACurveComesFromItsSeed) {
    const std::string noisy = "<type>linear</type><value_x>player_level</value_x><random_modifier>40</random_modifier>";
    // Noise moves the 25 to 27 and takes one draw, so the seed is one step on afterwards. With
    // round the result goes up to 30, although 25 would be nearer.
    EXPECT_EQ(curve(noisy, "a=2 x_offset=1 y_offset=5", 1234567), 27);
    EXPECT_EQ(PseudoRandom::getSeed(), std::fmod(1234567 * 87981.0, 2147483647));
    EXPECT_EQ(curve(noisy + "<round>5</round>", "a=2 x_offset=1 y_offset=5", 1234567), 30);
}

TEST_F(EconomyTest, DiceFallAsOnTheServer) {
    // A draw multiplies the seed by 87981 and keeps the remainder by 2^31 - 1. The first number
    // equals the factor, so the generator starts from 1.
    for (const double expected : {87981., 1298205420., 1345807678., 1846957126., 1342301410.})
        EXPECT_EQ(PseudoRandom::nextInt(), expected);

    PseudoRandom::setSeed(42);
    EXPECT_EQ(PseudoRandom::nextDouble(), 0.001720712520983402);
    PseudoRandom::setSeed(42);
    for (const double expected : {0, 4, 3, 1, 2}) EXPECT_EQ(PseudoRandom::nextIntRange(0, 10), expected);

    // The sign of a seed is kept, and 0 or the modulus itself stay at 0 for good. The last product
    // lies above 2^53, where a double can't hold it exactly: whole-number arithmetic would give
    // 1561461277, one less, so a change of number type would show here.
    const struct { double seed, next; } odd[] = {{0, 0}, {2147483647, 0}, {-1, -87981}, {1234567890123, 1561461278}};
    for (const auto& c : odd) {
        PseudoRandom::setSeed(c.seed);
        EXPECT_EQ(PseudoRandom::nextInt(), c.next) << toText(c.seed);
    }
    PseudoRandom::setSeed(0);
    // EXPECT_EQ takes 0 and -0 as equal, so the sign is asked for separately.
    EXPECT_FALSE(std::signbit(PseudoRandom::nextIntRange(0, 3)));
}

struct Held : IExcludedReward {
    ObjectType rewardType() const override { return ObjectType::MATERIAL; }
    const std::string& defId() const override { return id; }
    std::string id;
};

TEST_F(EconomyTest, RewardsAreRolledAsOnTheServer) {
    using Candidate = GeneratedRewardDefinition;
    // A chance of 1000 makes a reward certain. Those without an amount take their bonus times the
    // 10 passed below, so stone gives 1.2 × 10 = 12.
    const Candidate coins{.defId = "1", .type = "material", .amount = 500, .chance = 1000};
    const Candidate wood{.defId = "4", .type = "material", .bonus = 2.5, .chance = 30, .round = 10};
    const Candidate stone{.defId = "5", .type = "material", .bonus = 1.2, .chance = 70};
    const Candidate xp{.defId = "0", .type = "xp", .chance = 50, .minXpPct = 20, .maxXpPct = 50};
    const Candidate never{.defId = "6", .type = "material", .amount = 3};

    // Certain rewards come without a draw, even beyond the count or when held, so the seed 5 stays
    // 5. A held reward leaves the draw, and a drawn one isn't drawn again: with wood held, a count
    // of 9 still gives one stone. A draw of 0 takes the first candidate, even one with no chance
    // set. In the first case xp lies between 20 and 50 thousandths of 1000.
    const struct {
        double seed;
        int count;
        std::vector<Candidate> candidates;
        std::string held, expected;
        double seedAfter;
    } cases[] = {
        {1234567, 3, {coins, wood, stone, xp}, "", "material 1 500, material 5 12, xp 0 34, ", 977274349},
        {5, 1, {coins, coins, wood}, "1", "material 1 500, material 1 500, ", 5},
        {0, 9, {wood, stone}, "4", "material 5 12, ", 0},
        {0, 1, {never, wood}, "", "material 6 3, ", 0},
        {NONE, 2, {xp, stone}, "", "xp 0 0, material 5 12, ", NONE},
    };
    for (const auto& c : cases) {
        Held held;
        held.id = c.held;
        const IExcludedReward* excluded[] = {&held};
        PseudoRandom::setSeed(c.seed);
        std::string rolled;
        for (const auto& reward : GeneratedReward::generateRewards(c.count, 10, 1000, c.candidates, excluded))
            rolled +=
                std::string(reward->objectTypeStr()) + " " + reward->defId() + " " + toText(reward->amount()) + ", ";
        EXPECT_EQ(rolled, c.expected);
        // Compared as text, because NaN equals nothing, not even itself.
        EXPECT_EQ(toText(PseudoRandom::getSeed()), toText(c.seedAfter));
    }

    // 70 / 1000 × 100 is a little above 7 in reals, so the lower bound is 8.
    PseudoRandom::setSeed(0);
    // The seed 0 draws 0, so the roll lands on the lower bound.
    const Candidate narrow{.defId = "0", .type = "xp", .chance = 1000, .minXpPct = 70, .maxXpPct = 90};
    EXPECT_EQ(GeneratedReward::generateRewards(1, 10, 100, std::span(&narrow, 1))[0]->amount(), 8);
}

}  // namespace
}  // namespace brinvale
