/*
 * Reads the lines typed into the console and carries them out on the objects. There is no separate
 * parsing stage: a text is cut into smaller pieces, which are valued again through valueOf. A line
 * goes from eval to run part by part, and from there to assign, to a console command or to
 * valueOf. Paths are cut into steps, given a starting point by walkOf, and then followed step by
 * step. Variables outlive the line; two flags, each raised for one scope, hold back changing calls
 * during a look and lists within lists.
 */
#include "client/ui/debug/console/ConsoleLanguage.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>

#include "base/Error.h"
#include "base/Numbers.h"
#include "client/game/utils/Texts.h"
#include "client/ui/debug/console/ConsoleClass.h"
#include "client/ui/debug/console/DeveloperConsole.h"

namespace brinvale {

namespace {

// The largest std::size_t, so a sign that isn't found never compares as standing before a bracket
// in isCalculation.
constexpr auto NOWHERE = std::string_view::npos;
constexpr std::string_view OPERATORS = "-+/*%";
constexpr std::size_t MOST_CONSTRUCTOR_ARGUMENTS = 11, DEEPEST_LIST = 8, DEEPEST_BRACKETS = 8;

/// Keeps a flag set for as long as it lives.
class Raised {
public:
    // The earlier state is kept, not just false, so an inner scope that ends can't lower a flag
    // that an outer one still needs.
    explicit Raised(bool& flag) : _flag(flag), _before(std::exchange(flag, true)) {}
    ~Raised() { _flag = _before; }

private:
    bool& _flag;
    const bool _before;
};

// Reading a line

bool readsAsNumber(std::string_view text) { return !std::isnan(parseReal(text)); }

std::string withoutCharacter(std::string_view text, char unwanted) {
    std::string rest(text);
    std::erase(rest, unwanted);
    return rest;
}

// The quotes themselves stay, because calculate still needs them: a = "b c" becomes a="b c".
std::string withoutUnquotedBlanks(std::string_view text) {
    std::string rest;
    bool isQuoted = false;
    for (const char c : text) {
        if (c == '"') isQuoted = !isQuoted;
        if (c != ' ' || isQuoted) rest += c;
    }
    return rest;
}

/// The pieces between those separators that stand in no brackets.
std::vector<std::string_view> splitOutsideBrackets(std::string_view text, char separator) {
    // There is at least one piece, an empty one for an empty text. Both kinds of brackets share
    // one depth, so "a[1,2],b" gives "a[1,2]" and "b" at the commas. The pieces are views and live
    // no longer than the text.
    std::vector<std::string_view> pieces;
    std::size_t begin = 0, depth = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // The ninth open bracket throws. Indices are valued recursively, so this also bounds how
        // deep stepsOf and valueOf can call each other.
        if ((text[i] == '[' || text[i] == '(') && ++depth > DEEPEST_BRACKETS)
            throw Error("There are too many brackets");
        if ((text[i] == ']' || text[i] == ')') && depth > 0) --depth;
        if (text[i] != separator || depth > 0) continue;
        pieces.push_back(text.substr(begin, i - begin));
        begin = i + 1;
    }
    pieces.push_back(text.substr(begin));
    return pieces;
}

/// Where the "[" at the beginning of a text is closed.
std::size_t closingBracketOf(std::string_view text) {
    // The text has to begin with "[", or a "]" could take the depth below 0. For "[a[0]][1]" the
    // answer is 5.
    for (std::size_t i = 0, depth = 0; i < text.size(); ++i) {
        if (text[i] == '[') ++depth;
        if (text[i] == ']' && --depth == 0) return i;
    }
    return NOWHERE;
}

/// An operator counts only where no brackets are around it, or beside it.
bool isCalculation(std::string_view text) {
    // Only the first place of each sign is looked at. "a+b" counts; "a+b[0]" doesn't, since its
    // "]" comes after the sign, and neither does "f(1)-2", since its "(" comes before it.
    const auto counts = [text](char sign) {
        const std::size_t at = text.find(sign);
        const auto hasClosedBefore = [&](char bracket) {
            return text.find(bracket) == NOWHERE || text.find(bracket) < at;
        };
        return at < text.find_first_of("[(") && hasClosedBefore(']') && hasClosedBefore(')');
    };
    return std::ranges::any_of(OPERATORS, counts);
}

// Values

bool isBool(const Value& value) { return value == Value(true) || value == Value(false); }

/// In letters and items.
std::size_t sizeOfValue(const Value& value, std::size_t depth = 0) {
    // The outermost value has depth 0, so an item may stand inside eight lists and no more.
    if (depth > DEEPEST_LIST) throw Error("The list is nested too deeply");
    std::size_t size = value.isText() ? value.asText().size() : 1;
    // Each item costs 1 on top of its own size: a list of 1 and "abc" has 1 + 2 + 4 = 7.
    for (const Value& item : value.asList()) size += 1 + sizeOfValue(item, depth + 1);
    return size;
}

// Wrapped around values that can grow. A text joined to itself doubles every time, so "a=a+a;x100"
// would soon fill the memory without this limit.
Value ofBearableSize(Value value) {
    if (sizeOfValue(value) > ConsoleLanguage::LARGEST_VALUE) throw Error("The value is too large");
    return value;
}

Value combined(const Value& left, char sign, const Value& right) {
    // One text is enough to make + a joining, and lists and objects are then joined as they are
    // described. Everything else is calculated in numbers, where an object or a list makes the
    // result NaN.
    if (sign == '+' && (left.isText() || right.isText()))
        return ofBearableSize(ConsoleLanguage::describe(left) + ConsoleLanguage::describe(right));
    const auto number = [](const Value& value) { return value.isObject() || value.isList() ? NAN : value.asNumber(); };
    const double a = number(left), b = number(right);
    return sign == '+' ? a + b : sign == '-' ? a - b : sign == '*' ? a * b : sign == '/' ? a / b : std::fmod(a, b);
}

/// The value as a member or a parameter of that type takes it; none when it doesn't.
std::optional<Value> convertedTo(std::string_view type, const Value& value) {
    // The order matters: a String takes whatever is left after this line, even a Bool, while a
    // Bool fits no number.
    if (value.isNone() || value.isObject() || value.isList()) return std::nullopt;
    if (type == "String") return value.asText();
    if (isBool(value)) return type == "Bool" ? std::optional(value) : std::nullopt;
    const double number = value.asNumber();
    // Written as a negation so that NaN is refused too. The range is the same on both sides, from
    // -2147483647 to 2147483647, and fractions pass even for an Int.
    if (!(std::abs(number) <= std::numeric_limits<std::int32_t>::max())) return std::nullopt;
    return type == "Bool" ? Value(number != 0) : Value(number);
}

// The number of arguments must match exactly, since the call reads one for each parameter. The
// object may be null only for a constructor, which ignores it; a method dereferences it.
Value invoked(const ConsoleClass::Method& method, const std::string& name, Object* object, Value::List arguments) {
    const auto refusal = [&] { return Error("It reads " + method.signature(name)); };
    if (arguments.size() != method.parameters.size()) throw refusal();
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const auto argument = convertedTo(method.parameters[i], arguments[i]);
        if (!argument) throw refusal();
        arguments[i] = *argument;
    }
    return method.call(object, arguments);
}

