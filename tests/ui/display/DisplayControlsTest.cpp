/*
 * Checks the display framework, its groups, images, hit zones, labels and text inputs by what
 * reaches the screen. Each test makes a DisplayScreen, puts controls on it, and then reads pixels
 * back or looks at the native parts. Pointer and keyboard input goes in through the screen or its
 * window, and handlers note or count what they are told. Colours are often read at points just
 * inside or outside an edge, so the positions given to put() and the points read belong together.
 */
#include "ui/base/UIError.h"
#include "ui/base/UIHitZone.h"
#include "ui/display/DisplayLabel.h"
#include "ui/display/DisplayScreen.h"
#include "ui/display/DisplayTextInput.h"

using namespace brinvale;

TEST(DisplayFramework, ScalesItsRootToTheDevice) {
    DisplayScreen screen(200, 100);
    EXPECT_EQ(screen.root->scaleX(), 1);
    // The scale is the window's size over the package's: 200 / 100 = 2, and 4 once the window is
    // 400 wide. A resize takes a frame to arrive. A scale set by hand then takes the place of the
    // computed one.
    screen->setPackageConfig(make<UIPackageConfig>(100, 50));
    EXPECT_EQ(screen.root->scaleY(), 2);
    screen.machine.window->resize(400, 200);
    screen.machine.advance(20);
    EXPECT_EQ(screen.root->scaleX(), 4);
    screen->setDeviceScale(1.5);
    EXPECT_EQ(screen.root->scaleX(), 1.5);

    const auto group = screen.put(screen->createGroup(), {10, 20, 30, 30});
    // The result is in the framework's units, 10 + 5 and 20 + 5, without the device scale of 1.5.
    EXPECT_EQ(group->localToGlobal({5, 5}), (UIPoint{15, 25}));

    screen->setRoot(screen.stage);
    EXPECT_EQ(screen.stage->scaleX(), 1) << "the stage counts pixels";
    // A refused root must leave the former one in place.
    EXPECT_THROW(screen->setRoot(make<TextField>()), UIError);
    EXPECT_EQ(screen->root(), screen.stage);
}

TEST(DisplayFramework, TooltipsLieOnTopOfEveryRoot) {
    DisplayScreen screen;
    screen.put(screen->createGroup(), {});
    const auto layer = screen->initTooltipLayer();
    EXPECT_EQ(screen.root->children().back(), layer->nativePart());
    const auto other = make<Sprite>();
    // The new root already has a child, so the layer must come above it and not just into the
    // root.
    other->addChild(make<Sprite>());
    screen->setRoot(other);
    EXPECT_EQ(other->children().back(), layer->nativePart());
    EXPECT_THROW(screen->initTooltipLayer(), UIError);
}

TEST(DisplayFramework, QuadsHaveTheirOpacityAndEndWithIt) {
    DisplayScreen screen;
    const auto argb = [&](int color, double alpha) {
        return std::dynamic_pointer_cast<Bitmap>(screen->quadFrom(color, alpha)->source())->pixel(49, 49);
    };
    // Two thirds of 255 is 170, or 0xAA, in the top byte.
    EXPECT_EQ(argb(0xAA0000, 2 / 3.0), 0xAAAA0000);
    EXPECT_EQ(argb(0xF4F9FE, 1), 0xFFF4F9FE);
    // The way from 0x66 to a fraction and back must not lose a step.
    EXPECT_EQ(argb(0x66000000, 0x66 / 255.0), 0x66000000u);

    const auto image = screen.put(screen->createImage(), {0, 0, 20, 20});
    image->setSkin(screen->quadFrom(0xFF0000));
    EXPECT_EQ(screen.pixel(10, 10), 0xFF0000);
    // The framework's end takes its quads along, so an image that still wears one shows nothing.
    screen->dispose();
    EXPECT_EQ(screen.pixel(10, 10), 0);
}

TEST(DisplayGroup, ShowsItsSkinBelowItsChildrenAndClipsThem) {
    DisplayScreen screen;
    // The group covers x from 10 to 60, and its child x from 40 to 140 and y from 20 to 30. So
    // (45, 25) lies in both, while (100, 25) lies in the child alone and shows whether it is
    // clipped.
    const auto group = screen.put(screen->createGroup(), {9.5, 10, 50, 40});
    const auto child = screen.put(screen->createImage(), {30, 10, 100, 10}, group);
    child->setSkin(screen->quadFrom(0x0000FF));
    // Set after the child was added, and still it must lie below it.
    group->setSkin(screen->quadFrom(0xFFFFFF));
    group->setColor(0xFF0000);
    EXPECT_EQ(screen.pixel(10, 10), 0xFE0000) << "rounded to 10, and the colour is the skin's";
    EXPECT_EQ(screen.pixel(9, 10), 0);
    EXPECT_EQ(screen.pixel(45, 25), 0x0000FF);
    EXPECT_EQ(screen.pixel(100, 25), 0x0000FF);

    group->setClipContent(true);
    EXPECT_EQ(screen.pixel(45, 25), 0x0000FF);
    EXPECT_EQ(screen.pixel(100, 25), 0);
    // The clipped area follows the width: the edge moves to 10 + 120 = 130, and the point at 100
    // shows again.
    group->setWidth(120);
    EXPECT_EQ(screen.pixel(100, 25), 0x0000FF);
    group->setClipContent(false);
    group->setSkin(nullptr);
    EXPECT_EQ(screen.pixel(20, 15), 0);
    EXPECT_EQ(screen.pixel(45, 25), 0x0000FF);
}

