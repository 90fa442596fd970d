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
    int writtenWidth = width, writtenHeight = height;  ///< the size that the rehearsal has by itself
    std::string language;                              ///< empty for the player's own
    std::optional<std::filesystem::path> rehearsal;
    std::optional<std::string> view;
    bool displayList = false;
    std::string script;  ///< the rehearsal's text
    bool verbose = false;
    std::string server;  ///< ends in a slash; empty for the built-in one
    std::string start;
    std::optional<std::filesystem::path> home;
    std::optional<std::filesystem::path> data;

    static std::string usage();

    /// A rehearsal's first remark may hold options, too; those of the command line go over them. Throws an Error that
    /// says what is wrong and what would be right.
    static Options read(int count, char** words);
};

}  // namespace brinvale
