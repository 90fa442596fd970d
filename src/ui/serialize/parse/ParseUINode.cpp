/*
 * Turns descriptions in text or XML form into a tree of nodes, and a tree back into text. Text is
 * taken line by line: the count of leading spaces decides whether a line becomes a node or a
 * property, and a stack with the last node of each level tells where it belongs. XML is walked
 * recursively instead, and its strings are handed to the tree, as the parsed document ends with
 * the call. Writing uses a stack of its own and puts parents before children.
 */
#include "ui/serialize/parse/ParseUINode.h"

#include <algorithm>
#include <cstring>
#include <vector>

#include "platform/Limits.h"
#include "platform/Xml.h"
#include "ui/base/UIError.h"

namespace brinvale {

namespace {

/// Walks a text line by line. The end of the text ends its last line too.
class SourceLines {
public:
    explicit SourceLines(std::string_view text) : _at(text.data()), _end(text.data() + text.size()) {}

    bool isAtEnd() const { return _at == _end; }

    std::size_t takeSpaces() {
        const char* const start = _at;
        // Indentation is skipped four spaces at a time while more than four characters are left;
        // the loop after it takes up the rest, so the comparison never reads past the end.
        constexpr std::string_view MANY = "    ";
        while (static_cast<std::size_t>(_end - _at) > MANY.size() && std::memcmp(_at, MANY.data(), MANY.size()) == 0)
            _at += MANY.size();
        while (_at != _end && *_at == ' ') ++_at;
        return static_cast<std::size_t>(_at - start);
    }

