/*
 * Looks up, merges and locates the nodes of a description. Nodes hold views of words, so merging a
 * style makes new nodes and attributes while the words stay in the style's text. The tree hands
 * out their memory from blocks and remembers the trees of merged styles, which lets placeOf turn
 * the address of a word back into a file and a line.
 */
#include "ui/serialize/UINode.h"

#include <algorithm>
#include <functional>

#include "ui/serialize/PlacedError.h"
#include "ui/serialize/Primitives.h"

namespace brinvale {

bool UINode::isReserved(std::string_view key) {
    static constexpr std::string_view KEYS[] = {
        "id",          "class",         "style",        "animationStart", "animationDown",
        "animationUp", "animationOver", "animationOut", "animateParent",  "recursiveOnChildren"};
    return std::find(std::begin(KEYS), std::end(KEYS), key) != std::end(KEYS);
}

std::string_view UINode::reserved(std::string_view key) const {
    std::string_view value;
    for (const Attribute& attribute : attributes())
        if (attribute.key() == key) value = attribute.value();
    return value;
}

std::int32_t UINode::animateParent() const { return parseInteger(reserved("animateParent")); }

bool UINode::hasAttribute(std::string_view key) const {
    for (const Attribute& attribute : attributes())
        if (attribute.key() == key) return true;
    return false;
}

const UINode* UINode::child(std::string_view name) const {
    for (const UINode& node : children())
        if (node.name() == name) return &node;
    return nullptr;
}

void UINode::apply(const UINode& style) {
    // Without this entry placeOf couldn't find the line of a merged word in the style's file.
    auto& sources = _tree->_styles;
    if (std::find(sources.begin(), sources.end(), style._tree) == sources.end()) sources.push_back(style._tree);

    for (const Attribute& attribute : style.attributes())
        if (!isReserved(attribute.key()) && !hasAttribute(attribute.key())) addAttribute(attribute._words);
    for (const UINode& part : style.children()) {
        if (auto* mine = const_cast<UINode*>(child(part.name())))
            mine->apply(part);
        else
            addCopy(part);
    }
}

// Reserved keys are copied too, unlike in apply, so a child taken over whole keeps its id and
// class.
void UINode::addCopy(const UINode& node) {
    UINode& copy = addChild(node._words);
    for (const Attribute& attribute : node.attributes()) copy.addAttribute(attribute._words);
    for (const UINode& part : node.children()) copy.addCopy(part);
}

std::string UINode::place() const { return _tree->placeOf(_words); }
std::string UINode::placeOf(const Attribute& attribute) const { return _tree->placeOf(attribute._words); }

void UINode::fail(const std::string& reason) const { throw PlacedError(place(), reason); }

void UINodeTree::addBlock(std::size_t size) {
    // A text of 3000 characters gets blocks of 6000 bytes, unless a single request is larger.
    size = std::max({size, std::size_t{1024}, 2 * _text.size()});
    _blocks.emplace_back(new char[size]);
    _free = _blocks.back().get();
    _blockEnd = _free + size;
}

UIWords UINodeTree::keep(std::string_view word, std::optional<std::string_view> rest) {
    // The extra byte is the gap between word and rest, because UIWords looks for the rest one
    // character behind the word. "ab" with "c" asks for four bytes, the third of them unset.
    char* kept = allocate(word.size() + 1 + (rest ? rest->size() : 0));
    char* end = std::copy(word.begin(), word.end(), kept);
    if (rest) std::copy(rest->begin(), rest->end(), end + 1);
    return {{kept, word.size()}, rest};
}

bool UINodeTree::contains(const UIWords& words) const {
    // The word may lie in another allocation, where a plain < has no specified result; std::less
    // and std::less_equal order such pointers too.
    const char* const at = words.word().data();
    return std::less_equal<>()(_text.data(), at) && std::less<>()(at, _text.data() + _text.size());
}

std::ptrdiff_t UINodeTree::lineOf(const UIWords& words) const {
    if (_lineEnds.empty())
        for (const char& letter : _text)
            if (letter == '\n') _lineEnds.push_back(&letter);
    return 1 + (std::lower_bound(_lineEnds.begin(), _lineEnds.end(), words.word().data()) - _lineEnds.begin());
}

std::string UINodeTree::placeOf(const UIWords& words) const {
    const auto style = std::find_if(_styles.begin(), _styles.end(), [&](auto* tree) { return tree->contains(words); });
    // Words from keep lie in no file's text, so they get the file's name without a line.
    const UINodeTree& tree = style == _styles.end() ? *this : **style;
    return tree.contains(words) ? tree._file + ":" + std::to_string(tree.lineOf(words)) : tree._file;
}

}  // namespace brinvale
