/*
 * Plays a small skeleton through a package load, a view build and drawing on the GPU back-end, and
 * judges it by screen pixels and by the place of a bound control. The show helper packs a picture,
 * a skeleton and a description into an archive, waits for the factory to answer, then builds the
 * view and puts it on the screen. Both tests start with it and then move time on by advancing the
 * machine.
 */
#include "base/Uncaught.h"
#include "ui/UIFactory.h"
#include "ui/gpu/GpuScreen.h"
#include "ui/views/Views.h"

using namespace brinvale;

namespace {

/// A picture 40 wide and 20 high, red on its left half and blue on the right.
std::string redAndBlue() {
    const auto picture = make<Bitmap>(40, 20, 0xFFFF0000);
    picture->fill({20, 0, 20, 20}, 0xFF0000FF);
    return std::string(asText(Images::toPng(picture->pixels())));
}

// Spine counts y upwards, so a bone at 10, -20 lies 10 to the right of the control and 20 below
// it. Slot flag has no entry in the skin and so draws nothing, but its colour still reaches the
// bound image; cloth draws the picture. The scale keys hold no values and just give wave its
// length of 0.5 seconds.
const char* const FLAG = R"({
    "bones": [{"name": "root"}, {"name": "flag", "parent": "root", "x": 10, "y": -20}],
    "slots": [{"name": "flag", "bone": "flag", "attachment": "stripes", "color": "FF0000FF"},
              {"name": "cloth", "bone": "flag", "attachment": "stripes"}],
    "skins": {"default": {"cloth": {"stripes": {"x": 5, "rotation": 90}}}},
    "animations": {"wave": {"bones": {"flag": {"scale": [{"time": 0}, {"time": 0.5}]}}}}})";

// Two entries of bindings have to be survived: the skeleton has no bone mast, and nobody is a
// String instead of a binding.
const char* const VIEW = R"(View
  Group
   width 300
   height 200
    Image
     id imgBound
     skin @Texture('stripes')
     x 200
     y 100
    Spine
     id spine
     x 100
     y 100
     json flag
     animation wave
     triggerButton #btnWave
      bindings
       class Array
        first
         class SpineBoneBinding
         bone flag
         binding #imgBound
        second
         class SpineBoneBinding
         bone mast
         binding #btnWave
        String nobody
    Button
     id btnWave
     x 250
     y 10
     width 40
     height 20
)";

/// A view with a skeleton on the GPU back-end.
struct SpineTest : testing::Test {
    // Runs before the members are destroyed, so the screen still exists while the factory lets go
    // of its things.
    ~SpineTest() override { factory->dispose(); }

    void show(const std::string& description) {
        auto classes = screen->classMap();
        for (const char* name : {"Array", "Object"}) classes.set(name, nullptr);
        // Differs from the empty text that stands for success, so the loop below can tell silence
        // from an answer. It gives up after 100 steps of 10.
        std::string result = "nothing was told";
        factory->initHandlers(unowned([&](UIFactory&) { result = ""; }),
                              unowned([&](const UIError& error) { result = error.message(); }));
        factory->initialize(
            headless::archive({{"texture/stripes.png", redAndBlue()},
                               {"animation/spine/flag.json", FLAG},
                               {"model/it.txt", description},
                               {"metadata/propertyMap.json", ClassPropertyMap::of(classes).serialize()},
                               {"metadata/config.xml", "<config><width>300</width><height>200</height></config>"}}),
            std::make_shared<headless::KeysAsTexts>(), screen.framework);
        for (int i = 0; i < 100 && result == "nothing was told"; ++i) screen.machine.advance(10);
        ASSERT_EQ(result, "");
        view = factory->buildView("it");
        screen->addChildAt(view->root(), 0);
        screen.machine.advance(40);
    }

    GpuScreen screen{300, 200};
    const Ref<UIFactory> factory = make<UIFactory>();
    Ref<View> view;
};

}  // namespace

TEST_F(SpineTest, PlaysToItsEndAndTakesControlsAlong) {
    show(VIEW);
    const auto spine = headless::component<ISpineUIControl>(view, "spine");
    const auto bound = headless::component<Image>(view, "imgBound");
    int finished = 0;
    spine->onAnimationFinished().add(unowned([&](IBaseControl& control) { finished += &control == spine.get(); }));
    EXPECT_EQ(screen.pixel(115, 130), "000000");

    headless::component<IHaveInteraction>(view, "btnWave")->onTriggered().dispatch();
    // At 200 of 500 ms wave still runs. The picture's centre is at 100 + 10 + 5 and 100 + 20, so
    // once turned it covers x 105 to 125 and y 100 to 140, and (130, 120) lies outside.
    screen.machine.advance(200);
    // Turned a quarter to the left, the picture's left half is below.
    EXPECT_EQ(screen.pixel(115, 130), "FF0000");
    EXPECT_EQ(screen.pixel(115, 110), "0000FF");
    EXPECT_EQ(screen.pixel(130, 120), "000000");
    // The image's own place, 200 and 100, plus the bone's offset of 10 and 20.
    EXPECT_EQ(std::pair(bound->x(), bound->y()), std::pair(210.0, 120.0));
    EXPECT_EQ(bound->color(), 0xFF0000);
    EXPECT_EQ(finished, 0);

    // Now 600 ms have passed, more than wave lasts: the end is told once, the drawing goes and the
    // image returns to its own place.
    screen.machine.advance(400);
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(screen.pixel(115, 130), "000000");
    EXPECT_EQ(std::pair(bound->x(), bound->y()), std::pair(200.0, 100.0));

    EXPECT_THROW(spine->play("dance"), UIError);
    spine->dispose();
    // A disposed control must no longer answer its trigger button, or the image would move again.
    headless::component<IHaveInteraction>(view, "btnWave")->onTriggered().dispatch();
    screen.machine.advance(100);
    EXPECT_EQ(std::pair(bound->x(), bound->y()), std::pair(200.0, 100.0));
}

TEST_F(SpineTest, AMissingSkeletonIsToldOnceAndPlaysNothing) {
    std::string description = VIEW;
    description.replace(description.find("json flag"), 9, "json sail");
    std::vector<std::string> errors;
    // The error arrives here and not as an exception from buildView. The handler refers to the
    // local list, so it is taken off again within this test.
    Uncaught::setHandler([&](std::exception_ptr error) { errors.push_back(Error::of(error).message()); });
    show(description);
    Uncaught::setHandler(nullptr);
    EXPECT_EQ(errors, std::vector<std::string>{"The package has no skeleton \"sail\""});
    // Must pass quietly, whereas an unknown animation of a loaded skeleton throws.
    headless::component<ISpineUIControl>(view, "spine")->play("wave");
}
