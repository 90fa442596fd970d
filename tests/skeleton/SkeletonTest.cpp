/*
 * Loads skeleton data from JSON text held in the tests, plays animations on it and compares where
 * the bones and slots end up. The path is the same in most tests: read makes the shared data, a
 * Skeleton takes its pose from it, and an AnimationState advances a clock and writes its values
 * into that skeleton. What apply writes reaches the world transforms only through update, so tests
 * that look at bones on the screen call advance, apply and update in that order. The expected
 * numbers all follow from the small rig that sailor builds.
 */
#include <cmath>

#include "base/Error.h"
#include "doubles/TestEngine.h"
#include "skeleton/AnimationState.h"

using namespace brinvale;

namespace {

// The name "sailor" given here is what the refusal test later looks for in error messages.
// Pictures are looked up only when the data asks for a path, so tests without skins need no
// engine.
std::shared_ptr<const SkeletonData> read(const std::string& json) {
    return SkeletonData::read(json, "sailor",
                              [](const std::string& path) { return Engine::instance().textures().find(path); });
}

/// A body with an arm of two bones, 10 and 10 long.
std::string sailor(const std::string& more) {
    // At rest upper lies at x 5 and lower at 5 + 10 = 15, both flat. The file counts y upwards and
    // the screen downwards, so aim at y 10 stands at -10 on the screen. The argument must be one
    // or more whole JSON members, since it is put between a comma and the closing brace.
    return R"({"skeleton": {"spine": "3.8"}, "bones": [{"name": "root"},
        {"name": "upper", "parent": "root", "x": 5, "length": 10},
        {"name": "lower", "parent": "upper", "x": 10, "length": 10},
        {"name": "aim", "parent": "root", "x": 5, "y": 10, "rotation": 30, "scaleX": 2}],
        "slots": [{"name": "body", "bone": "root", "attachment": "coat"},
                  {"name": "hand", "bone": "lower", "attachment": "open", "color": "FF800080"},
                  {"name": "flag", "bone": "lower"}],)" +
           more + "}";
}

/// Where a bone stands on the screen, and how it is turned there, clockwise.
std::string place(const Skeleton& skeleton, const char* bone) {
    const Transform& world = *skeleton.world(bone);
    char text[64];
    // The tiny addition turns a negative zero, or a rounding error just below zero, into a plain
    // "0.0", so the texts can be compared exactly.
    std::snprintf(text, sizeof text, "%.1f %.1f %.0f", world.tx + 1e-6, world.ty + 1e-6,
                  std::atan2(world.b, world.a) * 180 / std::numbers::pi + 1e-6);
    return text;
}

}  // namespace

TEST(Skeleton, AnimationsMoveBonesAlongTheirCurves) {
    const auto data = read(sailor(R"("animations": {"wave": {
        "bones": {
            "upper": {"rotate": [{"time": 0, "angle": 0}, {"time": 1, "angle": 270}],
                      "translate": [{"time": 0}, {"time": 1, "x": 4, "y": 8}]},
            "lower": {"scale": [{"time": 0, "x": 1, "y": 1, "curve": "stepped"}, {"time": 1, "x": 3, "y": 1}],
                      "shear": [{"time": 0, "curve": [0, 0, 1, 0]}, {"time": 1, "x": 8}]}
        }}})"));
    Skeleton skeleton(data);
    AnimationState state(data);
    EXPECT_EQ(place(skeleton, "lower"), "15.0 0.0 0");

    ASSERT_TRUE(state.play(0, "wave", false));
    // A name that is not in the data is refused, and the animation already on the track plays on,
    // as the values below show.
    EXPECT_FALSE(state.play(0, "dance", false));
    // Half of the way: upper has moved by 2 and 4, from 5 to 7 and up to -4, and has turned 45 of
    // the 90 degrees. The stepped scale keeps its first value until the next key.
    state.advance(0.5);
    state.apply(skeleton);
    skeleton.update();
    EXPECT_EQ(place(skeleton, "upper"), "7.0 -4.0 45");  // the short way to 270 degrees; up is less
    EXPECT_EQ(skeleton.bones[2].scaleX, 1);
    EXPECT_NEAR(skeleton.bones[2].shearX, 1, 0.01);  // an eighth of the way after half of the time

    state.advance(2);
    state.apply(skeleton);
    skeleton.update();
    // Time 2.5 lies past the last key, so the end values hold. Upper stands at 9, -8 and points
    // straight down, which puts lower 10 further down at 2; its own shear of 8 takes 90 to 82.
    EXPECT_EQ(place(skeleton, "lower"), "9.0 2.0 82");
    EXPECT_EQ(skeleton.bones[2].scaleX, 3);
}

