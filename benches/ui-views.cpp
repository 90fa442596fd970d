/*
 * Compares reading and building views from text with two yardsticks. Parsing a long description is
 * set against pugixml reading the same tree as XML, and building controls from a description
 * against making them in code. describeRows() feeds both, and makeRows() has to stay its equal by
 * hand.
 */
#include <pugixml.hpp>

#include "benches/Bench.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/serialize/parse/ParseUINode.h"
#include "ui/views/Views.h"

using namespace brinvale;

namespace {

/// A long list, with three nodes a row.
std::string describeRows(int rows) {
    // Nesting is told by the spaces at the start of each line, so those inside these strings
    // count. Row 7 becomes a group "row7" that holds a label "lblName7" with the text "Ship number
    // 7".
    std::string text = "View\n  Group\n   width 880\n";
    for (int i = 0; i < rows; ++i) {
        const std::string number = std::to_string(i);
        text += "    Group\n     id row" + number + "\n     height 88\n      Label\n       id lblName" + number +
                "\n       text Ship number " + number +
                "\n       textFormat @TextFormat('Quicksand',40,0x47474b)\n        layoutData\n         class "
                "UILayoutData\n         left 24\n         vertical 0\n";
    }
    return text;
}

// Writes a node, then its children by recursion, then the closing tag. Values go in as they are,
// so they may not hold double quotes, ampersands or angle brackets; those from describeRows()
// don't.
void writeXml(const UINode& node, std::string& xml) {
    xml.append("<").append(node.name());
    for (const auto& attribute : node.attributes())
        xml.append(" ").append(attribute.key()).append("=\"").append(attribute.value()).append("\"");
    xml.append(">");
    for (const UINode& child : node.children()) writeXml(child, xml);
    xml.append("</").append(node.name()).append(">");
}

// Repeats the sizes, font, colour and places of describeRows(). A change to one belongs in the
// other too, or the comparison is no longer between equal controls. As in the description, each
// row gets a format and layout data of its own.
Ref<IBaseControl> makeRows(UIFramework& framework, int rows) {
    const auto root = framework.createGroup();
    root->setWidth(880);
    for (int i = 0; i < rows; ++i) {
        const auto row = framework.createGroup();
        row->setHeight(88);
        const auto label = framework.createLabel();
        label->setText("Ship number " + std::to_string(i));
        const auto format = make<UITextFormat>("Quicksand", 40);
        format->setColor(0x47474b);
        label->setTextFormat(format);
        const auto place = make<UILayoutData>();
        place->setLeft(24);
        place->setVertical(0);
        label->setLayoutData(place);
        row->addChild(label);
        root->addChild(row);
    }
    return root;
}

}  // namespace

void uiViewFigures(Bench& bench) {
    // Makes 1666 rows; with three nodes each and the two around them, that is 5000 nodes.
    const std::string text = describeRows(5000 / 3);
    std::string xml;
    // The XML comes from the parsed tree itself, before the timing, so both parsers read the same
    // names, values and nesting.
    writeXml(*ParseUINode::fromUIText(text, "rows")->root(), xml);
    bench.compare(
        "view-text", "pugixml with the same tree", 1, [&] { ParseUINode::fromUIText(text, "rows"); },
        [&] {
            pugi::xml_document document;
            // load_buffer works on a copy of its own, so the text stays whole for the next call.
            document.load_buffer(xml.data(), xml.size());
        });

    // compare() would skip the figure by itself, but not the loading of the views before it.
    if (!bench.wants("view-build")) return;
    constexpr int ROWS = 100;
    headless::Views views;
    views.load({{"model/rows.txt", describeRows(ROWS)}});
    // Both sides end with the same clearing up, so it weighs on each alike and nothing piles up
    // over the rounds.
    const auto finish = [&](IBaseControl& root) {
        root.dispose();
        views.screen->writes.clear();
        Turn::end();
    };
    bench.compare(
        "view-build", "the same controls made by hand", 3,
        [&] {
            const auto view = views.factory->buildView("rows");
            finish(*view->root());
        },
        [&] { finish(*makeRows(*views.screen, ROWS)); });
}
