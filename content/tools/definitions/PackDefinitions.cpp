// Checks the demo's definitions and packs them: pack-definitions SOURCES MEASURES TARGET-FOLDER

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

/// A start that is `like` another has that one's elements wherever it has none of their name.
std::string spellOutStart(const fs::path& file) {
    const XmlDocument start = XmlDocument::parse(spellOut(file), file.string());
    std::string text;
    for (const XmlNode part : start.children())
        if (part.name() != "like") text += part.write();
    if (const std::string like(start.root().textOf("like")); !like.empty()) {
        const XmlDocument other = XmlDocument::parse(spellOut(file.parent_path() / (like + ".xml")), like);
        for (const XmlNode part : other.children()) {
            if (!start.child(part.name())) text += part.write();
        }
    }
    return "<start>" + text + "</start>";
}

int pack(const fs::path& sources, const std::string& measures, const fs::path& target) {
    ArchiveWriter archive;
    OrderedMap<std::string, XmlDocument> files;
    std::vector<fs::path> sourceFiles;
    for (const auto& entry : fs::directory_iterator(sources))
        if (entry.path().extension() == ".xml" && entry.path().stem() != "harbour") sourceFiles.push_back(entry.path());
    std::ranges::sort(sourceFiles);
    for (const fs::path& file : sourceFiles) {
        const std::string text = spellOut(file, measures);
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
    fs::create_directories(target / "harbour/starts");
    for (const auto& entry : fs::directory_iterator(sources / "starts")) {
        const std::string name = entry.path().filename().string(), start = spellOutStart(entry.path());
        for (const std::string& fault : faultsOfNewGame(XmlDocument::parse(start, name), *definitions))
            faults.push_back(name + ": " + fault);
        std::ofstream(target / "harbour/starts" / name) << start;
    }
    for (const std::string& fault : faults) std::cerr << fault << "\n";
    if (!faults.empty()) {
        fs::remove(packed);
        return 1;
    }
    std::ofstream(target / "harbour/harbour.xml") << spellOut(sources / "harbour.xml");
    return 0;
}

}  // namespace

}  // namespace brinvale::tools

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "pack-definitions SOURCES MEASURES TARGET-FOLDER\n";
        return 2;
    }
    try {
        return brinvale::tools::pack(arguments[1], brinvale::tools::readFile(arguments[2]), arguments[3]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