TEST(DisplayImage, TurnsAroundItsCentreAndKeepsItsAlpha) {
    DisplayScreen screen;
    // Lying flat, the image covers x from 50 to 110 and y from 20 to 40, around (80, 30). Turned
    // by 90 degrees it covers x from 70 to 90 and y from 0 to 60, so (80, 5) is lit and (55, 30)
    // is not.
    const auto image = screen.put(screen->createImage(), {50, 20, 60, 20});
    image->setAlpha(0.5);
    image->setRotation(90);
    // The skin comes after the rotation, so the centre has to be found anew when a skin is set.
    image->setSkin(screen->quadFrom(0xFFFFFF));
    EXPECT_EQ(screen.pixel(80, 5) >> 16, 0x7F);
    EXPECT_EQ(screen.pixel(55, 30), 0);
    // A sliced skin turns around (50, 20) instead, which puts the image at x from 30 to 50 and y
    // from 20 to 80.
    const Ref<UITexture> sliced = screen->scale9From(screen->quadFrom(0xFFFFFF), {5, 5, 5, 5});
    image->setSkin(sliced);
    EXPECT_EQ(screen.pixel(80, 5), 0);
    EXPECT_EQ(screen.pixel(45, 75) >> 16, 0x7F) << "around its corner";
}

TEST(DisplayHitZone, TellsWhatThePointerDoes) {
    DisplayScreen screen;
    const auto group = screen.put(screen->createGroup(), {10, 10, 50, 40});
    group->setSkin(screen->quadFrom(0xFF0000));
    std::string heard;
    const auto note = [&](const char* what) { return unowned([&heard, what] { heard += what; }); };
    UIHitZone& zone = group->interaction();
    zone.onMouseOver().add(note("over "));
    zone.onMouseOut().add(note("out "));
    zone.onMouseDown().add(note("down "));
    zone.onMouseUp().add(note("up "));
    zone.onTriggered().add(note("triggered "));
    // Gives just what one act causes: earlier notes are cleared, and an advance by 0 delivers the
    // input without letting time pass.
    const auto after = [&](auto act) {
        heard.clear();
        act();
        screen.machine.advance(0);
        return heard;
    };
    Window& window = *screen.machine.window;
    EXPECT_EQ(after([&] { screen.click(20, 20); }), "over down up triggered ");
    EXPECT_EQ(window.cursor(), Cursor::HAND);
    EXPECT_EQ(after([&] { window.press(20, 20); }), "down ");
    // Disabling a pressed zone must tell out and up, so that listeners are not left in the pressed
    // state, but it must not count as a click.
    EXPECT_EQ(after([&] { group->setEnabled(false); }), "out up ");
    EXPECT_EQ(after([&] { screen.click(20, 20); }), "");
    group->setEnabled(true);
    // The group ends at x = 60, so the button is released outside: up is told, triggered is not.
    EXPECT_EQ(after([&] {
                  window.press(20, 20);
                  window.release(150, 90);
              }),
              "down up ");

    // Only the entering has a listener here. The second entry can be told only if the zone also
    // notices the leaving in between.
    const auto hint = screen.put(screen->createGroup(), {100, 10, 20, 20});
    hint->setSkin(screen->quadFrom(0xFF0000));
    EXPECT_EQ(counted(hint->interaction().onMouseOver(),
                      [&] {
                          for (const int x : {110, 150, 110}) {
                              window.move(x, 20);
                              screen.machine.advance(0);
                          }
                      }),
              2)
        << "though nobody asks when it leaves";
}

TEST(DisplayLabel, IsAsLargeAsItsText) {
    DisplayScreen screen(400, 300);
    const auto label = make<DisplayLabel>(*screen.framework);
    screen.put(label, {10, 10});
    label->setText("Ahoy");
    label->setTextFormat(make<UITextFormat>("Quicksand", 20));
    EXPECT_EQ(label->width(), std::ceil(label->textWidth()) + 4);
    EXPECT_EQ(label->height(), std::ceil(label->textHeight()) + 4);

    const double line = label->textHeight();
    // Without word wrap a longer text stays on one line, so the height does not change.
    label->setText("Ahoy over there, all of you on the quay");
    EXPECT_EQ(label->textHeight(), line);
    label->setWordWrap(true);
    label->setWidth(120);
    EXPECT_GT(label->height(), 2 * line);
    const double wide = label->textWidth();
    // The label keeps its width while its letters double, so less text fits on a line and the
    // measured width falls.
    label->setScaleY(2);
    EXPECT_EQ(label->textField()->scaleX(), 2) << "letters grow evenly";
    EXPECT_LT(label->textWidth(), wide);
}

