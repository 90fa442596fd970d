/*
 * Checks small pieces of the interface on their own, each laid over a running game: a row of
 * stars, the grey filter and a label that counts. Controls are built by the game's own factory,
 * and the results are read back from their properties or from captured pixels. A complaint logged
 * during a test makes it fail at the end.
 */
#include "base/Numbers.h"
#include "client/ui/Desaturate.h"
#include "client/ui/StarsFil.h"
#include "client/ui/control/pieces/CountingLabel.h"
#include "game/PlayedGame.h"
#include "platform/Bitmap.h"
#include "ui/controls/MultiTextureImage.h"

namespace brinvale::pieces_test {

struct Pieces : testing::Test, PlayedGame {
    void SetUp() override { ASSERT_TRUE(enter()); }
    void TearDown() override { EXPECT_EQ(takeComplaints(), ""); }

    /// In the top left corner, over everything.
    template <class T>
    Ref<T> shownAlone(const Ref<T>& control) {
        context().uiFactory().framework().addChildAt(control, 1000);
        return control;
    }
    Ref<UITexture> plain(int size, std::uint32_t argb) {
        return context().uiFactory().framework().textureFrom(make<Bitmap>(size, size, argb));
    }
};

TEST_F(Pieces, ARowOfStarsIsFilledFromTheLeftAndCanBeUsedAgainForFewer) {
    const auto row = shownAlone<Group>(context().uiFactory().framework().createGroup());
    row->setWidth(200);
    const auto first = make<MultiTextureImage>(context().uiFactory());
    first->setTextures({plain(20, 0xFFFFFF00), plain(20, 0xFF00FF00), plain(20, 0xFF000000)});
    row->addChild(first);
    const auto seen = [&] {
        std::string stars;
        for (int i = 0; i < row->numChildren(); ++i)
            if (const auto& star = dynamic_cast<MultiTextureImage&>(*row->getChildAt(i)); star.visible())
                stars += toText(star.textureIndex()) + "@" + toText(star.x()) + " ";
        return stars;
    };
    // Four stars of 20 take 80 of the width of 200, so they start at (200 - 80) / 2 = 60. Two get
    // texture 0, one gets 1 and the rest get the last texture, 2.
    fillWithMultiTexture(*row, 1, 0, 4).fill(2, 0).fill(1, 1).fillRest();
    EXPECT_EQ(seen(), "0@60 0@80 1@100 2@120 ");
    // Filling five of two stars stops at the second and leaves no room for the next fill. The two
    // stars left over from before are hidden, which is why seen() skips them.
    fillWithMultiTexture(*row, 1, 0, 2).fill(5, 0).fill(1, 1).fillRest();
    EXPECT_EQ(seen(), "0@80 0@100 ");
}

TEST_F(Pieces, ADesaturatedPictureIsGrey) {
    const auto image = shownAlone(context().uiFactory().framework().createImage());
    image->setSkin(plain(40, 0xFFFF0000));
    image->setFilters(desaturateFilters());
    advance(40);
    // Pure red spreads evenly over the three channels: 255 / 3 = 85, which is 0x55.
    EXPECT_EQ(Engine::instance().capture()->pixel(10, 10), 0xFF555555);
}

TEST_F(Pieces, ALabelCountsOnFromWhereItStands) {
    const auto label = shownAlone(context().uiFactory().framework().createLabel());
    const auto amount = make<CountingLabel>(label);
    // The first count has nothing to start from and shows its goal at once; the later ones take
    // about 1000, so 500 is halfway.
    amount->countTo(1000);
    EXPECT_EQ(label->text(), "1 000");
    amount->countTo(0), advance(500);
    EXPECT_NEAR(parseReal(label->text()), 500, 20);
    // A goal that is already being counted to is refused, and the count goes on undisturbed.
    EXPECT_FALSE(amount->countTo(0));
    // The new count starts from the 500 on show, not from 0 or 1000, so halfway to 700 it stands
    // near 600.
    amount->countTo(700), advance(500);
    EXPECT_NEAR(parseReal(label->text()), 600, 20);
    advance(600);
    EXPECT_EQ(label->text(), "700");
}

}  // namespace brinvale::pieces_test
