/*
 * Checks images, groups, labels and layouts of the GPU back-end by what ends up on the screen.
 * Most tests put a control in place, change it, and compare a row of pixels with a string of
 * colour letters. Labels and rows are also checked by their measured sizes and positions. Steps
 * within a test build on each other, because the same control is changed again and again.
 */
#include "engine/FontSkin.h"
#include "ui/base/Position.h"
#include "ui/base/layout/GroupLayouts.h"
#include "ui/gpu/GpuFilters.h"
#include "ui/gpu/GpuLabel.h"
#include "ui/gpu/GpuScreen.h"

using namespace brinvale;

namespace {

constexpr std::uint32_t RED = 0xFF0000, GREEN = 0x00FF00, BLUE = 0x0000FF, WHITE = 0xFFFFFF;

// The test framework makes a new fixture for each test, so no controls, fonts or textures carry
// over from one to the next.
struct GpuControls : testing::Test {
    /// The colours from left to right at these places, by their first letters; "." is the background.
    std::string colorsAt(std::initializer_list<double> places, double y) {
        std::string colors;
        for (const double x : places) {
            // The comparison is exact. A blended colour, such as one at a soft edge or under a
            // half-transparent group, comes out as "?", so places are chosen well inside a stripe.
            const std::string pixel = screen.pixel(x, y);
            colors += pixel == "FF0000"   ? 'r'
                      : pixel == "00FF00" ? 'g'
                      : pixel == "0000FF" ? 'b'
                      : pixel == "FFFFFF" ? 'w'
                      : pixel == "000000" ? '.'
                                          : '?';
        }
        return colors;
    }

    GpuScreen screen;
};

}  // namespace

TEST_F(GpuControls, PicturesFillTheirControls) {
    // Gives 5 red, 10 green and 5 blue columns. Stretched evenly to 80 they cover 0 to 20, 20 to
    // 60 and 60 to 80; with fixed ends of 5, red stops at 5 and blue starts at 75.
    std::vector<std::uint32_t> columns(20, GREEN);
    std::fill_n(columns.begin(), 5, RED);
    std::fill_n(columns.end() - 5, 5, BLUE);
    const auto plain = screen.stripes(columns);
    const auto atlas = std::dynamic_pointer_cast<Texture>(plain->source());
    // Ten columns were cut off on the left, and ten on the right.
    const auto trimmed =
        screen->textureFrom(screen->textures().createPart("trimmed", atlas, {0, 0, 20, 10}, Rect{-10, 0, 40, 10}));
    struct {
        const char* what;
        Ref<UITexture> texture;
        // Zero leaves the image at the picture's own width.
        double width;
        std::initializer_list<double> places;
        const char* colors;
    } cases[] = {
        {"as it is", plain, 0, {2, 7, 12, 17, 22}, "rggb."},
        {"stretched", plain, 80, {10, 30, 50, 70}, "rggb"},
        {"with ends that keep their size", screen->scale3From(plain, 5, 5, true), 80, {2, 8, 60, 77}, "rggb"},
        {"shrunk as a whole", screen->scale3From(plain, 5, 5, true), 8, {1, 3, 5, 7, 9}, "rggb."},
        {"with corners", screen->scale9From(plain, {5, 2, 5, 2}), 80, {2, 8, 60, 77}, "rggb"},
        {"trimmed", trimmed, 0, {5, 12, 20, 27, 35}, ".rgb."},
        {"trimmed and enlarged", trimmed, 80, {10, 24, 40, 54, 70}, ".rgb."},
    };
    for (const auto& test : cases) {
        const auto image = screen->createImage();
        image->setSkin(test.texture);
        screen.put(image, {0, 0, test.width});
        EXPECT_EQ(colorsAt(test.places, 5), test.colors) << "an image " << test.what;
        // The image has to go before the group is looked at, or its pixels could pass for the
        // group's.
        image->dispose();
        // The group below is given its size outright, so a case without a width is tried on the
        // image alone.
        if (test.width == 0) continue;
        const auto group = screen.put(screen->createGroup(), {0, 0, test.width, 10});
        group->setSkin(test.texture);
        EXPECT_EQ(colorsAt(test.places, 5), test.colors) << "a group " << test.what;
        group->dispose();
    }
}

