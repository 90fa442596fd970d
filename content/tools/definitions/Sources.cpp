#include "Sources.h"

#include <cstdio>
#include <pugixml.hpp>
#include <sstream>

#include "../Files.h"
#include "../XmlSource.h"
#include "Routes.h"

namespace brinvale::tools {

namespace {

/// How a building looks; each field has a twin for the new graphics.
constexpr const char* LOOK[] = {"texture", "pivot_x", "pivot_y", "iso_width", "iso_height", "iso_x", "iso_y", "bounds"};

void put(pugi::xml_node node, const char* field, const char* value) {
    node.append_child(field).append_child(pugi::node_pcdata).set_value(value);
}

/// "season+36h" is so long into the season. The harbour server makes that a date of its own; until then the season is
/// the one with which the stepped clock begins.
void spellOutDate(pugi::xml_node field) {
    constexpr long long FIRST_SEASON = 1'767'225'600;
    const std::string text = field.child_value();
    if (text != "season" && !text.starts_with("season+")) return;
    int amount = 0;
    char unit = 's', rest = 0;
    const bool isRead = text == "season" || std::sscanf(text.c_str(), "season+%d%c%c", &amount, &unit, &rest) == 2;
    const long long seconds = 1LL * amount * (unit == 'd' ? 86'400 : unit == 'h' ? 3600 : unit == 'm' ? 60 : 1);
    if (!isRead || std::string_view("smhd").find(unit) == std::string_view::npos)
        throw SourceError(std::string(field.name()) + ": " + text + " is no date; write it like season+36h");
    field.append_attribute("season") = seconds;
    field.text().set(FIRST_SEASON + seconds);
}

/// Attributes are fields; a level also keeps its id as one.
void spellOutFields(pugi::xml_node node) {
    for (pugi::xml_node child : node.children()) spellOutFields(child);
    for (pugi::xml_attribute field = node.first_attribute(); field;) {
        const pugi::xml_attribute next = field.next_attribute();
        put(node, field.name(), field.value());
        spellOutDate(node.last_child());
        if (std::string_view(node.name()) != "level" || std::string_view(field.name()) != "id")
            node.remove_attribute(field);
        field = next;
    }
}

void spellOutNewGraphics(pugi::xml_node node) {
    for (const char* field : LOOK) {
        const std::string twin = std::string(field) + "_new";
        if (node.child(field) && !node.child(twin.c_str())) put(node, twin.c_str(), node.child_value(field));
    }
}

/// An entry of the measures is named after a file, says `to` which of its elements it belongs, and holds what is added.
void addMeasures(pugi::xml_node root, const std::string& kind, const std::string& measures) {
    pugi::xml_document entries;
    entries.load_string(measures.c_str());
    for (pugi::xml_node entry : entries.document_element().children(kind.c_str())) {
        pugi::xml_node target = root.select_node(entry.attribute("to").value()).node();
        entry.remove_attribute("to");
        for (const pugi::xml_attribute field : entry.attributes()) {
            target.remove_attribute(field.name());
            target.append_copy(field);
        }
        for (const pugi::xml_node list : entry.children()) target.append_copy(list);
    }
}

/// "3-5,7-8" are the six tiles of columns 3 to 5 in the rows 7 and 8.
std::string spellOutTiles(const std::string& text) {
    std::string tiles;
    std::istringstream ranges(text);
    for (std::string range; std::getline(ranges, range, ';');) {
        int left = 0, right = 0, top = 0, bottom = 0;
        if (std::sscanf(range.c_str(), "%d-%d,%d-%d", &left, &right, &top, &bottom) != 4) {
            tiles += (tiles.empty() ? "" : ";") + range;
            continue;
        }
        for (int row = top; row <= bottom; ++row)
            for (int column = left; column <= right; ++column)
                tiles += (tiles.empty() ? "" : ";") + std::to_string(column) + "," + std::to_string(row);
    }
    return tiles;
}

pugi::xml_document readWithFields(const std::filesystem::path& source, const std::string& measures = "") {
    pugi::xml_document document = readXml(source);

    addMeasures(document.document_element(), source.stem(), measures);
    spellOutFields(document.document_element());
    return document;
}

}  // namespace

std::string spellOut(const std::filesystem::path& source, const std::string& measures) {
    const pugi::xml_document document = readWithFields(source, measures);
    pugi::xml_document hometowns;
    if (document.select_node("//via")) hometowns = readWithFields(source.parent_path() / "hometown.xml");
    for (pugi::xml_node item : document.document_element().children("item")) {
        spellOutRoutes(item, hometowns.document_element().child("item"));
        if (source.stem() == "building")
            for (pugi::xml_node level : item.child("levels").children("level")) spellOutNewGraphics(level);
        if (source.stem() == "construction_site") spellOutNewGraphics(item);
        if (pugi::xml_text tiles = item.child("blocked_tiles").text()) tiles.set(spellOutTiles(tiles.get()).c_str());
    }

    std::ostringstream spelledOut;
    document.save(spelledOut, "", pugi::format_raw);
    return spelledOut.str();
}

}  // namespace brinvale::tools
