#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "base/Value.h"

namespace brinvale {

class DeveloperConsole;

/// The lines that testers type: questions, calls and assignments along paths over the live objects, as far as
/// ConsoleClass offers them. docs/testing.md tells how they read.
class ConsoleLanguage {
public:
    // No line may hold up the game or fill its memory.
    static constexpr std::size_t LONGEST_LINE = 1000, LARGEST_VALUE = 10'000;
    static constexpr int MOST_REPEATS = 100;

    ConsoleLanguage(DeveloperConsole& console, Value root) : _console(console), _root(std::move(root)) {}

    /// Runs a line, and tells the console what has come of it.
    void eval(std::string_view line);
    /// The value of a text, without a word when it fails; nothing is changed for it. An empty text is the root.
    Value look(std::string_view text);

    /// As the console shows it.
    static std::string describe(const Value& value);

private:
    /// A member's name, or an index.
    struct Step {
        std::string name;
        std::optional<Value> index;
    };
    /// Where a path begins, and what is left to go.
    struct Walk {
        Value start;
        std::vector<Step> steps;
        std::string variable{};  ///< that holds the start
    };

    void run(std::string_view written);
    void assign(std::string left, std::string right);
    bool store(const std::string& left, const Value& value);

    Value valueOf(std::string_view text) { return valueOf(text, _root); }
    Value valueOf(std::string_view text, const Value& start);
    Value calculate(std::string_view text, const Value& start);
    Value callOrPath(const std::string& text, const Value& start);
    Value call(const std::string& text, const Value& start);
    Value construct(std::string text);
    Value::List argumentsOf(std::string_view text);
    Value listOf(std::string_view items);

    std::optional<Walk> walkOf(std::string_view path, const Value& start);
    std::vector<Step> stepsOf(std::string_view path);
    static std::optional<Value> follow(Value value, const std::vector<Step>& steps, std::size_t count);
    void complain(const std::exception& failure);

    DeveloperConsole& _console;  // holds this
    Value _root;
    OrderedMap<std::string, Value> _variables;
    bool _onlyLooks = false, _isListing = false;
};

}  // namespace brinvale