TEST_F(GpuControls, ACutOutShowsAPartOfThePicture) {
    const auto picture = screen.stripes({RED, RED, RED, RED, GREEN, GREEN, GREEN, GREEN, BLUE, BLUE, BLUE, BLUE});
    const auto image = screen.put(screen->createImage(), {});
    image->setSkin(picture);
    // Sets a new cut-out and returns the width the image then reports. Height is left unset.
    const auto cut = [&](double x, double width, bool percent = false) {
        const auto position = make<Position>();
        position->setX(x);
        position->setWidth(width);
        position->setPercent(percent);
        image->setCutOut(position);
        return image->width();
    };
    EXPECT_EQ(cut(4, 4), 4);
    EXPECT_EQ(colorsAt({1, 3, 5}, 5), "gg.");
    EXPECT_EQ(image->height(), 10) << "what isn't said is all there is";
    // The width follows the cut-out even past the picture: 40 is reported, but from column 8 there
    // are just 4 blue columns to show, and they aren't stretched.
    EXPECT_EQ(cut(8, 40), 40);
    EXPECT_EQ(colorsAt({1, 3, 5, 30}, 5), "bb..") << "nothing beyond the picture's own edge";
    EXPECT_EQ(cut(-50, 10), 10);
    EXPECT_EQ(colorsAt({1, 5}, 5), "..");
    image->setCutOut(nullptr);
    EXPECT_EQ(image->width(), 12);
    // As a percentage, 50 of the 12 columns is 6: four red ones and two green.
    EXPECT_EQ(cut(0, 50, true), 6);
    EXPECT_EQ(colorsAt({1, 5, 7}, 5), "rg.");
    image->setCutOut(nullptr);
    EXPECT_EQ(colorsAt({1, 5, 10, 13}, 5), "rgb.");
}

TEST_F(GpuControls, GroupsClipFadeAndMoveWhatTheyHold) {
    const auto group = screen.put(screen->createGroup(), {20, 20, 40, 20});
    const auto image = screen->createImage();
    image->setSkin(screen.stripes({RED}));
    // The image's place counts from the group, so on the screen it covers 50 to 110 across and 20
    // to 60 down, well past the group's edges at 60 and 40.
    screen.put(image, {30, 0, 60, 40}, group);
    EXPECT_EQ(colorsAt({45, 55, 70}, 30), ".rr");
    group->setClipContent(true);
    EXPECT_EQ(colorsAt({45, 55, 70}, 30), ".r.");
    EXPECT_EQ(colorsAt({55}, 45), ".");
    // The clipped area has to move along. The group now ends at 70 and the image starts at 60,
    // which leaves 60 to 70 visible.
    group->setX(30);
    EXPECT_EQ(colorsAt({55, 65, 75}, 30), ".r.");

    // Half of a half is a quarter, and a quarter of 255 rounds to 64, which is 40 in hexadecimal.
    group->setAlpha(0.5);
    image->setAlpha(0.5);
    EXPECT_EQ(screen.pixel(65, 30), "400000") << "what shines through shines through both";
    group->setAlpha(1);
    image->setAlpha(1);
    group->setColor(BLUE);
    EXPECT_EQ(colorsAt({65}, 30), "r") << "a tint colours the group's own skin only";
    const auto grey = make<GpuColorMatrixFilter>();
    // Each row of five makes one channel from red, green, blue, alpha and a constant. Red is
    // always 255, green and blue copy the old red, and alpha stays, so a red pixel turns white.
    grey->setMatrix({0, 0, 0, 0, 255, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0});
    // The other filter in the list must not keep the colour matrix from working.
    image->setFilters({make<FakeFilter>(), grey});
    EXPECT_EQ(colorsAt({65}, 30), "w");

    group->dispose();
    EXPECT_EQ(colorsAt({65}, 30), ".");
    EXPECT_TRUE(image->isDisposed());
}

