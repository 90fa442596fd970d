#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "../Files.h"
#include "../flat/Drawing.h"
#include "../flat/Font.h"

namespace brinvale::tools {

class TextShelf;

/// The pictures and letters of a package.
class Gallery {
public:
    explicit Gallery(const Palette& palette) : _palette(palette) {}

    /// Learns the folder's pictures, and the further names that its names.txt gives them. Answers all these names.
    std::set<std::string> read(const std::filesystem::path& folder);
    void readFonts(const std::filesystem::path& file);
    /// Throws when one of the fonts that words are set in lacks a letter of these texts.
    void checkLetters(const TextShelf& texts) const;

    /// Adds the letters and those of the wanted pictures that there are. Only what has changed is drawn again.
    void pack(const std::set<std::string>& wanted, Cache& cache, ArchiveWriter& archive) const;

private:
    const Palette& _palette;
    std::map<std::string, std::filesystem::path> _files;  ///< by each of their names
    std::map<std::string, FontStyle> _fonts;              ///< by their lines
};

}  // namespace brinvale::tools
