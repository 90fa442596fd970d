/*
 * Turns resource tags into textures and text formats. getResource sends tags for pictures and
 * colours to the shared textures; the others go to getResourceDescriptor, whose cached description
 * makes a new object at each request. Textures are cached by the text of the tag in _shared, and
 * quads and slices also by what they show in _made. The factory disposes what is in _made, while
 * plain textures come from the package and are just let go.
 */
#include "ui/serialize/UIResourceFactory.h"

#include <vector>

#include "base/Numbers.h"
#include "ui/base/UIError.h"
#include "ui/base/UIFramework.h"
#include "ui/base/UITextFormat.h"
#include "ui/pkg/UIPackage.h"
#include "ui/serialize/Primitives.h"
#include "ui/serialize/Split.h"
#include "ui/serialize/describe/BaseDescriptor.h"
#include "ui/utils/ColorUtils.h"

namespace brinvale {

namespace {

/// A tag in its parts: Kind('name',argument,…). Arguments are taken as they stand.
struct Tag {
    // Scale3Texture('panel/bar',20,20,'horizontal') gives the name panel/bar and the arguments 20,
    // 20 and 'horizontal', the last with its quotes. A tag without parentheses is all kind. text
    // and kind look into the string passed in, which must outlive the Tag.
    explicit Tag(std::string_view tag) : text(tag) {
        const std::size_t open = tag.find('(');
        const std::size_t close = tag.rfind(')');
        kind = tag.substr(0, open);
        if (open == std::string_view::npos) return;
        if (close == std::string_view::npos || close < open) fail();
        std::string_view inside = tag.substr(open + 1, close - open - 1);
        // A quote begins the name only when it stands before the first comma; a later one belongs
        // to an argument.
        if (const std::size_t quote = inside.find('\''); quote < inside.find(',')) {
            const std::size_t end = inside.find('\'', quote + 1);
            if (end == std::string_view::npos) fail();
            name = inside.substr(quote + 1, end - quote - 1);
            // Searching from the closing quote lets a name contain commas. With nothing behind the
            // name, piecesOf still gives one empty argument.
            const std::size_t comma = inside.find(',', end);
            inside = comma == std::string_view::npos ? std::string_view() : inside.substr(comma + 1);
        }
        arguments = piecesOf(inside, ',');
    }

    const std::string& argument(std::size_t index) const {
        if (index >= arguments.size()) fail();
        return arguments[index];
    }
    int integer(std::size_t index) const { return parseInteger(argument(index)); }
    [[noreturn]] void fail() const { throw UIError("Malformed tag: " + std::string(text)); }

