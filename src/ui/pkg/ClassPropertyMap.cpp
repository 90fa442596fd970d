/*
 * Writes property maps out as plain text, reads them back, and builds one from the setters in
 * class tables. An empty line ends a class's block and a line break ends a name or a type; there
 * is no escaping. Both serialize() methods go through sorted keys, so equal content gives equal
 * text in whatever order it was set.
 */
#include "ui/pkg/ClassPropertyMap.h"

#include <algorithm>
#include <vector>

#include "base/ClassTable.h"

namespace brinvale {

namespace {

template <class Map>
std::vector<std::string> sortedKeys(const Map& map) {
    std::vector<std::string> keys;
    for (const auto& [key, value] : map) keys.push_back(key);
    std::sort(keys.begin(), keys.end());
    return keys;
}

/// Takes the text up to the separator off its front; all of it when there is none.
std::string_view takeUntil(std::string_view& text, std::string_view separator) {
    // Without a separator, end is npos: substr() takes everything and the text becomes empty,
    // which is what ends the loops in parse().
    const std::size_t end = text.find(separator);
    const std::string_view taken = text.substr(0, end);
    text = end == std::string_view::npos ? std::string_view() : text.substr(end + separator.size());
    return taken;
}

}  // namespace

std::string PropertyMap::serialize() const {
    std::string text;
    for (const std::string& name : sortedKeys(_types)) {
        if (!text.empty()) text += "\n";
        text += name + "\n" + *_types.find(name);
    }
    return text;
}

std::string ClassPropertyMap::serialize() const {
    std::string text;
    for (const std::string& name : sortedKeys(_classes)) {
        if (!text.empty()) text += "\n\n";
        text += name;
        const std::string properties = _classes.find(name)->serialize();
        // A line break after a bare name would give "A\n\n\nB" for two classes without properties,
        // and parse() would then read an empty name for the second.
        if (!properties.empty()) text += "\n" + properties;
    }
    return text;
}

void ClassPropertyMap::parse(std::string_view text) {
    while (!text.empty()) {
        std::string_view block = takeUntil(text, "\n\n");
        const std::string className(takeUntil(block, "\n"));
        PropertyMap properties;
        while (!block.empty()) {
            const std::string name(takeUntil(block, "\n"));
            // A name on the last line without a type gets an empty one.
            properties.set(name, std::string(takeUntil(block, "\n")));
        }
        set(className, std::move(properties));
    }
}

ClassPropertyMap ClassPropertyMap::of(const OrderedMap<std::string, const ClassTable*>& classes) {
    ClassPropertyMap map;
    for (const auto& [name, table] : classes) {
        PropertyMap properties;
        // A class without a table still gets an empty map, so it stays known.
        if (table)
            for (const auto& [property, access] : table->properties())
                if (access.set) properties.set(property, access.type);
        map.set(name, std::move(properties));
    }
    return map;
}

}  // namespace brinvale
