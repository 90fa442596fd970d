#pragma once

#include <cstddef>
#include <cstring>
#include <iterator>
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>

namespace brinvale {

class XmlNodes;
class XmlAttributes;

namespace xml {

inline bool equal(const char* text, std::string_view name) {
    return std::strncmp(text, name.data(), name.size()) == 0 && text[name.size()] == '\0';
}

inline pugi::xml_node next(pugi::xml_node node, std::string_view name) {
    while (node && !equal(node.name(), name)) node = node.next_sibling();
    return node;
}

inline pugi::xml_attribute next(pugi::xml_attribute attribute, std::string_view name) {
    while (attribute && !equal(attribute.name(), name)) attribute = attribute.next_attribute();
    return attribute;
}

}  // namespace xml

/// A view of one element (or, in a whole document, of any node). Absent nodes are false and read as "". Views are as
/// cheap as a pointer and good for as long as a copy of their document is held.
class XmlNode {
public:
    enum class Kind { ELEMENT, TEXT, CDATA, COMMENT, DOCUMENT_TYPE, INSTRUCTION, DOCUMENT };

    XmlNode() = default;
    explicit XmlNode(pugi::xml_node node) : _node(node) {}

    explicit operator bool() const { return static_cast<bool>(_node); }
    bool operator==(const XmlNode& other) const { return _node == other._node; }

    std::string_view name() const { return _node.name(); }
    /// What an element says: its own text, without that of its children. Other kinds of node: their content.
    std::string_view text() const { return _node.type() == pugi::node_element ? _node.child_value() : _node.value(); }

    std::string_view attribute(std::string_view name) const { return find(name).value(); }
    bool has(std::string_view attribute) const { return static_cast<bool>(find(attribute)); }
    XmlAttributes attributes() const;

    XmlNode parent() const { return XmlNode(_node.parent()); }
    /// The first child of that name.
    XmlNode child(std::string_view name) const { return XmlNode(xml::next(_node.first_child(), name)); }
    /// The text of the first child of that name.
    std::string_view textOf(std::string_view name) const { return child(name).text(); }
    /// The elements directly below, in document order.
    XmlNodes children() const;
    XmlNodes children(std::string_view name) const;

    /// All nodes directly below: also texts, comments and the like.
    XmlNodes nodes() const;
    Kind kind() const;

    /// The element as text again.
    std::string write() const;

    /// The same node for whoever reads so many that every step counts.
    pugi::xml_node raw() const { return _node; }

private:
    pugi::xml_attribute find(std::string_view name) const { return xml::next(_node.first_attribute(), name); }

    pugi::xml_node _node;
};

/// The children of a node, for a range-based loop.
class XmlNodes {
public:
    enum class Which { ALL, ELEMENTS, NAMED };

    class iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = XmlNode;
        using difference_type = std::ptrdiff_t;
        using pointer = const XmlNode*;
        using reference = XmlNode;

        iterator() = default;
        iterator(pugi::xml_node node, Which which, std::string_view name) : _node(node), _which(which), _name(name) {
            skip();
        }

        XmlNode operator*() const { return XmlNode(_node); }
        iterator& operator++() {
            _node = _node.next_sibling();
            skip();
            return *this;
        }
        iterator operator++(int) {
            iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const iterator& other) const { return _node == other._node; }

    private:
        void skip() {
            if (_which == Which::NAMED)
                _node = xml::next(_node, _name);
            else if (_which == Which::ELEMENTS)
                while (_node && _node.type() != pugi::node_element) _node = _node.next_sibling();
        }

        pugi::xml_node _node;
        Which _which = Which::ALL;
        std::string_view _name;
    };

    XmlNodes(pugi::xml_node parent, Which which, std::string_view name = {})
        : _first(parent.first_child(), which, name) {}

    iterator begin() const { return _first; }
    iterator end() const { return {}; }
    bool empty() const { return _first == iterator(); }
    std::size_t size() const { return static_cast<std::size_t>(std::distance(begin(), end())); }

private:
    iterator _first;
};

struct XmlAttribute {
    std::string_view name, value;
};

/// The attributes of an element, in document order.
class XmlAttributes {
public:
    class iterator {
    public:
        explicit iterator(pugi::xml_attribute attribute = {}) : _attribute(attribute) {}
        XmlAttribute operator*() const { return {_attribute.name(), _attribute.value()}; }
        iterator& operator++() {
            _attribute = _attribute.next_attribute();
            return *this;
        }
        bool operator==(const iterator& other) const { return _attribute == other._attribute; }

    private:
        pugi::xml_attribute _attribute;
    };

    explicit XmlAttributes(pugi::xml_node node) : _first(node.first_attribute()) {}
    iterator begin() const { return _first; }
    iterator end() const { return iterator(); }

private:
    iterator _first;
};

inline XmlAttributes XmlNode::attributes() const { return XmlAttributes(_node); }
inline XmlNodes XmlNode::children() const { return {_node, XmlNodes::Which::ELEMENTS}; }
inline XmlNodes XmlNode::children(std::string_view name) const { return {_node, XmlNodes::Which::NAMED, name}; }
inline XmlNodes XmlNode::nodes() const { return {_node, XmlNodes::Which::ALL}; }

/// An XML text as a tree that doesn't change. Copies share it. There are no document types and no entities beyond the
/// five of XML itself, so nothing in a text can reach outside it.
class XmlDocument {
public:
    XmlDocument() = default;

    /// Elements, attributes and texts; texts of nothing but white space are dropped. Throws an error that names the
    /// text and the line when it isn't XML, or larger or deeper than the limits.
    static XmlDocument parse(std::string_view text, std::string_view name);

    /// The same with all nodes: white-space texts, comments, declarations and processing instructions.
    static XmlDocument parseWhole(std::string_view text, std::string_view name);

    /// Whether the text has comments, CDATA sections or instructions. Only there can what an element says be in pieces,
    /// which parse() joins and who uses pugixml by itself must.
    static bool hasPieces(std::string_view text);

    explicit operator bool() const { return static_cast<bool>(_tree); }
    /// The outermost element.
    XmlNode root() const;
    /// What holds the root, with the comments and declarations beside it.
    XmlNode document() const;

    // A document reads like its root.
    operator XmlNode() const { return root(); }
    XmlNode child(std::string_view name) const { return root().child(name); }
    XmlNodes children() const { return root().children(); }
    XmlNodes children(std::string_view name) const { return root().children(name); }
    std::string_view attribute(std::string_view name) const { return root().attribute(name); }

private:
    static XmlDocument parse(std::string_view text, std::string_view name, unsigned options);

    std::shared_ptr<const pugi::xml_document> _tree;
};

/// Text between two tags: what would end or break the element is written as its entity.
std::string escapeXml(std::string_view text);

}  // namespace brinvale
