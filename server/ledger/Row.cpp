/*
 * Reads and writes a player's document through pugixml, with each field held as the text of a
 * child element. The writing methods return a row so that calls can be chained, and set, block and
 * findOrAdd make what is missing before they use it.
 */
#include "server/ledger/Row.h"

#include <algorithm>
#include <cmath>

#include "client/game/utils/Texts.h"

namespace brinvale {

std::string Row::text(std::string_view field) const { return std::string(XmlNode(_node).textOf(field)); }

double Row::real(std::string_view field) const {
    const double value = parseReal(XmlNode(_node).textOf(field));
    // A value that is infinite or not a number would spread through every later sum, so it reads
    // as 0.
    return std::isfinite(value) ? value : 0;
}

Row Row::set(std::string_view field, std::string_view value) const {
    block(field)._node.text().set(std::string(value).c_str());
    return *this;
}

Row Row::erase(std::string_view field) const {
    // Erasing a field that isn't there changes nothing.
    child(field).remove();
    return *this;
}

// Compares whole entries, so "4" isn't found in "14,7".
bool Row::lists(std::string_view field, std::string_view entry) const {
    const auto entries = split(XmlNode(_node).textOf(field), ',');
    return std::ranges::find(entries, entry) != entries.end();
}

Row Row::enlist(std::string_view field, std::string_view entry) const {
    if (lists(field, entry)) return *this;
    const std::string list = text(field);
    // "1,4" and "7" give "1,4,7"; an empty list gets no leading comma.
    return set(field, list + (list.empty() ? "" : ",") + std::string(entry));
}

Row Row::block(std::string_view name) const {
    const Row found = child(name);
    return found ? found : append(name);
}

std::vector<Row> Row::items(std::string_view name) const {
    std::vector<Row> rows;
    for (const XmlNode item : XmlNode(_node).children(name)) rows.emplace_back(item.raw());
    return rows;
}

Row Row::find(std::string_view field, std::string_view value) const {
    for (const XmlNode item : XmlNode(_node).children("item"))
        if (item.textOf(field) == value) return Row(item.raw());
    return {};
}

Row Row::findOrAdd(std::string_view field, std::string_view value) const {
    const Row found = find(field, value);
    return found ? found : append().set(field, value);
}

Row Row::append(std::string_view name) const {
    return Row(pugi::xml_node(_node).append_child(std::string(name).c_str()));
}

}  // namespace brinvale