TEST(DisplayLabel, LinksOpenOutsideTheGame) {
    DisplayScreen screen(400, 100);
    const auto label = make<DisplayLabel>(*screen.framework);
    screen.put(label, {0, 0});
    label->setTextFormat(make<UITextFormat>("Quicksand", 20));
    // A link is written as @words@address@, and tags around it work as markup. The quote in the
    // first address must be opened as %22.
    label->setText("@first@https://a.example/?x=\"1@ <b>and</b> @second@http://b.example@");
    EXPECT_EQ(label->textField()->text(), "first and second");
    screen.click(10, 12);
    screen.click(label->textWidth() - 10, 12);
    EXPECT_EQ(screen.machine.openedAddresses,
              (std::vector<std::string>{"https://a.example/?x=%221", "http://b.example"}));

    // A new text must also drop the old one's links, or this click would open a third address.
    label->setText("first and second");
    screen.click(10, 12);
    EXPECT_EQ(screen.machine.openedAddresses.size(), 2u) << "the same words without a link";
    // Neither text holds a complete link, so both show letter for letter, tags included, and the
    // field does not take the mouse.
    for (const char* text : {"Go @here@https://x/y", "a@b <b>c</b> @"}) {
        label->setText(text);
        EXPECT_EQ(label->textField()->text(), text);
        EXPECT_FALSE(label->textField()->isMouseEnabled());
    }
}

TEST(DisplayLabel, AColourOfItsOwnGoesOverTheFormats) {
    DisplayScreen screen;
    const auto label = make<DisplayLabel>(*screen.framework);
    const auto format = make<UITextFormat>("Quicksand", 20);
    format->setColor(0x123456);
    label->setTextFormat(format);
    EXPECT_EQ(label->textColor(), 0x123456);
    label->setTextColor(0xFF0000);
    // A later format must not bring its own colour back over the one that was set.
    label->setTextFormat(make<UITextFormat>("Quicksand", 30));
    EXPECT_EQ(label->textField()->textColor(), 0xFF0000);
}

TEST(DisplayTextInput, ThePlayerWritesInIt) {
    DisplayScreen screen(400, 200);
    const auto place = [&](double y) {
        const auto input = make<DisplayTextInput>(*screen.framework);
        screen.put(input, {10, y, 200, 40});
        input->setTextFormat(make<UITextFormat>("Quicksand", 20));
        return input;
    };
    const auto name = place(10), word = place(60);
    name->setPromptTextFormat(make<UITextFormat>("Quicksand", 20));
    name->setPromptText("Name");
    // Looks for a lit pixel where the prompt stands. The caret would count too, so the check after
    // the click waits for it to go dark.
    const auto isPromptShown = [&] {
        for (int x = 12; x < 60; ++x)
            for (int y = 10; y < 40; ++y)
                if (screen.pixel(x, y)) return true;
        return false;
    };
    EXPECT_TRUE(isPromptShown());
    screen.click(50, 25);
    EXPECT_EQ(screen.stage->focus(), name->textField());
    screen.machine.advance(500);  // the caret is dark for a while
    EXPECT_FALSE(isPromptShown());

    // Five letters typed together are told as one change, while a text set by the program is not
    // told at all.
    EXPECT_EQ(counted(name->onChange(), [&] { screen.type("Molly"); }), 1);
    EXPECT_EQ(name->text(), "Molly");
    EXPECT_EQ(counted(name->onChange(), [&] { name->setText("Polly"); }), 0);
    EXPECT_EQ(counted(name->onEnter(), [&] { screen.key(keys::ENTER); }), 1);

    screen.key(keys::TAB);
    EXPECT_EQ(screen.stage->focus(), word->textField());
    screen.type("ahoy");
    // Going back selects Polly, so typing replaces it instead of adding to it.
    screen.key(keys::TAB, {.shift = true});
    screen.type("Dolly");
    EXPECT_EQ(name->text(), "Dolly") << "Tab selects what is there";
    EXPECT_EQ(word->text(), "ahoy");

    // The prompt needs an empty text and no focus; the click at x = 300 is beyond both fields,
    // which end at 210.
    name->setText("");
    screen.click(300, 150);
    EXPECT_EQ(screen.stage->focus(), nullptr);
    EXPECT_TRUE(isPromptShown());
}