// A method that is named but not called answers with its signature, so typing its name shows how
// to call it. A property hides a method of the same name.
std::optional<Value> memberOf(const Value& owner, const std::string& name) {
    if (owner.isList() && name == "length") return owner.asList().size();
    const ConsoleClass* known = ConsoleClass::of(owner);
    if (!known) return std::nullopt;
    if (const auto* property = known->table.property(name)) return property->get(*owner.asObject<Object>());
    if (const auto* method = known->methods.find(name)) return method->signature(name);
    return std::nullopt;
}

// False, with nothing changed, when there is no such property, when it has no setter or when the
// value doesn't fit its type.
bool setMemberOf(const Value& owner, const std::string& name, const Value& value) {
    const ConsoleClass* known = ConsoleClass::of(owner);
    const auto* property = known ? known->table.property(name) : nullptr;
    const auto fitting = property && property->set ? convertedTo(property->type, value) : std::nullopt;
    if (fitting) property->set(*owner.asObject<Object>(), *fitting);
    return fitting.has_value();
}

std::optional<std::size_t> placeIn(const Value& list, const Value& index) {
    const double place = index.isText() || index.isNumber() ? index.asNumber() : -1;
    // NaN fails the negated comparison, and fractions are refused, not rounded. In a list of three
    // only 0, 1 and 2 pass. The range is checked before the conversion to an unsigned number.
    if (!(place >= 0 && place < static_cast<double>(list.asList().size())) || place != std::floor(place))
        return std::nullopt;
    return toUint32(place);
}

