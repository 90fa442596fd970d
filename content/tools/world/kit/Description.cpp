/*
 * Reads sources made of headings with indented lines, and draws such lines by looking up their
 * first word in a table of shapes. Each line carries its "file:line" along, so that a refusal deep
 * inside an argument can still name the place. To draw, Words finds the shape and its form,
 * Arguments fits the words of the line to that form, and the shape then fetches each argument by
 * position and type. Lines are drawn in order on one picture, and a later one may build on the
 * roof that an earlier one left there.
 */
#include "Description.h"

#include <algorithm>
#include <charconv>
#include <sstream>

#include "../../Files.h"
#include "Kit.h"

namespace brinvale::tools {

namespace {

std::vector<std::string> wordsOf(std::string_view text) {
    std::vector<std::string> words;
    std::istringstream stream{std::string(text)};
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

}  // namespace

void Line::refuse(const std::string& reason) const { throw SourceError(where + ": " + reason); }

void refuseWord(std::string_view word, std::string_view what) {
    throw std::invalid_argument('"' + std::string(word) + "\" is no " + std::string(what));
}

Descriptions::Descriptions(const std::filesystem::path& file) : _file(file.string()) {
    std::istringstream source(readFile(file));
    int number = 0;
    for (std::string text; std::getline(source, text);) {
        // Without a '#' the search gives npos and substr takes the whole text. Lines left without
        // words are skipped below but still counted, so the numbers match the file.
        const Line line{_file + ":" + std::to_string(++number), wordsOf(text.substr(0, text.find('#')))};
        if (line.words.empty()) continue;
        // The text has at least one word here, so front() is defined. Only a space counts as an
        // indent: a line that starts with a tab is a heading.
        if (text.front() != ' ') {
            if (find(line.words.front())) line.refuse(line.words.front() + " is described twice");
            _all.push_back({line});
            continue;
        }
        if (_all.empty()) line.refuse("an indented line needs a heading above it");
        _all.back().lines.push_back(line);
    }
}

const Description* Descriptions::find(std::string_view name) const {
    const auto found = std::ranges::find(_all, name, &Description::name);
    return found == _all.end() ? nullptr : &*found;
}

const Description& Descriptions::operator[](std::string_view name) const {
    if (const Description* found = find(name)) return *found;
    throw SourceError(_file + ": " + std::string(name) + " isn't described");
}

// A value of nullopt marks an argument that must be given, while an empty string is a valid
// default. With the form "tree u v h=60 fruit=", the line "tree 10 20 fruit=red" gives 10, 20, 60
// and red. The line is kept by reference for refusals, so it must outlive this object.
Arguments::Arguments(const Line& line, std::string_view form) : _line(line) {
    std::vector<std::string> names = wordsOf(form);
    names.erase(names.begin());
    std::vector<std::optional<std::string>> values;
    for (std::string& name : names) {
        const auto sign = name.find('=');
        values.push_back(sign == name.npos ? std::nullopt : std::optional(name.substr(sign + 1)));
        name = name.substr(0, sign);
    }
    const std::string help = "; the form is: " + std::string(form);
    std::size_t next = 0;
    for (std::size_t i = 1; i < line.words.size(); ++i) {
        const std::string& word = line.words[i];
        const auto sign = word.find('=');
        // Bare words fill the form from the left by their own counter, which named words don't
        // move: in "crate 5 6 colour=red 14" the 14 is the size. An unknown name yields
        // names.size(), so the next check refuses it just like a word too many.
        const std::size_t index =
            sign == word.npos ? next++ : std::ranges::find(names, word.substr(0, sign)) - names.begin();
        if (index >= names.size()) line.refuse("there is no use for \"" + word + "\"" + help);
        values[index] = sign == word.npos ? word : word.substr(sign + 1);
    }
    for (std::size_t i = 0; i < names.size(); ++i) {
        if (!values[i]) line.refuse(names[i] + " is missing" + help);
        _words.push_back(*values[i]);
    }
}

void Arguments::read(const std::string& word, double& number) const {
    const char* end = word.data() + word.size();
    // The number must reach the end of the word, so "12px" is refused. The comparison is negated
    // so that NaN, which from_chars accepts, fails it too.
    if (word.empty() || std::from_chars(word.data(), end, number).ptr != end || !(std::abs(number) < 1e5))
        _line.refuse('"' + word + "\" is no number");
}

void Arguments::read(const std::string& word, int& number) const {
    double real = 0;
    read(word, real);
    // Cuts towards zero, so "3.9" gives 3. The bound on the double keeps this cast in range.
    number = int(real);
}

void Arguments::read(const std::string& word, bool& flag) const { flag = oneOf(word, {"0", "1"}); }
void Arguments::read(const std::string& word, Side& side) const { side = Side(oneOf(word, {"left", "right"})); }
void Arguments::read(const std::string& word, Axis& axis) const { axis = Axis(oneOf(word, {"u", "v"})); }

void Arguments::read(const std::string& word, Wall& wall) const {
    // The position in the list becomes the enumerator, so the words must stand in the order of
    // Wall.
    wall = Wall(oneOf(word, {"flat", "plaster", "timber", "stone", "brick", "planks", "boards"}));
}

void Arguments::read(const std::string& word, Colour& colour) const {
    const MaybeColour named = colourNamed(word);
    if (!named) _line.refuse('"' + word + "\" is no colour");
    colour = *named;
}

int Arguments::oneOf(const std::string& word, std::initializer_list<std::string_view> choices) const {
    if (const auto found = std::ranges::find(choices, word); found != choices.end())
        return int(found - choices.begin());
    std::string reason = '"' + word + "\" is none of:";
    for (const std::string_view choice : choices) reason.append(" ").append(choice);
    _line.refuse(reason);
}

void Words::add(std::string_view form, Shape shape) {
    // Only a view of the form is kept, so its text must outlive the table, as a literal does.
    // Adding the same first word again replaces the shape.
    _shapes[std::string(form.substr(0, form.find(' ')))] = {form, std::move(shape)};
}

void Words::draw(Picture& p, const Line& line) const {
    std::string_view name = line.words.front();
    p.isJoined = name.starts_with('+');
    if (p.isJoined) name.remove_prefix(1);
    if (p.isJoined && p.roof.planes.empty()) line.refuse("there is no roof to join yet");
    const auto found = _shapes.find(name);
    if (found == _shapes.end()) line.refuse("the kit has no shape \"" + std::string(name) + '"');
    // Shapes refuse a word without knowing their line; it is added here.
    try {
        found->second.second(p, Arguments(line, found->second.first));
    } catch (const std::invalid_argument& refusal) {
        line.refuse(refusal.what());
    }
    p.isJoined = false;
}

void Words::draw(Picture& p, const Description& description) const {
    for (const Line& line : description.lines) draw(p, line);
}

const Words& kitWords() {
    static const Words all = [] {
        Words words;
        // The plus turns the lambda into a function pointer. Without it the template couldn't
        // deduce the argument types, and the other overload wouldn't fit either.
        words.add(
            "ground z", +[](Picture& p, double z) { p.ground = z; });
        for (const auto addSome : {addWalls, addRoofs, addSolids, addFloors, addNature, addGoods, addStreetProps,
                                   addWorks, addEmblems, addSeamarks})
            addSome(words);
        return words;
    }();
    return all;
}

}  // namespace brinvale::tools
