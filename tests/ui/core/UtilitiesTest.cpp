/*
 * Checks the UI helpers for colours, numbers, strings, the string map and placeholders, comparing
 * each result with a literal. Only the tint test needs a headless screen, whose clock it moves by
 * hand.
 */
#include "ui/Headless.h"
#include "ui/collections/UIStringMap.h"
#include "ui/utils/ColorUtils.h"
#include "ui/utils/LocalizationUtil.h"
#include "ui/utils/NumberUtils.h"
#include "ui/utils/StringUtils.h"

using namespace brinvale;

TEST(ColorUtils, ReadsColours) {
    // The eight-digit text takes its alpha from the top byte, 0x80 giving 128 / 255; the others
    // count as opaque. Reading stops at the first character that is no digit, so 0x12zz gives
    // 0x12.
    struct {
        const char* text;
        int color;
        double alpha;
    } cases[] = {
        {"#FF8800", 0xFF8800, 1},
        {"0x80FFFFFF", static_cast<int>(0x80FFFFFF), 128 / 255.0},
        {" 0xff", 0xFF, 1},
        {"0x12zz", 0x12, 1},
        {"255", 255, 1},
        {"red", 0, 1},
        {"", 0, 1},
    };
    for (auto& c : cases) {
        EXPECT_EQ(parseColorHex(c.text), c.color) << c.text;
        EXPECT_EQ(parseAlpha(c.text), c.alpha) << c.text;
    }
    for (int channel = 0; channel < 256; ++channel) {
        const auto rgb = parseRGB(channel << 16 | channel);
        EXPECT_EQ(fromRGB(rgb[0], rgb[1], rgb[2]), channel << 16 | channel);
    }
    // Blending multiplies channel by channel: 0x80 * 0x80 / 255 is about 64, or 0x40, and 0x80 *
    // 0xFF / 255 stays 0x80.
    EXPECT_EQ(blendColors(0x808080, 0x80FF00), 0x408000);
    EXPECT_EQ(interpolateColors(0xFF0000, 0x0000FF, 0.5), 0x7F007F);
    EXPECT_EQ(interpolateColors(0xFF0000, 0x0000FF, 9), 0x0000FF);
    EXPECT_EQ(getColorHex(static_cast<int>(0x800000FF)), "0x0000FF");
}

TEST(ColorUtils, TintsAControlAndBack) {
    headless::Screen screen;
    const auto image = screen->createImage();
    tweenColor(image, 0xFF3300, 0.5);
    // The last argument is a delay in seconds: at 0.66 s the first tween is over and its colour
    // stands, and white comes between 1 s and 1.5 s.
    tweenColor(image, 0xFFFFFF, 0.5, 1);
    screen.machine.advance(260);
    EXPECT_EQ(image->color() >> 16, 0xFF);
    EXPECT_NEAR(image->color() & 0xFF, 0x80, 10);
    screen.machine.advance(400);
    EXPECT_EQ(image->color(), 0xFF3300);
    screen.machine.advance(1000);
    EXPECT_EQ(image->color(), 0xFFFFFF);
}

TEST(NumberUtils, WhatIsNoNumberIsNeverTheGreater) {
    EXPECT_EQ(NumberUtils::maxFast(NAN, 1), 1);
    EXPECT_EQ(NumberUtils::maxFast(2, 1), 2);
    EXPECT_EQ(NumberUtils::sortNumbers(2.7, 2.2), 0);
    EXPECT_LT(NumberUtils::sortNumbers(-1, 2.2), 0);
}

TEST(NumberUtils, ForgivesWhatSumsLeaveBehind) {
    EXPECT_EQ(NumberUtils::correct(-2.5, 1), -2);
    EXPECT_EQ(NumberUtils::correct(1.005 + 1e-9), 1.01);
    // An excess of 0.00001 is forgiven, but one of 0.0001 is not.
    EXPECT_EQ(NumberUtils::ceil(2.00001), 2);
    EXPECT_EQ(NumberUtils::ceil(2.0001), 3);
    EXPECT_EQ(NumberUtils::floor(2.99999), 3);
    EXPECT_EQ(NumberUtils::floor(-0.99999), -1);
}

TEST(StringUtils, TakesATextApart) {
    EXPECT_EQ(StringUtils::splitLines("\r\none \r\n\n two"), (std::vector<std::string>{"one ", " two"}));
    EXPECT_TRUE(StringUtils::endsWith("INTRO.TXT", ".txt"));
    EXPECT_FALSE(StringUtils::endsWith("txt", ".txt"));
}

TEST(UIStringMap, TakesOverWhatItLacks) {
    const auto map = make<UIStringMap>(), other = make<UIStringMap>();
    map->add("A", 1);
    other->add("A", 2);
    // An empty value must still count as a key that is there.
    other->add("B", Value());
    map->addFromMap(*other);
    EXPECT_EQ(map->itemFor("A"), Value(1));
    EXPECT_TRUE(map->hasKey("B"));
    map->addFromMap(*other, true);
    EXPECT_EQ(map->itemFor("A"), Value(2));
}

TEST(LocalizationUtil, FillsPlaceholdersInTurn) {
    // Values go in one after another, each into the first placeholder left, so a placeholder
    // inside a filled value takes the next one. An empty value is skipped, surplus ones are
    // dropped, and a placeholder without a value stays.
    struct {
        const char* text;
        std::vector<Value> values;
        const char* expected;
    } cases[] = {
        {"%s of %s", {3, 10}, "3 of 10"},
        {"%s of %s", {3}, "3 of %s"},
        {"%s", {3, 10}, "3"},
        {"%s of %s", {Value(), "x"}, "x of %s"},
        {"%s!", {"100 %s", "gold"}, "100 gold!"},
        {"none", {3}, "none"},
    };
    for (auto& c : cases) EXPECT_EQ(replaceSpecials(c.text, c.values), c.expected);
}
