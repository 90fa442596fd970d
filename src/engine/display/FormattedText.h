#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/TextRenderer.h"

namespace brinvale {

class ClassTable;

/// How text looks. What isn't said is left as it is, or as the text field's default has it.
struct TextFormat {
    std::optional<std::string> font = std::nullopt;
    std::optional<double> size = std::nullopt;  ///< units
    std::optional<int> color = std::nullopt;    ///< 0xRRGGBB
    std::optional<bool> bold = std::nullopt;
    std::optional<bool> italic = std::nullopt;
    std::optional<bool> underline = std::nullopt;
    std::optional<TextAlign> align = std::nullopt;
    std::optional<std::string> link = std::nullopt;  ///< an address

    /// This format with everything that the other one says.
    TextFormat with(const TextFormat& other) const;

    /// Lets view descriptions make a format by name; it travels as Boxed<TextFormat>.
    static const ClassTable& classTable();
    bool operator==(const TextFormat&) const = default;
};

/// A text whose parts have formats of their own. Places are bytes of the UTF-8 text.
class FormattedText {
public:
    struct Run {
        std::size_t begin, end;
        TextFormat format;
    };

    const std::string& text() const { return _text; }
    const std::vector<Run>& runs() const { return _runs; }

    void clear();
    void append(std::string_view text, const TextFormat& format);
    /// Knows a, b, br, font, i, p and u. Other tags are dropped and their text stays.
    void appendHtml(std::string_view html, const TextFormat& format);

    /// Gives all the text what the format says.
    void apply(const TextFormat& format);

    /// The text put in looks like what stood before it.
    void replace(std::size_t begin, std::size_t end, std::string_view text, const TextFormat& whenEmpty);

private:
    std::string _text;
    std::vector<Run> _runs;  // in order and without gaps
};

}  // namespace brinvale
