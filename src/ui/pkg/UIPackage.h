#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "platform/Bytes.h"
#include "ui/UIFactoryVars.h"
#include "ui/config/UIPackageConfig.h"
#include "ui/pkg/ClassPropertyMap.h"
#include "ui/serialize/parse/StyleNode.h"

namespace brinvale {

class UIAnimation;
class UITexture;

/// What a UI package holds: textures, views, styles, animations, skeletons, fonts and the properties of the classes
/// that its views name. Lookups answer none for what isn't there.
class UIPackage : public Object {
public:
    static constexpr std::string_view MODELS_PREFIX = "model";
    static constexpr std::string_view CUSTOM_TXT_FORMAT = ".txt";
    static constexpr std::string_view XML_SUFFIX = ".xml";

    Ref<UITexture> getTexture(std::string_view id) const;
    /// Every name that a texture was filed under, in order; one that came twice is there twice.
    const std::vector<std::string>& textures() const { return _textureIds; }

    /// The names of the views, in order.
    const std::vector<std::string>& models() const { return _models; }
    const std::vector<std::string>& getFontNames() const { return _fonts; }
    bool hasBytes(std::string_view path) const { return _files.contains(path); }
    const Bytes* getBytes(std::string_view path) const { return _files.find(path); }
    std::string_view getTextFile(std::string_view path) const;

    /// The style of that id from the sheet that fits the variables best.
    const UINode* getStyle(std::string_view id) const;
    Ref<UIAnimation> getAnimation(std::string_view id) const;
    const std::string* getSpineAnimation(std::string_view name) const { return _spineAnimations.find(name); }
    const Ref<UIPackageConfig>& config() const { return _config; }

    /// The type's name, or nullptr; also when the class is unknown.
    const std::string* getPropertyType(std::string_view className, std::string_view property) const;
    /// Throws when the package doesn't know the class at all.
    bool hasProperty(std::string_view className, std::string_view property) const;
    const ClassPropertyMap& propertyMap() const { return _properties; }

    void addTexture(const std::string& id, Ref<UITexture> texture);
    void addModelFile(const std::string& path, Bytes bytes);
    void addStyles(const std::string& path, Bytes bytes);
    void addAnimation(const std::string& path, Bytes bytes);
    void addSpineAnimation(const std::string& path, const Bytes& bytes);
    void addFontData(const std::string& path, Bytes bytes);
    void addConfig(const std::string& path, Bytes bytes);
    void addPropertyMap(const std::string& key, Bytes bytes);
    void addRawFile(const std::string& path, Bytes bytes) { _files.set(path, std::move(bytes)); }

    /// Puts the style sheets in the order that fits the variables: those whose conditions are met first, then those
    /// without conditions, then the others.
    void setVariables(const UIFactoryVars& variables);

    /// "texture/icons/star.png" is called "icons/star".
    static std::string_view shortNameFromFile(std::string_view path);

protected:
    void onDispose() override;

private:
    void updateStyles();

    OrderedMap<std::string, Ref<UITexture>> _textures;
    std::vector<std::string> _textureIds;
    OrderedMap<std::string, Bytes> _files;
    std::vector<std::string> _models;
    std::vector<std::string> _fonts;
    std::vector<std::unique_ptr<StyleNode>> _sheets;
    OrderedMap<std::string, const UINode*> _styles;
    OrderedMap<std::string, Ref<UIAnimation>> _animations;
    OrderedMap<std::string, std::string> _spineAnimations;
    Ref<UIPackageConfig> _config;
    ClassPropertyMap _properties;
    std::optional<UIFactoryVars> _variables;
};

}  // namespace brinvale