/// A copy of the list in which the item behind these indices is replaced.
std::optional<Value> withItem(const Value& list, std::span<const Value> indices, const Value& item) {
    // Ends the recursion, and also lets a whole variable be replaced when no index was written.
    if (indices.empty()) return item;
    const auto place = placeIn(list, indices.front());
    // One index that doesn't fit makes the whole result none. Replacing at 1 and then 0 in
    // [1,[2,3]] by 9 gives [1,[9,3]]; the lists passed in stay as they are.
    const auto inner = place ? withItem(list.asList()[*place], indices.subspan(1), item) : std::nullopt;
    if (!inner) return std::nullopt;
    Value::List items = list.asList();
    items[*place] = *inner;
    return items;
}

// Classes that no line may name have an empty path, so an empty text must not find them.
const ConsoleClass* classNamed(std::string_view path) {
    const auto found = std::ranges::find(ConsoleClass::all(), path, &ConsoleClass::path);
    return path.empty() || found == ConsoleClass::all().end() ? nullptr : &*found;
}

}  // namespace

std::string ConsoleLanguage::describe(const Value& value) {
    if (const ConsoleClass* known = ConsoleClass::of(value)) return "[object " + known->table.name() + "]";
    if (!value.isList()) return value.asText();
    std::string text;
    // Every item brings a comma, and the first one is cut off at the end. Inner lists lose their
    // bounds: [1,[2,3]] reads 1,2,3.
    for (const Value& item : value.asList()) text += "," + describe(item);
    return text.erase(0, 1);
}

// callOrPath and construct catch failures far below look, so silence has to be kept here and not
// only there.
void ConsoleLanguage::complain(const std::exception& failure) {
    if (!_onlyLooks) _console.error(failure.what());
}

// Commands

void ConsoleLanguage::eval(std::string_view line) {
    if (line.size() > LONGEST_LINE) return _console.error("The line is too long");
    // A semicolon among the first two characters doesn't split the line; run drops it. Quotes
    // don't protect one from splitting.
    const bool hasParts = line.find(';', 2) != NOWHERE;
    std::string_view last;
    // Shared by all the counts in a line: "a;x60;b;x60" stops in the repeats of b.
    int repeatsLeft = MOST_REPEATS;
    for (const std::string_view part : hasParts ? split(line, ';') : std::vector{line}) {
        // A part that begins with x is a count and is never run as a command.
        if (!trimmed(part).starts_with('x')) {
            if (!part.empty()) run(last = part);
            continue;
        }
        const double times = parseReal(trimmed(part).substr(1));
        // The part has already run once, so x5 runs it four more times. A count that is NaN
        // repeats nothing.
        for (int done = 1; done + 1 <= times && !last.empty(); ++done) {
            if (--repeatsLeft == 0) return _console.error("A line repeats " + toText(MOST_REPEATS) + " times at most");
            run(last);
        }
    }
}

