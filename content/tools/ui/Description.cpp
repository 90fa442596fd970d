/*
 * Turns the short source of a view or a style sheet into the long form, and tells what it takes
 * from elsewhere. The constructor runs the steps in order: linesOf splits the source, withParts
 * puts included parts in, readProperty spells out the short forms, and makePlain rewrites the
 * values of first states. Indentation carries the structure: even depths hold objects, odd ones
 * the properties of the object above. Each line keeps the number of its source line through all
 * steps, so that faults in the long form can be traced back.
 */
#include "Description.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <utility>

#include "../Files.h"

namespace brinvale::tools {

namespace {

/// "a b, c" has the items "a b" and "c".
std::vector<std::string> itemsOf(const std::string& list) {
    std::vector<std::string> items;
    std::istringstream rest(list);
    // Skipping white space before each item also passes over blank ends, so "a, " has the one item
    // "a".
    for (std::string item; std::getline(rest >> std::ws, item, ',');) items.push_back(item);
    return items;
}

/// The first word, and what follows its space.
std::pair<std::string, std::string> firstWordOf(const std::string& text) {
    // Without a space find gives npos, and substr then takes the whole text as the word.
    const std::size_t space = text.find(' ');
    return {text.substr(0, space), space == std::string::npos ? "" : text.substr(space + 1)};
}

/// "skin" of "skin.SOLD".
std::string withoutStates(const std::string& property) { return property.substr(0, property.find('.')); }

}  // namespace

Description::Description(const std::string& source, const PartReader& readPart) {
    std::vector<std::string> owners;  // by depth
    for (const Line& line : withParts(linesOf(source), readPart)) {
        // Cutting the list to the current depth forgets owners of deeper objects. A property at
        // indent 3 leaves two entries, the last being the object at indent 2; an object takes that
        // last entry for itself.
        owners.resize(line.indent / 2 + 1);
        if (line.indent % 2 == 1) {
            readProperty(line, owners.back());
        } else {
            owners.back() = line.word;
            _lines.push_back(line);
        }
    }
    // The sets are read only after all parts and short forms are spelled out, so states named by
    // shownIn or by an included part are covered. The dots on both sides keep a state "ON" from
    // being found in "skin.ONCE".
    for (const std::vector<std::string>& set : stateSets())
        for (std::size_t i = 0; i < _lines.size(); ++i)
            if ((_lines[i].word + ".").find("." + set.front() + ".") != std::string::npos) makePlain(i, set);
}

std::vector<std::vector<std::string>> Description::stateSets() const {
    // The main set is always the first and starts with "default", even if the view declares no
    // states; a declared default isn't added twice.
    std::vector<std::vector<std::string>> sets{{"default"}};
    std::size_t mainDepth = 0;
    for (const Line& line : _lines) {
        if (line.word == "states") mainDepth = line.indent + 2;
        if (line.word == "set") sets.emplace_back();
        // States right below "states" join the main set, wherever they stand among the groups;
        // deeper ones join the latest "set".
        if (line.word == "state" && line.rest != "default")
            (line.indent == mainDepth ? sets.front() : sets.back()).push_back(line.rest);
    }
    // A "set" without states would leave nothing for front() to give, so empty ones go.
    std::erase(sets, std::vector<std::string>{});
    return sets;
}

/// To the game a set's first state is no state at all: its value has to be the plain one, and the plain one that of all
/// other states of the set.
void Description::makePlain(std::size_t index, const std::vector<std::string>& set) {
    // A copy, because the line itself is erased further down while its indent and source are still
    // needed. Example for the set A, B, C: "skin x", "skin.A y", "skin.B z" become "skin y",
    // "skin.C x", "skin.B z". State C had no value of its own and would have shown x, so it now
    // has to say so.
    const Line own = _lines[index];
    const std::string property = withoutStates(own.word);
    const auto fail = [&](const std::string& why) {
        throw SourceError("line " + std::to_string(own.source) + ": " + own.word + " names the first state of a set, " +
                          why);
    };
    // Goes back to the first line below the same parent; the loop then meets all siblings, whether
    // they stand before or after this line.
    std::size_t begin = index;
    while (begin > 0 && _lines[begin - 1].indent >= own.indent) --begin;

    Line* plain = nullptr;
    // Each state that has a value of its own is struck off, the first state by its own line. What
    // remains are the states that relied on the plain value.
    std::vector<std::string> others = set;
    for (std::size_t i = begin; i < _lines.size() && _lines[i].indent >= own.indent; ++i) {
        Line& line = _lines[i];
        if (line.indent != own.indent || withoutStates(line.word) != property) continue;
        if (line.word == property)
            plain = &line;
        else if (!std::erase(others, line.word.substr(property.size() + 1)))
            fail("so states of other sets can have no say: use a group for each");
    }
    if (!plain || own.rest.empty()) fail("so it needs a plain value on one line");

    // The plain line gets its new value before the erase, since erasing and inserting may move the
    // lines and leave the pointer dangling.
    const std::string elsewhere = std::exchange(plain->rest, own.rest);
    auto place = _lines.erase(_lines.begin() + static_cast<std::ptrdiff_t>(index));
    for (const std::string& state : others)
        place = _lines.insert(place, {own.indent, property + "." + state, elsewhere, own.source}) + 1;
}

std::vector<Description::Line> Description::linesOf(const std::string& source) {
    std::vector<Line> lines;
    std::istringstream rest(source);
    std::string text;
    // Blank lines and remarks are dropped but counted, so the numbers are those of the source.
    for (int number = 1; std::getline(rest, text); ++number) {
        const std::size_t indent = text.find_first_not_of(' ');
        if (indent == std::string::npos || text[indent] == '#') continue;
        const auto [word, value] = firstWordOf(text.substr(indent));
        lines.push_back({indent, word, value, number});
    }
    return lines;
}

/// A part's lines count as the line that includes it.
std::vector<Description::Line> Description::withParts(const std::vector<Line>& lines, const PartReader& readPart,
                                                      int depth) {
    // Sixteen includes within each other pass; one more is taken for a part that includes itself,
    // which would otherwise never end.
    constexpr int DEEPEST = 16;
    std::vector<Line> all;
    for (auto next = lines.begin(); next != lines.end();) {
        const Line& line = *next++;
        if (line.word != "include") {
            all.push_back(line);
            continue;
        }
        if (depth == DEEPEST) throw SourceError("The part " + line.rest + " includes itself");
        // Lines at least two deeper than the include are what it hands to the part. They are taken
        // out of the normal flow here and return only where the part says "inside".
        const auto below = next;
        while (next != lines.end() && next->indent > line.indent + 1) ++next;

        std::vector<Line> part;
        for (const Line& own : linesOf(readPart(line.rest))) {
            if (own.word != "inside")
                part.push_back({line.indent + own.indent, own.word, own.rest, line.source});
            else
                for (auto given = below; given != next; ++given)
                    part.push_back({given->indent - 2 + own.indent, given->word, given->rest, given->source});
        }
        // The part goes through once more, as its own lines or those given to it may include
        // others.
        for (Line& each : withParts(part, readPart, depth + 1)) all.push_back(std::move(each));
    }
    return all;
}

// Writes the long form of one property to _lines; what matches no short form goes in unchanged. A
// property that becomes an object moves one deeper, to an even depth, and its own properties one
// deeper still.
void Description::readProperty(const Line& line, const std::string& owner) {
    const auto add = [&](std::string word, std::string rest, std::size_t deeper = 0) {
        _lines.push_back({line.indent + deeper, std::move(word), std::move(rest), line.source});
    };
    const auto addItems = [&] {
        static const std::map<std::string, std::string> WORDS = {{"fill", "left 0, top 0, right 0, bottom 0"},
                                                                 {"centre", "horizontal 0, vertical 0"}};
        for (const std::string& item : itemsOf(line.rest)) {
            // Splitting twice lets a word stand for several items: "fill" gives four lines. An
            // item without a value, such as a bare flag, is set to "true".
            for (const std::string& one : itemsOf(WORDS.contains(item) ? WORDS.at(item) : item)) {
                const auto [property, value] = firstWordOf(one);
                add(property, value.empty() ? "true" : value, 2);
            }
        }
    };

    if (owner == "config")
        throw SourceError("line " + std::to_string(line.source) +
                          ": a setting stands two spaces further in than config");
    if (line.word == "at") {
        addObject(line, "layoutData", "UILayoutData");
        addItems();
    } else if (line.word == "row" || line.word == "column") {
        addObject(line, "layout", line.word == "row" ? "HorizontalLayout" : "VerticalLayout");
        // Only "size 80 40" is split into width and height. With a single value the condition
        // fails and the line goes on to the branches below.
        addItems();
    } else if (const auto [width, height] = firstWordOf(line.rest); line.word == "size" && !height.empty()) {
        add("width", width);
        add("height", height);
    } else if (line.word == "shownIn" || line.word == "hiddenIn") {
        const bool isShown = line.word == "shownIn";
        // "shownIn A, B" becomes "visible false", "visible.A true" and "visible.B true"; hiddenIn
        // gives the opposite values.
        add("visible", isShown ? "false" : "true");
        for (const std::string& state : itemsOf(line.rest)) add("visible." + state, isShown ? "true" : "false");
    } else if (withoutStates(line.word) == "picture") {
        // A button's picture is its icon; those for states follow the plain one.
        const bool isIcon = owner.ends_with("Button");
        if (isIcon && line.word == "picture") addObject(line, "iconControl", "Image");
        // "picture.OVER coin" becomes "skin.OVER @Texture('coin')". For a button it is written two
        // deeper, into the iconControl that the plain picture has opened, so no other object may
        // come between them.
        add("skin" + line.word.substr(std::string_view("picture").size()), "@Texture('" + line.rest + "')",
            isIcon ? 2 : 0);
    } else if (line.word == "style") {
        std::string styles;
        for (const std::string& style : itemsOf(line.rest)) styles += (styles.empty() ? "" : ",") + style;
        add("style", styles);
    } else {
        _lines.push_back(line);
    }
}

void Description::addObject(const Line& line, const std::string& property, const std::string& className) {
    _lines.push_back({line.indent + 1, property, "", line.source});
    _lines.push_back({line.indent + 2, "class", className, line.source});
}

std::string Description::text() const {
    std::string text;
    // Each entry makes exactly one line of text, which is what lets sourceLine() find an entry by
    // its line number.
    for (const Line& line : _lines)
        text += std::string(line.indent, ' ') + line.word + (line.rest.empty() ? "" : " ") + line.rest + "\n";
    return text;
}

int Description::sourceLine(int line) const {
    // A number outside the text is given back as it came.
    return line >= 1 && line <= std::ssize(_lines) ? _lines[static_cast<std::size_t>(line - 1)].source : line;
}

// Works on the long form, so pictures are found by their "Texture('" whichever short form they
// came from. In "@Texture('coin')" at is 1, the quote is at 9 and the name starts at 10.
Needs Description::needsOf(std::size_t begin, std::size_t end) const {
    Needs needs;
    for (std::size_t i = begin; i < end; ++i) {
        const auto& [indent, word, rest, source] = _lines[i];
        if (word == "style")
            for (const std::string& style : itemsOf(rest)) needs.styles.insert(style);
        if (withoutStates(word) == "modelName" || withoutStates(word) == "modelRenderer") needs.views.insert(rest);
        if (const std::size_t at = rest.find("Texture('"); at != std::string::npos) {
            const std::size_t name = rest.find('\'', at) + 1;
            needs.pictures.insert(rest.substr(name, rest.find('\'', name) - name));
        }
    }
    return needs;
}

std::vector<Description::Style> Description::styles() const {
    constexpr std::size_t STYLE = 2;
    std::vector<Style> styles;
    std::string condition;
    for (std::size_t begin = 0; begin < _lines.size(); ++begin) {
        const Line& line = _lines[begin];
        // Lines at indent 1 belong to the sheet as a whole. A style takes the condition gathered
        // so far, so they have to stand above the styles.
        if (line.indent == 1) condition += line.word + " " + line.rest;
        if (line.indent != STYLE + 1 || line.word != "id") continue;
        // From its id a style reaches to the next line at indent 2 or less, or to the end of the
        // sheet.
        std::size_t end = begin;
        while (end < _lines.size() && _lines[end].indent > STYLE) ++end;
        styles.push_back({line.rest, condition, line.source, needsOf(begin, end)});
    }
    return styles;
}

}  // namespace brinvale::tools
