/*
 * Turns the rows of the town's description into the points and outlines that the painting code
 * shares. The constructor smooths and joins them into coast, meadows and stream. Rows that name
 * shapes become Things, whose points are turned into u and v only when they are painted.
 */
#include "TownPlan.h"

#include <cstdio>

namespace brinvale::tools {

namespace {

bool isPoint(const std::string& word) { return word.find_first_of(",:") != word.npos; }

}  // namespace

// Members are initialised in the order of their declaration. line needs definitions and source,
// and waterline and meadows are joined from the outlines before them, so a new member must be
// declared after what it uses. The world must outlive the plan, which only refers to it.
TownPlan::TownPlan(const World& world)
    : definitions(world.definitions),
      source(world.town),
      size(sizeOf(source)),
      westCape(line("west_cape")),
      beach(smoothed(line("beach"))),
      turf(smoothed(line("turf"))),
      quay(line("quay_edge")),
      eastCape(line("east_cape")),
      behind{{size.right + 80, -80}, {-80, -80}},
      waterline(moved(westCape, {0, 40}) + beach + moved(quay, {0, -SEA}) + moved(eastCape, {0, 40})),
      meadows(westCape + turf + reversed(line("quay_back")) + eastCape + behind),
      stream(smoothed(line("stream"), 3)) {}

Point TownPlan::point(const Line& line, const std::string& word) const {
    Point at;
    char between = 0;
    int read = 0;
    // %c takes any character, so isPoint checks it afterwards. %n tells how much was read: of
    // "12,5x" it is 4 characters out of 5, and the word is refused.
    if (std::sscanf(word.c_str(), "%lf%c%lf%n", &at.x, &between, &at.y, &read) != 3 || read != int(word.size()) ||
        !isPoint({between}))
        line.refuse('"' + word + "\" is no point: that is x,y or column:row");
    return between == ':' ? definitions.corner(at.x, at.y) : at;
}

std::vector<Outline> TownPlan::lines(std::string_view name) const {
    std::vector<Outline> all;
    for (const Line& row : source[name].lines) {
        all.emplace_back();
        for (const std::string& word : row.words) all.back().push_back(point(row, word));
        if (row.words.size() < 2) row.refuse("a line needs two points");
    }
    return all;
}

Outline TownPlan::line(std::string_view name) const {
    Outline whole;
    for (const Outline& row : lines(name)) whole = whole + row;
    if (whole.empty()) source[name].heading.refuse("a line needs two points");
    return whole;
}

void TownPlan::addThings(Things& things, const Description& description) const {
    // Kept from row to row: a shape without a point takes the foot of the one before it.
    Point foot;
    for (const Line& row : description.lines) {
        // Points before the shape's name put the same thing in several places.
        const auto name = std::ranges::find_if_not(row.words, isPoint);
        if (name == row.words.end()) row.refuse("no shape is named");
        std::vector<Line> shapes;
        // The row "1,2 3,4 barrel 5" becomes "barrel 1,2 5" and "barrel 3,4 5".
        for (auto place = row.words.begin(); place != name; ++place) {
            shapes.push_back({row.where, {name, row.words.end()}});
            shapes.back().words.insert(shapes.back().words.begin() + 1, *place);
        }
        if (shapes.empty()) shapes.push_back(row);

        for (const Line& shape : shapes) {
            const auto first = std::ranges::find_if(shape.words, isPoint);
            if (first != shape.words.end()) foot = point(row, *first);
            // Runs at planting, when p.ground is known. The plan must still exist then, and shape
            // is copied because its vector is gone.
            things.add(foot, [this, shape](Picture& p, double, double) {
                Line inSpace{shape.where};
                for (const std::string& word : shape.words) {
                    if (!isPoint(word)) {
                        inSpace.words.push_back(word);
                        continue;
                    }
                    const Vec at = unproject(point(shape, word), p.ground);
                    inSpace.words.insert(inSpace.words.end(), {std::to_string(at.u), std::to_string(at.v)});
                }
                kitWords().draw(p, inSpace);
            });
        }
    }
}

}  // namespace brinvale::tools