TEST_F(GpuControls, LabelsMeasureWrapAndAlignTheirText) {
    screen.addFont("Blocks", 20);
    const auto format = make<UITextFormat>("Blocks", 10);  // half the font's size: letters 3 wide, 5 apart
    format->setColor(GREEN);
    const auto label = screen.put(screen->createLabel(), {2, 0});
    label->setTextFormat(format);
    label->setText("AB");
    // Letters stand a little closer than the font says, and there is room around them.
    EXPECT_EQ(label->width(), 4.75 + 5 + 2);
    EXPECT_EQ(label->height(), 10 + 6);
    // The second letter starts 4.75 after the first, so 4 falls in the gap between them and 6 on
    // the second letter.
    EXPECT_EQ(colorsAt({1, 4, 6, 9}, 5), "g.g.");

    label->setTextColor(RED);
    label->setTextFormat(format);
    EXPECT_EQ(colorsAt({1}, 5), "r") << "a text colour goes over the format's";

    label->setWordWrap(true);
    // Seven characters at about 5 apart need some 35 units, so 20 forces a second line. Six
    // letters without a space need about 30 and must still wrap.
    label->setWidth(20);
    label->setText("ABC DEF");
    EXPECT_EQ(label->height(), 20 + 6);
    label->setText("ABCDEF");
    EXPECT_EQ(label->height(), 20 + 6) << "with nowhere to break at, any place will do";
    label->setText("see @AB@https://harbour.example/@ now");
    EXPECT_EQ(label->text(), "see AB now");

    label->setText("A");
    format->setAlign(UITextFormat::RIGHT);
    label->setTextFormat(format);
    EXPECT_EQ(colorsAt({1, 16}, 5), ".r");
}

TEST_F(GpuControls, ALongLineIsSetSmallerBeforeItIsCut) {
    screen.addFont("Blocks", 10);
    const auto label = std::dynamic_pointer_cast<GpuLabel>(screen.put(screen->createLabel(), {}));
    label->setTextFormat(make<UITextFormat>("Blocks", 10));
    label->setText("ABCDEFABCDEF");
    // Taken while the text fits, as the measure for every case below.
    const double whole = label->textWidth(), height = label->height();
    struct {
        double room;
        bool isSmaller, isCut;
    } cases[] = {{whole, false, false}, {whole * 0.75, true, false}, {whole / 2, true, true}, {whole, false, false}};
    for (const auto& c : cases) {
        label->setWidth(c.room);
        const TextRenderer& letters = label->fontSkin()->text();
        EXPECT_EQ(letters.fontScale() < 1, c.isSmaller) << c.room;
        EXPECT_EQ(letters.proof(label->element()->width()).isCut, c.isCut) << c.room;
        EXPECT_NEAR(label->height(), height, 0.001) << "nothing around it moves";
    }
}

TEST_F(GpuControls, AScaledLabelIsMeasuredOnce) {
    screen.addFont("Blocks", 10);
    // Both grow around their centres.
    const auto window = screen.put(screen->createGroup(), {0, 25, 100, 50});
    const auto label = screen.put(screen->createLabel(), {0, 8}, window);
    label->setTextFormat(make<UITextFormat>("Blocks", 10));
    label->setText("ABC");
    window->setScaleY(2);
    EXPECT_EQ(label->height(), 2 * (10 + 6));
    // A new text is measured while the scale is already in force. Applying the scale twice would
    // give 64 instead of 32.
    label->setText("AB");
    EXPECT_EQ(label->height(), 2 * (10 + 6));
    EXPECT_EQ(colorsAt({1}, 15), "w") << "the letters are as large as their label";
}

TEST_F(GpuControls, RowsInRowsMakeRoomWithinAFrameForWhatIsShownLater) {
    const auto box = [&](const Ref<UIGroup>& parent) {
        const auto group = screen->createGroup();
        group->setWidth(30);
        parent->addChild(group);
        return group;
    };
    const auto outer = screen.put(screen->createGroup(), {}), inner = screen->createGroup();
    for (const auto& row : {outer, inner}) row->setLayout(make<HorizontalLayout>(*screen));
    outer->addChild(inner);
    const auto late = box(inner), last = box(outer);
    // A hidden box takes no room, so the inner row is empty and the last box starts at 0.
    late->setVisible(false);
    screen.machine.advance(200);
    ASSERT_EQ(last->x(), 0);

    late->setVisible(true);
    // Within this one short step the inner row must grow to 30 and the outer row must move its
    // last box by as much.
    screen.machine.advance(17);
    EXPECT_EQ(last->x(), 30);
}
