#include "platform/Xml.h"

#include <algorithm>

#include "base/Error.h"
#include "platform/Limits.h"

namespace brinvale {

namespace {

bool isText(pugi::xml_node node) { return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata; }

/// A comment or a CDATA section cuts a text into pieces; they become one again.
void joinTexts(pugi::xml_node first) {
    std::string whole;
    for (pugi::xml_node piece = first; isText(piece); piece = piece.next_sibling()) whole += piece.value();
    first.set_value(whole.c_str());
    while (isText(first.next_sibling())) first.parent().remove_child(first.next_sibling());
}

/// Whether "<" and the mark stand side by side. There are far fewer marks than brackets.
bool hasTag(std::string_view text, char mark) {
    for (auto at = text.find(mark, 1); at != text.npos; at = text.find(mark, at + 1))
        if (text[at - 1] == '<') return true;
    return false;
}

/// Walks the whole tree once. Tells whether it is within the bounds.
bool finish(pugi::xml_node top, bool joins) {
    int depth = 1;
    for (pugi::xml_node node = top.first_child(); node;) {
        if (joins && isText(node) && isText(node.next_sibling())) joinTexts(node);
        if (const pugi::xml_node child = node.first_child()) {
            if (++depth > limits::XML_DEPTH) return false;
            node = child;
            continue;
        }
        while (node != top && !node.next_sibling()) {
            node = node.parent();
            --depth;
        }
        if (node == top) break;
        node = node.next_sibling();
    }
    return true;
}

}  // namespace

XmlNode::Kind XmlNode::kind() const {
    switch (_node.type()) {
        case pugi::node_element:
            return Kind::ELEMENT;
        case pugi::node_cdata:
            return Kind::CDATA;
        case pugi::node_comment:
            return Kind::COMMENT;
        case pugi::node_doctype:
            return Kind::DOCUMENT_TYPE;
        case pugi::node_pi:
        case pugi::node_declaration:
            return Kind::INSTRUCTION;
        case pugi::node_document:
            return Kind::DOCUMENT;
        default:
            return Kind::TEXT;
    }
}

std::string XmlNode::write() const {
    struct Text : pugi::xml_writer {
        void write(const void* data, std::size_t size) override { text.append(static_cast<const char*>(data), size); }
        std::string text;
    } writer;
    _node.print(writer, "", pugi::format_raw);
    return std::move(writer.text);
}

bool XmlDocument::hasPieces(std::string_view text) {
    return hasTag(text, '!') || hasTag(text.substr(std::min<std::size_t>(text.size(), 2)), '?');
}

XmlDocument XmlDocument::parse(std::string_view text, std::string_view name) {
    return parse(text, name, pugi::parse_default);
}

XmlDocument XmlDocument::parseWhole(std::string_view text, std::string_view name) {
    return parse(text, name, pugi::parse_full | pugi::parse_ws_pcdata);
}

XmlDocument XmlDocument::parse(std::string_view text, std::string_view name, unsigned options) {
    if (text.size() > limits::XML_BYTES) throw Error(std::string(name) + " is too large");
    const auto tree = std::make_shared<pugi::xml_document>();
    const auto result = tree->load_buffer(text.data(), text.size(), options);
    if (!result) {
        const auto end = text.begin() + std::clamp<std::ptrdiff_t>(result.offset, 0, std::ssize(text));
        const auto line = 1 + std::count(text.begin(), end, '\n');
        throw Error(std::string(name) + " is not XML, line " + std::to_string(line) + ": " + result.description());
    }
    const auto elements = XmlNode(*tree).children();
    if (elements.size() != 1) throw Error(std::string(name) + " is not XML: it has more than one root");
    const bool joins = !(options & pugi::parse_comments) && hasPieces(text);
    if (!finish(*tree, joins)) throw Error(std::string(name) + " is nested too deeply");
    XmlDocument document;
    document._tree = tree;
    return document;
}

XmlNode XmlDocument::root() const { return _tree ? XmlNode(_tree->document_element()) : XmlNode(); }

XmlNode XmlDocument::document() const { return _tree ? XmlNode(*_tree) : XmlNode(); }

std::string escapeXml(std::string_view text) {
    std::string escaped;
    escaped.reserve(text.size());
    for (const char c : text) {
        if (c == '&')
            escaped += "&amp;";
        else if (c == '<')
            escaped += "&lt;";
        else if (c == '>')
            escaped += "&gt;";
        else if (static_cast<unsigned char>(c) >= ' ' || c == '\n' || c == '\t' || c == '\r')
            escaped += c;  // XML has no way to write the other control characters
    }
    return escaped;
}

}  // namespace brinvale
