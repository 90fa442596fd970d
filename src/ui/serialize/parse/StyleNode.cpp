#include "ui/serialize/parse/StyleNode.h"

#include "ui/serialize/Split.h"

namespace brinvale {

StyleNode::StyleNode(std::unique_ptr<UINodeTree> sheet) : _sheet(std::move(sheet)) {
    const UINode& root = *_sheet->root();
    for (const UINode::Attribute& condition : root.attributes())
        if (!UINode::isReserved(condition.key()))
            _config.set(std::string(condition.key()), split(condition.value(), ','));
    for (const UINode& style : root.children()) _styles.set(std::string(style.id()), &style);
}

}  // namespace brinvale
