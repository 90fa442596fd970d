/*
 * Works out how the line being typed could go on. The last path in the line is split at its last
 * point: what stands before it is looked up through the language to find the owner's class, and
 * what follows is the prefix that the names of members must start with. A picked suggestion is
 * later put into the line by complete(), which cuts at similar signs but keeps everything before
 * the last name.
 */
#include "client/ui/debug/console/ConsoleSuggestions.h"

#include <algorithm>

#include "client/ui/debug/console/ConsoleClass.h"
#include "client/ui/debug/console/ConsoleLanguage.h"

namespace brinvale {

namespace {

constexpr std::string_view TYPE_COLOUR = "#06C1FF", ACCESSOR_COLOUR = "#818181", PARAMETER_COLOUR = "#B5B5B5";

/// The path at the end of a line.
std::string lastPathOf(std::string_view line) {
    std::string text(line);
    std::erase(text, ' ');
    text.erase(0, text.rfind(';') + 1);
    std::string beginners = "=,-+/*%:";
    // A bracket begins a path only while it is open: "go(hero.na" gives "hero.na", but
    // "list[0].na" stays whole.
    if (std::ranges::count(text, '[') != std::ranges::count(text, ']')) beginners += '[';
    if (std::ranges::count(text, '(') != std::ranges::count(text, ')')) beginners += '(';
    return text.substr(text.find_last_of(beginners) + 1);
}

}  // namespace

std::vector<ConsoleSuggestion> ConsoleSuggestion::allFor(std::string_view line, ConsoleLanguage& language,
                                                         bool showTypes) {
    const std::string path = lastPathOf(line);
    const std::size_t point = path.rfind('.');
    if (path.empty() || point == 0) return {};
    const ConsoleClass* owner = ConsoleClass::of(language.look(point == path.npos ? "" : path.substr(0, point)));
    if (!owner) return {};

    // Without a point this is the whole path. After a trailing point it is empty, and all members
    // match.
    const std::string prefix = path.substr(point + 1);
    const auto typed = [&](const std::string& type) {
        return showTypes ? ":" + colouredMarkUp(type, TYPE_COLOUR) : "";
    };
    std::vector<ConsoleSuggestion> all;
    // Two passes over the same table put the variables ahead of the accessors.
    for (const bool isVariable : {true, false})
        for (const auto& [name, property] : owner->table.properties()) {
            if (!name.starts_with(prefix) || owner->variables.contains(name) != isVariable) continue;
            const std::string note = isVariable ? "" : " " + colouredMarkUp("(accessor)", ACCESSOR_COLOUR);
            all.push_back({name + typed(property.type) + note, name});
        }
    for (const auto& [name, method] : owner->methods)
        if (name.starts_with(prefix))
            all.push_back(
                {name + "(" + colouredMarkUp(method.parameterList(), PARAMETER_COLOUR) + ")" + typed(method.result),
                 name + (method.parameters.empty() ? "();" : "(")});
    return all;
}

// The call signs of an earlier pick are taken off first, so that browsing replaces it:
// "a=hero.go();" becomes "a=hero.go", then "a=hero." and the new name.
std::string ConsoleSuggestion::complete(std::string_view line) const {
    while (line.ends_with("();") || line.ends_with('(')) line.remove_suffix(line.ends_with('(') ? 1 : 3);
    return std::string(line.substr(0, line.find_last_of(". (,-+/*%;:[=") + 1)) + inserted;
}

std::string colouredMarkUp(std::string_view text, std::string_view colour) {
    std::string markUp = "<font color=\"" + std::string(colour) + "\">";
    // Escaping keeps the signs of a type such as "List<int>" from being read as tags.
    for (const char c : text) markUp += c == '&' ? "&amp;" : c == '<' ? "&lt;" : c == '>' ? "&gt;" : std::string(1, c);
    return markUp + "</font>";
}

}  // namespace brinvale