    /// The rest of the line; the next one follows.
    UIWords takeWords() {
        const char* const start = _at;
        while (_at != _end && *_at != ' ' && *_at != '\n') ++_at;
        const std::string_view word(start, _at);
        // Absent and empty differ: "id" alone gives no rest, "id " gives an empty one, and "text
        // Welcome home" gives "text" and "Welcome home".
        std::optional<std::string_view> rest;
        if (_at != _end && *_at == ' ') {
            const char* const restStart = ++_at;
            const void* feed = std::memchr(_at, '\n', static_cast<std::size_t>(_end - _at));
            _at = feed ? static_cast<const char*>(feed) : _end;
            rest.emplace(restStart, _at);
        }
        if (_at != _end) ++_at;
        return {word, rest};
    }

private:
    const char* _at;
    const char* _end;
};

std::optional<std::string_view> trimmed(std::string_view text) {
    constexpr std::string_view BLANKS = " \t\n\r\f\v";
    const std::size_t first = text.find_first_not_of(BLANKS);
    // Blank text counts as none, so an element that begins with mere indentation gets no text.
    if (first == std::string_view::npos) return std::nullopt;
    return text.substr(first, text.find_last_not_of(BLANKS) + 1 - first);
}

/// What stands before the element's first comment or child.
std::optional<std::string_view> firstText(const XmlNode& element) {
    const XmlNodes nodes = element.nodes();
    if (nodes.empty()) return {};
    const XmlNode first = *nodes.begin();
    return first.kind() == XmlNode::Kind::TEXT || first.kind() == XmlNode::Kind::CDATA ? trimmed(first.text())
                                                                                       : std::nullopt;
}

void readElement(const XmlNode& element, UINode& node, UINodeTree& tree) {
    for (const XmlAttribute& attribute : element.attributes())
        node.addAttribute(tree.keep(attribute.name, attribute.value));
    for (const XmlNode child : element.children())
        readElement(child, node.addChild(tree.keep(child.name(), firstText(child))), tree);
}

}  // namespace

std::unique_ptr<UINodeTree> ParseUINode::fromUIText(std::string_view text, std::string file) {
    if (text.size() > limits::XML_BYTES) throw UIError(file + ": the description is too long");
    auto tree = std::make_unique<UINodeTree>(text, std::move(file));
    std::vector<UINode*> open;  // the node that is being written, level by level
    for (SourceLines lines(tree->text()); !lines.isAtEnd();) {
        const std::size_t spaces = lines.takeSpaces();
        const UIWords words = lines.takeWords();
        // A blank line, with or without spaces, is passed over and leaves the open nodes as they
        // are.
        if (words.word().empty()) continue;

        // Errors are told by a node, so a line that has none becomes one.
        const auto fail = [&](const char* reason) { tree->makeRoot(words).fail(reason); };
        // Both kinds of line round down to a level: two spaces give depth 1, a node below open[0];
        // three give depth 1 too, a property of open[1].
        const std::size_t depth = spaces / 2;
        if (spaces % 2 == 1) {
            if (depth >= open.size()) fail("a property stands deeper than any node above it");
            open[depth]->addAttribute(words);
            continue;
        }
        // Nothing is open at first, so the first node must stand at depth 0; later a node may go
        // at most one level deeper than the last.
        if (depth > open.size()) fail("a node stands more than one level below the node above it");
        if (depth == 0 && tree->root()) fail("only the first node stands without indentation");
        if (depth > limits::XML_DEPTH) fail("nodes are nested too deeply");
        UINode& node = depth == 0 ? tree->makeRoot(words) : open[depth - 1]->addChild(words);
        // The new node closes those at its own level and below: with three levels open, a node at
        // depth 1 leaves only the root and itself.
        open.resize(depth);
        open.push_back(&node);
    }
    if (!tree->root()) throw UIError(tree->file() + ": the description is empty");
    return tree;
}

std::unique_ptr<UINodeTree> ParseUINode::fromXML(std::string_view text, std::string file) {
    const XmlDocument document = XmlDocument::parseWhole(text, file);
    auto tree = std::make_unique<UINodeTree>(std::string_view(), std::move(file));
    const XmlNode root = document.root();
    readElement(root, tree->makeRoot(tree->keep(root.name(), firstText(root))), *tree);
    return tree;
}

std::unique_ptr<UINodeTree> ParseUINode::fromFile(std::string_view text, std::string file) {
    if (file.ends_with(".txt")) return fromUIText(text, std::move(file));
    if (file.ends_with(".xml")) return fromXML(text, std::move(file));
    return nullptr;
}

std::string ParseUINode::toUIText(const UINode& root) {
    static constexpr std::string_view RESERVED[] = {
        "id", "class", "style", "animationStart", "animationOver", "animationOut", "animationDown", "animationUp"};
    struct Open {
        const UINode* node;
        std::size_t depth;
    };
    std::string text;
    const auto attribute = [&](std::size_t depth, std::string_view key, std::string_view value) {
        // Depth 1 gives three spaces, the odd count by which reading knows a property.
        text.append(2 * depth + 1, ' ').append(key).append(" ").append(value).append("\n");
    };
    std::vector<Open> waiting{{&root, 0}};
    while (!waiting.empty()) {
        const auto [node, depth] = waiting.back();
        waiting.pop_back();
        text.append(2 * depth, ' ').append(node->name());
        if (node->text()) text.append(" ").append(*node->text());
        text.append("\n");
        for (const std::string_view key : RESERVED)
            if (!node->reserved(key).empty()) attribute(depth, key, node->reserved(key));
        if (node->animateParent() > 0) attribute(depth, "animateParent", std::to_string(node->animateParent()));
        if (!node->recursiveOnChildren().empty()) attribute(depth, "recursiveOnChildren", node->recursiveOnChildren());
        // Reserved names have been written above from their own fields, so they are passed over
        // here.
        for (const UINode::Attribute& own : node->attributes())
            if (!UINode::isReserved(own.key())) attribute(depth, own.key(), own.value());

        // Children go on the stack in reverse, as the last one in is taken out first; so they are
        // written in order, each followed by its own descendants.
        const std::size_t first = waiting.size();
        for (const UINode& child : node->children()) waiting.push_back({&child, depth + 1});
        std::reverse(waiting.begin() + static_cast<std::ptrdiff_t>(first), waiting.end());
    }
    return text;
}

}  // namespace brinvale
