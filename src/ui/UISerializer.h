#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ui/serialize/UINode.h"
#include "ui/serialize/parse/ParsingContext.h"

namespace brinvale {

class UIDataProvider;
class UIFramework;
class UIPackage;
class UIResourceFactory;

/// Gives a description its meaning: finds the classes behind its names, merges styles, types every value, and fetches
/// texts and textures. What doesn't fit is a UIError that names file and line.
class UISerializer {
public:
    UISerializer(const UIPackage& package, const UIDataProvider* texts, UIResourceFactory& resources,
                 UIFramework& framework, ParsingContext& context)
        : _package(package), _texts(texts), _resources(resources), _framework(framework), _context(context) {}

    /// Describes the object of a node with everything below it. Styles are merged into the nodes on the way.
    std::shared_ptr<const BaseDescriptor> model2Descriptor(UINode& node);

    /// Tells the states of a key from its property, which comes last: "visible.ERROR" and "ERROR.visible" are the same.
    static std::vector<std::string> getStateNames(std::string_view key);

private:
    /// The object that is being described.
    struct Target {
        BaseDescriptor* descriptor;
        std::string className;
        bool isReplaced;  ///< the class is a stand-in for one that isn't known
    };

    bool isKnownClass(const std::string& name) const;
    std::shared_ptr<BaseDescriptor> newDescriptor(const std::string& className, std::string place) const;
    void applyStyles(UINode& node) const;
    void readAnimations(const UINode& node, BaseDescriptor& descriptor) const;
    void parseAttribute(const Target& target, std::string_view key, std::string_view text);
    void readChild(const Target& target, UINode& child);
    void setValue(const Target& target, const std::string& property, std::vector<std::string> states,
                  DescribedValue value);

    std::string getLocalizedString(std::string_view text) const;
    void addLocalization(const BaseDescriptor& descriptor, const std::string& property,
                         const std::vector<std::string>& states, const std::string& text);

    const UIPackage& _package;
    const UIDataProvider* _texts;
    UIResourceFactory& _resources;
    UIFramework& _framework;
    ParsingContext& _context;
    int _depth = 0;
    int _objects = 0;
};

}  // namespace brinvale
