#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/OrderedMap.h"
#include "ui/serialize/UINode.h"

namespace brinvale {

/// A style sheet: the conditions under which it comes first, and its styles by id.
class StyleNode {
public:
    /// Reads the form that the file's ending names; a sheet with another ending is empty.
    StyleNode(std::string text, std::string file);
    StyleNode(const StyleNode&) = delete;
    StyleNode& operator=(const StyleNode&) = delete;

    /// Variable name to the values that it may have.
    const OrderedMap<std::string, std::vector<std::string>>& config() const { return _config; }
    const OrderedMap<std::string, const UINode*>& styles() const { return _styles; }

private:
    std::string _text;
    std::unique_ptr<UINodeTree> _sheet;
    OrderedMap<std::string, std::vector<std::string>> _config;
    OrderedMap<std::string, const UINode*> _styles;
};

}  // namespace brinvale
