/*
 * Files a package's content by kind and answers lookups by id or path. Most kinds are parsed on
 * arrival and their raw bytes kept under the path as well. Style sheets stay in the order they
 * came, while the styles that getStyle() finds are an index over them, rebuilt whenever a sheet is
 * added or the variables change.
 */
#include "ui/pkg/UIPackage.h"

#include <algorithm>

#include "ui/base/UIError.h"
#include "ui/base/UITexture.h"
#include "ui/base/UITrace.h"
#include "ui/serialize/parse/AnimationNode.h"

namespace brinvale {

Ref<UITexture> UIPackage::getTexture(std::string_view id) const {
    const Ref<UITexture>* texture = _textures.find(id);
    return texture ? *texture : nullptr;
}

std::string_view UIPackage::getTextFile(std::string_view path) const {
    const Bytes* bytes = getBytes(path);
    return bytes ? asText(*bytes) : std::string_view();
}

const UINode* UIPackage::getStyle(std::string_view id) const {
    const UINode* const* style = _styles.find(id);
    return style ? *style : nullptr;
}

Ref<UIAnimation> UIPackage::getAnimation(std::string_view id) const {
    const Ref<UIAnimation>* animation = _animations.find(id);
    return animation ? *animation : nullptr;
}

const std::string* UIPackage::getPropertyType(std::string_view className, std::string_view property) const {
    const PropertyMap* properties = _properties.get(className);
    const std::string* type = properties ? properties->get(property) : nullptr;
    // An empty type counts as none here, although hasProperty() answers true for such a property.
    return type && !type->empty() ? type : nullptr;
}

bool UIPackage::hasProperty(std::string_view className, std::string_view property) const {
    const PropertyMap* properties = _properties.get(className);
    if (!properties) throw UIError("No class name map defined for " + std::string(className));
    return properties->exists(property);
}

void UIPackage::addTexture(const std::string& id, Ref<UITexture> texture) {
    _textures.set(id, std::move(texture));
    _textureIds.push_back(id);
}

void UIPackage::addModelFile(const std::string& path, Bytes bytes) {
    // The view's name is the path without the folder and the extension: "model/main/Window.xml" is
    // cut from 6 for 11 characters, to "main/Window". The minimum keeps the start within the path,
    // as substr() throws beyond its end.
    const std::size_t folder = std::min(path.size(), MODELS_PREFIX.size() + 1);
    _models.push_back(path.substr(folder, path.rfind('.') - folder));
    _files.set(path, std::move(bytes));
}

void UIPackage::addStyles(const std::string& path, Bytes bytes) {
    // The sheet gets its own copy of the text, and must be made before the bytes are moved away on
    // the next line.
    _sheets.push_back(std::make_unique<StyleNode>(std::string(asText(bytes)), path));
    _files.set(path, std::move(bytes));
    updateStyles();
}

void UIPackage::addAnimation(const std::string& path, Bytes bytes) {
    const AnimationNode file(asText(bytes), path);
    for (const auto& [id, animation] : file.animation()) {
        // A duplicate is only reported; the later animation is still set under the id.
        if (_animations.contains(id)) uiTrace.warn("Error: Duplicate animation id:{0}", {id});
        _animations.set(id, animation);
    }
    _files.set(path, std::move(bytes));
}

void UIPackage::addSpineAnimation(const std::string& path, const Bytes& bytes) {
    // Without a slash, rfind() gives npos, and adding 1 wraps it to 0, the start of the path.
    // "animation/spine/hero.json" is filed as "hero".
    const std::size_t name = path.rfind('/') + 1;
    _spineAnimations.set(path.substr(name, path.rfind('.') - name), std::string(asText(bytes)));
}

void UIPackage::addFontData(const std::string& path, Bytes bytes) {
    _fonts.push_back(path);
    _files.set(path, std::move(bytes));
}

void UIPackage::addConfig(const std::string& path, Bytes bytes) {
    _config = make<UIPackageConfig>(asText(bytes), path);
    _files.set(path, std::move(bytes));
}

void UIPackage::addPropertyMap(const std::string& key, Bytes bytes) {
    _properties.parse(asText(bytes));
    _files.set(key, std::move(bytes));
}

void UIPackage::setVariables(const UIFactoryVars& variables) {
    _variables = variables;
    updateStyles();
}

void UIPackage::updateStyles() {
    struct Fit {
        const StyleNode* sheet;
        std::size_t failed = 0;
        std::size_t met = 0;
    };
    std::vector<Fit> order;
    for (const auto& sheet : _sheets) {
        Fit& fit = order.emplace_back(Fit{sheet.get()});
        // Until variables are set, all sheets tie at zero, and the stable sort leaves them in the
        // order they were added.
        if (!_variables) continue;
        for (const auto& [name, values] : sheet->config()) ++(_variables->isValid(name, values) ? fit.met : fit.failed);
    }
    std::stable_sort(order.begin(), order.end(), [](const Fit& a, const Fit& b) {
        // Fewer failed conditions come first, and among equals more met ones. Sheets with 0 failed
        // and 2 met, 0 and 0, 1 and 3 are used in just this order, so a single failed condition
        // outweighs all that are met.
        return a.failed != b.failed ? a.failed < b.failed : a.met > b.met;
    });
    // The index is filled from the best sheet on, and an id that is already there is kept. Sheets
    // that fit worse therefore only fill the gaps.
    _styles.clear();
    for (const Fit& fit : order)
        for (const auto& [id, style] : fit.sheet->styles())
            if (!_styles.contains(id)) _styles.set(id, style);
}

std::string_view UIPackage::shortNameFromFile(std::string_view path) {
    // Without a slash, npos + 1 is 0 and nothing is removed; without a dot, the rest is taken
    // whole.
    path.remove_prefix(path.find('/') + 1);
    return path.substr(0, path.rfind('.'));
}

void UIPackage::onDispose() {
    // There is no check for null here, so addTexture() must be given a real texture.
    for (const auto& [id, texture] : _textures) texture->dispose();
    _textures.clear();
    _textureIds.clear();
    Object::onDispose();
}

}  // namespace brinvale
