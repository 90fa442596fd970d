#include "client/game/utils/Utils.h"

#include <gtest/gtest.h>

#include "base/ProcessState.h"
#include "client/game/enum/ObjectType.h"

namespace brinvale {
namespace {

class UtilsTest : public testing::Test {
protected:
    void TearDown() override { ProcessState::reset(); }
};

TEST_F(UtilsTest, AmountsAreGroupedByThree) {
    const std::pair<double, const char*> cases[] = {
        {0, "0"},          {999, "999"},   {1000, "1 000"},     {1234567, "1 234 567"},
        {-1234, "-1 234"}, {-123, "-123"}, {1234.5, "1 234.5"}, {0.1234, "0.1234"},
    };
    for (const auto& [number, text] : cases) EXPECT_EQ(Utils::formatNumber(number), text);
}

TEST_F(UtilsTest, CountdownsShowTheTwoLargestUnits) {
    const struct {
        int left;
        const char *words, *colons;
    } cases[] = {
        {-5, "0s", "00:00:00"},         {59, "59s", "00:00:59"},      {61, "1m 1s", "00:01:01"},
        {3660, "1h 1m", "01:01:00"},    {86400, "1d 0h", "24:00:00"}, {90061, "1d 1h", "25:01:01"},
        {360000, "4d 4h", "100:00:00"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Utils::createTimeString(1000, 1000 + c.left), c.words);
        EXPECT_EQ(Utils::createTimeString(1000, 1000 + c.left, true), c.colons);
    }
}

TEST_F(UtilsTest, EventsCountDaysFromTwoDaysOn) {
    Utils::countdownTexts().textOf = [](std::string_view key) { return std::string(key) + ": %s days"; };
    EXPECT_EQ(Utils::createEventTimeString(0, 2 * 86400), "DST043: 3 days");
    EXPECT_EQ(Utils::createEventTimeString(0, 2 * 86400 - 1), "47:59:59");
    EXPECT_EQ(Utils::createEventTimeString(10, 0), "00:00:00");
}

TEST_F(UtilsTest, MailAddressesAreTold) {
    for (const char* good : {"ab@cd.ef", "Anna.B-c_1@post.example.org", "a1@9x.de", "ab@c.d.ef"})
        EXPECT_TRUE(Utils::validMail(good)) << good;
    for (const char* bad : {"", "ab", "a@cd.ef", "1b@cd.ef", "ab@c.ef", "ab@cd.e1", "ab@cdef", "ab@cd.ef ", "a b@cd.ef",
                            "ab@cd@ef.gh", "ab@-d.ef", "ab@"})
        EXPECT_FALSE(Utils::validMail(bad)) << bad;
}

TEST_F(UtilsTest, ValuesRiseToTheNextMultiple) {
    const struct {
        double value;
        int step, expected;
    } cases[] = {{100, 5, 100}, {101, 5, 105}, {0.2, 1, 1}, {-3, 10, 0}, {7, 0, 0}};
    for (const auto& c : cases) EXPECT_EQ(Utils::roundTo(c.value, c.step), c.expected) << c.value << " by " << c.step;
}

TEST_F(UtilsTest, DiceReachBothEndsAndCanBeRepeated) {
    Utils::seedRandomNumbers(1);
    std::set<int> seen;
    for (int i = 0; i < 200; ++i) seen.insert(Utils::randomNumber(-1, 2));
    EXPECT_EQ(seen, (std::set{-1, 0, 1, 2}));

    Utils::seedRandomNumbers(7);
    const std::string id = Utils::generateRandomID();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(id.find_first_not_of("0123456789ABCDEF"), std::string::npos);
    Utils::seedRandomNumbers(7);
    EXPECT_EQ(Utils::generateRandomID(), id);
}

TEST_F(UtilsTest, TilesAndScreensConvertBothWays) {
    const Vector2D iso = Utils::twoDToIso(5, 3, 50, 25, 400, -100);
    EXPECT_EQ(iso, (Vector2D{500, 100}));
    EXPECT_EQ(Utils::isoToTwoD(iso.x, iso.y, 50, 25, 400, -100), (Vector2D{5, 3}));

    const Vector2D screen = Utils::isoToScreen({30, 40}, 10, 20, 2, 800, 600);
    EXPECT_EQ(screen, (Vector2D{440, 340}));
    EXPECT_EQ(Utils::screenToIso(screen, 10, 20, 2, 800, 600), (Vector2D{30, 40}));
}

TEST_F(UtilsTest, ModelsAreScaledThenTurnedThenMoved) {
    // (1, 0, 0) doubled, then a quarter turn about z: (0, 2, 0); a quarter turn about x before it leaves x alone.
    const glm::vec4 moved = Utils::sceneMatrix(2, {10, 20, 30}, {90, 0, 90}) * glm::vec4(1, 0, 0, 1);
    EXPECT_NEAR(moved.x, 10, 1e-5);
    EXPECT_NEAR(moved.y, 22, 1e-5);
    EXPECT_NEAR(moved.z, 30, 1e-5);
}

TEST_F(UtilsTest, LinesHitTheBoxesOfMovedModels) {
    const glm::vec3 low(-1, -1, -1), high(3, 1, 5);  // the middle of the box lies at z -2
    const glm::mat4 model = Utils::sceneMatrix(2, {100, 0, 0}, {0, 0, 0});
    const auto hits = [&](float x, float z) {
        return Utils::checkLineAndBox({x, 50, z}, {x, 49, z}, low, high, model, 2);
    };
    EXPECT_TRUE(hits(102, -4));
    EXPECT_TRUE(hits(98.1f, -9.9f));
    EXPECT_TRUE(hits(105.9f, 1.9f));
    EXPECT_FALSE(hits(97.9f, -4));
    EXPECT_FALSE(hits(106.1f, -4));
    EXPECT_FALSE(hits(102, 2.1f));
}

TEST(ObjectTypeTest, KindsAreKnownByTheirExactTexts) {
    for (int i = 0; i < ObjectType::COUNT; ++i) {
        const ObjectType type(static_cast<ObjectType::Kind>(i));
        EXPECT_EQ(ObjectType::from(type.toString()), type) << type.toString();
    }
    EXPECT_EQ(ObjectType(ObjectType::SHIPWRECK).toString(), "wreck");
    EXPECT_EQ(ObjectType(ObjectType::CM_MESSAGE).toString(), "cm_message");
    EXPECT_EQ(ObjectType::from("buildarea"), std::nullopt);
    EXPECT_EQ(ObjectType::from("Ship"), std::nullopt);
    EXPECT_FALSE(ObjectType(ObjectType::GLOBAL_CONTRACTOR).isMapLocation());
    EXPECT_TRUE(ObjectType(ObjectType::DEALER).isMapLocation());
}

}  // namespace
}  // namespace brinvale
