/*
 * Reads a style sheet and indexes it: the root's unreserved attributes become conditions, its
 * children styles. The text is stored before it is parsed, since it must outlive the tree.
 */
#include "ui/serialize/parse/StyleNode.h"

#include "ui/serialize/Split.h"
#include "ui/serialize/parse/ParseUINode.h"

namespace brinvale {

StyleNode::StyleNode(std::string text, std::string file)
    : _text(std::move(text)), _sheet(ParseUINode::fromFile(_text, std::move(file))) {
    if (!_sheet) return;
    const UINode& root = *_sheet->root();
    for (const UINode::Attribute& condition : root.attributes())
        if (!UINode::isReserved(condition.key()))
            _config.set(std::string(condition.key()), piecesOf(condition.value(), ','));
    for (const UINode& style : root.children()) _styles.set(std::string(style.id()), &style);
}

}  // namespace brinvale
