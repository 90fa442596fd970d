/*
 * Checks the layout of bitmap text by drawing it and reading the picture back as letters. Each
 * letter of the test font is a block in a colour of its own, and read() turns the colours into
 * characters again, so a layout can be compared with a short string. This works as long as the
 * size of the blocks, their spacing and the numbers in the font's XML agree. Further tests measure
 * text without reading pixels and feed the font broken descriptions.
 */
#include "doubles/TestEngine.h"
#include "engine/FontSkin.h"

using namespace brinvale;

namespace {

/// A font of coloured blocks, four pixels wide and high and five apart, so that a picture can be read back as text.
struct BlockText : testing::Test {
    // The XML below repeats these as plain numbers: width and height 4, advance and line height 5.
    // Both places have to change together.
    static constexpr int LETTERS = 27, BLOCK = 4, STEP = 5;  // a to z and ä

    // At five pixels a step this is room for 20 columns and 6 lines.
    TestEngine machine{100, 30};
    Engine& engine = Engine::instance();

    // An opaque colour with the letter's number plus one in the upper five bits of red: a is 1, z
    // is 26 and ä is 27. Zero stays free for the empty background, and five bits hold no more than
    // 31.
    static std::uint32_t colour(int letter) { return 0xFF000000 | std::uint32_t(letter + 1) * 0x080000; }

    // Made after the engine above, which it needs for its texture. The space and the full stop
    // have no picture but advance by 5, so both show up as gaps. The filtering keeps the colours
    // exact, as a blend of two blocks would read as another letter.
    Ref<BitmapFont> font = [this] {
        auto bitmap = make<Bitmap>(LETTERS * BLOCK, BLOCK);
        std::string chars =
            "<char id='32' x='0' y='0' width='0' height='0' xoffset='0' yoffset='0' xadvance='5'/>"
            "<char id='46' x='0' y='0' width='0' height='0' xoffset='0' yoffset='0' xadvance='5'/>";
        for (int i = 0; i < LETTERS; ++i) {
            bitmap->fill({i * BLOCK, 0, BLOCK, BLOCK}, colour(i));
            // 0xE4 is the code of ä, the one letter here that takes two bytes in UTF-8.
            chars += "<char id='" + std::to_string(i < 26 ? 'a' + i : 0xE4) + "' x='" + std::to_string(i * BLOCK) +
                     "' y='0' width='4' height='4' xoffset='0' yoffset='0' xadvance='5'/>";
        }
        const auto texture = engine.textures().create("blocks", bitmap, {.filtering = TextureFilter::NEAREST});
        return make<BitmapFont>(
            "blocks", texture,
            "<font><info face='Blocks' size='4' bold='1' italic='0'/><common lineHeight='5' base='4'/><chars>" + chars +
                "</chars><kernings><kerning first='97' second='97' amount='5'/></kernings></font>");
    }();

    /// What stands on the stage, with dots for gaps and bars between the lines.
    std::string read(const TextRenderer& text, double width) {
        struct Shown : Overlay {
            std::function<void(Batcher&)> draw;
            void render(Batcher& batcher) override { draw(batcher); }
        };
        const auto overlay = make<Shown>();
        // The lambda refers to the arguments of this call, so the picture has to be taken before
        // read returns.
        overlay->draw = [&](Batcher& batcher) { text.draw(batcher, width, {}, {}); };
        engine.setOverlay(overlay);
        const auto picture = engine.capture();
        std::string all;
        for (int row = 0; row < picture->height() / STEP; ++row) {
            std::string line;
            for (int column = 0; column < picture->width() / STEP; ++column) {
                // One pixel in from the corner of a cell still hits a block that is shifted by up
                // to one pixel to the right or two to the left.
                const auto pixel = picture->pixel(column * STEP + 1, row * STEP + 1);
                // The reverse of colour(): b is 0x100000, which gives 2 and then 1. Background
                // gives -1 and becomes a dot.
                const int letter = int(pixel >> 19 & 31) - 1;
                line += letter < 0 ? '.' : letter < 26 ? char('a' + letter) : '@';
            }
            // In a line of dots nothing is found, and npos + 1 wraps to 0, which erases it whole.
            // Such a line is then left out of the result.
            line.erase(line.find_last_not_of('.') + 1);
            if (!line.empty()) all += (all.empty() ? "" : "|") + line;
        }
        return all;
    }
};

}  // namespace

