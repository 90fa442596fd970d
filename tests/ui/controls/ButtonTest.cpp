/*
 * Checks buttons on a headless screen: how large they measure, where their parts land, which mouse
 * events they report and when. The tests build a button through shown, drive it with setters and
 * simulated pointer input, then compare a placeOf text or a string of words that listeners append
 * to. A button's size can be read straight after a setter, while the places of its icon and label
 * are read after a frame has run. The expected label sizes count 10 per character and 20 for the
 * height.
 */
#include <cmath>

#include "base/Numbers.h"
#include "ui/Headless.h"
#include "ui/base/TweenData.h"
#include "ui/base/UIAnimationData.h"
#include "ui/controls/HoldDownButton.h"
#include "ui/controls/ScaleOverButton.h"

using namespace brinvale;
using headless::Screen;

namespace {

// Nothing in the arguments names T, so a subclass has to be spelled out, as in
// shown<ScaleOverButton>; a bare call gives a plain Button.
template <class T = Button>
Ref<T> shown(Screen& screen) {
    const auto button = make<T>(*screen.factory);
    screen.show(button);
    return button;
}

// The position is the control's origin turned into global coordinates. The buttons measured here
// sit at 0 0, so a part's global place is also its offset inside the button.
std::string placeOf(const Ref<IBaseControl>& control) {
    const UIPoint corner = control->localToGlobal({});
    return toText(corner.x) + " " + toText(corner.y) + " " + toText(control->width()) + " " + toText(control->height());
}

}  // namespace

TEST(Button, IsAsLargeAsItsContentAndItsSkins) {
    Screen screen;
    const auto button = shown(screen);
    EXPECT_EQ(placeOf(button), "0 0 0 0");

    button->setText("Build");  // 50 x 20
    EXPECT_EQ(placeOf(button), "0 0 50 20");
    button->setIcon(make<headless::Texture>("coin", 30, 40));
    button->setGap(5);
    // 30 + 5 + 50 = 85 wide. The taller icon gives the height, and the label is centred in it at
    // (40 - 20) / 2 = 10.
    EXPECT_EQ(placeOf(button), "0 0 85 40");
    screen.frames();
    EXPECT_EQ(placeOf(button->iconControl()), "0 0 30 40");
    EXPECT_EQ(placeOf(button->labelControl()), "35 10 50 20");

    button->setLabelFirst(true);
    screen.frames();
    EXPECT_EQ(placeOf(button->labelControl()), "0 10 50 20");
    button->setOrientation(Button::VERTICAL);
    screen.frames();
    // Stacked, the gap counts in the height instead: 20 + 5 + 40 = 65. The icon starts at 20 + 5 =
    // 25 and is centred at (50 - 30) / 2 = 10.
    EXPECT_EQ(placeOf(button), "0 0 50 65");
    EXPECT_EQ(placeOf(button->iconControl()), "10 25 30 40");

    button->setSkin(make<headless::Texture>("wood", 100, 30));
    screen.frames();
    // Each side takes the larger of skin and content: 100 from the skin, 65 from the content.
    // Below, a text of 120 outgrows the skin, and a short one falls back to the skin's 100 but no
    // further.
    EXPECT_EQ(placeOf(button), "0 0 100 65");
    EXPECT_EQ(placeOf(button->labelControl()), "25 0 50 20");
    button->setText("Build a ship");
    EXPECT_EQ(button->width(), 120);
    button->setText("No");
    EXPECT_EQ(button->width(), 100);
    button->setComplexSkin(screen.group({0, 0, 200, 200}));
    EXPECT_EQ(placeOf(button), "0 0 200 200");
}

TEST(Button, KeepsAGivenWidthAndMeasuresItsHeight) {
    Screen screen;
    const auto button = shown(screen);
    button->setText("No");
    button->setWidth(60);
    button->setText("A longer text");  // 130 x 20
    screen.frames();
    EXPECT_EQ(placeOf(button), "0 0 60 20");
    // The label keeps its full size and stays centred, so it overhangs both sides: (60 - 130) / 2
    // = -35.
    EXPECT_EQ(placeOf(button->labelControl()), "-35 0 130 20");
    button->setWidth(NAN);  // back to what it measured before
    // 20 is the width of "No", although the label already holds the longer text.
    EXPECT_EQ(button->width(), 20);
    // A scaled button doesn't take its scale for content.
    const auto scaled = shown(screen);
    scaled->setText("No");
    scaled->setScaleX(2);
    // Several frames run because a scale fed back into the measured size would show as growth from
    // one frame to the next.
    screen.frames(5);
    EXPECT_EQ(scaled->width(), 20);
}

TEST(Button, ReplacesItsParts) {
    Screen screen;
    const auto button = shown(screen);
    button->setText("old");
    const auto before = button->labelControl();
    const auto label = screen->createLabel();
    label->setText("replaced");
    button->setLabelControl(label);
    // The button disposes of the label it gives up, so a label obtained earlier must not be used
    // after a replacement.
    EXPECT_TRUE(before->isDisposed());
    EXPECT_EQ(button->text(), "replaced");
    EXPECT_EQ(button->width(), 80);
    button->setLabelControl(nullptr);
    EXPECT_EQ(button->text(), "");
    EXPECT_EQ(button->width(), 0);
}

