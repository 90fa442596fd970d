#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <new>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace brinvale {

class UINodeTree;

/// A word and, one character behind it, the rest of its line: a node's name and text, or a key and its value. Looks
/// into the file that it was read from.
class UIWords {
public:
    UIWords(std::string_view word, std::optional<std::string_view> rest)
        : _start(word.data()),
          _wordSize(static_cast<std::uint32_t>(word.size())),
          _restSize(rest ? static_cast<std::uint32_t>(rest->size()) : NONE) {}

    std::string_view word() const { return {_start, _wordSize}; }
    bool hasRest() const { return _restSize != NONE; }
    std::string_view rest() const { return hasRest() ? std::string_view(_start + _wordSize + 1, _restSize) : ""; }

private:
    static constexpr std::uint32_t NONE = ~std::uint32_t{0};
    const char* _start;
    std::uint32_t _wordSize;
    std::uint32_t _restSize;
};

/// One node of a description: a control, a property with an object for its value, or a keyword such as "states".
///
/// A description has thousands of nodes, and each is read once and thrown away. So they are small, hold plain pointers,
/// and belong to their tree.
class UINode {
    template <class T>
    class Chain;

public:
    class Attribute {
    public:
        std::string_view key() const { return _words.word(); }
        std::string_view value() const { return _words.rest(); }

    private:
        friend class UINode;
        friend class UINodeTree;
        explicit Attribute(const UIWords& words) : _words(words) {}

        UIWords _words;
        Attribute* _next = nullptr;
    };

    std::string_view name() const { return _words.word(); }
    /// What stands behind the name. An empty text is a text.
    std::optional<std::string_view> text() const {
        return _words.hasRest() ? std::optional(_words.rest()) : std::nullopt;
    }

    /// The keys that don't name a property; empty when the node doesn't have them.
    std::string_view id() const { return reserved("id"); }
    std::string_view clsName() const { return reserved("class"); }
    std::string_view style() const { return reserved("style"); }
    std::string_view recursiveOnChildren() const { return reserved("recursiveOnChildren"); }
    std::int32_t animateParent() const;
    /// Of a key that comes more than once, the last value holds.
    std::string_view reserved(std::string_view key) const;
    static bool isReserved(std::string_view key);

    /// The class of the object that the node describes.
    std::string_view describedClass() const { return clsName().empty() ? name() : clsName(); }

    /// All keys in the order in which they were written, the reserved ones too.
    Chain<const Attribute> attributes() const { return {_firstAttribute}; }
    bool hasAttribute(std::string_view key) const;
    Chain<const UINode> children() const { return {_firstChild}; }
    Chain<UINode> children() { return {_firstChild}; }
    const UINode* child(std::string_view name) const;

    UINode& addChild(const UIWords& words);
    void addAttribute(const UIWords& words);

    /// Merges a style: its properties and children come behind the node's own and never replace them; children of the
    /// same name are merged in turn. The style's tree must outlive the node.
    void apply(const UINode& style);

    /// Where it was written: "model/panel.txt:12".
    std::string place() const;
    std::string placeOf(const Attribute& attribute) const;
    /// Throws a UIError that begins with the place.
    [[noreturn]] void fail(const std::string& reason) const;

private:
    friend class UINodeTree;
    UINode(UINodeTree* tree, const UIWords& words) : _words(words), _tree(tree) {}

    /// Adds a child like this one, so that what another style adds to it stays here.
    void addCopy(const UINode& node);

    UIWords _words;
    UINodeTree* _tree;
    Attribute* _firstAttribute = nullptr;
    Attribute* _lastAttribute = nullptr;
    UINode* _firstChild = nullptr;
    UINode* _lastChild = nullptr;
    UINode* _next = nullptr;

    template <class T>
    class Chain {
    public:
        struct Iterator {
            T* item;
            T& operator*() const { return *item; }
            Iterator& operator++() {
                item = item->_next;
                return *this;
            }
            bool operator==(const Iterator&) const = default;
        };
        Chain(T* first) : _first(first) {}
        Iterator begin() const { return {_first}; }
        Iterator end() const { return {nullptr}; }

    private:
        T* _first;
    };
};

/// The nodes of one description. They look into its text, which must outlive them.
class UINodeTree {
public:
    /// The file's name is for messages.
    UINodeTree(std::string_view text, std::string file) : _text(text), _file(std::move(file)) {}
    UINodeTree(const UINodeTree&) = delete;
    UINodeTree& operator=(const UINodeTree&) = delete;

    std::string_view text() const { return _text; }
    const std::string& file() const { return _file; }

    UINode* root() const { return _root; }
    UINode& makeRoot(const UIWords& words) { return *(_root = make<UINode>(this, words)); }

    /// Keeps words that don't stand in the file as they are.
    UIWords keep(std::string_view word, std::optional<std::string_view> rest = std::nullopt);

private:
    friend class UINode;

    // Nodes are made by the thousand and go all at once, so their memory is handed out from large blocks.
    char* allocate(std::size_t size) {
        size = (size + alignof(UINode) - 1) / alignof(UINode) * alignof(UINode);
        if (size > static_cast<std::size_t>(_blockEnd - _free)) addBlock(size);
        return std::exchange(_free, _free + size);
    }
    void addBlock(std::size_t size);
    template <class T, class... Args>
    T* make(Args&&... args) {
        return new (allocate(sizeof(T))) T(std::forward<Args>(args)...);
    }

    std::string placeOf(const UIWords& words) const;
    bool contains(const UIWords& words) const;
    std::ptrdiff_t lineOf(const UIWords& words) const;

    std::string_view _text;
    std::string _file;
    mutable std::vector<const char*> _lineEnds;  // filled when somebody first asks for a place
    UINode* _root = nullptr;
    std::vector<const UINodeTree*> _styles;  // whose words were merged into this tree
    std::vector<std::unique_ptr<char[]>> _blocks;
    char* _free = nullptr;
    char* _blockEnd = nullptr;
};

inline UINode& UINode::addChild(const UIWords& words) {
    UINode* child = _tree->make<UINode>(_tree, words);
    (_lastChild ? _lastChild->_next : _firstChild) = child;
    return *(_lastChild = child);
}

inline void UINode::addAttribute(const UIWords& words) {
    auto* attribute = _tree->make<Attribute>(words);
    (_lastAttribute ? _lastAttribute->_next : _firstAttribute) = attribute;
    _lastAttribute = attribute;
}

}  // namespace brinvale
