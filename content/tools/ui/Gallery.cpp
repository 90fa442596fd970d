/*
 * Gathers pictures and fonts and packs them into an archive for the game. read() and readFonts()
 * fill the lists, checkLetters() compares the fonts with the texts, and pack() writes the result:
 * wide pictures as files of their own, the others together with the letters of the fonts in one
 * atlas. Costly results go through the cache, under keys made from what they depend on, so a
 * change to how something is drawn has to be matched by its key.
 */
#include "Gallery.h"

#include <optional>
#include <sstream>

#include "../flat/Atlas.h"
#include "../texts/TextShelf.h"

namespace brinvale::tools {

namespace fs = std::filesystem;

namespace {

/// A wider picture stands by itself, beside the atlas.
constexpr int WIDEST_IN_ATLAS = 1024;

/// Calls `read(line, place)` for every line that is no remark; for none when there is no such file.
template <class Read>
void readLines(const fs::path& file, Read read) {
    std::istringstream lines(fs::exists(file) ? readFile(file) : "");
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number)
        if (!line.empty() && line[0] != '#') read(line, file.string() + ":" + std::to_string(number));
}

}  // namespace

std::set<std::string> Gallery::read(const fs::path& folder) {
    std::set<std::string> names;
    // The name is entered in both the set to return and the map. If a name was known from an
    // earlier folder, the later file takes its place.
    for (const fs::path& file : filesBelow(folder, ".svg")) _files[*names.insert(nameBelow(folder, file)).first] = file;
    readLines(folder / "names.txt", [&](const std::string& line, const std::string& place) {
        std::string name, picture;
        std::istringstream(line) >> name >> picture;
        // A second name can only point to a picture already known: from this folder, an earlier
        // one or a line further up.
        if (!_files.contains(picture)) throw SourceError(place + ": there is no picture " + picture);
        _files[*names.insert(name).first] = _files.at(picture);
    });
    return names;
}

void Gallery::readFonts(const fs::path& file) {
    readLines(file, [&](const std::string& line, const std::string& place) {
        // The font is stored under its line with the palette filled in, and pack() uses that line
        // as cache key. A changed colour therefore leads to a new font sheet.
        const std::string filled = _palette.fill(line);
        std::vector<std::string> fields;
        std::istringstream rest(filled);
        for (std::string field; std::getline(rest >> std::ws, field, ',');) fields.push_back(field);
        try {
            FontStyle& font = _fonts[filled];
            font = {fields.at(0), fields.at(1), std::stoi(fields.at(2)), std::stoi(fields.at(3))};
            font.isForNumbers = fields.back() == "numbers";
            if (font.outline > 0) font.outlineColor = fields.at(4);
        } catch (const std::logic_error&) {
            throw SourceError(place + ": a font is written as face, pattern, size, outline[, its colour][, numbers]");
        }
    });
}

void Gallery::checkLetters(const TextShelf& texts) const {
    // Each font has to have the letters of all texts in all languages, except those meant for
    // numbers.
    for (const auto& [line, font] : _fonts)
        if (!font.isForNumbers) throwIfAny(texts.unprintable(lettersOf(font)));
}

void Gallery::pack(const std::set<std::string>& wanted, Cache& cache, ArchiveWriter& archive) const {
    // Names that share a file are brought together, so the atlas holds their picture once. Names
    // that aren't wanted fall out here.
    std::map<fs::path, std::vector<std::string>> namesOfFiles;
    for (const auto& [name, file] : _files)
        if (wanted.contains(name)) namesOfFiles[file].push_back(name);

    std::vector<std::pair<std::vector<std::string>, std::string>> parts;  // names and PNG
    for (const auto& [file, names] : namesOfFiles) {
        const Drawing drawing(file, _palette);
        // A picture of exactly 1024 pixels still goes into the atlas. A wider one is written once
        // under each of its names.
        if (drawing.width() <= WIDEST_IN_ATLAS)
            parts.emplace_back(names, drawing.png(cache));
        else
            for (const std::string& name : names) archive.add("texture/" + name + ".png", drawing.png(cache));
    }
    for (const auto& [line, font] : _fonts) {
        std::optional<FontSheet> sheet;
        // Bakes at the first call and then gives the same sheet, so letters and description come
        // from one baking. The words before the line keep their cache keys apart.
        const auto baked = [&]() -> const FontSheet& { return sheet ? *sheet : sheet.emplace(bakeFont(font)); };
        parts.push_back({{font.fileName()}, cache.keep("letters " + line, [&] { return toPng(baked().picture); })});
        archive.add("font/" + font.fileName() + ".fnt",
                    cache.keep("font " + line, [&] { return baked().description; }));
    }

    // The key of the atlas holds all names and PNG bytes in order, so a renamed, changed, added or
    // removed part gives a new one.
    std::string everything;
    for (const auto& [names, png] : parts) {
        for (const std::string& name : names) everything += name + "\n";
        everything += png;
    }
    std::optional<Atlas> atlas;
    // Filled and arranged at most once, and only when asked for; picture and places thus come from
    // the same arrangement if both have to be made.
    const auto arranged = [&]() -> const Atlas& {
        if (atlas) return *atlas;
        atlas.emplace();
        for (const auto& [names, png] : parts) atlas->add(names, fromPng(png));
        atlas->arrange();
        return *atlas;
    };
    archive.add("texture/atlas.png", cache.keep("atlas " + everything, [&] { return arranged().png(); }));
    archive.add("texture/atlas.xml", cache.keep("places " + everything, [&] { return arranged().description(); }));
}

}  // namespace brinvale::tools