TEST(Skeleton, LaterFilesTellCurvesInSecondsAndValues) {
    std::string file = sailor(R"("animations": {"wave": {"bones": {"upper": {
        "rotate": [{"time": 2, "curve": [2, 0, 4, 0]}, {"time": 4, "value": 270}]}}}})");
    // The first "3.8" in the text is the version, and it alone decides how the curve numbers are
    // read.
    file.replace(file.find("3.8"), 3, "4.1");
    const auto data = read(file);
    Skeleton skeleton(data);
    AnimationState state(data);
    state.play(0, "wave", false);
    state.advance(3);
    state.apply(skeleton);
    // The curve gives an eighth at half time, as in the test above. Here 270 is taken as it
    // stands: the short way round would give -90 / 8.
    EXPECT_NEAR(skeleton.bones[1].rotation, 270 / 8.0, 0.1);
}

TEST(Skeleton, SlotsChangePicturesColoursAndOrder) {
    TestEngine machine;
    for (const char* path : {"blue/coat", "open", "fist"})
        Engine::instance().textures().create(path, make<Bitmap>(10, 20));
    const std::string regions = R"({"body": {"coat": {"path": "blue/coat"}},
        "hand": {"open": {"x": 3}, "fist": {}, "lost": {}, "net": {"type": "mesh"}}})";
    // Starts with a comma because it is joined on behind the skins. A last drawOrder key without
    // offsets brings the first order back.
    const std::string animation = R"(, "animations": {"greet": {
        "slots": {"hand": {"attachment": [{"time": 0.5, "name": "fist"}, {"time": 1, "name": null}],
                           "color": [{"time": 0, "color": "00000000"}, {"time": 1, "color": "FFFFFFFF"}]}},
        "drawOrder": [{"time": 0.5, "offsets": [{"slot": "flag", "offset": -2}]}, {"time": 1}]}})";
    // The same default skin in both forms a file may have: an object keyed by skin name, and a
    // list of named skins.
    const std::string skins[] = {R"("skins": {"pirate": {}, "default": )" + regions + "}",
                                 R"("skins": [{"name": "default", "attachments": )" + regions + "}]"};
    for (const std::string& skin : skins) {
        const auto data = read(sailor(skin + animation));
        Skeleton skeleton(data);
        EXPECT_EQ(skeleton.slot("body")->region->texture->id(), "blue/coat");
        EXPECT_EQ(skeleton.slot("hand")->region->x, 3);
        EXPECT_EQ(skeleton.slot("hand")->color, (Tint{1, 128 / 255.0, 0, 128 / 255.0}));
        // Of the four entries two remain: "lost" has no texture under its name, and "net" is a
        // mesh.
        EXPECT_EQ(data->slots()[1].regions.size(), 2u);

        AnimationState state(data);
        state.play(0, "greet", false);
        state.advance(0.5);
        state.apply(skeleton);
        EXPECT_EQ(skeleton.slot("hand")->region->name, "fist");
        EXPECT_EQ(skeleton.slot("hand")->color, (Tint{0.5, 0.5, 0.5, 0.5}));
        // Flag is third, at index 2, and an offset of -2 puts it at 0; the other two keep their
        // order behind it.
        EXPECT_EQ(skeleton.drawOrder, (std::vector<std::size_t>{2, 0, 1}));
        state.advance(0.5);
        state.apply(skeleton);
        EXPECT_EQ(skeleton.slot("hand")->region, nullptr);
        EXPECT_EQ(skeleton.drawOrder, (std::vector<std::size_t>{0, 1, 2}));
    }
}

