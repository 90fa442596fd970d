/*
 * Checks the parts of the GPU back-end that controls share: fonts, drawing order, textures, the
 * camera, the blurred backdrop, pointer handling and link markup. Apart from the markup test, each
 * one builds its own screen, changes the framework or a control, and looks at pixels, cursors or
 * returned objects. Several dispose one user of a shared thing and check that the others still
 * work.
 */
#include "engine/Camera.h"
#include "engine/FontSkin.h"
#include "ui/base/UIError.h"
#include "ui/base/UIHitZone.h"
#include "ui/gpu/GpuScreen.h"
#include "ui/utils/LinkMarkup.h"

using namespace brinvale;

TEST(GpuFonts, TheBestFontForAFormat) {
    GpuScreen screen;
    screen.addFont("Blocks", 20);
    // The number after the dash is the outline's width. All three fonts share the face "Blocks",
    // so size and outline decide between them.
    screen.addFont("Blocks-0", 30);
    screen.addFont("Blocks-2", 30);
    struct {
        int size;
        bool outlined;
        int fontSize, outline;
    } cases[] = {
        {24, false, 30, 0}, {24, true, 30, 2}, {40, false, 30, 0}, {10, true, 30, 2}, {20, false, 20, 0},
    };
    for (const auto& test : cases) {
        const auto font = screen->fonts().pick(UITextFormat("Blocks", test.size), test.outlined);
        ASSERT_TRUE(font);
        EXPECT_EQ(std::pair(font->size(), font->outlineSize()), std::pair(test.fontSize, test.outline)) << test.size;
    }
    const UITextFormat unknown("Unknown", 24);
    EXPECT_FALSE(screen->fonts().pick(unknown, false));
    // From here on an unknown face falls back to "Blocks" instead of finding nothing.
    screen->fonts().setDefaultFace("Blocks");
    EXPECT_TRUE(screen->fonts().pick(unknown, true));
    // The key joins face, size and the wish for an outline. The list is reached through the class,
    // not through this screen's fonts.
    EXPECT_EQ(*GpuFonts::requiredTextFormats().find("Blocks_24_withFilter"), 1);

    GpuFonts outlinedOnly;
    outlinedOnly.add(screen->fonts().pick(unknown, true));
    EXPECT_FALSE(outlinedOnly.pick(UITextFormat("Blocks", 24), false)) << "nobody gets an outline unasked";
}

TEST(GpuFonts, ABrokenFontFileIsNamed) {
    GpuScreen screen;
    try {
        screen->addBitmapFont("letters", screen->textures().white(), "<font><info face='A' size='3'/></font>");
        // Reached when no error was thrown. It leaves the test by returning, so the handler below
        // doesn't see it.
        FAIL();
    } catch (const UIError& error) {
        EXPECT_NE(error.message().find("letters"), std::string::npos) << error.message();
    }
}

TEST(GpuFramework, AtlasesAreDrawnInTheOrderOfTheirNumbers) {
    GpuScreen screen;
    const auto picture = [&](std::uint32_t color) { return screen.stripes(std::vector<std::uint32_t>(10, color)); };
    const auto first = picture(0xFF0000), second = picture(0x00FF00);
    const auto show = [&](const Ref<UITexture>& texture) {
        const auto image = screen->createImage();
        image->setSkin(texture);
        return screen.put(image, {0, 0, 50, 50});
    };
    // Green is put in first and red over it, so the tree alone makes the pixel red.
    const auto below = show(second), above = show(first);
    EXPECT_EQ(screen.pixel(5, 5), "FF0000");
    const auto source = [](const Ref<UITexture>& texture) {
        return std::dynamic_pointer_cast<Texture>(texture->source());
    };
    screen->setOrderedTextures({{2, source(second)}});
    // Number 2 is offered again, this time for the red atlas along with 1. Green must still end up
    // on top.
    screen->setOrderedTextures({{1, source(first)}, {2, source(first)}});
    EXPECT_EQ(screen.pixel(5, 5), "00FF00");
    above->setBatchBreak(true);
    EXPECT_EQ(screen.pixel(5, 5), "FF0000") << "a batch break keeps the order of the tree";
    above->setBatchBreak(false);
    // Without the forced order the numbers no longer count, and red is on top again as in the
    // tree.
    screen->setForceAtlasOrder(false);
    EXPECT_EQ(screen.pixel(5, 5), "FF0000");
}

TEST(GpuFramework, QuadsAndSlicesThatGoLeaveThePicture) {
    GpuScreen screen;
    const auto image = screen->createImage();
    image->setSkin(screen->quadFrom(0x336699));
    screen.put(image, {0, 0, 50, 50});
    // Disposing one quad must not take away what the image's quad of another colour is drawn with.
    screen->quadFrom(0xFFFFFF)->dispose();
    EXPECT_EQ(screen.pixel(5, 5), "336699");

    const auto picture = screen.stripes({0xFF0000, 0xFF0000});
    image->setSkin(picture);
    // The slice was made from the picture the image shows, and must leave it usable when it goes.
    screen->scale9From(picture, {})->dispose();
    EXPECT_EQ(screen.pixel(5, 5), "FF0000");
}