void ConsoleLanguage::run(std::string_view written) try {
    const std::string command = withoutUnquotedBlanks(withoutCharacter(written, ';'));
    if (command.empty()) return;
    // Assignments come before the commands below. A left side that would be empty is kept out
    // because assign reads its last character.
    if (command.find('=') != NOWHERE && command.front() != '=') {
        const auto sides = split(command, '=');
        return assign(std::string(sides[0]), std::string(sides[1]));
    }
    if (command.starts_with("trace:")) return _console.setTrace(command);
    if (command.starts_with("stoptrace:")) return _console.stopTrace(command);
    if (command == "clear") return _console.clear();
    if (command == "help") return _console.help();
    // A command without a result gives none and is not echoed, nor is a failed construct, which
    // has complained already.
    if (const Value value = valueOf(command); !value.isNone()) _console.echo(command + " returned " + describe(value));
} catch (const std::exception& failure) {
    complain(failure);
}

Value ConsoleLanguage::look(std::string_view text) {
    if (text.empty()) return _root;
    // Makes call refuse methods that aren't marked as only looking, and keeps complain quiet.
    const Raised looking(_onlyLooks);
    try {
        return text.size() <= LONGEST_LINE ? valueOf(text) : text;
    } catch (const std::exception&) {
        return text;
    }
}

void ConsoleLanguage::assign(std::string left, std::string right) {
    // "a+=5" arrives as "a+" and "5" and becomes a = a+5. The sign must stand nowhere else on the
    // left side.
    if (const char sign = left.back(); OPERATORS.find(sign) != NOWHERE && left.find(sign) == left.size() - 1) {
        right = left + right;
        left.pop_back();
    }
    Value value = valueOf(right);
    // What valueOf couldn't resolve comes back as text and gets its type here: 5 becomes a number
    // and [1,2] a list. The "-" stands in for values that are no text, so that no branch touches
    // them.
    if (const std::string text = value.isText() ? value.asText() : "-"; text.starts_with('[') && text.ends_with(']'))
        value = listOf(std::string_view(text).substr(1, text.size() - 2));
    else if (text == "true" || text == "false")
        value = text == "true";
    else if (readsAsNumber(text))
        value = parseReal(text);

    if (store(left, value)) return;
    const bool isVariable = _variables.contains(std::string_view(left).substr(0, left.find_first_of(".[")));
    // look gives back the text itself when it finds nothing. Any other answer means that the
    // member exists but didn't take the value.
    if (!isVariable && !left.empty() && look(left) != Value(left)) return _console.error("Invalid type");
    // walkOf would never find a variable under a name with such signs, or one that reads as a
    // number.
    const bool isName = !left.empty() && left.find_first_of(".[]()\"") == NOWHERE && !readsAsNumber(left);
    if (!isName || !_console.createVarsThatDontExist) return _console.error("There is nothing to set at " + left);
    _variables.set(left, value);
    _console.warn("Temporary variable called \"" + left + "\" created with the value " + describe(value));
}

bool ConsoleLanguage::store(const std::string& left, const Value& value) {
    const auto walk = walkOf(left, _root);
    if (!walk) return false;
    const std::vector<Step>& steps = walk->steps;
    if (!steps.empty() && !steps.back().index) {
        // The last step is the member to set, so the walk stops at its owner.
        const auto owner = follow(walk->start, steps, steps.size() - 1);
        if (!owner || !setMemberOf(*owner, steps.back().name, value)) return false;
        // Reads the member again, so the echo shows what the object now holds and not what was
        // typed.
        _console.echo(left + " is now " + describe(*memberOf(*owner, steps.back().name)));
        return true;
    }

    // Lists are values: only those that a variable holds can be changed.
    Value::List indices;
    // A named step among the indices becomes none, which placeIn refuses, so "a.b[0]" can't be set
    // this way.
    for (const Step& step : steps) indices.push_back(step.index.value_or(Value()));
    const auto changed = walk->variable.empty() ? std::nullopt : withItem(walk->start, indices, value);
    if (!changed) return false;
    _variables.set(walk->variable, ofBearableSize(*changed));
    if (steps.empty()) _console.echo(left + " is now " + describe(value));
    return true;
}

// Values

