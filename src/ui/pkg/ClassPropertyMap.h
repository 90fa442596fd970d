#pragma once

#include <string>
#include <string_view>

#include "base/OrderedMap.h"

namespace brinvale {

class ClassTable;

/// The properties that descriptions may set on one class: name to type name, "alpha" to "Float".
class PropertyMap {
public:
    /// The type's name, or nullptr.
    const std::string* get(std::string_view name) const { return _types.find(name); }
    bool exists(std::string_view name) const { return _types.contains(name); }
    void set(const std::string& name, std::string type) { _types.set(name, std::move(type)); }
    std::string serialize() const;

private:
    OrderedMap<std::string, std::string> _types;
};

/// The property maps of all classes that descriptions name, as a package carries them in its property-map file: a block
/// a class, separated by an empty line; first the class's name, then for every property a line with its name and a line
/// with its type.
class ClassPropertyMap {
public:
    const PropertyMap* get(std::string_view className) const { return _classes.find(className); }
    void set(const std::string& className, PropertyMap properties) { _classes.set(className, std::move(properties)); }
    std::string serialize() const;

    /// Reads a file's text. A class that is already known gets all its properties anew.
    void parse(std::string_view text);

    /// Everything that descriptions may set, from the classes' own tables.
    static ClassPropertyMap of(const OrderedMap<std::string, const ClassTable*>& classes);

private:
    OrderedMap<std::string, PropertyMap> _classes;
};

}  // namespace brinvale
