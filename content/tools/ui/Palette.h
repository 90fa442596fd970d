#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace brinvale::tools {

/// The named colours that pictures and views share, from one style sheet: pictures name them as classes
/// (`class="coral"`), views in braces (`{coral}`).
class Palette {
public:
    explicit Palette(const std::filesystem::path& file);

    const std::string& styleSheet() const { return _styleSheet; }

    /// Puts the colours' values in place of their names: "{coral}" becomes "0xf2603c".
    std::string fill(const std::string& text) const;

private:
    std::string _styleSheet;
    std::map<std::string, std::string> _colors;
};

}  // namespace brinvale::tools
