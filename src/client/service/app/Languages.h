#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace brinvale {

/// The languages that the game speaks. A code is two capitals.
class Languages {
public:
    /// The language of the screens before the game; "EN" at first. It outlives restarts.
    static const std::string& current();
    static void setCurrent(std::string code);

    /// Each is its code, a blank and the key of its name: "EN KTL001".
    static std::vector<std::string> supportedLanguages();
    /// The key of the name of the first language that begins so.
    static std::optional<std::string> code2Language(std::string_view code);
    /// The language for a device that names its own like "de-AT"; English for one that the game doesn't speak.
    static std::string ofDevice(std::string_view deviceLanguage);
};

}  // namespace brinvale