TEST(Skeleton, ConstraintsFollowTheirTarget) {
    // Aim stands straight above upper, so a full mix turns it to -90 and half a mix to -45. In the
    // first transform case upper goes half of the way up, to -5, and turns by 30 + 15. The last
    // case leaves only the scale to be mixed, which place does not show.
    struct {
        const char* constraint;
        const char* upper;
        const char* lower;
    } cases[] = {
        {R"("ik": [{"name": "a", "bones": ["upper"], "target": "aim"}])", "5.0 0.0 -90", "5.0 -10.0 -90"},
        {R"("ik": [{"name": "a", "bones": ["upper"], "target": "aim", "mix": 0.5}])", "5.0 0.0 -45", "12.1 -7.1 -45"},
        // The elbow of an arm with equal halves, bent to reach a point one half away.
        {R"("ik": [{"name": "a", "bones": ["upper", "lower"], "target": "aim"}])", "5.0 0.0 -30", "13.7 -5.0 -150"},
        {R"("ik": [{"name": "a", "bones": ["upper", "lower"], "target": "aim", "bendPositive": false}])",
         "5.0 0.0 -150", "-3.7 -5.0 -30"},
        {R"("transform": [{"name": "a", "bones": ["upper"], "target": "aim", "translateMix": 0.5, "scaleMix": 0,
            "rotation": 15}])",
         "5.0 -5.0 -45", "12.1 -12.1 -45"},
        {R"("transform": [{"name": "a", "bones": ["lower"], "target": "aim", "rotateMix": 0, "translateMix": 0}])",
         "5.0 0.0 0", "15.0 0.0 0"},
    };
    for (auto& c : cases) {
        // No update is called: a new skeleton already has its constraints worked out.
        const Skeleton skeleton(read(sailor(c.constraint)));
        EXPECT_EQ(place(skeleton, "upper"), c.upper) << c.constraint;
        EXPECT_EQ(place(skeleton, "lower"), c.lower) << c.constraint;
    }
}

TEST(Skeleton, EndsAreToldOnceOrEachRound) {
    const auto data =
        read(sailor(R"("animations": {"nod": {"bones": {"root": {"rotate": [{"time": 0}, {"time": 0.5}]}}}})"));
    Skeleton skeleton(data);
    AnimationState state(data);
    std::string heard;
    state.onComplete.add(unowned([&](int track) { heard += std::to_string(track); }));
    state.play(0, "nod", false);
    state.play(1, "nod", true);
    // Twelve steps make 1.2 seconds. The single run ends once at 0.5, and the looped one at 0.5
    // and 1.0, so the log reads 0, 1, 1.
    for (int step = 0; step < 12; ++step) {
        state.advance(0.1);
        state.apply(skeleton);
    }
    EXPECT_EQ(heard, "011");
}

TEST(Skeleton, BrokenFilesAreRefusedByName) {
    // In order: no text, no object, an unknown parent, an unknown kind of attachment, a missing
    // target, an unreadable colour, an offset that pushes the last slot past the end, and key
    // times that run backwards.
    const std::string cases[] = {
        "",
        "[]",
        R"({"bones": [{"name": "a", "parent": "b"}]})",
        sailor(R"("skins": {"default": {"hand": {"open": {"type": "balloon"}}}})"),
        sailor(R"("ik": [{"name": "a", "bones": ["upper"], "target": "moon"}])"),
        sailor(R"("animations": {"a": {"slots": {"hand": {"color": [{"color": "crimson!"}]}}}})"),
        sailor(R"("animations": {"a": {"drawOrder": [{"offsets": [{"slot": "flag", "offset": 1}]}]}})"),
        sailor(R"("animations": {"a": {"bones": {"root": {"rotate": [{"time": 1}, {"time": 0}]}}}})"),
    };
    for (const std::string& json : cases) {
        try {
            read(json);
            ADD_FAILURE() << json;
        } catch (const Error& error) {
            EXPECT_NE(error.message().find("sailor"), std::string::npos) << error.message();
        }
    }
}
