#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace brinvale::tools {

/// Texts by their keys.
using TextTable = std::map<std::string, std::string>;

/// All that the player reads: a folder a language, a file a feature. The rules are told in content/texts/README.md.
class TextShelf {
public:
    /// Which of the game's text files is meant.
    enum class Book { MAIN, EMBEDDED, MUSEUM };
    static constexpr const char* ENGLISH = "EN";

    /// Throws a SourceError that lists everything that is wrong.
    explicit TextShelf(const std::filesystem::path& folder);

    /// What isn't translated is told in English.
    TextTable book(Book book, const std::string& language = ENGLISH) const;
    /// Each that has a folder.
    std::vector<std::string> languages() const;
    /// Every English text, whichever book it is in.
    TextTable english() const;

    /// A fault for every text, in any language, that needs a letter which isn't among these.
    std::vector<std::string> unprintable(const std::set<std::string>& letters) const;
    /// A fault for every English text that a language lacks, unless it is a name or has no words.
    std::vector<std::string> untranslated() const;

private:
    struct Line {
        std::string text;
        std::string place;  ///< "file:line"
        Book book = Book::MAIN;
        bool isName = false;  ///< the same in every language that doesn't say otherwise
    };

    void readFeature(const std::string& language, const std::filesystem::path& file);
    void compareWithEnglish(const std::string& language);

    std::map<std::string, std::map<std::string, Line>> _languages;
    std::vector<std::string> _faults;
};

/// A table as the game reads it: lines of "KEY*#*text".
std::string asLines(const TextTable& texts);

}  // namespace brinvale::tools
