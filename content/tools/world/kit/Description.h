#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "../canvas/Picture.h"

namespace brinvale::tools {

/// The words of one line of a source.
struct Line {
    std::string where;  ///< "file:line"
    std::vector<std::string> words;

    [[noreturn]] void refuse(const std::string& reason) const;
};

/// A heading at the margin, and the indented lines below it.
struct Description {
    Line heading;
    std::vector<Line> lines;

    const std::string& name() const { return heading.words.front(); }
};

/// A source of content/world.
class Descriptions {
public:
    explicit Descriptions(const std::filesystem::path& file);

    const Description* find(std::string_view name) const;
    const Description& operator[](std::string_view name) const;
    const std::string& file() const { return _file; }

private:
    std::string _file;
    std::vector<Description> _all;
};

enum class Axis { U, V };
using Height = std::optional<double>;  ///< none is on the ground

/// What a line gives to a shape. The form names the arguments in order, those that may be left out with "=" and what
/// they are then: "tree u v h=60 fruit=".
class Arguments {
public:
    Arguments(const Line& line, std::string_view form);

    template <typename T>
    T get(std::size_t index) const {
        T value{};
        read(_words.at(index), value);
        return value;
    }

private:
    void read(const std::string& word, double& number) const;
    void read(const std::string& word, int& number) const;
    void read(const std::string& word, bool& flag) const;
    void read(const std::string& word, Colour& colour) const;
    void read(const std::string& word, Side& side) const;
    void read(const std::string& word, Axis& axis) const;
    void read(const std::string& word, Wall& wall) const;
    void read(const std::string& word, std::string_view& text) const { text = word; }
    template <typename T>
    void read(const std::string& word, std::optional<T>& value) const {
        if (!word.empty()) read(word, value.emplace());
    }
    int oneOf(const std::string& word, std::initializer_list<std::string_view> choices) const;

    const Line& _line;
    std::vector<std::string> _words;
};

/// The table from the first word of a line to the shape that it draws.
class Words {
public:
    using Shape = std::function<void(Picture&, const Arguments&)>;

    void add(std::string_view form, Shape shape);

    template <typename... Types>
    void add(std::string_view form, void (*shape)(Picture&, Types...)) {
        add(form, [shape](Picture& p, const Arguments& arguments) {
            [&]<std::size_t... INDEX>(std::index_sequence<INDEX...>) { shape(p, arguments.get<Types>(INDEX)...); }
            (std::index_sequence_for<Types...>());
        });
    }

    void draw(Picture& p, const Line& line) const;
    void draw(Picture& p, const Description& description) const;

private:
    std::map<std::string, std::pair<std::string_view, Shape>, std::less<>> _shapes;
};

/// Every shape of the kit.
const Words& kitWords();

/// Thrown by a shape that doesn't know a word it was given; the line is added to the message.
[[noreturn]] void refuseWord(std::string_view word, std::string_view what);

}  // namespace brinvale::tools