TEST(GpuFramework, FrameworksShareACameraThatFollowsTheStage) {
    GpuScreen screen(200, 100);
    const auto second = make<GpuFramework>(make<EngineStage>());
    EXPECT_EQ(second->camera(), screen->camera());
    // The shared camera has to survive this, because the first framework goes on drawing with it.
    second->dispose();

    const auto image = screen->createImage();
    image->setSkin(screen->quadFrom(0x336699));
    screen.put(image, {90, 40, 10, 10});
    EXPECT_EQ(screen.pixel(95, 45), "336699");
    // Twice the window for the same layout makes the scale 2. The image at 90, 40 now covers 180
    // to 200 across and 80 to 100 down, so its old pixel is empty.
    screen.machine.window->resize(400, 200);
    screen.machine.advance(20);
    EXPECT_EQ(screen->deviceScale(), 2);
    EXPECT_EQ(screen.pixel(95, 45), "000000");
    EXPECT_EQ(screen.pixel(190, 90), "336699");
}

TEST(GpuFramework, APictureOfTheScreenLiesBeneathEverything) {
    GpuScreen screen;
    const auto image = screen->createImage();
    image->setSkin(screen->quadFrom(0x336699));
    screen.put(image, {0, 0, 10, 10});
    // Far wider than the stage but only half as high, so it has to be enlarged to reach the bottom
    // edge.
    const Bitmap picture(3000, 50, 0xFFFF0000);
    screen->showBlur(picture);
    // Shown twice but cleared once below: the second picture must replace the first, not lie on
    // top of it.
    screen->showBlur(picture);
    EXPECT_EQ(screen.pixel(199, 99), "FF0000") << "it covers the stage";
    const auto below = screen->createImage();
    below->setSkin(screen->quadFrom(0x00FF00));
    below->setWidth(50);
    below->setHeight(50);
    // Index 0 is the lowest place for a control, and still above the blurred picture.
    screen->addChildAt(below, 0);
    EXPECT_EQ(screen.pixel(20, 20), "00FF00");
    EXPECT_EQ(screen.pixel(5, 5), "336699");
    screen->clearBlur();
    EXPECT_EQ(screen.pixel(199, 99), "000000");
}

TEST(GpuHitZone, ThePointerIsAHandOverWhatCanBePressed) {
    GpuScreen screen;
    const auto window = screen.put(screen->createGroup(), {0, 0, 100, 100});
    const auto button = screen.put(screen->createGroup(), {10, 10, 20, 20}, window);
    for (const auto& group : {window, button}) group->setSkin(screen->quadFrom(0x336699));
    std::string heard;
    UIHitZone& zone = button->interaction();
    zone.onMouseOut().add(unowned([&] { heard += "out "; }));
    zone.onMouseDown().add(unowned([&] { heard += "down "; }));
    zone.onMouseUp().add(unowned([&] { heard += "up "; }));
    window->interaction().onMouseOver().add(unowned([&] { heard += "window "; }));
    // Moves the pointer, lets the engine handle it without time passing, and tells whether the
    // hand is shown.
    const auto cursorAt = [&](double x, double y) {
        screen.machine.window->move(x, y);
        screen.machine.advance(0);
        return screen.machine.window->cursor() == Cursor::HAND;
    };
    EXPECT_FALSE(cursorAt(50, 50)) << "the window only watches";
    // Listening for a press is enough for the hand; nothing listens for a click yet.
    EXPECT_TRUE(cursorAt(15, 15));
    // "window" isn't heard again on the way back, since the button lies inside the window and the
    // pointer never left it.
    EXPECT_FALSE(cursorAt(50, 50));

    zone.onTriggered().add(unowned([&] { heard += "click "; }));
    cursorAt(15, 15);
    screen.machine.window->press(15, 15);
    screen.machine.window->release(15, 15);
    screen.machine.window->press(15, 15);
    screen.machine.advance(0);
    // Disabled while held down, the button reports "out" and "up" at once but no "click", so
    // whoever heard "down" isn't left waiting.
    button->setEnabled(false);
    EXPECT_EQ(heard, "window out down up click down out up ");
    EXPECT_EQ(screen.machine.window->cursor(), Cursor::ARROW);
    button->setEnabled(true);
    cursorAt(50, 50);
    EXPECT_TRUE(cursorAt(15, 15));
    // The cursor must change without the pointer moving, as nothing is left under it to press.
    button->dispose();
    EXPECT_EQ(screen.machine.window->cursor(), Cursor::ARROW);
}

// The first link in the text wins. A label may go without its opening sign at the start of the
// text, and a bare address serves as its own label. Without the closing sign, or without an
// address, there is no link.
TEST(LinkMarkup, FindsLabelsAndAddresses) {
    struct {
        const char *text, *label, *address, *rest;
    } cases[] = {
        {"See @our page@https://x/y@ now", "our page", "https://x/y", "See | now"},
        {"a@b.c @two@https://x@ @one@http://y@", "two", "https://x", "a@b.c | @one@http://y@"},
        {"our page@http://x@", "our page", "http://x", "|"},
        {"@http://x@ there", "http://x", "http://x", "| there"},
        {"@http://x@http://x/long@", "http://x", "http://x/long", "|"},
        {"Go @here@https://x/y", "", "", ""},
        {"@a@b@ ://", "", "", ""},
    };
    for (const auto& [text, label, address, rest] : cases) {
        const std::string whole = text;
        const auto link = findLink(whole);
        // An empty address in a case means that no link is expected.
        EXPECT_EQ(link.has_value(), *address != 0) << text;
        if (!link) continue;
        EXPECT_EQ(link->label, label);
        EXPECT_EQ(link->address, address);
        // Joins what stands before and after the link, which checks that begin and end take in the
        // signs around it.
        EXPECT_EQ(whole.substr(0, link->begin) + "|" + whole.substr(link->end), rest);
    }
    const std::string two = "@a@http://x@ @b@http://y@";
    // Searching on from the end of the first link finds the second, which is how a caller goes
    // through them all.
    EXPECT_EQ(findLink(two, findLink(two)->end)->label, "b");
}
