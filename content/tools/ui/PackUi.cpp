// Packs the UI package of the demo harbour: pack-ui SOURCES TEXTS TARGET.zip

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <map>
#include <sstream>

#include "../Files.h"
#include "../texts/TextShelf.h"
#include "Atlas.h"
#include "CheckViews.h"
#include "Font.h"
#include "Palette.h"

namespace brinvale::tools {

namespace fs = std::filesystem;

namespace {

// An atlas's name begins with its place in the drawing order.
const std::string PICTURES = "1_pictures";
const std::string LETTERS = "2_letters";
const std::string OUTLINED_LETTERS = "3_outlined";

/// Lines of "face, pattern, size, outline[, outline colour]".
std::vector<FontStyle> readFonts(const fs::path& file, const Palette& palette) {
    std::vector<FontStyle> fonts;
    std::istringstream lines(palette.fill(readFile(file)));
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        std::vector<std::string> fields;
        std::istringstream rest(line);
        for (std::string field; std::getline(rest >> std::ws, field, ',');) fields.push_back(field);
        try {
            FontStyle& font = fonts.emplace_back();
            font.face = fields.at(0);
            font.pattern = fields.at(1);
            font.size = std::stoi(fields.at(2));
            font.outline = std::stoi(fields.at(3));
            if (fields.size() > 4) font.outlineColor = fields[4];
        } catch (const std::logic_error&) {
            throw SourceError(file.string() + ":" + std::to_string(number) +
                              ": a font is written as face, pattern, size, outline, outline colour");
        }
    }
    return fonts;
}

/// What people edit goes into the package under these paths.
const struct {
    const char* folder;
    const char* path;
    const char* ending;
} TEXT_FILES[] = {{"views", "model", ".txt"},
                  {"styles", "style", ".txt"},
                  {"skeletons", "animation/spine", ".json"},
                  {"animations", "animation", ".xml"}};

/// Tells a fault's place by the file that people edit.
std::string inSources(const fs::path& sources, std::string fault) {
    for (const auto& [folder, path, ending] : TEXT_FILES)
        if (const std::size_t at = fault.find(std::string(path) + "/");
            at == 0 || (at != std::string::npos && fault[at - 1] == ' '))
            return fault.replace(at, std::strlen(path), (sources / folder).string());
    return fault;
}

void pack(const fs::path& sources, const fs::path& texts, const fs::path& target) {
    const Palette palette(sources / "palette.css");
    ArchiveWriter archive;
    archive.add("metadata/config.xml", readFile(sources / "config.xml"));

    Atlas pictures, letters, outlined;
    for (const fs::path& file : filesBelow(sources / "pictures", ".svg"))
        pictures.add(nameBelow(sources / "pictures", file), renderSvg(file, palette));
    for (const FontStyle& font : readFonts(sources / "fonts.txt", palette)) {
        FontSheet sheet = bakeFont(font);
        (font.outline > 0 ? outlined : letters).add(font.fileName(), sheet.picture);
        archive.add("font/" + font.fileName() + ".fnt", std::move(sheet.description));
    }
    for (auto [name, atlas] :
         {std::pair(PICTURES, &pictures), std::pair(LETTERS, &letters), std::pair(OUTLINED_LETTERS, &outlined)}) {
        atlas->arrange();
        archive.add("texture/" + name + ".png", atlas->png());
        archive.add("texture/" + name + ".xml", atlas->description());
    }

    for (const auto& [folder, path, ending] : TEXT_FILES)
        for (const fs::path& file : filesBelow(sources / folder, ending))
            archive.add(std::string(path) + "/" + nameBelow(sources / folder, file) + ending,
                        palette.fill(readFile(file)));
    archive.add("metadata/propertyMap.json", propertyMap());

    const fs::path unchecked = target.string() + ".unchecked";
    archive.write(unchecked);
    std::string faults;
    for (const std::string& fault : checkViews(readFile(unchecked), TextShelf(texts).english()))
        faults += (faults.empty() ? "" : "\n") + inSources(sources, fault);
    if (!faults.empty()) {
        fs::remove(unchecked);
        throw SourceError(faults);
    }
    fs::rename(unchecked, target);
}

}  // namespace

}  // namespace brinvale::tools

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "pack-ui SOURCES TEXTS TARGET.zip\n";
        return 2;
    }
    try {
        brinvale::tools::pack(arguments[1], arguments[2], arguments[3]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
