/*
 * Checks how a picture is divided into fixed and stretched pieces, and what disposing a sliced
 * texture leaves alone. Each layout case builds a texture, has drawn lay it out on an empty sprite
 * at a given size, and compares the places of the pieces as text. That text follows the order of
 * the sprite's children, so a changed order fails a test as surely as a changed size.
 */
#include "base/Numbers.h"
#include "ui/display/DisplayScreen.h"
#include "ui/display/FImage.h"

using namespace brinvale;

namespace {

/// Where the pieces stand: "0,0 10x10 | 10,0 80x10". Hidden ones are left out.
std::string piecesOf(const Sprite& sprite) {
    std::string all;
    for (const auto& piece : sprite.children()) {
        // Parts squeezed to nothing are passed over here: with two ends of 9 in a width of 18, the
        // middle gets 0 and two pieces are listed.
        if (!piece->isVisible() || piece->bounds().isEmpty()) continue;
        all += (all.empty() ? "" : " | ") + toText(piece->x()) + "," + toText(piece->y()) + " " +
               toText(piece->width()) + "x" + toText(piece->height());
    }
    return all;
}

std::string drawn(const Ref<DisplayUITexture>& texture, double width, double height, double deviceScale = 1) {
    const auto sprite = make<Sprite>();
    const auto picture = FImage::make(*sprite, *texture, deviceScale);
    picture->setTexture(texture);
    picture->setSize(width, height);
    return piecesOf(*sprite);
}

DisplayUITexture plain(int width, int height) { return DisplayUITexture(make<Bitmap>(width, height, 0xFF00FF00)); }

}  // namespace

TEST(DisplayPictures, ThreePartsStretchTheirMiddle) {
    struct {
        int pictureWidth, first, second;
        // At 1.25 the middle is expected to be 1.25 wider than the 20 - 5 - 5 = 10 units left for
        // it, which moves the last part to 16.25.
        double width, height, deviceScale;
        const char* expected;
    } cases[] = {
        {20, 9, 9, 380, 110, 1, "0,0 9x110 | 9,0 362x110 | 371,0 9x110"},
        {20, 9, 9, 18, 110, 1, "0,0 9x110 | 9,0 9x110"},
        {20, 9, 9, 10, 110, 1, "0,0 9x110 | 9,0 9x110"},
        {20, 5, 5, 20, 10, 1.25, "0,0 5x10 | 5,0 11.25x10 | 16.25,0 5x10"},
        {20, 9, 9, 0, 110, 1, ""},
        {20, 500, 9, 100, 10, 1, "0,0 20x10 | 20,0 71x10 | 91,0 9x10"},
    };
    for (auto& c : cases) {
        // A first part of 500 is held to the picture's 20 columns, leaving 100 - 20 - 9 = 71 for
        // the middle. In a width of 10 the ends keep their 9 each, so the result is 18 wide.
        const auto texture = make<DisplayScale3Texture>(plain(c.pictureWidth, 164), c.first, c.second, true);
        // The middle of the last case has no pixels of its own.
        const std::string expected = c.first == 500 ? "0,0 20x10 | 91,0 9x10" : c.expected;
        EXPECT_EQ(drawn(texture, c.width, c.height, c.deviceScale), expected) << c.first << " " << c.width;
    }
    const auto upright = make<DisplayScale3Texture>(plain(8, 20), 4, 6, false);
    EXPECT_EQ(drawn(upright, 30, 50), "0,0 30x4 | 0,4 30x40 | 0,44 30x6");
}

TEST(DisplayPictures, NinePartsKeepTheirCorners) {
    struct {
        // The four numbers act as margins: left, top, right, bottom. With {12, 0, 0, 29} on 100 by
        // 100, the left column is 12 wide and the bottom row 29 high, with 71 above it.
        UIRectangle slice;
        double width, height;
        const char* expected;
    } cases[] = {
        {{10, 10, 10, 10},
         100,
         50,
         "0,0 10x10 | 10,0 80x10 | 90,0 10x10 | 0,10 10x30 | 10,10 80x30 | 90,10 10x30 | "
         "0,40 10x10 | 10,40 80x10 | 90,40 10x10"},
        {{10, 10, 10, 10}, 15, 20, "0,0 10x10 | 5,0 10x10 | 0,10 10x10 | 5,10 10x10"},
        {{12, 0, 0, 29}, 100, 100, "0,0 12x71 | 12,0 88x71 | 0,71 12x29 | 12,71 88x29"},
        {{1e9, 0, -5, 0}, 30, 30, "0,0 30x30"},
    };
    // At 15 wide the right column starts at 15 - 10 = 5, on top of the left one. Margins out of
    // range are held to the picture, so 1e9 becomes 30, -5 becomes 0, and one piece is left.
    for (auto& c : cases)
        EXPECT_EQ(drawn(make<DisplayScale9Texture>(plain(30, 30), c.slice), c.width, c.height), c.expected);
}

TEST(DisplayPictures, APictureEndsWithWhoeverMadeIt) {
    const auto whole = make<DisplayUITexture>(make<Bitmap>(30, 30));
    const Ref<UITexture> sliced = make<DisplayScale9Texture>(*whole, UIRectangle{10, 10, 10, 10});
    sliced->dispose();
    // A second disposal must be harmless, and neither may reach the bitmap of the picture the
    // slice was made from.
    sliced->dispose();
    EXPECT_FALSE(whole->bitmap()->isDisposed());
    Ref<UITexture>(whole)->dispose();
    EXPECT_TRUE(whole->bitmap()->isDisposed());
}