Value ConsoleLanguage::valueOf(std::string_view text, const Value& start) {
    if (text == "this") return _root;
    if (text == "true" || text == "false") return text == "true";
    if (isCalculation(text)) return calculate(text, start);
    // Quotes go only after the test for a calculation, because calculate uses them to hide signs.
    const std::string plain = withoutCharacter(text, '"');
    // run has removed the blanks, so "new A(1)" arrives as "newA(1)". After a call's result, "new"
    // is just the beginning of a name.
    return plain.starts_with("new") && start == _root ? construct(plain.substr(3)) : callOrPath(plain, start);
}

/// Strictly from left to right.
Value ConsoleLanguage::calculate(std::string_view text, const Value& start) {
    Value result;
    for (char sign = 0;;) {
        // From the first quote on, signs are plain text: 5+"a-b" gives 5a-b. Without quotes, 2+3*4
        // is 5*4 = 20.
        const std::size_t end = text.substr(0, text.find('"')).find_first_of(OPERATORS);
        const std::string piece = withoutCharacter(text.substr(0, end), '"');
        // Numbers are read here because callOrPath would return them as text, and 2+3 would be
        // joined to 23.
        const Value value = readsAsNumber(piece) ? Value(parseReal(piece)) : callOrPath(piece, start);
        result = sign ? combined(result, sign, value) : value;
        if (end == NOWHERE) return result;
        sign = text[end];
        text.remove_prefix(end + 1);
    }
}

/// What names nothing, or fails, stands for itself.
Value ConsoleLanguage::callOrPath(const std::string& text, const Value& start) try {
    // A bracket at the very beginning has no name before it and makes no call.
    if (text.find('(', 1) != NOWHERE) return call(text, start);
    const auto walk = walkOf(text, start);
    return (walk ? follow(walk->start, walk->steps, walk->steps.size()) : std::nullopt).value_or(text);
} catch (const std::exception& failure) {
    complain(failure);
    return text;
}

Value ConsoleLanguage::call(const std::string& text, const Value& start) {
    // The arguments end at the first ")" after the opening one.
    const std::size_t open = text.find('('), close = text.find(')', open);
    if (close == NOWHERE) throw Error("A ) is missing in " + text);
    const std::string callee = text.substr(0, open);
    const auto walk = walkOf(callee, start);
    // The last step names the method, and those before it lead to its owner. For a method of the
    // start itself no step is followed, and the start is the owner.
    const auto owner =
        walk && !walk->steps.empty() ? follow(walk->start, walk->steps, walk->steps.size() - 1) : std::nullopt;
    const ConsoleClass* known = owner ? ConsoleClass::of(*owner) : nullptr;
    const auto* method = known ? known->methods.find(walk->steps.back().name) : nullptr;
    if (!method || (_onlyLooks && !method->onlyLooks)) throw Error("There is no command " + callee);

    const Value result = invoked(*method, walk->steps.back().name, owner->asObject<Object>().get(),
                                 argumentsOf(std::string_view(text).substr(open + 1, close - open - 1)));
    // Skips the ")" and the dot behind it: in "f(1).b" the rest is "b", valued with the result as
    // its start.
    return close + 2 < text.size() ? valueOf(std::string_view(text).substr(close + 2), result) : result;
}

Value ConsoleLanguage::construct(std::string text) try {
    std::erase(text, ')');
    const auto halves = split(text, '(', 2);
    const ConsoleClass* known = classNamed(halves[0]);
    if (!known || !known->constructor) throw Error("There is no class " + std::string(halves[0]) + " to be made");
    Value::List arguments = argumentsOf(halves.size() > 1 ? halves[1] : "");
    // Too many arguments count as none, and the zeros below take their place.
    if (arguments.size() > MOST_CONSTRUCTOR_ARGUMENTS) arguments.clear();
    // Without arguments everything in it is 0.
    if (arguments.empty()) arguments.assign(known->constructor->parameters.size(), 0);
    return invoked(*known->constructor, "new " + known->path, nullptr, arguments);
} catch (const std::exception& failure) {
    complain(failure);
    // None and not the text, unlike callOrPath, so a failed construction leaves no value.
    return {};
}

