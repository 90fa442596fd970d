#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace brinvale {

/// What the program was asked to do on its command line.
struct Options {
    bool help = false, version = false;
    bool offscreen = false;
    int width = 1366, height = 768;
    std::optional<std::filesystem::path> rehearsal;
    std::optional<std::string> view;
    bool displayList = false;
    std::string server;
    std::optional<std::filesystem::path> data;

    static const char* const HELP;

    /// Throws an Error that says what is wrong and what would be right.
    static Options read(int count, char** words);
};

}  // namespace brinvale