TEST(Button, ADisabledOneIsLetGo) {
    Screen screen;
    const auto button = shown(screen);
    button->setWidth(100);
    button->setHeight(50);
    std::string heard;
    button->onTriggered().add(unowned([&] { heard += "click "; }));
    button->onMouseOut().add(unowned([&] { heard += "out "; }));
    button->onMouseUp().add(unowned([&] { heard += "up "; }));
    screen.click(10, 10);
    EXPECT_EQ(heard, "up click ");
    heard.clear();
    screen.press(10, 10);
    button->setEnabled(false);
    // Disabling in mid-press ends the press inside setEnabled: out and up are sent at once and no
    // click follows. The later release has no press left to finish, so up is not sent twice.
    EXPECT_EQ(heard, "out up ");
    screen.release(10, 10);
    screen.click(10, 10);
    EXPECT_EQ(heard, "out up ");
}

TEST(Button, WaitsForItsPressAnimation) {
    Screen screen;
    const auto button = shown(screen);
    button->setWidth(100);
    button->setHeight(50);
    const auto document = XmlDocument::parse(
        "<tweenSequence><step property='y,rotation' value='2' seconds='0.05' easing='linear'/></tweenSequence>",
        "press");
    const auto animations = make<TweenData>(*screen);
    animations->setAnimationUp(UIAnimation::parse(document.root()));
    button->setTweenData(animations);
    std::string heard;
    button->onTriggered().add(unowned([&] { heard += "click "; }));
    button->onMouseUp().add(unowned([&] { heard += "up "; }));
    screen.click(10, 10);
    // The click is reported without delay; the mouse up waits until frames have carried the 50 ms
    // step to its end.
    EXPECT_EQ(heard, "click ");
    screen.frames(10);
    EXPECT_EQ(heard, "click up ");

    button->setTweenData(animations->clone());  // as a state does
    // The finished step left both properties at 2, so new data has to start them from 0 again.
    EXPECT_EQ(button->animationData()->y(), 0);
    EXPECT_EQ(button->animationData()->rotation(), 0);
    screen.click(10, 10);
    // The second click needs no frames for its up, and each listener adds one word, so the swap
    // neither drops nor doubles them.
    EXPECT_EQ(heard, "click up up click ") << "the listeners stay";
}

TEST(ScaleOverButton, GrowsItsIconUnderThePointer) {
    Screen screen;
    const auto button = shown<ScaleOverButton>(screen);
    button->setWidth(100);
    button->setHeight(100);
    button->setIcon(make<headless::Texture>("coin", 40, 20));
    screen.move(10, 10);
    // 46 is 40 * 1.15, a factor with no exact binary form, hence the comparison with tolerance.
    EXPECT_DOUBLE_EQ(button->iconControl()->width(), 46);
    // Applies at once, as the pointer is still over the button. Moving to x 200 leaves the 100
    // wide button and restores 40.
    button->setIconOverScaleX(2);
    EXPECT_EQ(button->iconControl()->width(), 80);
    screen.move(200, 10);
    EXPECT_EQ(button->iconControl()->width(), 40);
}

TEST(HoldDownButton, FiresByItsPlan) {
    const struct {
        // Delay and repeat flag. A delay counts on from the previous firing, the first one from
        // the press: 0, 400 and a repeated 100 give 0, 400, 500, 600 and so on.
        std::vector<std::pair<int, bool>> plan;
        // Firing waits for a frame and happens at most once in it, so 310 is reached at 320 and
        // the two delays of 10 give 340 and 360.
        std::string firesAt;  // milliseconds after the press, in frames of 20
    } cases[] = {
        {{{0, false}, {400, false}, {100, true}}, "0 400 500 600 700 "},
        {{{300, false}}, "300 "},
        {{{310, false}, {10, false}, {10, false}}, "320 340 360 "},
    };
    for (const auto& [plan, firesAt] : cases) {
        Screen screen;
        const auto button = shown<HoldDownButton>(screen);
        button->setWidth(100);
        button->setHeight(100);
        std::vector<Ref<TriggerTime>> times;
        for (const auto& [ms, repeat] : plan) {
            times.push_back(make<TriggerTime>());
            times.back()->setMs(ms);
            times.back()->setRepeat(repeat);
        }
        button->setTriggerTimes(times);
        std::string fired;
        int now = 0;
        button->onTriggered().add(unowned([&] { fired += std::to_string(now) + " "; }));
        screen.press(10, 10);
        while (now < 700) {
            // The count moves before the frame runs because the listener reads it during the
            // advance. A delay of 0 fires inside press, while it is still 0.
            now += 20;
            screen.machine.advance(20);
        }
        screen.release(10, 10);
        // A further second shows that the release stops even a repeating plan.
        screen.machine.advance(1000);
        EXPECT_EQ(fired, firesAt);
    }
}

TEST(HoldDownButton, EndsWithItsOwnFiring) {
    Screen screen;
    const auto button = shown<HoldDownButton>(screen);
    button->setWidth(100);
    button->setHeight(100);
    int fired = 0;
    button->onTriggered().add(unowned([&] {
        // Disabling from inside the trigger stops the plan in the middle of its own call, and no
        // fourth firing may follow.
        if (++fired == 3) button->setEnabled(false);
    }));
    screen.press(10, 10);
    screen.frames(10);
    EXPECT_EQ(fired, 3);
}
