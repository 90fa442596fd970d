/*
 * Loads one package from an archive and checks that loading waits until the game is active, that
 * fonts find their letters in the right texture, and that the package's white pixel is used for
 * plain quads.
 */
#include "ui/gpu/GpuScreen.h"
#include "ui/pkg/UIPackageLoader.h"
#include "ui/views/Views.h"

using namespace brinvale;
using headless::archive;
using headless::png;

TEST(GpuPackage, BringsFontsAndAtlasesOnceTheGameIsInFront) {
    // Describes a font with the single letter "A", one pixel large at 2, 3 in its picture.
    const auto font = [](const std::string& face) {
        return "<font><info face='" + face + "' size='4'/><common lineHeight='4' base='3'/><chars>" +
               "<char id='65' x='2' y='3' width='1' height='1' xadvance='4'/></chars></font>";
    };
    GpuScreen screen;
    screen->setMustBeActive(true);
    screen->setDisposeLoadedBitmaps(true);
    screen->setActive(false);
    const auto loader = screen->newPackageLoader();
    bool isLoaded = false;
    loader->load(archive({{"texture/03_ui.png", png(32, 32, 0xFF00FF00)},
                          {"texture/03_ui.xml",
                           "<a><SubTexture name='big-2' x='10' y='4' width='8' height='8' frameX='-2' frameY='-3' "
                           "frameWidth='12' frameHeight='14'/>"
                           "<SubTexture name='single-white-pixel' x='0' y='0' width='1' height='1'/></a>"},
                          {"texture/small.png", png(4, 4)},
                          {"font/big-2.fnt", font("Big")},
                          {"font/small.fnt", font("Small")},
                          {"font/lost.fnt", font("Lost")}}),
                 nullptr, unowned([&] { isLoaded = true; }), nullptr);
    // Plenty of time passes while the game is inactive, and nothing may finish.
    screen.machine.advance(2500);
    EXPECT_FALSE(isLoaded);
    screen->setActive(true);
    screen.machine.advance(1000);
    ASSERT_TRUE(isLoaded);

    const auto letter = [&](const char* face, bool outlined) {
        const auto found = screen->fonts().pick(UITextFormat(face, 4), outlined);
        // A font that wasn't found gives an empty rectangle, which is what "Lost" is expected to
        // give, as it has no picture.
        return found ? found->letters()->glyph('A')->area : Rect{};
    };
    // The trimmed part lies at 10, 4 with a frame offset of -2, -3, so the full picture would
    // start at 8, 1. The letter's 2, 3 is added to that.
    EXPECT_EQ(letter("Big", true), (Rect{10, 4, 1, 1})) << "in the atlas, where its untrimmed picture would lie";
    EXPECT_EQ(letter("Small", false), (Rect{2, 3, 1, 1}));
    EXPECT_EQ(letter("Lost", false), Rect{});
    // The width is the frame's 12, not the 8 columns stored.
    EXPECT_EQ(loader->loadedPackage()->getTexture("big-2")->width(), 12);

    const auto image = screen->createImage();
    // The atlas is green all over, so a white quad drawn with its pixel turns green.
    image->setSkin(screen->quadFrom(0xFFFFFF));
    screen.put(image, {0, 0, 10, 10});
    EXPECT_EQ(screen.pixel(5, 5), "00FF00") << "the package's pixel, which ought to be white";
}
