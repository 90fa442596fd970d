// Checks the demo's definitions and packs them: pack-definitions SOURCES TARGET-FOLDER

#include <fstream>
#include <iostream>

#include "../Files.h"
#include "../texts/TextShelf.h"
#include "Faults.h"
#include "Sources.h"
#include "platform/Zip.h"

namespace brinvale::tools {

namespace fs = std::filesystem;

namespace {

OrderedMap<std::string, std::string> readTexts(const fs::path& folder) {
    OrderedMap<std::string, std::string> texts;
    for (const auto& [key, text] : TextShelf(folder).english()) texts.set(key, text);
    return texts;
}

int pack(const fs::path& sources, const fs::path& target) {
    ArchiveWriter archive;
    OrderedMap<std::string, XmlDocument> files;
    const std::string newGame = spellOut(sources / "newgame.xml");
    std::vector<fs::path> sourceFiles;
    for (const auto& entry : fs::directory_iterator(sources))
        if (entry.path().extension() == ".xml" && entry.path().stem() != "newgame") sourceFiles.push_back(entry.path());
    std::ranges::sort(sourceFiles);
    for (const fs::path& file : sourceFiles) {
        const std::string text = spellOut(file);
        files.set(file.stem().string(), XmlDocument::parse(text, file.filename().string()));
        archive.add(file.filename().string(), text);
    }
    const fs::path packed = target / "definitions.zip";
    archive.write(packed);

    // What the game will read is what is checked.
    const std::string bytes = readFile(packed);
    const auto definitions = make<DefinitionsDatabase>();
    definitions->readArchive(ZipArchive(Bytes(bytes.begin(), bytes.end()), "definitions.zip"));
    std::vector<std::string> faults = faultsOf(files, *definitions, readTexts(sources / "../texts"));
    std::ranges::copy(faultsOfNewGame(XmlDocument::parse(newGame, "newgame.xml"), *definitions),
                      std::back_inserter(faults));
    for (const std::string& fault : faults) std::cerr << fault << "\n";
    if (!faults.empty()) {
        fs::remove(packed);
        return 1;
    }
    std::ofstream(target / "newgame.xml") << newGame;
    return 0;
}

}  // namespace

}  // namespace brinvale::tools

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "pack-definitions SOURCES TARGET-FOLDER\n";
        return 2;
    }
    try {
        return brinvale::tools::pack(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
