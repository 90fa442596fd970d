#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace brinvale::tools {

/// The named colours that pictures and views share, from one style sheet: pictures name them as `var(--coral)`, views
/// in braces, `{coral}`.
class Palette {
public:
    /// "#rrggbb" by name.
    using Colors = std::map<std::string, std::string>;

    explicit Palette(const std::filesystem::path& file);

    const Colors& colors() const { return _colors; }

    /// Puts the colours' values in place of their names: "{coral}" becomes "0xf2603c".
    std::string fill(const std::string& text) const;

private:
    Colors _colors;
};

}  // namespace brinvale::tools