Value::List ConsoleLanguage::argumentsOf(std::string_view text) {
    Value::List arguments;
    // Splitting an empty text would give one empty piece, and "f()" would be called with one
    // argument.
    if (text.empty()) return arguments;
    for (std::string_view piece : splitOutsideBrackets(text, ',')) {
        // "[1,2]" loses its brackets, is valued as the text "1,2", and becomes a list because of
        // its comma. "[5]" has none and stays a single value.
        if (piece.starts_with('[') && piece.ends_with(']')) piece = piece.substr(1, piece.size() - 2);
        const Value value = valueOf(piece);
        arguments.push_back(value.isText() && value.asText().find(',') != NOWHERE ? listOf(value.asText()) : value);
    }
    return arguments;
}

Value ConsoleLanguage::listOf(std::string_view items) {
    // An item may be a call whose argument names the very text that it came from.
    if (_isListing) throw Error("A list can't be made within a list");
    Value::List list;
    if (items.empty()) return list;
    // Lowered again even when an item throws; otherwise no later line could make a list.
    const Raised listing(_isListing);
    for (const std::string_view item : split(items, ',')) list.push_back(valueOf(item));
    return ofBearableSize(list);
}

// Paths

/// A path begins with a member of the start, the full name of a class, or a variable.
std::optional<ConsoleLanguage::Walk> ConsoleLanguage::walkOf(std::string_view path, const Value& start) {
    if (path.find('"') != NOWHERE || readsAsNumber(path)) return std::nullopt;
    const std::vector<Step> steps = stepsOf(path);
    if (steps.empty()) return std::nullopt;
    // Only the first step is tried here. Members of the start therefore hide classes and variables
    // of the same name.
    if (memberOf(start, steps.front().name)) return Walk{start, steps};

    std::string name;
    // The name grows step by step and the shortest class name that fits wins: "a.b.C.d" tries "a",
    // "a.b" and "a.b.C", and leaves "d" to go. An index ends the search.
    for (auto step = steps.begin(); step != steps.end() && !step->index; ++step) {
        name += (name.empty() ? "" : ".") + step->name;
        if (const ConsoleClass* known = classNamed(name))
            return Walk{known->table.canMake() ? Value(known->table.make()) : Value(known->table),
                        {step + 1, steps.end()}};
    }
    // The start is a copy, so the variable's name goes along for store to write the changed value
    // back.
    if (const Value* variable = _variables.find(steps.front().name))
        return Walk{*variable, {steps.begin() + 1, steps.end()}, steps.front().name};
    return std::nullopt;
}

/// None for a text that is no path.
std::vector<ConsoleLanguage::Step> ConsoleLanguage::stepsOf(std::string_view path) {
    std::vector<Step> steps;
    for (std::string_view segment : splitOutsideBrackets(path, '.')) {
        const std::string_view name = segment.substr(0, segment.find('['));
        // An empty name, as in "a..b", makes the whole text no path, and so does anything but
        // brackets behind a name, as in "a[0]b".
        if (name.empty()) return {};
        steps.push_back({std::string(name), std::nullopt});
        for (segment.remove_prefix(name.size()); !segment.empty();) {
            const std::size_t close = segment.starts_with('[') ? closingBracketOf(segment) : NOWHERE;
            if (close == NOWHERE) return {};
            // The index is valued from the root, so it may be a variable or a calculation:
            // "a[i+1]".
            steps.push_back({"", valueOf(segment.substr(1, close - 1))});
            segment.remove_prefix(close + 1);
        }
    }
    return steps;
}

std::optional<Value> ConsoleLanguage::follow(Value value, const std::vector<Step>& steps, std::size_t count) {
    // The count lets callers leave out the last step; with 0 the value comes back unchanged.
    for (const Step& step : std::span(steps).first(count)) {
        const auto place = step.index ? placeIn(value, *step.index) : std::nullopt;
        // Takes a copy of the item, because the list that holds it is overwritten below. An index
        // that doesn't fit is looked up under its empty name.
        const auto next = place ? std::optional(value.asList()[*place]) : memberOf(value, step.name);
        if (!next) return std::nullopt;
        value = *next;
    }
    return value;
}

}  // namespace brinvale