    std::string_view text;
    std::string_view kind;
    std::string name;
    std::vector<std::string> arguments;
};

/// The colour behind a name that needs no arguments, or nullptr.
const char* namedColor(std::string_view tag) {
    return tag == "blue" ? "0xff0000ff" : tag == "green" ? "0xff00ff00" : tag == "red" ? "0xffff0000" : nullptr;
}

// Size and colour must be there, or argument throws; bold and align fall back to false and left.
// TextFormat('Quicksand',40,0x47474b) is thus complete.
std::shared_ptr<const BaseDescriptor> describeTextFormat(const Tag& tag) {
    auto format = std::make_shared<BaseDescriptor>(&UITextFormat::classTable());
    format->setValue("font", Value(tag.name));
    format->setValue("size", Value(tag.integer(0)));
    format->setValue("color", Value(tag.integer(1)));
    format->setValue("bold", Value(tag.arguments.size() > 2 && tag.arguments[2] == "true"));
    format->setValue("align", Value(tag.arguments.size() > 3 ? tag.arguments[3] : "left"));
    return format;
}

}  // namespace

UIResourceFactory::UIResourceFactory(UIFramework& framework, Ref<UIPackage> package)
    : _framework(refOf(&framework)), _package(std::move(package)) {}

bool UIResourceFactory::isSharedWithoutPrefix(std::string_view tag) {
    const std::string_view kind = tag.substr(0, tag.find('('));
    if (kind.size() == tag.size()) return namedColor(tag);
    return kind == "Texture" || kind == "Quad" || kind == "Scale3Texture" || kind == "Scale9Texture";
}

Value UIResourceFactory::getResource(std::string_view tagText) {
    if (tagText.starts_with('@')) tagText.remove_prefix(1);
    // The "@" goes back on because getResourceDescriptor cuts off the first character without
    // looking at it.
    if (!isSharedWithoutPrefix(tagText)) return getResourceDescriptor("@" + std::string(tagText))->instantiate(nullptr);
    if (const Value* known = _shared.find(tagText)) return *known;

    const auto read = [&]() -> Ref<UITexture> {
        if (const char* color = namedColor(tagText)) return getSharedQuad(color);
        const Tag tag(tagText);
        if (tag.kind == "Quad") return getSharedQuad(tag.argument(0));
        if (tag.kind == "Texture") return getSharedTexture(tag.name);
        if (tag.kind == "Scale9Texture") {
            const auto side = [&](std::size_t index) { return static_cast<double>(tag.integer(index)); };
            return getSharedScale9(tag.name, {side(0), side(1), side(2), side(3)});
        }
        // Scale3Texture is the one kind left here. Its argument still has the quotes, hence the
        // quoted search; another text means not horizontal.
        const bool horizontal = tag.argument(2).find("'horizontal'") != std::string::npos;
        return getSharedScale3(tag.name, tag.integer(0), tag.integer(1), horizontal);
    };
    const Value texture = read();
    // Reached only when read succeeded, so a tag that failed is read again next time. "red" and
    // "Quad(0xffff0000)" get an entry each, but both hold the texture made under "Q0xffff0000".
    _shared.set(std::string(tagText), texture);
    return texture;
}

std::shared_ptr<const BaseDescriptor> UIResourceFactory::getResourceDescriptor(std::string_view tagText) {
    if (isShared(tagText)) throw UIError("Item is shared resource and not Descriptive value: " + std::string(tagText));
    tagText.remove_prefix(1);
    if (const auto* known = _descriptors.find(tagText)) return *known;
    const Tag tag(tagText);
    if (tag.kind != "TextFormat") throw UIError("Unrecognized tag " + std::string(tagText));
    auto format = describeTextFormat(tag);
    _descriptors.set(std::string(tagText), format);
    return format;
}

bool UIResourceFactory::validTexture(std::string_view name) const { return _package->getTexture(name) != nullptr; }

Ref<UITexture> UIResourceFactory::getSharedTexture(const std::string& name) {
    const Ref<UITexture> texture = _package->getTexture(name);
    if (!texture) throw UIError("Not a valid texture Texture('" + name + "')");
    return texture->setDebugId(name);
}

// make runs only when the key is unknown. If it throws, nothing is stored and the next request
// tries again.
template <class Make>
Ref<UITexture> UIResourceFactory::makeOnce(const std::string& key, const std::string& debugId, Make make) {
    if (const Ref<UITexture>* known = _made.find(key)) return *known;
    Ref<UITexture> texture = make()->setDebugId(debugId);
    _made.set(key, texture);
    return texture;
}

// The key is the colour as written: 0xff0000 and 0xffff0000 are both opaque red but get a texture
// each.
Ref<UITexture> UIResourceFactory::getSharedQuad(const std::string& color) {
    return makeOnce("Q" + color, "Q" + color,
                    [&] { return _framework->quadFrom(parseColorHex(color), parseAlpha(color)); });
}

Ref<UITexture> UIResourceFactory::getSharedScale3(const std::string& name, int first, int second, bool horizontal) {
    // panel/bar with 20, 20 and horizontal gives "panel/bar#20#20#true". Each parameter has to be
    // in the key, or different slices would share a texture.
    const std::string key = name + "#" + toText(first) + "#" + toText(second) + "#" + (horizontal ? "true" : "false");
    return makeOnce(key, name, [&] {
        if (!validTexture(name)) throw UIError("Not a valid scale3 texture: " + key);
        const Ref<UITexture> whole = _framework->textureFrom(_package->getTexture(name)->source());
        return _framework->scale3From(whole, first, second, horizontal);
    });
}

Ref<UITexture> UIResourceFactory::getSharedScale9(const std::string& name, const UIRectangle& slice) {
    const std::string key =
        name + "#" + toText(slice.x) + "#" + toText(slice.y) + "#" + toText(slice.width) + "#" + toText(slice.height);
    return makeOnce(key, name, [&] {
        // Must come before the next line, which uses the result of getTexture without a check for
        // null.
        if (!validTexture(name)) throw UIError("Not a valid scale9 texture: " + key);
        const Ref<UITexture> whole = _framework->textureFrom(_package->getTexture(name)->source());
        return _framework->scale9From(whole, slice);
    });
}

void UIResourceFactory::clearCache() {
    // Disposal comes first, while _made still has the textures. _shared must be emptied as well:
    // it can hold the same textures, and getResource would go on handing out disposed ones.
    for (const auto& [key, texture] : _made) texture->dispose();
    _made.clear();
    _shared.clear();
    _descriptors.clear();
}

void UIResourceFactory::onDispose() {
    clearCache();
    Object::onDispose();
}

}  // namespace brinvale
