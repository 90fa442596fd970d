#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "ui/serialize/UINode.h"

namespace brinvale {

/// Reads and writes descriptions. In the text form, a line with an even number of leading spaces is a node, one with an
/// odd number a property of the node above it; two spaces are one level:
///
///     View
///       Label
///        id lblTitle
///        text Welcome
///
/// What can't be read is a UIError that names file and line. The text must outlive the tree.
class ParseUINode {
public:
    static std::unique_ptr<UINodeTree> fromUIText(std::string_view text, std::string file);
    static std::unique_ptr<UINodeTree> fromXML(std::string_view text, std::string file);

    /// Reads the form that the file's ending names, ".txt" or ".xml"; none for any other ending.
    static std::unique_ptr<UINodeTree> fromFile(std::string_view text, std::string file);

    static std::string toUIText(const UINode& root);
};

}  // namespace brinvale
