/*
 * Checks how marked-up text becomes runs of formatting, how edits carry formats along, and how a
 * text field measures, wraps and scrolls. The FormattedText cases are compared as strings that
 * described() builds from the runs, so one literal covers both the text and its look. The
 * TextField test is one sequence, in which later steps use the sizes and settings left by earlier
 * ones.
 */
#include "engine/display/TextField.h"

#include "base/Numbers.h"
#include "doubles/TestPlatform.h"

using namespace brinvale;

namespace {

/// "[b]bold [b #FF0000]red"
std::string described(const FormattedText& content) {
    std::string all;
    for (const auto& [begin, end, format] : content.runs()) {
        std::string look;
        const auto say = [&](const std::string& word) { look += (look.empty() ? "" : " ") + word; };
        if (format.font) say(*format.font);
        if (format.size) say(toText(*format.size));
        // Colours come out in decimal, so '#0000ff' is expected as #255.
        if (format.color) say("#" + toText(*format.color));
        if (format.bold) say("b");
        if (format.italic) say("i");
        if (format.underline) say("u");
        if (format.link) say("-> " + *format.link);
        all += "[" + look + "]" + content.text().substr(begin, end - begin);
    }
    return all;
}

}  // namespace

TEST(HtmlText, KeepsWhatItKnowsAndTheTextOfTheRest) {
    // Just the last '<' opens a tag. The 19,999 before it stay as text, and the bold that it
    // starts has no text to show, so no run follows.
    const std::string deep = std::string(20'000, '<') + "b>";
    struct {
        std::string html, expected;
    } cases[] = {
        {"plain", "[]plain"},
        {"a <b>bold <i>both</i></b> end", "[]a [b]bold [b i]both[] end"},
        {"<FONT FACE='Verdana' size=\"20\" color='#0000ff'><u>x</u></FONT>", "[Verdana 20 #255 u]x"},
        {"See <a target=\"_blank\" href=\"https://x.y/?a=1&amp;b=2\"><font color='#182C98'><u>our page</u></font></a>!",
         "[]See [#1584280 u -> https://x.y/?a=1&b=2]our page[]!"},
        {"one<br>two<br/><br />four", "[]one\ntwo\n\nfour"},
        {"<p>one</p><p>two</p>", "[]one\ntwo"},
        {"<table><tr>kept</tr></table><!-- not --><unknown x='>'>this</unknown>", "[]keptthis"},
        {"2 < 3 &lt;b&gt; &amp; &#8364;&#x20AC; &nonsense; AT&T", "[]2 < 3 <b> & €€ &nonsense; AT&T"},
        {"<b>never closed", "[b]never closed"},
        {"</b>never opened</i>", "[]never opened"},
        {"cut off <a href='x", "[]cut off <a href='x"},
        {"<b><i>crossed</b>over</i>", "[b i]crossed[]over"},
        {"bad \xC3 byte", "[]bad \uFFFD byte"},
        {deep, "[]" + deep.substr(0, deep.size() - 3)},
    };
    for (auto& c : cases) {
        FormattedText content;
        content.appendHtml(c.html, {});
        EXPECT_EQ(described(content), c.expected);
    }
}

TEST(FormattedText, WhatIsTypedLooksLikeWhatStandsBefore) {
    // At 2, between bold and italic, the x turns bold like the text before it. At 0 nothing stands
    // before, so it takes the look of what follows.
    struct {
        std::size_t begin, end;
        const char *put, *expected;
    } cases[] = {
        {2, 2, "x", "[b]aax[i]bb[u]cc"}, {0, 0, "x", "[b]xaa[i]bb[u]cc"},
        {3, 3, "x", "[b]aa[i]bxb[u]cc"}, {1, 5, "x", "[b]ax[u]c"},
        {2, 4, "", "[b]aa[u]cc"},        {0, 6, "x", "[b]x"},
        {6, 6, "x", "[b]aa[i]bb[u]ccx"}, {0, 6, "", ""},
    };
    for (auto& c : cases) {
        FormattedText content;
        content.appendHtml("<b>aa</b><i>bb</i><u>cc</u>", {});
        content.replace(c.begin, c.end, c.put, {});
        EXPECT_EQ(described(content), c.expected) << c.begin << " to " << c.end;
    }
}

TEST(TextField, MeasuresItsTextAndFollowsIt) {
    TestPlatform machine;
    const auto field = make<TextField>();
    field->setDefaultFormat({.font = "DejaVu Sans", .size = 20});
    EXPECT_EQ(field->textWidth(), 0);
    field->setText("Harbour");
    const double word = field->textWidth(), line = field->textHeight();
    EXPECT_NEAR(word, 81.36, 0.1);
    EXPECT_NEAR(line, 23.28, 0.1);

    field->setFormat({.size = 40});
    EXPECT_NEAR(field->textWidth(), 2 * word, 0.1) << "texts keep their shape at every size";

    field->setX(100);
    field->setWidth(10);
    field->setAutoSize(TextAlign::RIGHT);
    // Setting the text again drops the size of 40 and returns to the default format, which is why
    // the width is word + 4 and not twice the word.
    field->setText("Harbour");
    EXPECT_EQ(field->width(), word + 4);
    EXPECT_EQ(field->x() + field->width(), 110) << "its right side stays in place";

    field->setAutoSize(std::nullopt);
    field->setWordWrap(true);
    // The width still fits one word, so the text below wraps into 3 + 1 lines. The height has room
    // for two whole lines, which leaves 2 as the last line to scroll to.
    field->setHeight(2.5 * line + 4);
    field->setText("Harbour Harbour Harbour\nHarbour");
    EXPECT_EQ(field->lineCount(), 4);
    EXPECT_NEAR(field->textHeight(), 4 * line, 0.1);
    EXPECT_EQ(field->maxScrollLine(), 2);
    field->setScrollLine(99);
    EXPECT_EQ(field->scrollLine(), 2);
    field->setText("Harbour");
    EXPECT_EQ(field->scrollLine(), 0);
}
