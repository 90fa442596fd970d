/*
 * Reads the texts of all languages from a folder tree into a table for each language and answers
 * questions about them. The constructor does the reading and checking: each file goes through
 * readFeature, then each language is held against English, and the faults gathered on the way are
 * thrown together. A finished shelf has passed these checks, and its public methods only look
 * things up. English leads throughout: its lines decide which keys may exist and which book a text
 * belongs to.
 */
#include "TextShelf.h"

#include <algorithm>
#include <cctype>
#include <sstream>

#include "../Files.h"
#include "base/Text.h"

namespace brinvale::tools {

namespace {

constexpr std::string_view KEY_END = "*#*";

int countPlaceholders(std::string_view text) {
    int count = 0;
    for (std::size_t at = 0; (at = text.find("%s", at)) != std::string_view::npos; ++at) ++count;
    return count;
}

/// "%s/%s" and "x%s" have none.
bool hasWords(const std::string& text) {
    // Each "%s" brings one letter of its own, the s, so there are words only if the letters
    // outnumber the placeholders: "%s left" has 5 against 1. The unsigned char matters, as isalpha
    // isn't defined for negative values.
    return std::ranges::count_if(text, [](unsigned char c) { return std::isalpha(c) && c != 'x'; }) >
           countPlaceholders(text);
}

}  // namespace

TextShelf::TextShelf(const std::filesystem::path& folder) {
    // English gets a table even without a folder, so that at(ENGLISH) finds one in every method
    // below.
    _languages[ENGLISH];
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (!entry.is_directory()) continue;
        const std::string language = entry.path().filename().string();
        _languages[language];
        for (const auto& file : filesBelow(entry.path(), ".txt")) readFeature(language, file);
    }
    // This waits until all folders are read, since they come in no particular order and English
    // may be the last.
    for (const auto& [language, lines] : _languages) compareWithEnglish(language);
    throwIfAny(_faults);
}

// A mark in brackets holds for the lines below it up to the end of the file. Book and names are
// told apart: [names] below [museum] gives names that belong to the museum's book.
void TextShelf::readFeature(const std::string& language, const std::filesystem::path& file) {
    Book book = Book::MAIN;
    bool areNames = false;
    std::istringstream lines(readFile(file));
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.ends_with('\r')) line.pop_back();
        if (line.empty() || line.starts_with('#')) continue;
        if (line == "[embedded]" || line == "[museum]") {
            book = line == "[embedded]" ? Book::EMBEDDED : Book::MUSEUM;
            continue;
        }
        if (line == "[names]") {
            areNames = true;
            continue;
        }
        const std::string place = file.string() + ":" + std::to_string(number);
        const std::size_t end = line.find(KEY_END);
        // For "PLAY*#*Play" end is 4 and the text starts at 7. Lines without the separator, with
        // two of them, without a key or without a text are turned away.
        if (end == 0 || end == std::string::npos || end != line.rfind(KEY_END) || line.ends_with(KEY_END)) {
            _faults.push_back(place + ": a line is written as KEY*#*text");
            continue;
        }
        // The first line of a key stays. A second one, even from another file of the same
        // language, only adds a fault that tells both places.
        const auto [known, isFirst] = _languages[language].try_emplace(
            line.substr(0, end), Line{line.substr(end + KEY_END.size()), place, book, areNames});
        if (!isFirst) _faults.push_back(place + ": " + known->first + " stands in " + known->second.place + " already");
    }
}

// Looks only at the keys this language has; one that it lacks is left to untranslated(), since
// book() can fall back on English.
void TextShelf::compareWithEnglish(const std::string& language) {
    const auto& originals = _languages.at(ENGLISH);
    for (const auto& [key, line] : _languages.at(language)) {
        const auto original = originals.find(key);
        if (original == originals.end()) {
            _faults.push_back(line.place + ": there is no English text for " + key);
            continue;
        }
        const int found = countPlaceholders(line.text), wanted = countPlaceholders(original->second.text);
        if (found != wanted)
            _faults.push_back(line.place + ": " + key + " has " + std::to_string(found) + " \"%s\", in English " +
                              std::to_string(wanted));
    }
}

TextTable TextShelf::book(Book book, const std::string& language) const {
    TextTable texts;
    const auto& translations = _languages.at(language);
    for (const auto& [key, original] : _languages.at(ENGLISH)) {
        // A session may speak another language than the screens before it, so it brings their texts once more.
        if (original.book != book && !(book == Book::MAIN && original.book == Book::EMBEDDED)) continue;
        // The English line has picked the book already, so the section a translation stands in
        // makes no difference here.
        const auto translation = translations.find(key);
        texts[key] = (translation == translations.end() ? original : translation->second).text;
    }
    return texts;
}

std::vector<std::string> TextShelf::languages() const {
    std::vector<std::string> languages;
    for (const auto& [language, lines] : _languages) languages.push_back(language);
    return languages;
}

TextTable TextShelf::english() const {
    TextTable texts;
    for (const auto& [key, line] : _languages.at(ENGLISH)) texts[key] = line.text;
    return texts;
}

std::vector<std::string> TextShelf::unprintable(const std::set<std::string>& letters) const {
    std::vector<std::string> faults;
    for (const auto& [language, lines] : _languages) {
        for (const auto& [key, line] : lines) {
            // Each turn cuts one letter off the front. The first that is lacking ends the search,
            // so a text gives one fault at most.
            for (std::string_view rest = line.text; !rest.empty();) {
                const std::string letter(firstCharacters(rest, 1));
                rest.remove_prefix(letter.size());
                if (letters.contains(letter)) continue;
                faults.push_back(line.place + ": the fonts lack the \"" + letter + "\" of " + key);
                break;
            }
        }
    }
    return faults;
}

std::vector<std::string> TextShelf::untranslated() const {
    std::vector<std::string> faults;
    for (const auto& [key, original] : _languages.at(ENGLISH)) {
        if (original.isName || !hasWords(original.text)) continue;
        std::string lacking;
        for (const auto& [language, lines] : _languages)
            if (!lines.contains(key)) lacking += " " + language;
        if (!lacking.empty()) faults.push_back(original.place + ": " + key + " is missing in" + lacking);
    }
    return faults;
}

// The order is that of the keys, so equal tables give equal lines.
std::string asLines(const TextTable& texts) {
    std::string lines;
    for (const auto& [key, text] : texts) lines += key + std::string(KEY_END) + text + "\n";
    return lines;
}

}  // namespace brinvale::tools
