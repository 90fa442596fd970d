/*
 * Pins down the text form of view descriptions: how indentation becomes a tree, how the tree is
 * written back, where faults are reported, how a style is merged in, and how keys and values are
 * read. Columns carry the structure: a node at depth n stands behind 2n spaces and its properties
 * behind 2n + 1. The tests need neither a stage nor a package.
 */
#include "ui/UISerializer.h"
#include "ui/base/UIError.h"
#include "ui/serialize/Primitives.h"
#include "ui/serialize/parse/ParseUINode.h"

using namespace brinvale;

namespace {

// Holds what a careless round trip would lose: two spaces in a row, spaces at the end of a line,
// and the same key twice.
const std::string PANEL =
    "View\n"
    "  Group\n"
    "   id grpPanel,grpAll\n"
    "   width 1440\n"
    "   label two  spaces \n"
    "    Label \n"
    "     style title\n"
    "     text.STORE ${DEMO002}\n"
    "     text.STORE again\n"
    "      layoutData\n"
    "       class UILayoutData\n"
    "       top 100\n"
    "  states\n"
    "    state default\n";

// Gives an empty text when parsing succeeds, so a description that is wrongly accepted shows up as
// a mismatch.
std::string errorOf(const std::string& text) {
    try {
        ParseUINode::fromUIText(text, "model/it.txt");
    } catch (const UIError& error) {
        return error.message();
    }
    return "";
}

}  // namespace

TEST(Description, IsReadAndWrittenWithoutLoss) {
    const auto tree = ParseUINode::fromUIText(PANEL, "model/panel.txt");
    EXPECT_EQ(ParseUINode::toUIText(*tree->root()), PANEL);

    const UINode& label = *tree->root()->child("Group")->child("Label");
    // The space behind Label gives it an empty text, whereas View has nothing behind its name and
    // so no text at all.
    EXPECT_EQ(label.text(), "");
    EXPECT_EQ(tree->root()->text(), std::nullopt);
    EXPECT_EQ(label.child("layoutData")->describedClass(), "UILayoutData");
    EXPECT_EQ(label.place(), "model/panel.txt:6");

    // A line may stand behind deeper ones and still belong to its node; the last line needs no end.
    const auto late = ParseUINode::fromUIText("View\n  Group\n    Image\n\n   width 7", "x");
    EXPECT_TRUE(late->root()->child("Group")->hasAttribute("width"));

    const auto xml = ParseUINode::fromXML(
        "<View> <Group id='grpPanel,grpAll' width='1440'><state> default <!-- or --> SOLD</state></Group></View>",
        "model/panel.xml");
    // Attributes have become properties. Of the text around the XML comment just the part before
    // it is kept, without its outer spaces, so SOLD is gone.
    EXPECT_EQ(ParseUINode::toUIText(*xml->root()),
              "View\n  Group\n   id grpPanel,grpAll\n   width 1440\n    state default\n");
}

TEST(Description, FaultsNameFileAndLine) {
    const struct {
        const char* text;
        const char* error;
    } cases[] = {
        {"", "model/it.txt: the description is empty"},
        {"View\n     id x\n", "model/it.txt:2: a property stands deeper than any node above it"},
        {"View\n  Group\n      Label\n", "model/it.txt:3: a node stands more than one level below the node above it"},
        {"View\n\nView\n", "model/it.txt:3: only the first node stands without indentation"},
    };
    for (const auto& c : cases) EXPECT_EQ(errorOf(c.text), c.error) << c.text;

    std::string deep;
    for (int i = 0; i < 1000; ++i) deep += std::string(static_cast<std::size_t>(2 * i), ' ') + "Group\n";
    EXPECT_EQ(errorOf(deep), "model/it.txt:258: nodes are nested too deeply");
}

TEST(Description, AStyleAddsAndNeverReplaces) {
    const auto sheet = ParseUINode::fromUIText(
        "styles\n  style\n   id title\n   width 5\n   height 6\n    layoutData\n     top 1\n     left 2\n    filters\n"
        "     class Array\n      Number 1\n      Number 2\n",
        "style/all.txt");
    const auto tree = ParseUINode::fromUIText("Label\n width 9\n  layoutData\n   top 3\n", "model/it.txt");
    // Merges level by level: width 9 and top 3 stay, height 6 and left 2 are added, and filters,
    // which the label lacks, comes over whole with both its Number nodes. The style's id isn't
    // taken along.
    tree->root()->apply(*sheet->root()->child("style"));
    EXPECT_EQ(ParseUINode::toUIText(*tree->root()),
              "Label\n width 9\n height 6\n  layoutData\n   top 3\n   left 2\n  filters\n   class Array\n    Number 1\n"
              "    Number 2\n");
    // A node taken from a style keeps the place where it was written, so later faults point into
    // the sheet.
    EXPECT_EQ(tree->root()->child("filters")->place(), "style/all.txt:9");
}

TEST(Description, AKeyTellsItsPropertyFromItsStates) {
    // The property may stand before or behind its state. A leading default isn't treated like
    // mouseOver or disabled: it is taken for the property, which leaves visible as the state.
    const struct {
        const char* key;
        std::vector<std::string> names;  // the property last
    } cases[] = {
        {"visible", {"visible"}},
        {"visible.ERROR", {"ERROR", "visible"}},
        {"ERROR.visible", {"ERROR", "visible"}},
        {"mouseOver.skin", {"mouseOver", "skin"}},
        {"disabled.LOCKED.skin", {"disabled", "LOCKED", "skin"}},
        {"default.visible", {"visible", "default"}},
    };
    for (const auto& c : cases) EXPECT_EQ(UISerializer::getStateNames(c.key), c.names) << c.key;
}

TEST(Description, ValuesAreReadByTheirType) {
    // An Int of eight hex digits loses its top byte, so 0x66123456 becomes 0x123456. Spaces and
    // units around numbers are dropped, but a Bool is true just for the exact text "true", and a
    // String keeps its spaces.
    const struct {
        const char* type;
        const char* text;
        Value value;
    } cases[] = {
        {"Int", "0xffffff", 16777215}, {"Int", "0x66000000", 0}, {"Int", "0x66123456", 0x123456},
        {"Int", " -12%", -12},         {"Int", "", 0},           {"UInt", "0xff", 255},
        {"Float", "0.3em", 0.3},       {"Bool", "true", true},   {"Bool", "TRUE", false},
        {"Bool", "true ", false},      {"String", " a ", " a "},
    };
    for (const auto& c : cases) EXPECT_EQ(parsePrimitive(c.type, c.text), c.value) << c.type << " " << c.text;
    // Five hex digits are neither a colour of six nor one of eight, and are refused instead of
    // guessed at.
    EXPECT_THROW(parsePrimitive("Int", "0xfffff"), UIError);
}
