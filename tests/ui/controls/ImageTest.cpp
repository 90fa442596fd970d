/*
 * Checks how image controls place pictures inside a box: fitted to it, chosen from a list, or
 * repeated as tiles. The tests set a skin and a size, then look at the children of the image's
 * container, since the drawn picture is a child with its own place and size. Places are therefore
 * relative to the container and can be negative when a picture is larger than its box.
 */
#include "base/Numbers.h"
#include "ui/Headless.h"
#include "ui/controls/BoundsImage.h"
#include "ui/controls/MultiTextureImage.h"
#include "ui/controls/TiledImage.h"

using namespace brinvale;

namespace {

Ref<UITexture> picture(double width, double height) { return make<headless::Texture>("picture", width, height); }

std::string placeOf(const IBaseControl& control) {
    return toText(control.x()) + " " + toText(control.y()) + " " + toText(control.width()) + " " +
           toText(control.height());
}

}  // namespace

TEST(BoundsImage, FitsAPictureIntoItsBox) {
    const struct {
        double box, width, height;
        bool up, down;
        // Minimum picture width. A 50 x 20 picture with a minimum of 80 grows to 80 x 32, but in a
        // box of 40 the box wins and the result is 40 x 40. Clipping is on in both rows, even
        // though the picture lies within the box.
        double least;
        // Centred in the box: 200 x 50 halves to 100 x 25 and sits at (100 - 25) / 2 = 37.5. With
        // both flags off a small picture is still enlarged, as with both on. With only up set, 400
        // x 100 keeps its size and starts at (100 - 400) / 2 = -150. A width of 0 must not end in
        // a division by zero.
        const char* place;
        bool clips;
    } cases[] = {
        {100, 200, 50, false, true, 0, "0 37.5 100 25", false},  {100, 50, 20, false, true, 0, "25 40 50 20", false},
        {100, 50, 20, true, true, 0, "0 30 100 40", false},      {100, 50, 20, false, false, 0, "0 30 100 40", false},
        {100, 400, 100, true, false, 0, "-150 0 400 100", true}, {40, 100, 100, false, true, 80, "0 0 40 40", true},
        {100, 50, 20, false, true, 80, "10 34 80 32", true},     {100, 0, 20, false, true, 0, "0 0 0 20", false},
    };
    for (const auto& c : cases) {
        headless::Screen screen;
        const auto image = make<BoundsImage>(*screen.factory);
        image->setScaleUp(c.up);
        image->setScaleDown(c.down);
        image->setMinWidth(c.least);
        image->setWidth(c.box);
        image->setHeight(c.box);
        image->setSkin(picture(c.width, c.height));
        EXPECT_EQ(placeOf(*image->container()->getChildAt(0)), c.place);
        EXPECT_EQ(image->container()->clipContent(), c.clips) << c.place;
    }
}

TEST(BoundsImage, FitsInAScaledGroupToo) {
    headless::Screen screen;
    const auto group = screen.group({0, 0, 300, 300});
    const auto image = make<BoundsImage>(*screen.factory);
    image->setWidth(100);
    image->setHeight(100);
    image->setSkin(picture(400, 200));
    image->setPivotY(1);
    group->addChild(image);
    // The scale comes after the picture was fitted, so it has to be fitted again. The container
    // shrinks to 50 x 50 and the picture to 50 x 25; a vertical pivot of 1 puts it at the bottom,
    // 50 - 25 = 25.
    group->setScaleX(0.5);
    group->setScaleY(0.5);
    EXPECT_EQ(image->container()->width(), 50);
    EXPECT_EQ(placeOf(*image->container()->getChildAt(0)), "0 25 50 25");
}

TEST(MultiTextureImage, ShowsOneOfItsTextures) {
    headless::Screen screen;
    const auto image = make<MultiTextureImage>(*screen.factory);
    const auto reached = picture(10, 10), next = picture(20, 20), special = picture(30, 30);
    image->setTextures({reached, next});
    EXPECT_EQ(image->skin(), reached);
    image->setTextureIndex(1);
    EXPECT_EQ(placeOf(*image->container()->getChildAt(0)), "0 0 20 20");
    image->setScaleX(0.5);
    EXPECT_EQ(placeOf(*image->container()->getChildAt(0)), "0 0 10 20");
    image->setScaleX(1);
    image->setSkin(special);
    EXPECT_EQ(image->width(), 30);
    // A skin set directly hides the indexed texture without changing the index, so removing it
    // brings back texture 1.
    image->setSkin(nullptr);
    EXPECT_EQ(image->skin(), next);
    // An index on either side of the list is accepted and shows nothing.
    for (const int missing : {-1, 2}) {
        image->setTextureIndex(missing);
        EXPECT_FALSE(image->skin());
        EXPECT_EQ(image->width(), 0);
    }

    image->setTextureIndex(0);
    image->setSkin(picture(100, 100));
    image->setScaleUp(false);
    image->setWidth(50);
    image->setHeight(50);
    EXPECT_EQ(placeOf(*image->container()->getChildAt(0)), "-25 -25 50 50");
    // The clone shares the very same texture object, the one set directly and not the one at index
    // 0.
    EXPECT_EQ(image->clone()->skin(), image->skin());
}

TEST(TiledImage, CoversItsBox) {
    headless::Screen screen;
    const auto image = make<TiledImage>(*screen.factory);
    const auto tiles = [&] {
        int count = 0;
        for (int i = 0; i < image->container()->numChildren(); ++i)
            count += image->container()->getChildAt(i)->visible();
        return count;
    };
    image->setSkin(picture(100, 40));
    image->setWidth(250);
    image->setHeight(100);
    // Columns and rows are rounded up: 250 / 100 gives 3 and 100 / 40 gives 3. Tiles run row by
    // row, so child 5 is the third in the second row. At a width of 150 there are 2 columns, and
    // child 5 moves to the third row.
    EXPECT_EQ(tiles(), 9);
    EXPECT_EQ(placeOf(*image->container()->getChildAt(5)), "200 40 100 40");
    image->setWidth(150);
    EXPECT_EQ(tiles(), 6);
    EXPECT_EQ(placeOf(*image->container()->getChildAt(5)), "100 80 100 40");
    image->setSkin(picture(150, 100));
    EXPECT_EQ(tiles(), 1);
    // A picture without width cannot be repeated across the box, and one tile stands in for the
    // division by zero.
    image->setSkin(picture(0, 100));
    EXPECT_EQ(tiles(), 1);
    image->setSkin(picture(10, 10));
    // Full cover would take 15 columns by 200 million rows, more tiles than a 32-bit int can
    // count.
    image->setHeight(2e9);
    EXPECT_EQ(tiles(), 150) << "that size can only be a mistake";
}