// A letter takes 5, so "ab cd" just fits into 25 and breaks at 20. The space at a break doesn't
// count towards the width. The non-breaking space holds "bc d" together though the line could be
// filled further. Without wrapping, what goes beyond the box is missing, and a width of 0 sets no
// limit. At the right of 34 the text of 25 starts at 9, which falls into the third column.
TEST_F(BlockText, BreaksAndAlignsItsLines) {
    struct {
        const char* text;
        double width;
        bool wraps, atWhitespace;
        TextAlign align;
        const char* shown;
    } cases[] = {
        {"ab cd ef", 30, true, true, TextAlign::LEFT, "ab.cd|ef"},
        {"ab cd ef", 25, true, true, TextAlign::LEFT, "ab.cd|ef"},
        {"ab cd ef", 20, true, true, TextAlign::LEFT, "ab|cd|ef"},
        {"a bc\u00A0d", 25, true, true, TextAlign::LEFT, "a|bc.d"},
        {"abc.def", 20, true, true, TextAlign::LEFT, "abc|def"},
        {"abcdefgh", 20, true, false, TextAlign::LEFT, "abcd|efgh"},
        {"x abcdefgh", 20, true, true, TextAlign::LEFT, "x|abcd|efgh"},
        {"abcdefgh", 20, false, false, TextAlign::LEFT, "abcd"},
        {"abcdefgh\nij", 20, false, false, TextAlign::LEFT, "abcd"},
        {"ab\r\ncd", 0, false, false, TextAlign::LEFT, "ab|cd"},
        {"ab cd", 34, true, true, TextAlign::RIGHT, "..ab.cd"},
        {"ab c", 29, false, true, TextAlign::CENTER, ".ab.c"},
        {"b\xC3\xA4"
         "b",
         0, false, false, TextAlign::LEFT, "b@b"},
        {"aab", 0, false, false, TextAlign::LEFT, "a.ab"},  // with kerning
    };
    for (auto& test : cases) {
        TextRenderer text(font);
        text.setText(test.text);
        text.setWraps(test.wraps);
        text.setBreaksAtWhitespace(test.atWhitespace);
        text.setAlign(test.align);
        // Centring 20 in 29 leaves 4.5 on the left. Whole positions keep the blocks on full
        // pixels, so that the colours can be read.
        text.setWholePositions(true);
        EXPECT_EQ(read(text, test.width), test.shown) << test.text << " in " << test.width;
    }
}

TEST_F(BlockText, IsMeasuredInItsOwnRoomAndScale) {
    EXPECT_TRUE(font->isBold() && !font->isItalic());
    TextRenderer text(font);
    text.setText("ab cd");
    EXPECT_EQ(text.textWidth(), 25);
    EXPECT_EQ(text.textHeight(), 5);
    text.setTracking(-0.5);
    EXPECT_EQ(text.textWidth(), 23);
    // The scale applies to the width with its tracking: 23 becomes 46.
    text.setFontScale(2);
    EXPECT_EQ(text.textWidth(), 46);
    text.setWraps(true);
    // The layout width counts in scaled pixels. 46 doesn't fit into 30, so there are two lines of
    // 5 x 2 each. Counted before scaling, 23 would have fitted into one.
    text.setLayoutWidth(30);
    EXPECT_EQ(text.textHeight(), 20);
    text.draw(engine.batcher(), 200, {}, {});
    EXPECT_EQ(text.textHeight(), 20) << "drawing it elsewhere changes nothing";
}

// The message has to name the font and what is wrong. The texture is a good one of 27 x 4 = 108
// pixels width, so the letter at 900 lies outside of it.
TEST_F(BlockText, ABrokenFontSaysWhatIsWrong) {
    struct {
        const char *xml, *message;
    } cases[] = {
        {"<font><info size='4'/><chars/></font>", "The font \"harbour\" has no \"common\""},
        {"<font><info size='0'/><common lineHeight='5'/><chars/></font>", "The font \"harbour\" has no size"},
        {"<font><info size='4'/><common lineHeight='5'/><chars><char id='65' x='900' width='4' "
         "height='4'/></chars></font>",
         "The font \"harbour\" has letter 65 outside of its picture"},
    };
    for (auto& test : cases) {
        try {
            make<BitmapFont>("harbour", font->texture(), test.xml);
            ADD_FAILURE() << test.message;
        } catch (const Error& error) {
            EXPECT_EQ(error.message(), test.message);
        }
    }
    // Text that isn't XML has to fail with the same type of error. Its wording isn't checked.
    EXPECT_THROW(make<BitmapFont>("harbour", font->texture(), "no font at all"), Error);
}
