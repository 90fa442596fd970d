/*
 * Turns a tree of UI nodes into descriptors, from which objects are built later.
 * model2Descriptor() picks a descriptor for the node's class, applies the styles, then reads
 * animations, attributes and children, calling itself for children that describe objects.
 * parseAttribute() splits the states from the property name and chooses the kind of value by the
 * property's type and the text's first character. setValue() puts the result on the descriptor or,
 * when it depends on states, into _context. Localized texts are recorded in _context too, by state
 * sets that must have been parsed before.
 */
#include "ui/UISerializer.h"

#include <algorithm>

#include "base/Log.h"
#include "platform/Limits.h"
#include "ui/base/IView.h"
#include "ui/base/UIAnimation.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIError.h"
#include "ui/base/UIFramework.h"
#include "ui/pkg/UIPackage.h"
#include "ui/serialize/PlacedError.h"
#include "ui/serialize/Primitives.h"
#include "ui/serialize/Split.h"
#include "ui/serialize/UIResourceFactory.h"

namespace brinvale {

namespace {

// The depth limit alone doesn't bound the work: if every node has ten children through its styles,
// the fifth level already holds 100,000 objects.
constexpr int MOST_OBJECTS = 100'000;

/// Values that come from the text table, or that the game fills in later.
bool isDataProvided(std::string_view text) {
    return text.starts_with('$') || text.find("%s") != std::string_view::npos;
}

}  // namespace

// Returns the states in their written order with the property last. The first piece before the
// last that neither begins with a capital nor is an internal state counts as the property:
// "alpha.Over.Down" becomes Over, Down, alpha. In "Over.alpha" there is no such piece, so the last
// one is the property and nothing moves.
std::vector<std::string> UISerializer::getStateNames(std::string_view key) {
    std::vector<std::string> names = piecesOf(key, '.');
    const auto isProperty = [](const std::string& name) {
        const bool isCapital = !name.empty() && name[0] >= 'A' && name[0] <= 'Z';
        return !isCapital && !UIControl::isInternalState(name);
    };
    const auto property = std::find_if(names.begin(), names.end() - 1, isProperty);
    if (property != names.end() - 1) std::rotate(property, property + 1, names.end());
    return names;
}

bool UISerializer::isKnownClass(const std::string& name) const {
    return name == "Array" || name == "Object" || name == "ValueProxy" || _framework.classMap().contains(name);
}

// The three built-in names are tested before the class map, so a class registered under one of
// them isn't reached here.
std::shared_ptr<BaseDescriptor> UISerializer::newDescriptor(const std::string& className, std::string place) const {
    if (className == "Array") return std::make_shared<ArrayDescriptor>(std::move(place));
    if (className == "Object") return std::make_shared<ObjectDescriptor>(std::move(place));
    if (className == "ValueProxy") return std::make_shared<ValueProxyDescriptor>(std::move(place));
    const ClassTable* const* table = _framework.classMap().find(className);
    if (!table || !*table) throw UIError("NO CLASS DEFINED for " + className);
    return std::make_shared<BaseDescriptor>(*table, std::move(place));
}

std::shared_ptr<const BaseDescriptor> UISerializer::model2Descriptor(UINode& node) {
    // Counts down in its destructor, so _depth is right again after an exception as well.
    struct Depth {
        explicit Depth(int& depth) : depth(depth) { ++depth; }
        ~Depth() { --depth; }
        int& depth;
    } depth(_depth);

    std::shared_ptr<BaseDescriptor> descriptor;
    Target target{nullptr, std::string(node.describedClass()), false};
    // A style may hold a control that has the same style.
    if (_depth > limits::XML_DEPTH) node.fail("The description is nested too deeply, or contains itself");
    if (++_objects > MOST_OBJECTS) node.fail("The description has too many objects; styles may multiply each other");
    at([&] { return node.place(); },
       [&] {
           // A class that nobody knows becomes the framework's replacement, if there is one;
           // otherwise newDescriptor() throws. isReplaced is remembered because such a node may
           // have attributes and children that don't fit the replacement, which are then passed
           // over.
           const std::string& replacement = _framework.defaultReplacementClass();
           if (!replacement.empty() && !isKnownClass(target.className)) {
               target.className = replacement;
               target.isReplaced = true;
           }
           descriptor = newDescriptor(target.className, node.place());
           target.descriptor = descriptor.get();
       });

    // Set before the attributes are read, because addLocalization() builds its key from the first
    // of these ids.
    if (!node.id().empty()) descriptor->modelIDs = piecesOf(node.id(), ',');
    // Changes the node itself, so it has to come before anything else is read from the animations,
    // attributes and children.
    applyStyles(node);
    readAnimations(node, *descriptor);
    for (const UINode::Attribute& attribute : node.attributes()) {
        if (UINode::isReserved(attribute.key())) continue;
        at([&] { return node.placeOf(attribute); },
           [&] { parseAttribute(target, attribute.key(), attribute.value()); });
    }
    for (UINode& child : node.children()) readChild(target, child);
    return descriptor;
}

void UISerializer::applyStyles(UINode& node) const {
    if (node.style().empty()) return;
    // Styles are applied in the order in which they are listed, and an unknown one is logged and
    // skipped. The list is split before the first is applied, so the loop doesn't depend on what
    // that does to the node.
    for (const std::string& id : piecesOf(node.style(), ',')) {
        if (const UINode* style = _package.getStyle(id))
            node.apply(*style);
        else
            log.debug("{0}: There is no style \"{1}\"", {node.place(), id});
    }
}

void UISerializer::readAnimations(const UINode& node, BaseDescriptor& descriptor) const {
    for (const char* moment : {"animationStart", "animationDown", "animationUp", "animationOver", "animationOut"}) {
        const std::string_view id = node.reserved(moment);
        if (id.empty()) continue;
        const Ref<UIAnimation> animation = _package.getAnimation(id);
        if (!animation) log.debug("{0}: There is no animation \"{1}\"", {node.place(), id});
        descriptor.setValue(moment, Value(animation));
    }
    if (node.animateParent() > 0) descriptor.setValue("animateParent", Value(node.animateParent()));
    if (!node.recursiveOnChildren().empty())
        descriptor.setValue("recursiveOnChildren", Value(node.recursiveOnChildren()));
}

void UISerializer::parseAttribute(const Target& target, std::string_view key, std::string_view text) {
    std::vector<std::string> states = getStateNames(key);
    const std::string property = std::move(states.back());
    states.pop_back();

    const std::string* type = _package.getPropertyType(target.className, property);
    // The replacement class needn't have what the described class had, so an attribute without a
    // type is no error here.
    if (!type && target.isReplaced) return;
    const bool isTag = text.starts_with('@');
    const bool isReference = text.starts_with('#');
    const bool isKnown = type && (isPrimitive(*type) || isKnownClass(*type));
    // Without a usable type only "@" and "#" texts can go on, as these say for themselves what
    // they refer to.
    if (!isKnown && !isTag && !isReference)
        throw UIError("Attribute not in property map: class " + target.className + "; property " + property +
                      "; value " + std::string(text) + "; type " + (type ? *type : "null"));

    const auto value = [&]() -> DescribedValue {
        // The primitive type is asked first, so a text such as "#ff0000" for a primitive property
        // is parsed as a value and not taken for a reference.
        if (type && isPrimitive(*type)) {
            // One leading quote is dropped. It also keeps a dollar sign literal: a text of "$5
            // with the quote in front isn't looked up, and parsePrimitive() receives $5.
            if (!isDataProvided(text)) return parsePrimitive(*type, text.substr(text.starts_with('"') ? 1 : 0));
            const std::string localized = getLocalizedString(text);
            // Recorded with its states, apart from the value itself, under a key that names the
            // control, the property and the states.
            addLocalization(*target.descriptor, property, states, localized);
            return Value(localized);
        }
        if (isReference) return DescribedValue::Reference{std::string(text.substr(1))};
        if (!isTag) throw UIError("Complex value not understood: " + std::string(text));
        // A shared resource is put in as it is; for any other the descriptor is kept, so that the
        // object can be made when the view is.
        if (UIResourceFactory::isShared(text)) return _resources.getResource(text);
        return DescribedValue::Anew{_resources.getResourceDescriptor(text)};
    };
    setValue(target, property, std::move(states), value());
}

void UISerializer::setValue(const Target& target, const std::string& property, std::vector<std::string> states,
                            DescribedValue value) {
    // A property that the descriptor doesn't accept costs only a warning, and its value is
    // dropped; the rest of the description is still read.
    if (!target.descriptor->accepts(property))
        return log.warn("{0}: {1} has no property \"{2}\"", {target.descriptor->place(), target.className, property});
    if (states.empty())
        target.descriptor->setValue(property, std::move(value));
    else
        _context.getStates(*target.descriptor, property).add(std::move(states), std::move(value));
}

void UISerializer::readChild(const Target& target, UINode& child) {
    const std::string_view name = child.name();
    const auto read = [&](auto call) { at([&] { return child.place(); }, call); };

    // The search begins at the second character, so a dot in front doesn't make a name one with
    // states. With text the child is read like an attribute; without, it describes an object for
    // that property and those states.
    if (name.find('.', 1) != std::string_view::npos) {
        if (child.text()) return read([&] { parseAttribute(target, name, *child.text()); });
        std::vector<std::string> states = getStateNames(name);
        const std::string property = std::move(states.back());
        states.pop_back();
        return setValue(target, property, std::move(states), DescribedValue::Anew{model2Descriptor(child)});
    }

    bool isProperty = false;
    // Every child of an Array counts as a property, whatever its name.
    read([&] { isProperty = _package.hasProperty(target.className, name) || target.className == "Array"; });
    if (!isProperty) {
        // The child is read even if the replaced parent won't take it, so mistakes inside it still
        // come to light.
        const auto control = model2Descriptor(child);
        if (!target.isReplaced) target.descriptor->addChild(control);
    } else if (isPrimitive(child.describedClass())) {
        read([&] {
            // A child without text is parsed as an empty string.
            const Value value = parsePrimitive(child.describedClass(), child.text().value_or(""));
            setValue(target, std::string(name), {}, value);
        });
    } else {
        setValue(target, std::string(name), {}, DescribedValue::Anew{model2Descriptor(child)});
    }
}

std::string UISerializer::getLocalizedString(std::string_view text) const {
    const std::size_t open = text.find("${");
    // Without "${" the search starts at npos and finds nothing, so the text comes back unchanged,
    // as it does when there is no text table. In "${title}" the brackets are found at 0 and 7,
    // which leaves the five characters of "title" as the key.
    const std::size_t close = text.find('}', open == std::string_view::npos ? open : open + 2);
    if (open == std::string_view::npos || close == std::string_view::npos || !_texts) return std::string(text);
    return _texts->getValue(std::string(text.substr(open + 2, close - open - 2)));
}

void UISerializer::addLocalization(const BaseDescriptor& descriptor, const std::string& property,
                                   const std::vector<std::string>& states, const std::string& text) {
    // Holds one entry for each state set, in the order of the sets, and an empty one where no
    // state was named. With the sets Up, Down and On, Off, the single state On gives an empty
    // entry and then On, so the order in which states are written doesn't change the key.
    std::vector<std::string> stateOfEachSet;
    for (const auto& set : _context.parsedStates()) {
        const auto named = std::find_if(states.begin(), states.end(), [&](const std::string& state) {
            return std::find(set->begin(), set->end(), state) != set->end();
        });
        stateOfEachSet.push_back(named == states.end() ? "" : *named);
    }
    const std::string id = descriptor.modelIDs.empty() ? "null" : descriptor.modelIDs.front();
    _context.addLocalization(
        id + "_" + property + ParsingContext::getStateSuffix(stateOfEachSet, stateOfEachSet.size()), text);
}

}  // namespace brinvale
