#include <gtest/gtest.h>

#include <filesystem>

#include "tools/Files.h"
#include "tools/flat/Drawing.h"
#include "tools/flat/Surface.h"
#include "tools/texts/TextShelf.h"
#include "tools/ui/Description.h"

namespace brinvale::tools::toolsTest {

class Tools : public testing::Test {
protected:
    void SetUp() override { std::filesystem::remove_all(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }

    template <class Read>
    static std::string faultOf(Read read) {
        try {
            read();
        } catch (const SourceError& error) {
            return error.what();
        }
        return "none";
    }

    void draw(const std::string& name, const std::string& shapes) const {
        writeFile(folder / name,
                  R"(<svg xmlns="http://www.w3.org/2000/svg" width="2" height="1">)" + shapes + "</svg>");
    }

    const std::filesystem::path folder = "tools-test";
};

TEST_F(Tools, TextsGoToTheirBooksAndFallBackOnEnglish) {
    writeFile(folder / "EN/shop.txt", "# A remark\nBUY*#*Buy %s\nSELL*#*Sell");
    writeFile(folder / "EN/login.txt", "[embedded]\nPLAY*#*Play\n");
    writeFile(folder / "EN/stories.txt", "[museum]\nTALE*#*Once\n");
    writeFile(folder / "DE/all.txt", "BUY*#*%s kaufen\r\nPLAY*#*Los\r\n");
    writeFile(folder / "NL/all.txt", "# Nothing yet.");
    const TextShelf shelf(folder);
    EXPECT_EQ(asLines(shelf.book(TextShelf::Book::MAIN, "DE")), "BUY*#*%s kaufen\nPLAY*#*Los\nSELL*#*Sell\n");
    EXPECT_EQ(asLines(shelf.book(TextShelf::Book::EMBEDDED, "NL")), "PLAY*#*Play\n");
    EXPECT_EQ(asLines(shelf.book(TextShelf::Book::MUSEUM, "DE")), "TALE*#*Once\n");
}

TEST_F(Tools, TextsThatDontFitAreRefusedWithTheirPlace) {
    const struct {
        const char *file, *text, *fault;
    } cases[] = {
        {"EN/tavern.txt", "\nBUY*#*Hire", "tools-test/EN/tavern.txt:2: BUY stands in tools-test/EN/shop.txt:1 already"},
        {"DE/shop.txt", "BUY*#*Kaufen", "tools-test/DE/shop.txt:1: BUY has 0 \"%s\", in English 1"},
        {"DE/shop.txt", "BYU*#*Kaufen", "tools-test/DE/shop.txt:1: there is no English text for BYU"},
        {"DE/shop.txt", "BUY*#*", "tools-test/DE/shop.txt:1: a line is written as KEY*#*text"},
    };
    for (const auto& c : cases) {
        writeFile(folder / "EN/shop.txt", "BUY*#*Buy %s\n");
        writeFile(folder / c.file, c.text);
        EXPECT_EQ(faultOf([&] { TextShelf{folder}; }), c.fault);
        std::filesystem::remove_all(folder);
    }
}

TEST_F(Tools, ALetterThatTheFontsLackIsFoundInAnyLanguage) {
    writeFile(folder / "EN/shop.txt", "SEASON*#*tee\nNEXT*#*tee");
    writeFile(folder / "FR/shop.txt", "SEASON*#*été\nNEXT*#*tête");
    EXPECT_EQ(TextShelf(folder).unprintable({"t", "e", "é"}),
              std::vector<std::string>{"tools-test/FR/shop.txt:2: the fonts lack the \"ê\" of NEXT"});
}

TEST_F(Tools, AMissingTranslationIsFoundUnlessThereIsNothingToTranslate) {
    writeFile(folder / "EN/shop.txt", "COUNT*#*%s/%s\nTIMES*#*x%s\nSECONDS*#*%s s\n[names]\nOWNER*#*Ada");
    writeFile(folder / "EN/tavern.txt", "HIRE*#*Hire");
    for (const char* language : {"DE", "ES", "IT"})
        writeFile(folder / language / "all.txt", "SECONDS*#*%s s\nHIRE*#*Ok");
    writeFile(folder / "FR/all.txt", "HIRE*#*Recruter");
    writeFile(folder / "NL/all.txt", "# Nothing yet.");
    EXPECT_EQ(TextShelf(folder).untranslated(),
              (std::vector<std::string>{"tools-test/EN/tavern.txt:1: HIRE is missing in NL",
                                        "tools-test/EN/shop.txt:3: SECONDS is missing in FR NL"}));
}

TEST(GameTexts, AreThereInEveryLanguage) {
    for (const std::string& fault : TextShelf(SOURCE_FOLDER "/content/texts").untranslated()) ADD_FAILURE() << fault;
}

TEST_F(Tools, ShortFormsAreSpelledOutAndKnowTheirLines) {
    const Description view(R"(View
  # A remark
  Button
   style small, knob
   at centre, left.WIDE 8
   picture icon/plus
   picture.FULL icon/lock
   hiddenIn SOLD
)",
                           nullptr);
    EXPECT_EQ(view.text(), R"(View
  Button
   style small,knob
    layoutData
     class UILayoutData
     horizontal 0
     vertical 0
     left.WIDE 8
    iconControl
     class Image
     skin @Texture('icon/plus')
     skin.FULL @Texture('icon/lock')
   visible true
   visible.SOLD false
)");
    EXPECT_EQ(view.sourceLine(12), 7);
    EXPECT_EQ(view.needs().pictures, (std::set<std::string>{"icon/lock", "icon/plus"}));
    EXPECT_EQ(view.needs().styles, (std::set<std::string>{"knob", "small"}));
}

TEST_F(Tools, AValueForTheFirstStateOfASetBecomesThePlainOne) {
    const std::string states = R"(  states
    state default
    state SOLD
    set
      state NARROW
      state WIDE
      state HUGE
)";
    const auto spelled = [&](const std::string& properties) {
        return Description("View\n  Image\n" + properties + states, nullptr).text();
    };
    EXPECT_EQ(spelled("   shownIn default\n"), spelled("   hiddenIn SOLD\n"));
    EXPECT_EQ(spelled("   x 1\n   x.NARROW 2\n   x.HUGE 3\n"), spelled("   x 2\n   x.WIDE 1\n   x.HUGE 3\n"));
    for (const char* unsound : {"   hiddenIn NARROW, SOLD\n", "   x 1\n   x.SOLD.NARROW 2\n", "   x.NARROW 2\n"})
        EXPECT_THROW(spelled(unsound), SourceError) << unsound;
}

TEST_F(Tools, APictureUsesAnotherInColoursOfItsOwnAndFollowsItsChanges) {
    writeFile(folder / "palette.css", ":root {\n  --red: #FF0000;\n}\n");
    const Palette palette(folder / "palette.css");
    draw("both.svg", R"svg(<use href="part.svg#dot" style="--face: var(--red)"/>
        <use href="part.svg#dot" transform="translate(1)" style="--face: color-mix(in srgb, var(--red), white 20%)"/>)svg");
    const auto pixels = [&] {
        Cache cache(folder / "kept");
        const Surface picture = fromPng(Drawing(folder / "both.svg", palette).png(cache));
        const auto* argb = reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(picture.get()));
        return std::pair(argb[0], argb[1]);
    };
    draw("part.svg", R"svg(<g id="dot"><linearGradient id="paint"><stop stop-color="var(--face)"/></linearGradient>
        <rect width="1" height="1" fill="url(#paint)"/></g>)svg");
    EXPECT_EQ(pixels(), std::pair(0xFFFF0000, 0xFFFF3333));
    draw("part.svg", R"(<rect id="dot" width="1" height="1" fill="blue"/>)");
    EXPECT_EQ(pixels(), std::pair(0xFF0000FF, 0xFF0000FF));

    for (const auto& [part, fault] :
         {std::pair(R"svg(<g id="dot" fill="var(--gren)"/>)svg", "part.svg: there is no colour --gren"),
          std::pair(R"(<g id="spot"/>)", "both.svg: there is no part.svg#dot"),
          std::pair(R"(<use id="dot" href="part.svg#dot"/>)", "part.svg: it uses itself")}) {
        draw("part.svg", part);
        EXPECT_EQ(faultOf(pixels), "tools-test/" + std::string(fault));
    }
}

}  // namespace brinvale::tools::toolsTest
